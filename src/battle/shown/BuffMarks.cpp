#include "battle/shown/BuffMarks.h"

#include <algorithm>

#include "battle/combat/CombatEntity.h"
#include "battle/shown/DebuffItem.h"
#include "data/tables/enemies/DataEnemy.h"
#include "data/tables/skills/DataBuffMark.h"
#include "data/tables/skills/DataStatusEffectsConfig.h"
#include "engine/draw/Bar.h"
#include "engine/draw/Image.h"
#include "engine/ui/Markup.h"

namespace kelvrax {
namespace {

constexpr std::size_t IconsInLine = 3;
constexpr float IconSize = 0.36f, IconStep = 0.37f;

const std::vector<const BuffMark*>& MarksOf(BuffMarks::Fighter fighter, const CombatEntity* combat,
                                            const std::string& buff) {
    const DataBuffMark& marks = GetData<DataBuffMark>();
    const auto& giants = marks.Of("Challenge", buff);
    if (combat && combat->IsBossChallengeMonster && !giants.empty()) return giants;
    return marks.Of(fighter == BuffMarks::Hero ? "Hero" : "Enemy", buff);
}
bool IsIn(const std::vector<const BuffMark*>& marks, const BuffMark* mark) {
    return std::ranges::find(marks, mark) != marks.end();
}

// Its own shadow grows over it as its time runs out.
void ShowPicture(engine::Node& icon, const BuffMark& mark) {
    const auto* row = GetData<DataStatusEffectsConfig>().GetEffectPath(mark.Icon);
    const auto* sprite = row ? engine::Sprites::Find(row->Path) : nullptr;
    engine::Markup::Find(icon, "icon")->Get<engine::Image>()->SetSprite(sprite);
    engine::Markup::Find(icon, "elapsed")->Get<engine::Bar>()->SetSprite(sprite);
    if (sprite) icon.SetScale(IconSize * 100 / sprite->size.x);
}

}  // namespace

void BuffMarks::Begin(Fighter fighter, CombatEntity& combat, int enemyId, bool big) {
    End();
    fighter_ = fighter;
    combat_ = combat;
    enemyId_ = enemyId;
    big_ = big;
}
void BuffMarks::End() {
    for (auto& [mark, view] : shown_)
        if (view) view->Hide();
    shown_.clear();
    icons_.clear();
    ShowIcons();
    combat_.Reset();
}

void BuffMarks::Came(const std::string& buff) {
    if (!combat_) return;
    for (const BuffMark* mark : MarksOf(fighter_, combat_.Get(), buff)) Show(*mark);
}
void BuffMarks::Gone(const std::string& buff) {
    if (!combat_) return;
    for (const BuffMark* mark : MarksOf(fighter_, combat_.Get(), buff))
        if (std::ranges::none_of(mark->Names, [&](const std::string& name) {
                return combat_->QuickHaveBuff(name) || combat_->HasStatus(name);
            }))
            Hide(*mark);
}
bool BuffMarks::Shows(const std::string& buff) const {
    if (shown_.empty() && icons_.empty()) return false;  // heroes ask with each frame
    return std::ranges::any_of(MarksOf(fighter_, combat_.Get(), buff), [&](const BuffMark* mark) {
        const auto found = shown_.find(mark);
        return (found != shown_.end() && found->second) || IsIn(icons_, mark);
    });
}

void BuffMarks::Show(const BuffMark& mark) {
    if (!mark.Icon.empty()) {
        if (!IsIn(icons_, &mark)) icons_.push_back(&mark);
        return ShowIcons();
    }
    engine::Ref<engine::View>& view = shown_[&mark];
    if (view) return;
    auto* anchor = bearer_.Find<engine::Node>(mark.Place.empty() ? mark.Anchor : "buff");
    const auto* own = mark.Place.empty() ? nullptr : GetData<DataEnemy>().GetBuffTransformConfig(enemyId_, mark.Place);
    if (!anchor || (!own && !mark.Place.empty())) return;
    view = bearer_.ShowItem(mark.Item, *anchor);
    if (!view) return;
    engine::Node& node = view->GetNode();
    const float scale = own ? static_cast<float>(own->scale) : big_ ? mark.BigScale : mark.Scale;
    node.SetPosition(own    ? engine::Vec3{static_cast<float>(own->posX), static_cast<float>(own->posY)}
                     : big_ ? engine::Vec3{mark.BigX, mark.BigY}
                            : engine::Vec3{mark.X, mark.Y});
    node.SetScale(scale > 0 ? scale : 1);
    if (engine::Markup::Find(node, "countText")) node.GetOrAdd<DebuffItem>().Show(mark, *combat_);
}
void BuffMarks::Hide(const BuffMark& mark) {
    if (std::erase(icons_, &mark)) return ShowIcons();
    const auto found = shown_.find(&mark);
    if (found == shown_.end()) return;
    if (found->second) found->second->Hide();
    shown_.erase(found);
}

// From its feet upwards behind its back, where they cover no other hero. The nodes stay for the next ones.
void BuffMarks::ShowIcons() {
    auto* row = bearer_.Find<engine::Node>("buffCont");
    if (!row) return;
    while (row->ChildCount() < icons_.size()) row->Add(engine::Markup::Game().Make("StatusIcon")).Add<DebuffItem>();
    for (std::size_t i = 0; i < row->ChildCount(); ++i) {
        engine::Node& node = row->Child(i);
        node.SetActive(i < icons_.size());
        if (!node.Active()) continue;
        ShowPicture(node, *icons_[i]);
        node.Get<DebuffItem>()->Show(*icons_[i], *combat_);
        node.SetPosition(
            {static_cast<float>(i / IconsInLine) * IconStep, static_cast<float>(i % IconsInLine) * IconStep});
    }
}

}  // namespace kelvrax
