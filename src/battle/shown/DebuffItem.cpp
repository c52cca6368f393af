#include "battle/shown/DebuffItem.h"

#include <algorithm>

#include "battle/buffs/BuffKind.h"
#include "battle/combat/CombatEntity.h"
#include "data/tables/skills/DataBuffMark.h"
#include "engine/draw/Bar.h"
#include "engine/text/Label.h"
#include "engine/ui/Markup.h"

namespace kelvrax {
namespace {

bool CanStack(const std::string& buff) {
    const BuffKind* kind = GetData<DataBuffKinds>().Find(buff);
    return kind && kind->stackLimit > 1;
}

template <class T>
T* Part(engine::Node& mark, const char* id) {
    engine::Node* node = engine::Markup::Find(mark, id);
    return node ? node->Get<T>() : nullptr;
}

}  // namespace

void DebuffItem::Show(const BuffMark& mark, CombatEntity& fighter) {
    mark_ = &mark;
    fighter_ = fighter;
    shownCount_ = -1;
    OnUpdate({});
}

void DebuffItem::OnUpdate(engine::FrameTime) {
    if (!fighter_) return;
    float elapsed = 0;
    int stacked = 0, single = 0;
    for (const std::string& buff : mark_->Names) {
        elapsed = std::max(elapsed, fighter_->GetBuffDurationPercent(buff));
        const int own = mark_->Uncounted ? 0 : fighter_->GetBuffStackCount(buff);
        (own > 1 || (own > 0 && CanStack(buff)) ? stacked : single) += own;
    }
    const int count = stacked > 0 ? stacked + single : 0;  // what can't stack only adds to what does
    if (auto* bar = Part<engine::Bar>(GetNode(), "elapsed")) bar->SetValue(elapsed);
    auto* text = Part<engine::Label>(GetNode(), "countText");
    if (!text || std::exchange(shownCount_, count) == count) return;
    text->GetNode().SetActive(count > 0);
    text->SetText(std::to_string(count));
}

}  // namespace kelvrax
