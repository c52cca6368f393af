#include "engine/scene/Node.h"

#include <algorithm>
#include <numbers>

#include "engine/base/Log.h"
#include "engine/motion/Task.h"
#include "engine/scene/SceneTree.h"

namespace kelvrax::engine {
namespace {

Affine Turned(float degrees, Vec3 scale) {
    if (degrees == 0) return {scale.x, 0, 0, scale.y, 0, 0};
    const float angle = degrees * std::numbers::pi_v<float> / 180;
    const float c = std::cos(angle), s = std::sin(angle);
    return {c * scale.x, s * scale.x, -s * scale.y, c * scale.y, 0, 0};
}

// From the coordinates in a node to those around it, and from the world's to those in a node. Battles ask for places
// all the time, and hardly anything in the world is turned: there it takes no matrices.
bool IsPlain(const Node& node) {
    return !node.GetFrame() && node.Angle() == 0;
}
Vec3 Out(const Node& node, Vec3 inside) {
    const Vec3 at = node.Position(), scale = node.Scale();
    if (IsPlain(node)) return {at.x + scale.x * inside.x, at.y + scale.y * inside.y, at.z + inside.z};
    return {node.LocalMatrix() * inside.Flat(), at.z + inside.z};
}
Vec3 Into(const Node* node, Vec3 world) {
    if (!node) return world;
    const Vec3 around = Into(node->Parent(), world), at = node->Position(), scale = node->Scale();
    const float z = around.z - at.z;
    if (IsPlain(*node) && scale.x != 0 && scale.y != 0)
        return {(around.x - at.x) / scale.x, (around.y - at.y) / scale.y, z};
    return {node->LocalMatrix().Inverse() * around.Flat(), z};
}

// One failing component must not keep the others from theirs.
template <class F>
void Guard(F hook) {
    try {
        hook();
    } catch (const std::exception& error) {
        Log::Exception("A component failed", error);
    }
}

std::vector<std::unique_ptr<Node>> deadNodes;
std::vector<std::unique_ptr<Component>> deadComponents;

}  // namespace

Node::Calls::~Calls() {
    while (depth_ == 1 && !(deadNodes.empty() && deadComponents.empty())) {  // whose end may bring more
        const auto nodes = std::exchange(deadNodes, {});
        const auto components = std::exchange(deadComponents, {});
    }
    --depth_;
}

void Node::Calls::Keep(std::unique_ptr<Node> node) {
    deadNodes.push_back(std::move(node));
}
void Node::Calls::Keep(std::unique_ptr<Component> component) {
    deadComponents.push_back(std::move(component));
}

Node::~Node() {
    const Calls calls;
    ForgetRefs();
    active_ = false;
    RefreshActive();
    // One by one: the end of one may take away its neighbours.
    while (!children_.empty()) {
        const std::unique_ptr<Node> last = std::move(children_.back());
        children_.pop_back();
    }
    for (std::size_t i = 0; i < components_.size(); ++i) Guard([&] { components_[i]->OnDestroy(); });
}

void Node::ForgetAll() {
    ForgetRefs();
    for (const auto& component : components_) component->ForgetRefs();
    for (const auto& child : children_) child->ForgetAll();
}

std::string Node::Path() const {
    return parent_ ? parent_->Path() + "/" + name_ : name_;
}

SceneTree* Node::Tree() const {
    const Node* top = this;
    while (top->parent_) top = top->parent_;
    return top->tree_;
}

Node& Node::Add(std::unique_ptr<Node> child) {
    const Calls calls;
    Node& added = *child;
    added.parent_ = this;
    children_.push_back(std::move(child));
    added.RefreshActive();
    TellChildrenChanged();
    return added;
}

Node& Node::NewChild(std::string name) {
    return Add(std::make_unique<Node>(std::move(name)));
}

std::unique_ptr<Node> Node::Detach() {
    if (!parent_) return nullptr;
    const Calls calls;
    Node& parent = *parent_;
    const auto place = std::find_if(parent.children_.begin(), parent.children_.end(),
                                    [this](const auto& child) { return child.get() == this; });
    if (place == parent.children_.end()) return nullptr;  // it is being destroyed
    std::unique_ptr<Node> self = std::move(*place);
    parent.children_.erase(place);
    parent_ = nullptr;
    RefreshActive();
    parent.TellChildrenChanged();
    return self;
}

void Node::SetParent(Node& parent, bool keepWorld) {
    if (&parent == parent_) return;
    for (const Node* above = &parent; above; above = above->parent_)
        if (above == this) return;  // a node can't hang below itself
    const Calls calls;
    const Vec3 position = WorldPosition();
    const float angle = WorldAngle();
    const Affine before = WorldMatrix();
    // Moved in one step, so that nothing inside stops and starts on the way.
    const auto place = std::find_if(parent_->children_.begin(), parent_->children_.end(),
                                    [this](const auto& child) { return child.get() == this; });
    std::unique_ptr<Node> self = std::move(*place);
    Node& old = *parent_;
    old.children_.erase(place);
    parent_ = &parent;
    parent.children_.push_back(std::move(self));
    if (frame_) frame_->place = {};  // the new parent's layout finds another
    if (keepWorld) {
        SetWorldAngle(angle);
        const Affine now = WorldMatrix();
        const float was = std::hypot(before.a, before.b), is = std::hypot(now.a, now.b);
        const float wasY = std::hypot(before.c, before.d), isY = std::hypot(now.c, now.d);
        if (is > 0 && isY > 0) scale_ = {scale_.x * was / is, scale_.y * wasY / isY, scale_.z};
        SetWorldPosition(position);
    }
    RefreshActive();
    old.TellChildrenChanged();
    parent.TellChildrenChanged();
}

int Node::SiblingIndex() const {
    if (!parent_) return 0;
    const auto& all = parent_->children_;
    return static_cast<int>(
        std::find_if(all.begin(), all.end(), [this](const auto& child) { return child.get() == this; }) - all.begin());
}

void Node::SetSiblingIndex(int index) {
    if (!parent_) return;
    auto& all = parent_->children_;
    const int from = SiblingIndex(), to = std::clamp(index, 0, static_cast<int>(all.size()) - 1);
    if (from < to) std::rotate(all.begin() + from, all.begin() + from + 1, all.begin() + to + 1);
    if (from > to) std::rotate(all.begin() + to, all.begin() + from, all.begin() + from + 1);
    if (from != to) parent_->TellChildrenChanged();
}

Node* Node::Find(std::string_view path) const {
    const auto slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (const auto& child : children_) {
        if (child->name_ != first) continue;
        if (slash == std::string_view::npos) return child.get();
        if (Node* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

Node* Node::FindAnywhere(std::string_view name) const {
    for (const auto& child : children_) {
        if (child->name_ == name) return child.get();
        if (Node* found = child->FindAnywhere(name)) return found;
    }
    return nullptr;
}

void Node::Destroy() {
    if (dying_) return;
    SceneTree* tree = Tree();
    if (!tree) return DestroyNow();
    dying_ = true;
    SetActive(false);
    tree->Bury(*this);
}

void Node::DestroyNow() {
    std::unique_ptr<Node> self = Detach();
    if (!self || !Calls::Running()) return;
    ForgetAll();
    Calls::Keep(std::move(self));
}

void Node::SetActive(bool active) {
    if (active_ == active || (active && dying_)) return;
    const Calls calls;
    active_ = active;
    RefreshActive();
    if (parent_) parent_->Reshape();
}

void Node::RefreshActive() {
    const bool now = active_ && (parent_ ? parent_->activeInTree_ : tree_ != nullptr);
    if (now == activeInTree_) return;
    const Calls calls;
    activeInTree_ = now;
    // Until all agree: hooks may add and move components and children, and hide this node again.
    const auto componentAgrees = [this](const auto& component) {
        return component->running_ == (component->enabled_ && activeInTree_);
    };
    const auto childAgrees = [this](const auto& child) {
        return child->activeInTree_ == (child->active_ && activeInTree_);
    };
    do {
        for (std::size_t i = 0; i < components_.size(); ++i) Refresh(*components_[i]);
    } while (!std::ranges::all_of(components_, componentAgrees));
    while (!std::ranges::all_of(children_, childAgrees))
        for (std::size_t i = 0; i < children_.size(); ++i) children_[i]->RefreshActive();
}

void Node::Refresh(Component& component) {
    if (!activeInTree_) component.StopAllRoutines();
    const bool runs = component.enabled_ && activeInTree_;
    if (runs == component.running_) return;
    component.running_ = runs;
    if (runs) {
        Tree()->Enlist(component);
        Guard([&] { component.OnEnable(); });
    } else {
        component.tree_->Dismiss(component);
        Guard([&] { component.OnDisable(); });
    }
}

void Node::TellChildrenChanged() {
    const Calls calls;
    for (std::size_t i = 0; i < components_.size(); ++i) Guard([&] { components_[i]->OnChildrenChanged(); });
    Reshape();
}

void Node::Reshape() {
    const Calls calls;
    for (std::size_t i = 0; i < components_.size(); ++i) components_[i]->OnReshaped();
}

void Node::Attach(std::unique_ptr<Component> component, Hooks hooks) {
    const Calls calls;
    Component& added = *component;
    added.hooks_ = hooks;
    components_.push_back(std::move(component));
    added.OnCreate();
    if (std::ranges::find(components_, &added, &std::unique_ptr<Component>::get) != components_.end()) Refresh(added);
}

void Node::Remove(Component& component) {
    const Calls calls;
    component.SetEnabled(false);
    const auto place = std::ranges::find(components_, &component, &std::unique_ptr<Component>::get);
    if (place == components_.end()) return;  // it has removed itself
    std::unique_ptr<Component> removed = std::move(*place);
    components_.erase(place);
    removed->StopAllRoutines();
    Guard([&] { removed->OnDestroy(); });
    removed->ForgetRefs();
    Calls::Keep(std::move(removed));
}

Component::Component() : node_(host_) {}
Component::~Component() = default;

Ref<Routine> Component::StartRoutine(Task<> task) {
    if (!node_->activeInTree_) {
        Log::Warning("{} is hidden, so it starts no routine", node_->Path());
        return {};
    }
    if (!routines_) routines_ = std::make_unique<Routines>();
    return routines_->Start(std::move(task));
}

void Component::StopAllRoutines() {
    if (routines_) routines_->StopAll();
}

void Component::SetEnabled(bool enabled) {
    if (enabled_ == enabled) return;
    const Node::Calls calls;
    enabled_ = enabled;
    node_->Refresh(*this);
}

Vec2 Node::AnchorPoint() const {
    const Rect parent = parent_ ? parent_->LocalRect() : Rect{};
    const Frame& f = *frame_;
    const Vec2 at = f.anchorMin + (f.anchorMax - f.anchorMin) * f.pivot;
    return {parent.x + parent.w * at.x, parent.y + parent.h * at.y};
}

Vec3 Node::Position() const {
    return frame_ ? Vec3(AnchorPoint() + frame_->place + frame_->anchored, position_.z) : position_;
}

void Node::SetPosition(Vec3 position) {
    if (frame_) frame_->anchored = position.Flat() - AnchorPoint() - frame_->place;
    position_ = position;
}

Vec3 Node::WorldPosition() const {
    Vec3 place = Position();
    for (const Node* around = parent_; around; around = around->parent_) place = Out(*around, place);
    return place;
}

void Node::SetWorldPosition(Vec3 position) {
    SetPosition(Into(parent_, position));
}

float Node::WorldAngle() const {
    return angle_ + (parent_ ? parent_->WorldAngle() : 0);
}
void Node::SetWorldAngle(float degrees) {
    angle_ = degrees - (parent_ ? parent_->WorldAngle() : 0);
}

Affine Node::LocalMatrix() const {
    const Vec3 position = Position();
    Affine matrix = Turned(angle_, scale_);
    matrix.x = position.x;
    matrix.y = position.y;
    if (!frame_ || (angle_ == 0 && scale_.x == 1 && scale_.y == 1)) return matrix;
    const Vec2 middle = LocalRect().Center();
    return Affine{1, 0, 0, 1, middle.x, middle.y} * matrix * Affine{1, 0, 0, 1, -middle.x, -middle.y};
}

Affine Node::WorldMatrix() const {
    return parent_ ? parent_->WorldMatrix() * LocalMatrix() : LocalMatrix();
}

Frame& Node::MakeFrame() {
    if (!frame_) frame_ = std::make_unique<Frame>();
    return *frame_;
}

Vec2 Node::Size() const {
    if (!frame_) return {};
    const Vec2 span = frame_->anchorMax - frame_->anchorMin;
    return span == Vec2{} || !parent_ ? frame_->size : parent_->Size() * span + frame_->size;
}

void Node::SetSize(Vec2 size) {
    Frame& frame = MakeFrame();
    frame.size = frame.size + size - Size();
    frame.sized = true;
    Reshape();
}

Rect Node::LocalRect() const {
    if (!frame_) return {};
    const Vec2 size = Size();
    return {-frame_->pivot.x * size.x, -frame_->pivot.y * size.y, size.x, size.y};
}

}  // namespace kelvrax::engine
