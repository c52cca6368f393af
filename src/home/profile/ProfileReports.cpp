/*
 * Sends one "login" event for each action on the profile, with the player's country, name,
 * picture, bag and rank as they are at the time of the call.
 */
#include "home/profile/ProfileReports.h"

#include "data/player/MemberInfo.h"
#include "data/player/analytics/ReportText.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/ranking/LocalRankings.h"
#include "data/tables/catalogue/DataAvatar.h"

namespace kelvrax {

void ReportProfile(const char* action, int avatar) {
    const MemberInfoDto& me = MemberInfo::Get();
    // A given id goes before the worn one, because HomeProfile reports a picture that is only
    // looked at and not yet stored in MemberInfo.
    const DRAvatar* picture = GetData<DataAvatar>().getDrAvatar(avatar != 0 ? avatar : me.Avatar);
    ReportEvent("login", {{"action", action},
                          {"country", me.CountryCode},
                          {"nickname", me.Name},
                          {"avatar_id", ReportText::Name(picture->Name)},
                          {"backpack", MaterialDataManager::getBackPack()},
                          {"place", MemberDataManager::getLocalLeaderBoardDataRankId()}});
}

}  // namespace kelvrax
