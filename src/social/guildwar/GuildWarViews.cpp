/*
 * Fills the labels of a guild's war values and opens the war's forms. The openers that need data
 * ask for it first and open their form only when it has come, so a form doesn't have to deal with
 * a failed request. They keep no state between calls.
 */
#include "social/guildwar/GuildWarViews.h"

#include "battle/duel/GuildWarPointUtil.h"
#include "framework/text/NumberUtil.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarPresets.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

// The ending picks one set of labels in the view: "2" would fill txtPoints2, txtWarPoints2 and
// txtTalentTreeLevel2.
void ShowWarValues(View& view, const GuildArchive& guild, const std::string& ending) {
    view.Bind<Label>("txtPoints" + ending).SetText(NumberUtil::Short(static_cast<double>(guild.points)));
    view.Bind<Label>("txtWarPoints" + ending).SetText(GuildWarPointUtil::Format(guild.warPoints));
    view.Bind<Label>("txtTalentTreeLevel" + ending)
        .SetText(fmt::format("{} : {}", Texts::Get("Home/Activated"), guild.talentTreeLevel));
}

// The name follows the enum's number, 3 giving "war.3", so renumbering the ranks would change the
// pictures.
std::string WarRankPicture(RankGuildWarEnum rank) {
    return fmt::format("war.{}", static_cast<int>(rank));
}

Task<> OpenWarMonsters() {
    if (GuildWarDataManage::Instance().Round().IsInSettlementPeriod())
        co_return ShowTip("Currently in the settlement phase and cannot be viewed.");
    const auto monsters = co_await GuildWarControl::GetCurrentRoundMonster();
    if (monsters) OpenUIForm(EnumUIForm::PVPMonsterDetails, *monsters);
}

Task<> OpenWarRules() {
    const auto rewards = co_await Ask(GuildWarApi::GetGuildWarRankReward(GuildWarControl::Own()));
    if (rewards) OpenUIForm(EnumUIForm::GuildWarRule, *rewards);
}

Task<> OpenWarRecords() {
    const GuildWarAsk::Records ask{.channel = GuildWarControl::Own().channel};
    const auto records = co_await Ask(GuildWarApi::GetWarBattleRecords(ask));
    // These two codes mean an empty list rather than a failure, so the form opens without records;
    // other errors open nothing.
    const bool hasNone = records.Code() == GuildWarCode::NotInWar || records.Code() == GuildWarCode::NoRecords;
    if (records || hasNone)
        OpenUIForm(EnumUIForm::GuildWarChallengeRecord, records ? *records : std::vector<GuildWarBattleRecordResp>());
}

Task<> OpenWarDefence() {
    const bool known = co_await GuildWarPresetController::ReqGetPresetDefender();
    if (known) OpenUIForm(EnumUIForm::GuildWarPreset);
}

Task<> OpenWarProfile(std::int64_t memberId) {
    // Id 0 stands for no member here and ends without a request or a message.
    if (memberId == 0) co_return;
    const auto tellWhyNot = [](int code) {
        code == GuildWarCode::HasNoDefence ? ShowTip("This member has not set up a defense preset.") : ShowNoAnswer();
    };
    const GuildWarAsk::Member ask{GuildWarControl::Own().channel, memberId};
    const auto member = co_await Ask(GuildWarApi::GetGuildWarMemberInfo(ask), tellWhyNot);
    if (member) OpenUIForm(EnumUIForm::GuildWarPlayerDetail, *member);
}

}  // namespace kelvrax
