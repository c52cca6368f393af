// Base of the numbers that spring from whoever was hit: an amount, or the picture of its kind, with an icon beside it
// where the layout has one. Each looks for a place where it covers none of the others.
#pragma once

#include <vector>

#include "battle/shown/EntityHurtData.h"
#include "engine/motion/Tween.h"
#include "engine/text/Label.h"

namespace kelvrax {

class DamageNumber : public EntityLogicEx {
public:
    ~DamageNumber() override { std::erase(shown_, this); }

protected:
    void OnShow() override;
    void OnHide() override;
    bool Takes(const engine::UserData& data) const override { return data.Get<EntityHurtData>(); }

    EntityHurtData& Data() const { return *GetUserData().Get<EntityHurtData>(); }
    void StandAt(engine::Vec3 offset);   // from who was hit, or beside that
    engine::Vec3 Anchor() const;         // what it follows: who was hit, or where that was
    void SetAmount(std::string amount);  // and puts icon and text around the middle
    void SetMiss();
    // Text and icon fade each for itself: many numbers fade at once, and as one picture each would cost far more.
    void SetFade(float alpha);
    float Fade() const { return fade_; }
    engine::Tween& FadeTo(float alpha, float seconds);
    void SetSize(float size) { GetNode().SetScale({size * Data().SpecialScaleX, size, 1}); }

private:
    void Arrange();
    float CoversAt(engine::Vec3 place) const;  // how much of what others still show

    inline static std::vector<const DamageNumber*> shown_;
    engine::Label* const text_ = Find<engine::Label>("_ttHurt");
    engine::Node* const icon_ = Find<engine::Node>("iconRect");
    mutable engine::Vec3 anchor_;
    engine::Vec3 aside_;
    engine::Vec2 size_;  // in units of the world
    float fade_ = 1;
};

}  // namespace kelvrax
