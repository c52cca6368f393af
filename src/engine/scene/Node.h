// One object of a scene or a screen: a place in the tree, a transform, and the components that make it do something.
// A parent owns its children and a node its components; everybody else keeps Refs.
// Nodes need no window: a whole battle can be stepped in a test.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace kelvrax::engine {

class SceneTree;

// The rectangle of a UI node. It hangs on a part of its parent's rectangle, so it follows the parent's size by itself.
struct Frame {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f};  // in the parent's rectangle, 0 to 1 from its bottom left corner
    Vec2 pivot{0.5f, 0.5f};  // the node's own point that is placed; its coordinates begin there
    Vec2 place;              // from the anchors' point; belongs to the layout, if there is one
    Vec2 anchored;           // from there to the pivot; belongs to whoever moves the node
    Vec2 size;               // in addition to what the anchors span
    bool sized = false;      // by SetSize: layouts keep it
};

class Node final : public Trackable {
public:
    explicit Node(std::string name = {}) : name_(std::move(name)) {}
    ~Node() override;

    const std::string& Name() const { return name_; }
    void SetName(std::string name) { name_ = std::move(name); }
    std::string Path() const;  // "root/child/name", for messages

    // Tree
    Node* Parent() const { return parent_; }
    SceneTree* Tree() const;  // none for nodes that no tree holds
    std::size_t ChildCount() const { return children_.size(); }
    Node& Child(std::size_t index) const { return *children_[index]; }
    Node& Add(std::unique_ptr<Node> child);
    Node& NewChild(std::string name = {});
    void SetParent(Node& parent, bool keepWorld);
    std::unique_ptr<Node> Detach();  // hands the node to the caller
    int SiblingIndex() const;
    void SetSiblingIndex(int index);                  // too large: last
    Node* Find(std::string_view path) const;          // "a/b" below this node; finds hidden nodes too
    Node* FindAnywhere(std::string_view name) const;  // the first of that name in the whole subtree
    void Destroy();                                   // at the end of the frame; hidden at once
    void DestroyNow();

    // A node runs while it and all above it are active.
    bool Active() const { return active_; }
    void SetActive(bool active);
    bool ActiveInTree() const { return activeInTree_; }

    // Transform. For UI nodes the position follows from the frame; turning and scaling go around the rectangle's
    // middle.
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Vec3 WorldPosition() const;
    void SetWorldPosition(Vec3 position);
    float Angle() const { return angle_; }
    void SetAngle(float degrees) { angle_ = degrees; }
    float WorldAngle() const;
    void SetWorldAngle(float degrees);
    Vec3 Scale() const { return scale_; }
    void SetScale(Vec3 scale) { scale_ = scale; }
    void SetScale(float scale) { scale_ = {scale, scale, scale}; }
    Affine LocalMatrix() const;
    Affine WorldMatrix() const;

    // UI nodes
    Frame* GetFrame() const { return frame_.get(); }
    Frame& MakeFrame();
    Vec2 Size() const;        // of the rectangle; 0 without a frame
    void SetSize(Vec2 size);  // whatever the anchors span
    void Reshape();           // tells the layout that the node now asks for another size
    Rect LocalRect() const;   // in the node's own coordinates

    // Look and touch of the node and everything inside
    float Alpha() const { return alpha_; }
    void SetAlpha(float alpha) { alpha_ = alpha; }
    float Grey() const { return grey_; }
    void SetGrey(float grey) { grey_ = grey; }  // 1: no colour
    bool Touchable() const { return touchable_; }
    void SetTouchable(bool touchable) { touchable_ = touchable; }  // false: touches go through
    // Nodes with an order are drawn (with what they hold) by it, whatever their place in the tree; equals in tree
    // order. Inside of another such node it counts from that one's, so that a screen takes along what lies above it. It
    // counts from the order of the nearest node above that has one: what is 3 in a form at 500 is drawn at 503.
    std::optional<int> Order() const { return order_; }
    void SetOrder(std::optional<int> order) { order_ = order; }

    const std::string& Tag() const { return tag_; }
    void SetTag(std::string tag) { tag_ = std::move(tag); }
    int Layer() const { return layer_; }
    void SetLayer(int layer) { layer_ = layer; }

    // Components
    template <class T, class... A>
    T& Add(A&&... args) {
        const Hosting hosting(*this);  // so that the component's constructor knows its node
        auto component = std::make_unique<T>(std::forward<A>(args)...);
        T& added = *component;
        Attach(std::move(component), Component::HooksOf<T>());
        return added;
    }
    template <class T>
    T* Get() const {
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) return found;
        return nullptr;
    }
    template <class T>
    T& GetOrAdd() {
        T* found = Get<T>();
        return found ? *found : Add<T>();
    }
    template <class T>
    T* GetInChildren(bool withInactive = false) const {  // this node first
        if (!withInactive && !activeInTree_) return nullptr;
        if (T* found = Get<T>()) return found;
        for (const auto& child : children_)
            if (T* found = child->GetInChildren<T>(withInactive)) return found;
        return nullptr;
    }
    template <class T>
    std::vector<T*> GetAllInChildren(bool withInactive = false) const {
        std::vector<T*> all;
        Collect(all, withInactive);
        return all;
    }
    template <class T>
    T* GetInParents() const {  // this node first
        for (const Node* node = this; node; node = node->parent_)
            if (T* found = node->Get<T>()) return found;
        return nullptr;
    }
    void Remove(Component& component);
    const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

private:
    friend class SceneTree;
    friend class Component;

    struct Hosting {
        explicit Hosting(Node& node) : outer(std::exchange(Component::host_, &node)) {}
        ~Hosting() { Component::host_ = outer; }
        Node* outer;
    };
    // Alive while hooks run. They may destroy anything, themselves too: it leaves the tree at once, and its memory goes
    // when the outermost of these ends.
    class Calls {
    public:
        Calls() { ++depth_; }
        ~Calls();
        static bool Running() { return depth_ > 0; }
        static void Keep(std::unique_ptr<Node> node);
        static void Keep(std::unique_ptr<Component> component);

    private:
        static inline int depth_ = 0;
    };
    void Attach(std::unique_ptr<Component> component, Hooks hooks);
    void ForgetAll();
    void RefreshActive();
    void Refresh(Component& component);
    void TellChildrenChanged();
    Vec2 AnchorPoint() const;
    template <class T>
    void Collect(std::vector<T*>& all, bool withInactive) const {
        if (!withInactive && !activeInTree_) return;
        for (const auto& component : components_)
            if (auto* found = dynamic_cast<T*>(component.get())) all.push_back(found);
        for (const auto& child : children_) child->Collect(all, withInactive);
    }

    std::string name_, tag_;
    Node* parent_ = nullptr;
    SceneTree* tree_ = nullptr;  // set on top nodes only
    std::vector<std::unique_ptr<Node>> children_;
    std::vector<std::unique_ptr<Component>> components_;
    std::unique_ptr<Frame> frame_;
    Vec3 position_, scale_{1, 1, 1};
    float angle_ = 0, alpha_ = 1, grey_ = 0;
    std::optional<int> order_;
    int layer_ = 0;
    bool active_ = true, activeInTree_ = false, touchable_ = true, dying_ = false;
};

}  // namespace kelvrax::engine
