// A battle of the guild war: both sides fight with what their guilds have lit, and its points are the guilds'.
#include "battle/duel/Duel.h"
#include "social/guildwar/GuildWarControl.h"
#include "social/guildwar/GuildWarReports.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

using Told = std::shared_ptr<GuildWarGameConfig>;
using Card = ChallengeMemberInfoResp GuildWarGameConfig::*;

// What the forms show of both players stands on their cards, too.
std::shared_ptr<const DuelConfig> WithCards(const Told& told) {
    // A config that is null stays null, and nothing is copied.
    if (!told) return nullptr;
    // The cards are merged into a copy, so the config that the procedure data holds keeps its own
    // values.
    const auto config = std::make_shared<GuildWarGameConfig>(*told);
    for (FightPlayerInfoDto& player : config->fightPlayerInfoList) {
        const ChallengeMemberInfoResp& card =
            player.presetMode == PresetMode::Attack ? config->attackerMember : config->defenderMember;
        player.guildLogo = card.guildLogo;
        // A power below 1 counts as not told: with 0 on the card the player keeps the combat from
        // the list.
        if (card.combatPower >= 1) player.combat = card.combatPower;
    }
    return config;
}

// Turns the talent ids on one side's card into infos and pairs them with its sign-ups, which count
// as at least 1.
GuildTalents TalentsOf(const Told& told, Card card) {
    if (!told) return {};
    const ChallengeMemberInfoResp& member = (*told).*card;
    return {GuildWarControl::GetUnlockedGuildWarTalentInfos(member.talentIds), std::max(member.signUpNum, 1)};
}

class GuildWarDuel final : public Duel {
public:
    explicit GuildWarDuel(const ProcedureData& data)
        : Duel(WithCards(data.guildWarGameConfig), GameMode::GuildWar,
               TalentsOf(data.guildWarGameConfig, &GuildWarGameConfig::attackerMember),
               TalentsOf(data.guildWarGameConfig, &GuildWarGameConfig::defenderMember)),
          defenderPoints_(data.guildWarGameConfig->defenderGuildWarPoint) {
        // Runs as the duel is built, not when the result is sent, so a battle whose result gets
        // lost has gone through it as well.
        GuildWarControl::UsePaidBattle();
        GuildWarReports::guild_war_battle_start(*data.guildWarGameConfig);
    }

private:
    int Home() const override { return 800; }
    // Only a counted result fills answer_ and reports the finish; no answer at all is Lost, any
    // other failure is Refused.
    Task<Sent> Send(DuelResult result) override {
        const auto reply =
            co_await GuildWarControl::UpdateBattleResult(Config().battleRecordId, static_cast<int>(result));
        if (reply.Code() == Reply<GuildWarUpdateBattleResultResp>::NoAnswer) co_return Sent::Lost;
        if (!reply) co_return Sent::Refused;
        answer_ = *reply;
        // The result form takes both players and the defender's old points from here, so these two
        // fields are overwritten with what the duel knows itself.
        answer_.PlayerInfo = Config().fightPlayerInfoList;
        answer_.DefenderCurrentWarPoint = defenderPoints_;
        GuildWarReports::guild_war_battle_finish(result, *this, answer_);
        co_return Sent::Counted;
    }
    void ShowResult() override { OpenUIForm(EnumUIForm::GuildWarGameOver, answer_); }

    // The points before the battle; the form adds the award to them, so 1200 and an award of 15
    // end at 1215.
    const double defenderPoints_;
    GuildWarUpdateBattleResultResp answer_;
};
REGISTER_DUEL(GuildWarDuel, GameMode::GuildWar);

}  // namespace
}  // namespace kelvrax
