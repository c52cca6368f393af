/*
 * Gives the whole team its casts for calling a dryad or a dragon. AddAllyCasts decides from the
 * battle's mode and the talents which of them exist, and ties them to the main tower. After that
 * they run like other casts: Update counts the cooldown and Release asks Cast. Their TowerId is 0,
 * by which shared code tells them from a slime's own. The talents' numbers are read anew on each
 * question, so later changes reach the cooldown.
 */
#include "battle/controls/AllyCasts.h"

#include <algorithm>
#include <array>
#include <limits>

#include "battle/LevelControl.h"
#include "battle/allies/BattleDragons.h"
#include "battle/allies/EntityDryad.h"
#include "battle/controls/AllianceControl.h"
#include "battle/controls/SkillCast.h"
#include "battle/controls/TowerControl.h"
#include "battle/perks/Phase.h"
#include "battle/talents/GameTalentControl.h"

namespace kelvrax {
namespace {

// Where slimes are on their own: the other side of a duel would have no allies.
constexpr std::array WithoutAllies{GameMode::Dungeons, GameMode::BossChallenge, GameMode::Pvp, GameMode::GuildWar};

// In a guild raid each comes once, when the player calls.
class AllyCast : public SkillCast {
public:
    AllyCast(EntityTower& main, Caster who) : SkillCast(main), who_(who) {}
    bool SwitchedOn() const final { return !InRaid() && Level().Owner().CastsByItself(who_); }

protected:
    LevelControl& Level() const { return Tower()->Level(); }
    AllianceAttribute Numbers() const { return Level().Talents().FindAllianceAttribute(); }
    // One active tower is enough, since the cast belongs to the team; the main tower is needed
    // only to reach the level.
    bool Stands() const override { return Tower() && Level().Towers().HaveActiveTower(); }
    virtual double Rests() const = 0;  // seconds

private:
    bool InRaid() const { return Level().GetGameMode() == GameMode::GuildRaid; }
    // Counting seconds can't reach an infinite length, so Left stays at 1 after a cast. Before the
    // first cast the length is still 0, which makes the ally ready from the start.
    float Cooldown() const final {
        return InRaid() ? std::numeric_limits<float>::infinity() : static_cast<float>(Rests());
    }
    const Caster who_;
};

class DryadCast final : public AllyCast {
public:
    explicit DryadCast(EntityTower& main) : AllyCast(main, Caster::Dryad) {}
    std::string_view Item() const override { return "SkillBtnDryad"; }
    std::string Picture() const override { return "hero.dryad"; }
    // The tip about the dryad shows only when the cooldown is over and she alone stands in the
    // way; what the base class has to say goes first.
    std::string_view Refusal() const override {
        const std::string_view stopped = SkillCast::Refusal();
        return stopped.empty() && Left() == 0 && IsThere() ? "You can only summon 1 Dryad" : stopped;
    }

private:
    bool IsThere() const { return Level().Allies().HaveAlliance(AllianceType::Dryad); }
    double Rests() const override { return Numbers().dryadTime; }
    bool Cast() override {
        // With false, Release leaves the timer alone, so the cast stays ready for when she is
        // gone.
        if (IsThere()) return false;
        Level().Lasting().Summon<EntityDryad>(EntityDryad::PlaceIn(Level()));
        return true;
    }
};

class DragonCast final : public AllyCast {
public:
    DragonCast(EntityTower& main, int dragon) : AllyCast(main, Caster::Dragon), dragon_(dragon) {}
    std::string_view Item() const override { return "SkillBtnDragon"; }
    std::string Picture() const override { return "dragon." + std::to_string(dragon_); }

private:
    double Rests() const override {
        const AllianceAttribute numbers = Numbers();
        // AddAllyCasts lets in only 1 to 3, so the last choice is 3.
        return dragon_ == 1 ? numbers.summonIgnazCD : dragon_ == 2 ? numbers.summonBalagossCD : numbers.summonElvisCD;
    }
    bool Cast() override {
        CallDragon(Level(), dragon_);
        return true;
    }

    const int dragon_;
};

}  // namespace

void AddAllyCasts(LevelControl& level, std::vector<std::unique_ptr<SkillCast>>& casts) {
    EntityTower* main = level.Towers().MainEntityTower();
    if (!main || std::ranges::count(WithoutAllies, level.GetGameMode())) return;
    if (level.Talents().FindAllianceAttribute().dryadHP > 0) casts.push_back(std::make_unique<DryadCast>(*main));
    const int dragon = level.Talents().GetSelectDragon();
    if (dragon >= 1 && dragon <= 3) casts.push_back(std::make_unique<DragonCast>(*main, dragon));
}

}  // namespace kelvrax
