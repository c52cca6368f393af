// No two players have the same name.
#include "engine/base/TextParts.h"
#include "framework/text/SensitiveWordService.h"
#include "net/MemberInfoApi.h"
#include "server/Serve.h"
#include "server/people/Neighbours.h"

namespace kelvrax::server {
namespace {

constexpr const char* Wanted = "wantedName";  // the last one that the server has agreed to

// Looks at the names last granted to others and at the names on all cards. The caller's own wish
// is skipped in the first search, so it doesn't stand in their way when they ask again.
bool IsTaken(Caller& caller, std::string_view name) {
    const auto is = [name](std::string_view other) { return engine::SameLetters(name, other); };
    for (const auto& [member, wanted] : caller.AllState().OfEverybody<std::string>(Wanted))
        if (member != caller.Member().id && is(wanted)) return true;
    return std::ranges::any_of(Neighbours(caller).All(), is, &PlayerCard::name);
}

// Trimming comes first, so a name of mere blanks counts as empty. The name is stored only after
// all checks and replaces the caller's last wish, which is then no longer held for them.
Nothing CheckName(Caller& caller, const UserNameAsk& ask) {
    const std::string name(engine::Trimmed(ask.nickName));
    if (name.empty()) throw Refusal(MemberInfoApi::NameIsEmpty, "The name is empty");
    if (SensitiveWordService::Contains(name)) throw Refusal(MemberInfoApi::NameIsForbidden, "Nobody may be called so");
    if (IsTaken(caller, name)) throw Refusal(MemberInfoApi::NameExists, "The name is somebody else's");
    caller.Store(Wanted, name);
    return {};
}

const Serve checkName(MemberInfoApi::CheckUserName, CheckName);

}  // namespace
}  // namespace kelvrax::server
