// A skill that has a button: how far it has cooled down, whether it may be used here at all, and what casts it.
// Slimes and artifacts have theirs, and whom talents let the player call (AllyCasts.h).
#pragma once

#include <string>
#include <string_view>

#include "battle/towers/EntityTower.h"

namespace kelvrax {

std::string PictureOfSkill(int settingSkillId);  // some of an artifact's are shown as the artifact itself

class SkillCast : public engine::Trackable {
public:
    // `perk`: what is special about it; none: its rows say all
    SkillCast(EntityTower& tower, const SettingSkillData& skill, bool disabled, Perk* perk);
    virtual ~SkillCast() = default;

    const int TowerId, SkillId;                 // its row in SettingSkill
    virtual std::string_view Item() const = 0;  // the layout of its button
    virtual std::string Picture() const { return PictureOfSkill(SkillId); }

    EntityTower* Tower() const { return tower_.Get(); }
    bool IsActive() const { return !disabled_ && !silenced_ && Stands(); }
    bool Banned() const { return disabled_ || (silenced_ && Stands()); }
    float Left() const;       // of its cooldown: 1 just cast, 0 ready; what can't be used stays at 1
    bool CanDoSkill() const;  // at this moment
    int ReleaseCount() const { return releaseCount_; }

    bool HasAutoCastAbility() const { return !perk_ || perk_->CastsItself(); }
    virtual bool SwitchedOn() const;  // the player wants it to be cast by itself
    bool WantsAuto(bool enemiesClose) const { return perk_ ? perk_->WantsCast(enemiesClose) : enemiesClose; }
    virtual std::string_view Refusal() const;  // why a tap doesn't cast: a tip; empty: there is nothing to say
    bool Release();                            // false: not now

    void Update(float seconds);
    void SetSilence(bool silenced) { silenced_ = silenced; }
    bool CanReduceSkillCdTimer() const { return timer_ < length_; }
    void ReduceSkillCdTimer(float seconds) { timer_ += seconds; }
    void ResetSkillTimerToCdEnd() { timer_ = length_; }

protected:
    explicit SkillCast(EntityTower& main) : TowerId(0), SkillId(0), tower_(main), disabled_(false) {}  // of the team
    virtual float Cooldown() const = 0;
    virtual bool Cast() = 0;
    virtual bool Stands() const;

    const engine::Ref<Perk> perk_;

private:
    float Length() const;

    const engine::Ref<EntityTower> tower_;
    const bool disabled_;
    bool silenced_ = false, fallen_ = false;
    float timer_ = 0, length_ = 0;
    int releaseCount_ = 0;
};

class SlimeCast final : public SkillCast {
public:
    using SkillCast::SkillCast;
    std::string_view Item() const override { return "SkillBtnSlime"; }

private:
    float Cooldown() const override;
    bool Cast() override;
    bool MustWait() const;
};

// Beside Perk, where its button may be tapped in vain
class MayRefuse {
public:
    virtual ~MayRefuse() = default;
    virtual std::string_view WhyNot() = 0;  // a tip; empty: there is nothing to say
};

class ArtifactCast final : public SkillCast {
public:
    using SkillCast::SkillCast;
    std::string_view Item() const override { return "SkillBtnArtifact"; }

private:
    float Cooldown() const override;
    bool Cast() override;
};

}  // namespace kelvrax
