// One side of a duel: a field and a wall of its own, and what its owner has stored.
#pragma once

#include "battle/LevelControl.h"
#include "battle/duel/GuildTalents.h"
#include "battle/duel/Preset.h"
#include "battle/level/ThisPlayer.h"

namespace kelvrax {

class Duel;
class DuelField;

class DuelSide final : public LevelControl {
public:
    DuelSide(Duel& duel, const PresetDataDto& preset, GuildTalents guild);

    Duel& GetDuel() const { return duel_; }
    DuelSide& Rival() const;
    bool Defends() const { return preset_.Defends(); }
    const GuildTalents& Guild() const { return guild_; }
    DuelField& Field() const;
    int EnemiesAlive() const;

    struct Sums {
        double dealt = 0;        // damage to the enemies before this wall
        std::int64_t taken = 0;  // damage to its slimes
        int castsByHand = 0;
    };
    const Sums& Score() const { return score_; }
    void CountHits(EntityEnemy& enemy);
    void CountCasts();  // those since the last time

    Preset& Owner() const override { return preset_; }  // what is done here counts for nobody
    GameMode GetGameMode() const override;
    engine::RowId Wall() const override;
    std::vector<engine::Vec3> Seats(std::size_t heroes) const override;
    float Reach(float) const override { return 32; }  // the whole field
    bool AnnouncesBosses() const override { return false; }

    void OnKilled(const EntityEnemy& enemy) override;
    void Gameover(EnumGameOverType how, bool pause) override;  // its slimes have fallen
    void End(bool lost);                                       // the duel is over; the wall of who lost it cracks

private:
    // The challenger's slimes are as he sent them, but he plays them himself, with his guild behind him.
    class Owned final : public Preset {
    public:
        Owned(PresetDataDto preset, const LevelControl& level) : Preset(std::move(preset)), plays_(level) {}
        EnumSkillCastMode Casts() const override { return Defends() ? Preset::Casts() : plays_.Casts(); }
        bool CastsByItself(Caster who) const override {
            return Defends() ? Preset::CastsByItself(who) : who == Caster::Slime && plays_.CastsByItself(who);
        }
        int GuildLevel() const override { return Defends() ? Preset::GuildLevel() : plays_.GuildLevel(); }
        void KeepForm(int slime, int form) override {
            Preset::KeepForm(slime, form);
            if (!Defends()) plays_.KeepForm(slime, form);
        }

    private:
        ThisPlayer plays_;
    };

    void InitControl() override;
    void Begin() override;

    Duel& duel_;
    const GuildTalents guild_;
    mutable Owned preset_;
    Sums score_;
    int casts_ = 0;
};

}  // namespace kelvrax
