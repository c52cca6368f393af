/*
 * Fits one player's half of the duel into the common level control. Its waves are made in
 * InitControl and started in Begin, where listeners also begin to add up damage to the slimes;
 * enemies get theirs as they are created. Kills and the fall of the team are passed to the Duel,
 * which decides what follows and calls End on both sides.
 */
#include "battle/duel/DuelSide.h"

#include "battle/combat/DamageAction.h"
#include "battle/controls/TowerControl.h"
#include "battle/duel/Duel.h"
#include "battle/duel/DuelWaves.h"
#include "data/EnumSound.h"
#include "data/tables/heroes/DataWall.h"
#include "engine/draw/Image.h"
#include "ui/SoundExtension.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

constexpr engine::Vec3 OnSeat{0, 0.7f};

int WorldOf(GameMode mode) {  // that limits talents, and lets the weather act
    return mode == GameMode::GuildWar ? 802 : 901;
}

}  // namespace

// The base needs the team before preset_ exists, so a temporary Preset provides it. The lasting
// one is made after the base, because it refers to this level.
DuelSide::DuelSide(Duel& duel, const PresetDataDto& preset, GuildTalents guild)
    : LevelControl(WorldOf(duel.Mode()), Preset(preset).Team(),
                   preset.presetMode == PresetMode::Defense ? "Defender" : "Attacker"),
      duel_(duel),
      guild_(std::move(guild)),
      preset_(preset, *this) {
    preset_.Strengthen(guild_.raises);
}

DuelSide& DuelSide::Rival() const {
    return duel_.RivalOf(*this);
}
// The cast holds because InitControl makes DuelWaves; there is no field to ask for before that.
DuelField& DuelSide::Field() const {
    return static_cast<DuelWaves&>(Waves()).Field();
}
int DuelSide::EnemiesAlive() const {
    return static_cast<int>(Waves().CurrentWaveEnemyControl().GetAliveEnemies().size());
}
GameMode DuelSide::GetGameMode() const {
    return duel_.Mode();
}

engine::RowId DuelSide::Wall() const {
    // The row is made of world, team size and role: in world 901, three slimes that defend give
    // 9010301, and three that attack 9010302.
    const int row = CurrentWorldId * 10000 + static_cast<int>(Team().TowerIdList().size()) * 100 + (Defends() ? 1 : 2);
    const WallData* wall = GetData<DataWall>().GetWallData(row);
    if (!wall) throw std::runtime_error("there is no wall for so many slimes");
    return wall->BaseWall;
}
std::vector<engine::Vec3> DuelSide::Seats(std::size_t heroes) const {
    std::vector<engine::Vec3> seats;
    const EntityPlayer& wall = *Towers().entityPlayer();
    for (std::size_t i = 0; i < heroes; ++i) {
        const auto* seat = wall.Find<engine::Node>(fmt::format("seat{}", i));
        // A wall without such a seat puts the hero over its own origin.
        seats.push_back((seat ? *seat : wall.GetNode()).WorldPosition() + OnSeat);
    }
    return seats;
}

void DuelSide::InitControl() {
    waves_ = std::make_unique<DuelWaves>(*this);
}
void DuelSide::Begin() {
    for (EntityTower* tower : Towers().All()) {
        tower->Combat().Attributes()->MultiAttackTargetNumber().SetBase(0);
        tower->Combat().ListenActionPoint(
            ActionPointType::PostReceiveDamage, [this](ActionPointType, CombatAction* hit) {
                // Each hit is cut to a whole number before it is added, unlike damage dealt: two
                // hits of 2.9 make 4 taken, but 5.8 dealt.
                score_.taken += static_cast<std::int64_t>(static_cast<DamageAction*>(hit)->DamageValue);
            });
    }
    waves_->StartWave(0);
}

void DuelSide::CountHits(EntityEnemy& enemy) {
    enemy.Combat().ListenActionPoint(ActionPointType::PostReceiveDamage, [this](ActionPointType, CombatAction* hit) {
        score_.dealt += static_cast<DamageAction*>(hit)->DamageValue;
    });
}
// The report counts casts from the start, so the difference to the last call is what is new: 12
// after 9 adds 3. The remembered count moves on in automatic mode too, or those casts would be
// credited to the player once he switches to casting by hand.
void DuelSide::CountCasts() {
    const int now = Report().SkillCount;
    if (!Owner().CastsByItself(Caster::Slime)) score_.castsByHand += now - casts_;
    casts_ = now;
}

void DuelSide::OnKilled(const EntityEnemy& enemy) {
    duel_.Defeated(*this, enemy);
}
// The duel counts from the challenger's view, so a fallen defender is a success. What the caller
// passes is not used.
void DuelSide::Gameover(EnumGameOverType, bool) {
    duel_.Gameover(Defends() ? EnumGameOverType::Success : EnumGameOverType::Fail);
}
void DuelSide::End(bool lost) {
    Finish(lost ? EnumGameOverType::Fail : EnumGameOverType::Success, true);
    // The broken pictures and the sound are for the loser's wall alone.
    if (!lost) return;
    for (const char* part : {"imgIcon", "farSide"})
        Towers().entityPlayer()->Bind<engine::Image>(part).SetSprite(Defends() ? "wall.red.broken"
                                                                               : "wall.blue.broken");
    SoundExtension::PlaySound(EnumSound::tf_pvp_crush);
}

}  // namespace kelvrax
