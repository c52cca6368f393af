#include "engine/ui/Pointer.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Camera.h"
#include "engine/scene/SceneTree.h"
#include "engine/ui/Backdrop.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax::engine {
namespace {

constexpr float DragStarts = 24;  // units; fingers tremble
constexpr double Soon = 0.3;      // s from one tap to the next, for who doesn't look in between

// All that lies under one point, in drawing order.
class Search {
public:
    struct Found {
        Node* node;
        PointerTarget* target;  // its own
        int order;
        bool exact;  // the point lies on it, not only near it
    };

    Search(Node& top, Vec2 point) {
        Visit(top, point, 0, true);
        std::stable_sort(found_.begin(), found_.end(),
                         [](const Found& a, const Found& b) { return a.order < b.order; });
    }

    // The topmost thing that the point lies on, unless it lies near a small target that is part of that.
    const Found* Best() const {
        const Found* near = nullptr;
        for (auto found = found_.rbegin(); found != found_.rend(); ++found) {
            if (!found->exact) {
                near = near ? near : &*found;
                continue;
            }
            const PointerTarget* behind = TargetOf(*found->node);
            return near && (!behind || IsInside(*near->node, behind->GetNode())) ? near : &*found;
        }
        return near;
    }

    static PointerTarget* TargetOf(Node& node) { return node.GetInParents<PointerTarget>(); }
    static bool IsInside(const Node& node, const Node& outer) {
        for (const Node* above = &node; above; above = above->Parent())
            if (above == &outer) return true;
        return false;
    }

private:
    static bool Stops(const Node& node, Vec2 point) {
        if (!node.LocalRect().Contains(point)) return false;
        if (const auto* backdrop = node.Get<Backdrop>()) return backdrop->Covers();
        const auto* image = node.Get<Image>();
        return image && node.Alpha() > 0 && image->GetSprite() && image->GetSprite()->slice > 0;
    }

    void Visit(Node& node, Vec2 outside, int order, bool shown) {
        if (!node.Active() || !node.Touchable()) return;
        const Vec2 point = node.LocalMatrix().Inverse() * outside;
        if (const auto* filter = node.Get<HitFilter>(); filter && !filter->Reaches(point)) return;
        if (node.Order()) {
            order += *node.Order();
            shown = true;  // drawn on its own, whatever it lies in
        }
        auto* target = node.Get<PointerTarget>();
        if (target && !target->Enabled()) target = nullptr;
        const bool exact = shown && (Stops(node, point) || (target && target->Covers(point, false)));
        if (exact || (shown && target && target->Covers(point, true))) found_.push_back({&node, target, order, exact});
        const auto* layout = node.Get<Layout>();
        if (layout && layout->GetKind() == Layout::Kind::Scroll) shown = shown && node.LocalRect().Contains(point);
        for (std::size_t i = 0; i < node.ChildCount(); ++i) Visit(node.Child(i), point, order, shown);
    }

    std::vector<Found> found_;
};

// The form that a node belongs to, or what opens over that as a screen of its own, or the whole world.
Node& FormOf(Node& node) {
    Node *form = &node, *over = nullptr;
    for (; form->Parent() && !form->Parent()->Get<Canvas>(); form = form->Parent())
        if (!over && form->Order()) over = form;
    return over && form->Parent() ? *over : *form;
}

// What lies beside the game, in a wide window, counts at its edge: as far inside as a finger that trembles stays on it.
Vec2 OnScreen(Vec2 pixels) {
    constexpr float Inside = 16;  // units
    const float width = Screen::Pixels().x, edge = Inside * Screen::PixelsPerUnit();
    return {pixels.x < 0 ? edge : pixels.x > width ? width - edge : pixels.x, pixels.y};
}

// None: it lies on the screen itself.
const Camera* CameraOn(const Node& node) {
    const Node* top = &node;
    while (top->Parent()) top = top->Parent();
    return top->Tree() && top == &top->Tree()->World() ? Camera::Main() : nullptr;
}

template <class F>
void Tell(F call) {
    try {
        call();
    } catch (const std::exception& error) {
        Log::Exception("A touch failed", error);
    }
}

}  // namespace

bool TouchBeginsBeside(std::initializer_list<const Node*> parts) {
    return std::ranges::any_of(Input::Touches(), [parts](const Touch& touch) {
        return touch.phase == Touch::Phase::Began && std::ranges::none_of(parts, [&touch](const Node* part) {
                   return part->LocalRect().Contains(part->WorldMatrix().Inverse() * touch.position);
               });
    });
}

bool PointerTarget::Covers(Vec2 point, bool wide) const {
    Rect area = area_.value_or(GetNode().LocalRect());
    if (wide && GetNode().GetFrame()) {
        const Vec2 middle = area.Center(), size{std::max(area.w, LeastSize), std::max(area.h, LeastSize)};
        area = {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
    }
    return area.Contains(point);
}

Vec2 PointerTarget::ToLocal(Vec2 pixels) const {
    const Camera* camera = CameraOn(GetNode());
    return GetNode().WorldMatrix().Inverse() * (camera ? camera->ToWorld(pixels).Flat() : pixels);
}

Node* Pointer::Under(Vec2 pixels) const {
    const Search screens(tree_.Overlay(), pixels);
    if (const Search::Found* best = screens.Best()) return best->node;
    const Camera* camera = Camera::Main();
    if (!camera) return nullptr;
    const Search world(tree_.World(), camera->ToWorld(pixels).Flat());
    const Search::Found* best = world.Best();
    return best ? best->node : nullptr;
}

PointerTarget* Pointer::TargetUnder(Vec2 pixels) const {
    const Vec2 place = OnScreen(pixels);
    Node* node = Under(place);
    PointerTarget* target = node ? Search::TargetOf(*node) : nullptr;
    const bool spans = target && target->GetNode().Size().x >= Canvas::Size().x;
    return place == pixels || spans ? target : nullptr;
}

// Whoever goes on tapping does so without looking, but nobody has to wait longer than this.
bool Pointer::WasTapped(Vec2 pixels) const {
    constexpr double Longest = 1;
    constexpr float Near = 60;
    if (last_.at < 0 || Clock::RealNow() - last_.at > Longest) return false;
    return (OnScreen(pixels) - last_.place).Length() <= Near * Screen::PixelsPerUnit();
}
bool Pointer::TapsOn(Vec2 pixels) const {
    return Clock::RealNow() - last_.again <= Soon && WasTapped(pixels);
}

bool Pointer::IsSecondTap(Vec2 pixels) const {
    const PointerTarget* target = TargetUnder(pixels);
    for (const Node* node = target ? &target->GetNode() : nullptr; node; node = node->Parent())
        if (const auto* list = node->Get<ScrollView>(); list && list->Rushes()) return true;
    const auto* button = target ? target->GetNode().Get<Button>() : nullptr;
    if (button && WasTapped(pixels)) {
        const Node *tapped = last_.form.Get(), &form = FormOf(button->GetNode());
        // A bubble or menu belongs to its page.
        const bool isSame = tapped && (Search::IsInside(*tapped, form) || Search::IsInside(form, *tapped));
        const bool hasOpened = tapped && tapped->ActiveInTree();  // over what was tapped
        const bool goesOn = button->IsExit() || target->GetNode().Size().x >= Canvas::Size().x;
        if (!isSame && (hasOpened ? !goesOn : button->Costs())) return true;
    }
    if (!TapsOn(pixels)) return false;
    if (button && button->ClicksOnce()) return true;
    if (!target || target == last_.target.Get()) return false;
    const bool closes = button && button->IsExit();  // like the screen around a menu that has just opened
    // "Tap to continue" is meant for those who tap on: only a double tap passes it by.
    if (closes && target->GetNode().Size().x >= Canvas::Size().x) return Clock::RealNow() - last_.at <= Soon;
    return closes || last_.form.Get() != &FormOf(target->GetNode());
}

// What lies in a form that has closed under the finger feels it no more.
void Pointer::LeaveClosed() {
    if (!target_ || target_->GetNode().Tree()) return;
    const Ref<PointerTarget> closed = std::exchange(target_, {});
    if (std::exchange(dragging_, false)) Tell([&] { closed->OnEndDrag(event_); });
    Tell([&] { closed->OnPointerUp(event_); });
}

void Pointer::Update(std::span<const Touch> touches) {
    LeaveClosed();
    for (const Touch& touch : touches) {
        if (!finger_ && touch.phase == Touch::Phase::Began)
            Begin(touch);
        else if (finger_ == touch.finger && touch.phase != Touch::Phase::Stationary)
            Move(touch);  // the end brings the last of the way; that may be all of it where pictures are few
        if (finger_ == touch.finger && !touch.Down()) End(touch);
    }
}

void Pointer::Begin(const Touch& touch) {
    finger_ = touch.finger;
    const Vec2 place = OnScreen(touch.position);
    aside_ = touch.position - place;
    event_ = {place, {}, place};
    target_ = TargetUnder(touch.position);
    inside_ = true;
    dragging_ = moved_ = false;
    tapsOn_ = TapsOn(touch.position);
    isSecondTap_ = IsSecondTap(touch.position);
    for (Node* node = target_ ? &target_->GetNode() : nullptr; node; node = node->Parent())
        if (auto* list = node->Get<ScrollView>()) list->Stop();
    if (!target_) return;
    touched_ = target_->ToLocal(place);
    if (!isSecondTap_) Tell([this] { target_->OnPointerDown(event_); });  // some buttons act as soon as they are held
}

void Pointer::Move(const Touch& touch) {
    const Vec2 place = touch.position - aside_;
    event_.moved = place - event_.position;
    if (event_.moved == Vec2{}) return;
    event_.position = place;
    if (!dragging_ && !moved_ && (event_.position - event_.began).Length() > DragStarts * Screen::PixelsPerUnit()) {
        moved_ = true;
        dragging_ = StartDrag();
    }
    if (!target_) return;
    if (dragging_) return Tell([this] { target_->OnDrag(event_); });
    if (inside_ && !target_->Covers(target_->ToLocal(event_.position), true)) {
        inside_ = false;
        Tell([this] { target_->OnPointerExit(event_); });
    }
}

// The nearest target around the touch that wants a drag in this direction gets it.
bool Pointer::StartDrag() {
    const Vec2 way = event_.position - event_.began;
    for (Node* node = target_ ? &target_->GetNode() : nullptr; node; node = node->Parent()) {
        auto* target = node->Get<PointerTarget>();
        if (!target || !target->Enabled() || !target->Drags(way)) continue;
        if (target != target_.Get()) {
            Tell([this] { target_->OnPointerExit(event_); });
            target_ = target;
        }
        Tell([this] {
            if (target_) target_->OnBeginDrag(event_);
        });
        return true;
    }
    return false;
}

// The wheel moves what lies under it; where nothing moves up and down, it moves sideways.
void Pointer::Turn(Vec2 pixels, Vec2 notches) {
    const Node* under = notches == Vec2{} || finger_ ? nullptr : Under(pixels);
    if (!under) return;
    for (const Vec2 way : {notches, Vec2{-notches.y, 0}}) {
        for (auto* scroll = under->GetInParents<ScrollView>(); scroll;) {
            if (scroll->Drags(way)) return scroll->OnWheel(way);
            const Node* around = scroll->GetNode().Parent();
            scroll = around ? around->GetInParents<ScrollView>() : nullptr;
        }
    }
}

// Whether the finger would meet something else by now. What has shrunk or moved under it is met where it was touched.
bool Pointer::IsCovered(const PointerTarget& target) const {
    const auto isMet = [&](Vec2 place) {
        const Node* met = Under(place);
        return met && Search::IsInside(*met, target.GetNode());
    };
    if (isMet(event_.position)) return false;
    const Camera* camera = CameraOn(target.GetNode());
    const Vec2 touched = target.GetNode().WorldMatrix() * touched_;
    return !isMet(camera ? camera->Matrix() * touched : touched);
}

void Pointer::End(const Touch& touch) {
    const Ref<PointerTarget> target = std::exchange(target_, {});
    const bool clicked = touch.phase == Touch::Phase::Ended && inside_ && !dragging_ && !isSecondTap_;
    const bool covered = target && IsCovered(*target);
    finger_.reset();
    if (tapsOn_) last_.again = Clock::RealNow();
    if (target && dragging_) Tell([&] { target->OnEndDrag(event_); });
    if (target) Tell([&] { target->OnPointerUp(event_); });
    if (!target || !clicked || !target->GetNode().ActiveInTree()) return;
    last_ = {event_.began, target, FormOf(target->GetNode()), Clock::RealNow(), Clock::RealNow()};
    if (!covered) Tell([&] { target->OnPointerClick(event_); });
}

void Pointer::Release() {
    if (finger_) End({*finger_, event_.position, Touch::Phase::Canceled});
}

}  // namespace kelvrax::engine
