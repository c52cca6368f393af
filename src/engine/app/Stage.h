// Shows pooled views by the id of their table row: one stage for the items of the screens, one for a battle's entities.
// A view is there at once. Hiding it calls its OnHide and takes it off the screen; with the next Recycle it goes back
// to its pool, from which the next showing of the same layout and class takes it.
#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/app/View.h"

namespace kelvrax::engine {

struct PoolLimits {
    float releaseInterval = 60;  // seconds between two looks for views to release
    int capacity = 16;           // idle views that are kept
    float expireTime = 60;       // seconds that an idle view is kept
};

class Stage {
public:
    struct Row {            // of the table of items or entities
        std::string asset;  // names the layout
        std::string group;  // names the pool
    };

    static Stage& Items();
    static Stage& Entities();
    static Stage& Forms();  // UIForms opens them
    static std::array<Stage*, 3> All() { return {&Forms(), &Entities(), &Items()}; }

    explicit Stage(std::string kind);  // "item", for messages
    Stage(const Stage&) = delete;
    Stage& operator=(const Stage&) = delete;
    ~Stage();

    void SetTable(std::function<const Row*(int id)> table) { table_ = std::move(table); }
    void SetRoot(Node& root) { root_ = root; }  // of what is shown without a parent; else the screen or the world
    Node& Root() const;
    bool AddGroup(const std::string& name, PoolLimits limits);  // false: there is one, which stays as it is

    // Draws these groups one above the other, whatever came first. In each of them lies nearer what stands lower.
    void SetLayers(const std::vector<std::string>& groups);
    std::optional<int> OrderOf(const std::string& group, const Node& node) const;  // for what stands there without it

    // The type View stands for the class that is registered for the layout, if there is one. An item without the
    // record which that needs is shown as it is, as a picture.
    // None: there is no such row or layout, or the view can't be shown with this data. The log says so.
    View* Show(int id, const ViewType& type, Node& parent, UserData data = {}, Scope* owner = nullptr);
    View* Show(const Row& row, const ViewType& type, Node& parent, UserData data = {}, Scope* owner = nullptr);
    void HideAll();
    const std::vector<View*>& Shown() const { return shown_; }  // in no order

    void Recycle();           // gives back what was hidden
    void Update(float real);  // puts layers in order, and releases idle views as their groups' limits say
    void ReleaseIdle();       // all of them

private:
    friend class View;
    friend struct ViewShelf;
    struct Asset;
    struct Group;
    struct Idle;

    Asset* Find(int id);
    Asset& Find(const Row& row);
    View* Show(Asset& asset, const ViewType& type, Node& parent, UserData data, Scope* owner);
    std::optional<Idle> Take(ViewShelf& shelf);
    std::optional<Idle> Take(Asset& asset, const ViewType& type, const UserData& data);
    void Hide(View& view);
    void Leave(View& view);
    static void PartFromGuests(const Node& node);
    static void Arrange(View& view, const Node& root);
    void Store(Idle idle);
    void Release(Group& group, double before);
    void Call(View& view, void (View::*hook)(), const char* name);

    std::string kind_;
    std::function<const Row*(int)> table_;
    Ref<Node> root_;
    std::unordered_map<std::string, Group> groups_;
    std::unordered_map<std::string, Asset> assets_;
    std::unordered_map<int, Asset*> byId_;
    std::vector<View*> shown_;
    std::vector<Idle> hidden_;  // until the next Recycle
    int lastId_ = 0;
    double now_ = 0;
};

}  // namespace kelvrax::engine
