/*
 * Answers how skills are cast in the current game mode and when the monthly cards end, both from
 * the stored GameInfo. At the start it also brings records with a cast mode of 0 up to date.
 */
#include "data/player/GameInfo.h"

#include "framework/GameMode.h"
#include "framework/StartStep.h"

namespace kelvrax::MemberDataManager {
namespace {

// A stored end wins. Otherwise a purchase on the 1st of March ends on the 31st; if the purchase
// date can't be parsed, the result stays empty.
std::string CardEnd(const std::string& stored, const std::string& bought) {
    DateTime time;
    if (!stored.empty() || !DateTimeUtility::TryParse(bought, time)) return stored;
    return DateTimeUtility::Format(time + std::chrono::days(30), DateTimeUtility::DateFormatter);
}

// The reset sets the mode to 1, so it doesn't run again at the next start.
const StartStep oldSwitches(StartTurn::Member, "the switches of skills", [] {
    if (GameInfo::Get().SkillCastMode == 0) ResetOldMemberSwitchSkillInfo();
});

}  // namespace

int GetSkillCastMode() {
    if (CurrentGameMode == GameMode::Dungeons) return 1;
    // The switch becomes 0 or 1 here, so mode 2 can't occur in guild raids.
    if (CurrentGameMode == GameMode::GuildRaid) return GameInfo::Get().GuildRaidSkillAuto;
    return GameInfo::Get().SkillCastMode;
}

bool GetSwitchSkillSlime() {
    if (CurrentGameMode == GameMode::Dungeons) return true;
    if (CurrentGameMode == GameMode::GuildRaid) return GameInfo::Get().GuildRaidSkillAuto;
    return GameInfo::Get().SwitchSkillSlime;
}

void ResetOldMemberSwitchSkillInfo() {
    GameInfo::Change([](GameInfoDto& game) {
        game.SwitchSkillSlime = game.SwitchSkillDryad = game.SwitchSkillDragon = false;
        game.SkillCastMode = 1;
    });
}

std::string GetMonthlyCardExpiryDate() {
    return CardEnd(GameInfo::Get().MonthlyCardExpiryDate, GameInfo::Get().LastBuyMonthlyCardDate);
}
std::string GetSuperMonthlyCardExpiryDate() {
    return CardEnd(GameInfo::Get().SuperMonthlyCardExpiryDate, GameInfo::Get().LastBuySuperMonthlyCardDate);
}

}  // namespace kelvrax::MemberDataManager
