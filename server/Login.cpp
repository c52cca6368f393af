#include "net/QuickStartApi.h"
#include "server/Members.h"
#include "server/Serve.h"

namespace kelvrax::server {
namespace {

CheckUserInfoRespDto SignIn(Caller& caller, const CheckUserInfoReqDto& ask) {
    if (ask.uid.empty() || ask.token.empty()) throw Refusal(400, "The channel's user is missing");
    const Member user{0, ask.uid, std::to_string(ask.channel), ask.userName, caller.Milliseconds()};
    const Members::Access access = Members(caller.AllState()).SignIn(user, ask.token);
    CheckUserInfoRespDto answer;
    answer.memberId = access.member.id;
    answer.memberNo = std::to_string(100000 + access.member.id);
    answer.accessToken = access.token;
    answer.nickName = access.member.nickName;
    answer.newFlag = access.isNew;
    answer.areaCode = "area_default";
    answer.gameZoneId = 1;
    answer.gameZoneName = "S1";
    return answer;
}
const Serve signIn(CheckUserInfo, SignIn, For::Everybody);

}  // namespace
}  // namespace kelvrax::server
