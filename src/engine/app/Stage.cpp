/*
 * Shows views and keeps them for further use. A row leads to an Asset, which has a shelf of idle
 * views for each class; Show takes one from there or makes it, enters it in shown_ and with its
 * owner, and runs its hooks. Hide undoes that and parks the node in hidden_, until Recycle puts it
 * back on its shelf in its first placement, or drops it when the group is full. Update keeps the
 * drawing order and releases what has been idle too long. A view's id_ is zero while it isn't
 * shown.
 */
#include "engine/app/Stage.h"

#include <deque>

#include "engine/app/App.h"
#include "engine/app/Layouts.h"
#include "engine/base/Log.h"
#include "engine/draw/Image.h"
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace kelvrax::engine {
namespace {

// How a layout stands before anybody has moved it.
struct Placement {
    explicit Placement(const Node& node)
        : position(node.Position()),
          scale(node.Scale()),
          angle(node.Angle()),
          alpha(node.Alpha()),
          grey(node.Grey()),
          order(node.Order()),
          layer(node.Layer()),
          touchable(node.Touchable()) {
        if (node.GetFrame()) frame = *node.GetFrame();
    }
    void Restore(Node& node) const {
        // The frame is put back instead of the position where a layout has one.
        if (frame) {
            node.MakeFrame() = *frame;
            node.Reshape();  // its layout gives it a size again, though nothing else may have changed
        } else {
            node.SetPosition(position);
        }
        node.SetScale(scale);
        node.SetAngle(angle);
        node.SetAlpha(alpha);
        node.SetGrey(grey);
        node.SetOrder(order);
        node.SetLayer(layer);
        node.SetTouchable(touchable);
    }

    Vec3 position, scale;
    float angle, alpha, grey;
    std::optional<int> order;
    int layer;
    bool touchable;
    std::optional<Frame> frame;
};

// What lies inside begins anew with its next showing, too: lists at their top, and nothing shines that was about to
// fade.
void Calm(const Node& node) {
    for (ScrollView* scroll : node.GetAllInChildren<ScrollView>(true)) {
        scroll->Stop();
        scroll->SetOffset({});
    }
    for (Image* image : node.GetAllInChildren<Image>(true)) image->SetFlash(0);
}

}  // namespace

// The node carries the view, so the pointer is good for as long as the node is.
struct Stage::Idle {
    std::unique_ptr<Node> node;
    View* view;
    double since = 0;
};

struct Stage::Group {
    PoolLimits limits;
    float sinceRelease = 0;
    // Counts the idle views on all shelves of the group, as the capacity is shared; whoever adds
    // to or takes from a shelf must keep it right.
    int idle = 0;
    std::optional<int> layer{};

    // What lies lower is drawn with a higher order. In layer 1 a node at y = 2 gets 200000 - 100 =
    // 199900. The clamp keeps each layer within 49999 of its middle, so that two never mix.
    std::optional<int> OrderOf(const Node& node) const {
        constexpr int Layer = 100000, Near = 50000;
        constexpr float Steps = 50;  // in a unit of the world
        if (!layer) return {};
        return (*layer + 1) * Layer + std::clamp(static_cast<int>(-node.Position().y * Steps), -Near + 1, Near - 1);
    }
};

struct Stage::Asset {
    std::string name;
    Group& group;
    const ViewType* own;  // registered for the layout
    // Held by pointer, because views keep the address of their shelf while the vector grows.
    std::vector<std::unique_ptr<ViewShelf>> shelves;

    ViewShelf& ShelfOf(const ViewType& type);
};

// The idle views of one layout and class.
struct ViewShelf {
    const ViewType& type;
    Stage::Asset& asset;
    // Taken from the first node that is made, before its class is added, and used for all later
    // ones.
    std::optional<Placement> placement;
    std::deque<Stage::Idle> idle;  // the longest idle first
};

ViewShelf& Stage::Asset::ShelfOf(const ViewType& type) {
    for (const auto& shelf : shelves)
        if (&shelf->type == &type) return *shelf;
    return *shelves.emplace_back(new ViewShelf{type, *this});
}

const std::string& View::Asset() const {
    return shelf_->asset.name;
}

Stage& Stage::Items() {
    // Never deleted, so no view is hidden while the program's statics are taken down.
    static auto& stage = *new Stage("item");
    return stage;
}

Stage& Stage::Entities() {
    static auto& stage = *new Stage("entity");
    return stage;
}

Stage& Stage::Forms() {
    static auto& stage = *new Stage("UI form");
    return stage;
}

Stage::Stage(std::string kind) : kind_(std::move(kind)) {}
Stage::~Stage() {
    HideAll();
}

Node& Stage::Root() const {
    if (root_) return *root_;
    return this == &Forms() ? Canvas::Of(App::Tree()) : App::Tree().World();
}

bool Stage::AddGroup(const std::string& name, PoolLimits limits) {
    // False if the group exists already, whose limits then stay.
    return groups_.try_emplace(name, Group{limits}).second;
}

void Stage::SetLayers(const std::vector<std::string>& groups) {
    for (std::size_t i = 0; i < groups.size(); ++i) groups_[groups[i]].layer = static_cast<int>(i);
}
std::optional<int> Stage::OrderOf(const std::string& group, const Node& node) const {
    const auto known = groups_.find(group);
    return known == groups_.end() ? std::nullopt : known->second.OrderOf(node);
}
// What another node has taken in is drawn with that.
void Stage::Arrange(View& view, const Node& root) {
    const Group& group = view.shelf_->asset.group;
    Node& node = view.GetNode();
    // The order counts among the children of the root only; a view that hangs elsewhere loses its
    // own.
    if (group.layer) node.SetOrder(node.Parent() == &root ? group.OrderOf(node) : std::nullopt);
}

Stage::Asset* Stage::Find(int id) {
    if (const auto known = byId_.find(id); known != byId_.end()) return known->second;
    const Row* row = table_ ? table_(id) : nullptr;
    if (!row) {
        Log::Error("Can not load {} id '{}' from data table.", kind_, id);
        return nullptr;
    }
    // Kept for the next time. Ids whose rows name the same asset share one Asset and its idle
    // views.
    return byId_[id] = &Find(*row);
}

Stage::Asset& Stage::Find(const Row& row) {
    if (const auto known = assets_.find(row.asset); known != assets_.end()) return known->second;
    // The first row that names an asset settles its group; later rows get the same Asset, whatever
    // group they name.
    Group& group = groups_.try_emplace(row.group).first->second;
    const ViewType* own = Markup::Game().TypeOf(Layouts::NameOf(row.asset));
    return assets_.emplace(row.asset, Asset{row.asset, group, own, {}}).first->second;
}

View* Stage::Show(int id, const ViewType& type, Node& parent, UserData data, Scope* owner) {
    Asset* asset = Find(id);
    return asset ? Show(*asset, type, parent, std::move(data), owner) : nullptr;
}

View* Stage::Show(const Row& row, const ViewType& type, Node& parent, UserData data, Scope* owner) {
    return Show(Find(row), type, parent, std::move(data), owner);
}

std::optional<Stage::Idle> Stage::Take(ViewShelf& shelf) {
    if (!shelf.idle.empty()) {
        // The view that was stored last goes out first, so the surplus grows old at the front,
        // where Release looks.
        Idle taken = std::move(shelf.idle.back());
        shelf.idle.pop_back();
        --shelf.asset.group.idle;
        return taken;
    }
    std::unique_ptr<Node> node = Layouts::Make(shelf.asset.name);
    if (!node) return std::nullopt;
    if (!shelf.placement) shelf.placement.emplace(*node);
    node->SetActive(false);
    View& view = shelf.type.add(*node);
    view.stage_ = this;
    view.shelf_ = &shelf;
    return Idle{std::move(node), &view};
}

std::optional<Stage::Idle> Stage::Take(Asset& asset, const ViewType& type, const UserData& data) {
    const ViewType& plain = ViewType::Of<View>();
    // A caller that names no class gets the one registered for the layout; a named class wins over
    // it.
    const ViewType& wanted = asset.own && &type == &plain ? *asset.own : type;
    std::optional<Idle> taken = Take(asset.ShelfOf(wanted));
    if (!taken || taken->view->Takes(data)) return taken;
    // The view that refused the data goes back to its shelf. An item asked for without class or
    // data is then shown as a plain View, as a mere picture; anything else is an error.
    Store(std::move(*taken));
    const bool isPicture = this == &Items() && &type == &plain && !data;
    if (isPicture) return Take(asset.ShelfOf(plain));
    Log::Error("{} can't be shown with the data that it was given.", wanted.name);
    return std::nullopt;
}

View* Stage::Show(Asset& asset, const ViewType& type, Node& parent, UserData data, Scope* owner) {
    std::optional<Idle> taken = Take(asset, type, data);
    if (!taken) return nullptr;
    View& view = *taken->view;
    view.data_ = std::move(data);
    view.id_ = ++lastId_;
    view.inStage_ = shown_.size();
    shown_.push_back(&view);
    if (owner) {
        view.owner_ = owner;
        // The place in the list is remembered, so that Leave can erase the view without a search.
        view.inOwner_ = owner->views_.insert(owner->views_.end(), &view);
    }
    Node& node = parent.Add(std::move(taken->node));
    if (const UserRecord* record = view.data_.Record()) record->ApplyTransform(node);
    Arrange(view, Root());
    // Marked before the hook runs, so OnInit isn't repeated even if it throws. The panels come
    // first: the view's OnInit can count on theirs.
    if (!std::exchange(view.ready_, true)) {
        view.InitPanels();
        Call(view, &View::OnInit, "OnInit");
    }
    node.SetActive(true);
    view.ShowPanels();
    // A panel's OnShow may have hidden the view already, and its own may do so too; the caller
    // then gets null.
    if (view.Shown()) Call(view, &View::OnShow, "OnShow");
    return view.Shown() ? &view : nullptr;
}

// A view's own mistakes stay its own: whoever shows or hides many goes on with the next.
void Stage::Call(View& view, void (View::*hook)(), const char* name) {
    try {
        (view.*hook)();
    } catch (const std::exception& error) {
        Log::Error("{} '[{}]{}' {} with exception '{}'.", kind_, view.id_, view.shelf_->asset.name, name, error.what());
    }
}

// What others have shown inside of a view would come back with its next showing. Entities stay where they are.
void Stage::PartFromGuests(const Node& node) {
    // Refs, since hiding one guest may take others along.
    std::vector<Ref<View>> guests;
    for (View* inside : node.GetAllInChildren<View>(true))
        if (inside->Shown()) guests.push_back(inside);
    for (const Ref<View>& guest : guests) {
        if (!guest) continue;  // it went with another
        if (guest->stage_ == &Entities())
            guest->GetNode().SetParent(Entities().Root(), true);
        else
            guest->Hide();
    }
}

void Stage::Hide(View& view) {
    // OnHide may come back here, directly or by way of its scope.
    if (view.hiding_) return;
    view.hiding_ = true;
    if (this != &Entities()) Tween::SettleInside(view.GetNode());  // its next showing isn't to begin halfway
    // The view still has its id, data and subscriptions here; Leave takes the id and the
    // subscriptions.
    Call(view, &View::OnHide, "OnHide");
    Leave(view);
    Node& node = view.GetNode();
    // Before KillInside, so that the tweens of entities that move out go on.
    PartFromGuests(node);
    Tween::KillInside(node);
    node.SetActive(false);
    // Only parked, as Hide may be called from a hook of this very view, which must not be stored
    // or destroyed under it.
    if (auto own = node.Detach()) hidden_.push_back({std::move(own), &view});
    view.hiding_ = false;
}

void Stage::Leave(View& view) {
    view.HidePanels();
    view.Reset();
    if (view.owner_) std::exchange(view.owner_, nullptr)->views_.erase(view.inOwner_);
    // The last view fills the gap, so nothing else moves: with five shown, leaving place 1 puts
    // number 4 there. The order of shown_ therefore means nothing.
    shown_[view.inStage_] = shown_.back();
    shown_[view.inStage_]->inStage_ = view.inStage_;
    shown_.pop_back();
    view.id_ = 0;
    view.ForgetRefs();
}

void Stage::HideAll() {
    while (!shown_.empty()) shown_.back()->Hide();
    // Without delay, so that a ReleaseIdle right after it finds these views on their shelves.
    Recycle();
}

void Stage::Recycle() {
    // The list is taken as a whole: what an OnRecycle hides lands in a new one and waits for the
    // next call.
    for (Idle& idle : std::exchange(hidden_, {})) {
        Call(*idle.view, &View::OnRecycle, "OnRecycle");
        Store(std::move(idle));
    }
}

void Stage::Store(Idle idle) {
    ViewShelf& shelf = *idle.view->shelf_;
    idle.view->data_ = {};
    Group& group = shelf.asset.group;
    // With the group full, the node and its view end with this call, so callers must not touch
    // them after Store.
    if (group.idle >= group.limits.capacity) return;
    // Restored on the way in, so whatever is on a shelf is ready to be shown.
    shelf.placement->Restore(*idle.node);
    if (this != &Entities()) Calm(*idle.node);
    idle.since = now_;
    shelf.idle.push_back(std::move(idle));
    ++group.idle;
}

void Stage::Update(float real) {
    const Node& root = Root();
    // Every frame, because a node that moves up or down changes its order.
    for (View* view : shown_) Arrange(*view, root);
    now_ += real;
    for (auto& [name, group] : groups_) {
        group.sinceRelease += real;
        if (group.sinceRelease < group.limits.releaseInterval) continue;
        group.sinceRelease = 0;
        // At time 100 with an expireTime of 60, what was stored at 40 or before goes.
        Release(group, now_ - group.limits.expireTime);
    }
}

void Stage::Release(Group& group, double before) {
    for (auto& [name, asset] : assets_) {
        if (&asset.group != &group) continue;
        for (const auto& shelf : asset.shelves) {
            // Views are stored in order of time, so the first one that is too young ends the
            // search.
            for (; !shelf->idle.empty() && shelf->idle.front().since <= before; --group.idle) shelf->idle.pop_front();
        }
    }
}

void Stage::ReleaseIdle() {
    // Nothing was stored later than now_, so this empties every shelf, whatever the expireTime.
    for (auto& [name, group] : groups_) Release(group, now_);
}

}  // namespace kelvrax::engine
