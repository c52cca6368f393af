/*
 * Shows a list of texts as a drum that seems endless, by laying the same texts out five times and
 * keeping the view within the middle copy. Show only fills the rows and raises a flag; the next
 * OnUpdate lays them out and scrolls to the chosen one. After that each update recentres, marks
 * the middle row, and, once the scroll rests with no finger down, eases to a goal row and reports
 * it through onChosen.
 */
#include "ui/scroll/Picker.h"

#include "engine/device/Input.h"
#include "engine/ui/Layout.h"

namespace kelvrax {

void Picker::OnInit() {
    scroll_ = GetNode().Get<engine::ScrollView>();
    rows_ = &GetNode().Child(0).GetOrAdd<List<std::string>>();
    scroll_->SetClick([this] {  // a text that is tapped comes to the middle
        // A tap 80 above the centre with rows 40 high gives Middle() - 2, two rows further up.
        const float way = scroll_->ToLocal(engine::Input::Cursor()).y - GetNode().LocalRect().Center().y;
        const float height = rows_->Views().front()->GetNode().Size().y;
        GoTo(Middle() - static_cast<int>(std::lround(way / height)));
    });
}

void Picker::Show(std::vector<std::string> texts, int chosen) {
    count_ = static_cast<int>(texts.size());
    chosen_ = chosen;
    std::vector<std::string> drum;
    for (int turn = 0; turn < Turns; ++turn) drum.insert(drum.end(), texts.begin(), texts.end());
    rows_->Show(drum);
    goal_ = -1;
    opens_ = true;
}

float Picker::OffsetOf(int row) const {
    const Node& node = rows_->Views()[static_cast<std::size_t>(row)]->GetNode();
    const float height = node.Size().y;
    // With rows 40 high in a view of 200, row 10 needs 10.5 * 40 - 100 = 320; Middle() is the
    // inverse.
    return (static_cast<float>(row) + 0.5f) * height - GetNode().Size().y / 2;
}

int Picker::Middle() const {
    const float height = rows_->Views().front()->GetNode().Size().y;
    const float row = (scroll_->Offset().y + GetNode().Size().y / 2) / height - 0.5f;
    return std::clamp(static_cast<int>(std::lround(row)), 0, rows_->Count() - 1);
}

void Picker::OnUpdate(FrameTime frame) {
    if (count_ == 0) return;
    if (std::exchange(opens_, false)) {
        engine::Layout::RebuildNow(GetNode());
        scroll_->SetNotch(rows_->Views().front()->GetNode().Size().y);
        scroll_->SetOffset({0, OffsetOf(Turns / 2 * count_ + chosen_)});
    }
    // With 4 texts the middle copy is rows 8 to 11. Row 12 gives (2 - 3) * 4 = -4, so the view
    // jumps to row 8, which has the same text. before_ and goal_ move along, or the jump would
    // count as scrolling and the goal would lie a copy away.
    if (const int away = (Turns / 2 - Middle() / count_) * count_) {  // before it comes to its end
        const float way = static_cast<float>(away) * rows_->Views().front()->GetNode().Size().y;
        scroll_->SetOffset({0, scroll_->Offset().y + way});
        before_ += way;
        if (goal_ >= 0) goal_ += away;
    }
    const int middle = Middle();
    for (int row = 0; row < rows_->Count(); ++row)
        Markup::SetOn(rows_->Views()[static_cast<std::size_t>(row)]->GetNode(), row == middle);

    const float offset = scroll_->Offset().y;
    const bool held = std::ranges::any_of(engine::Input::Touches(), &engine::Touch::Down);
    // A frame without time is skipped before before_ is touched, as an unmoved offset proves
    // nothing there.
    const bool rests = frame.real > 0 && std::exchange(before_, offset) == offset && !held;
    if (goal_ < 0 && rests) goal_ = middle;
    if (goal_ < 0) return;
    if (held) return GoTo(-1);
    const float way = OffsetOf(goal_) - offset;
    // The cap at 1 keeps a long frame from overshooting; 0.05 seconds covers 60% of the way.
    if (std::abs(way) > 1) return scroll_->SetOffset({0, offset + way * std::min(frame.real * 12, 1.0f)});

    const int which = std::exchange(goal_, -1) % count_;
    scroll_->SetOffset({0, OffsetOf(Turns / 2 * count_ + which)});  // as if it turned for ever
    before_ = scroll_->Offset().y;
    if (std::exchange(chosen_, which) != which && onChosen) onChosen(which);
}

}  // namespace kelvrax
