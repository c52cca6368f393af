/*
 * Fills the labels that guild war pages share and opens the pages behind their buttons. Those that
 * need data ask the server first and open only with an answer in hand, so no page has to deal with
 * a missing one. The shop needs none and opens at once.
 */
#include "modes/guildwar/GuildWarViews.h"

#include "framework/text/NumberUtil.h"
#include "modes/guildwar/GuildWarControl.h"
#include "modes/guildwar/GuildWarPresets.h"
#include "modes/guildwar/GuildWarTalents.h"
#include "ui/Ask.h"
#include "ui/FormsToCome.h"

namespace kelvrax {

// The ending tells apart several sets of labels in one view: "2" fills txtPoints2, txtWarPoints2
// and txtTalentTreeLevel2. The view must have all three.
void ShowWarValues(View& view, const GuildArchive& guild, const std::string& ending) {
    view.Bind<Label>("txtPoints" + ending).SetText(NumberUtil::cover(static_cast<double>(guild.points)));
    view.Bind<Label>("txtWarPoints" + ending).SetText(GuildWarPointUtil::Format(guild.warPoints));
    view.Bind<Label>("txtTalentTreeLevel" + ending)
        .SetText(fmt::format("{} : {}", Texts::Get("Home/Activated"), guild.talentTreeLevel));
}

std::string WarRankPicture(RankGuildWarEnum rank) {
    return fmt::format("war.{}", static_cast<int>(rank));
}

Task<> OpenWarMonsters() {
    // Checked before asking, so no request goes out during the settlement.
    if (GuildWarDataManage::Instance().Round().IsInSettlementPeriod())
        co_return ShowTip("Currently in the settlement phase and cannot be viewed.");
    const auto monsters = co_await GuildWarControl::GetCurrentRoundMonster();
    if (monsters) OpenOrTell(EnumUIForm::PVPMonsterDetails, *monsters);
}

Task<> OpenWarRules() {
    const auto rewards = co_await Ask(GuildWarApi::GetGuildWarRankReward(GuildWarControl::Own()));
    if (rewards) OpenOrTell(EnumUIForm::GuildWarRule, *rewards);
}

Task<> OpenWarRecords() {
    const GuildWarAsk::Records ask{.channel = GuildWarControl::Own().channel};
    const auto records = co_await Ask(GuildWarApi::GetWarBattleRecords(ask));
    // These two codes also count as an answer and open an empty list. Any other failure opens
    // nothing.
    const bool hasNone = records.Code() == GuildWarCode::NotInWar || records.Code() == GuildWarCode::NoRecords;
    if (records || hasNone)
        OpenOrTell(EnumUIForm::GuildWarChallengeRecord, records ? *records : std::vector<GuildWarBattleRecordResp>());
}

Task<> OpenWarDefence() {
    const bool known = co_await GuildWarPresetController::ReqGetPresetDefender();
    if (known) OpenOrTell(EnumUIForm::GuildWarPreset);
}

void OpenWarShop() {
    OpenOrTell(EnumUIForm::GuildWarShop);
}

}  // namespace kelvrax
