// A butcher of the abyss comes closer, throws its spear on a chain into the wall, and drags itself there. Nothing holds
// it meanwhile.
#include <cmath>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/enemies/Abyss.h"
#include "data/EnumEntity.h"
#include "engine/draw/Painter.h"

namespace kelvrax {
namespace {

// A chain between two places of the field, which hangs a little. Every other link is seen from its edge.
class Detent final : public engine::Component {
public:
    // Both ends are relative to the chain's own node, not places in the world.
    void DrawLength(engine::Vec2 left, engine::Vec2 right) { ends_ = {left, right}; }

protected:
    void OnPaint(engine::Painter& painter) override {
        const float length = std::hypot(ends_[1].x - ends_[0].x, ends_[1].y - ends_[0].y);
        // A length of 1 needs 7 links, as 6.25 is rounded up. At least one link keeps At from
        // dividing by zero; beyond 32 units the 200 links get longer instead of more.
        const int links = std::clamp(static_cast<int>(std::ceil(length / Link)), 1, MaxLength);
        for (int i = 0; i < links; ++i) {
            const std::array link{At(i, links), At(i + 1, links)};
            // The wider outline comes first, so that the steel painted over it leaves a dark rim.
            painter.Strip(link, i % 2 ? Thin + Edge : Wide + Edge, Outline, Outline);
            painter.Strip(link, i % 2 ? Thin : Wide, Steel, Steel);
        }
    }

private:
    static constexpr float Link = 0.16f, Wide = 0.1f, Thin = 0.05f, Edge = 0.05f, Hangs = 0.05f;
    static constexpr int MaxLength = 200;
    static constexpr engine::Color Steel{0.72f, 0.78f, 0.84f}, Outline{0.2f, 0.22f, 0.3f};

    engine::Vec2 At(int index, int links) const {
        const float t = static_cast<float>(index) / static_cast<float>(links);
        const float width = std::abs(ends_[1].x - ends_[0].x);
        // 4t(1 - t) is 0 at both ends and 1 in the middle, so the ends stay in place: a chain 4
        // wide hangs 0.2 lower halfway. One that runs straight up doesn't sag.
        return {std::lerp(ends_[0].x, ends_[1].x, t),
                std::lerp(ends_[0].y, ends_[1].y, t) - 4 * t * (1 - t) * Hangs * width};
    }
    std::array<engine::Vec2, 2> ends_;
};

class EntityAbyssSpearChain final : public EntityLogicEx {
public:
    // Takes places in the world. The spear's node is moved there directly, while the chain gets
    // both ends less its own position.
    void Span(engine::Vec3 spear, engine::Vec3 hand) {
        spear_.SetWorldPosition(spear);
        const engine::Vec3 own = GetNode().WorldPosition();
        chain_.DrawLength({spear.x - own.x, spear.y - own.y}, {hand.x - own.x, hand.y - own.y});
    }

private:
    engine::Node& spear_ = Bind<engine::Node>("leftObject");
    Detent& chain_ = GetNode().Add<Detent>();
};

// It walks until OnExecute finds it has come far enough, then BeginLaunchChain shows the chain and
// ContractChain moves first the spear, then the butcher, until LetGo. While chain_ is set it
// stands still for the usual walk and can't be knocked back; launched_ allows one throw per start.
class EntityAbyssButcherEnemy final : public EntityAbyssBase {
    static constexpr const char* Own = "AbyssButcher";
    static constexpr float Throws = 0.33f, Speed = 6, IntoWall = 0.45f, StopsAt = -2, Highest = 7.2f;
    struct Numbers {
        float Distance = 15;  // that it walks before, in fifths of a unit
        FIELDS(Distance)
    };
    Params<Numbers> numbers_{*this};
    engine::Ref<EntityAbyssSpearChain> chain_;
    engine::Vec3 spear_;
    float beginX_ = 0, untilThrown_ = 0;
    bool launched_ = false;

    bool StandsStill() const override { return static_cast<bool>(chain_); }
    void OnKnockBackByWaveGround(float distance) override {
        if (!chain_) EntityAbyssBase::OnKnockBackByWaveGround(distance);
    }
    void OnStart() override {
        engine::Vec3 here = GetNode().WorldPosition();
        here.y = std::min(here.y, Highest);
        GetNode().SetWorldPosition(here);
        beginX_ = here.x;
        launched_ = false;
        // Dying or leaving in the middle of the pull must not leave the chain on the field.
        AtEnd([this] { LetGo(); });
        Every(0, [this] {  // whatever stuns it
            if (chain_) ContractChain(Level().Now().dt);
        });
    }
    void DoUpdate(const BattleTime& time) override {  // swallowed, it takes the chain along
        if (IsEaten && chain_) chain_->GetNode().SetActive(false);
        EntityAbyssBase::DoUpdate(time);
    }
    void OnExecute(float) override {
        const float x = GetNode().WorldPosition().x;
        // Measured from where it started, so a knock back has to be walked again. The default 15
        // fifths are 3 units.
        if (!launched_ && beginX_ - x >= numbers_->Distance / TowerControl::YardsMultiple) BeginLaunchChain();
    }
    void BeginLaunchChain() {
        launched_ = true;
        spear_ = GetFirePointPos();
        untilThrown_ = Throws;
        chain_ = Level().ShowEntity<EntityAbyssSpearChain>(EnumEntity::monsterChain, EntityData(spear_));
        // Without a chain it just walks on, and as launched_ is already set, it doesn't try again.
        if (!chain_) return;
        // Hidden until the throw in the clip is over; ContractChain shows it after Throws seconds.
        chain_->GetNode().SetActive(false);
        Combat().AddActionControl(Own, ActionControlType::ImmuneControl);
        RemoveAllDeBuff(*this);
        Play("zuantou");
    }
    // First the spear flies into the wall, then its thrower follows it.
    void ContractChain(float seconds) {
        untilThrown_ -= seconds;
        if (untilThrown_ > 0) return;
        chain_->GetNode().SetActive(true);
        const EntityPlayer* wall = Level().Towers().entityPlayer();
        // The spear ends 0.45 behind the wall's point, or behind 0 if there is no wall.
        const float target = (wall ? wall->GetWallPointX() : 0) - IntoWall;
        if (spear_.x > target) {
            // Stopping exactly at the target makes the test above fail at the next call, which
            // starts the pull.
            spear_.x = std::max(spear_.x - Speed * seconds, target);
        } else {
            const engine::Vec3 here = GetNode().WorldPosition();
            // Tested before the step, so the pull never takes it past StopsAt. The return matters
            // too: LetGo has reset chain_, which Span below would use.
            if (here.x - Speed * seconds < StopsAt) return LetGo();
            GetNode().SetWorldPosition(here - engine::Vec3{Speed * seconds, 0});
        }
        chain_->Span(spear_, GetFirePointPos());
    }
    // Also runs at the end when nothing was thrown, so chain_ may be empty. Once it is reset,
    // StandsStill is false again.
    void LetGo() {
        if (chain_) chain_->Hide();
        chain_.Reset();
        Combat().RemoveActionControl(Own);
    }
};
REGISTER_FOES(EntityAbyssButcherEnemy, "EntityAbyssButcherEnemy");

}  // namespace
}  // namespace kelvrax
