/*
 * Builds and clears the one place of the game. Load takes an asset of two words, a name for the
 * place's node and a background, and puts a camera, the background and its moving parts below that
 * node, which becomes the root for entities. Turn swaps the background within the same place, and
 * Background fades from one picture to the other. Unload hides the entities before it destroys
 * their root.
 */
#include "engine/app/Scene.h"

#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/draw/Scenery.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Markup.h"

namespace kelvrax::engine {
namespace {

// It lies where it was drawn for, whatever the screen's shape: fighters stand on its road.
class Background : public Component {
public:
    explicit Background(const Sprite& picture) : picture_(&picture) {}

    bool Turn(const Sprite& next) {
        // Compared with the picture it is heading for: during a fade that is next_, otherwise
        // picture_.
        if (&next == (next_ ? next_ : picture_)) return false;
        // Going back to the picture that still lies below needs no fade; it just drops next_.
        next_ = &next == picture_ ? nullptr : &next;
        faded_ = 0;
        Sprites::Want(next);
        return true;
    }

protected:
    void OnUpdate(FrameTime frame) override {
        constexpr float Seconds = 0.35f;
        // The fade waits until the new picture has its page. After that a frame of 0.035 s adds
        // 0.1.
        if (next_ && next_->page) faded_ += frame.real / Seconds;
        if (faded_ >= 1) picture_ = std::exchange(next_, nullptr);
        if (!next_) faded_ = 0;
    }
    void OnPaint(Painter& painter) override {
        PaintPlace(painter, *picture_, 1);
        if (next_) PaintPlace(painter, *next_, faded_);
    }

private:
    void PaintPlace(Painter& painter, const Sprite& picture, float alpha) const {
        constexpr float Width = 11.25f;  // of the world
        const Camera* camera = Camera::Main();
        if (!camera || alpha <= 0) return;
        // The screen's two corners, seen from this node, bound the part of the world that is in
        // sight.
        const Vec2 here = GetNode().WorldPosition().Flat(), from = camera->ToWorld({0, 0}).Flat() - here,
                   to = camera->ToWorld(Screen::Pixels()).Flat() - here;
        // The height follows the width: a picture of 1125 by 600 covers 11.25 by 6 units.
        const Vec2 size = picture.size * (Width / picture.size.x);
        Scenery::Paint(painter, picture, {-size.x / 2, -size.y / 2, size.x, size.y},
                       {from.x, from.y, to.x - from.x, to.y - from.y}, camera->Matrix() * GetNode().WorldMatrix(),
                       {1, 1, 1, alpha});
    }

    const Sprite* picture_;
    const Sprite* next_ = nullptr;
    float faded_ = 0;
};

// "bg.w04.home" has what moves in "bg.w04".
void BringLife(Node& place, std::string background) {
    constexpr const char* Name = "Life";
    if (Node* old = place.Find(Name)) old->Destroy();
    // Cuts the name at its last dot until something fits: "bg.w04.home", "bg.w04", "bg". If
    // nothing does, the place stays without life, for the old one is gone by then.
    while (!Markup::Game().Has("life." + background)) {
        const std::size_t dot = background.rfind('.');
        if (dot == background.npos) return;
        background.resize(dot);
    }
    place.Add(Markup::Game().Make("life." + background)).SetName(Name);
}

std::string loaded;
Ref<Node> root;

}  // namespace

bool Scene::Load(std::string_view asset) {
    const std::size_t space = asset.find(' ');
    const Sprite* picture = space == std::string_view::npos ? nullptr : Sprites::Find(asset.substr(space + 1));
    // Checked before Unload, so that a wrong name costs nothing.
    if (!picture) {
        Log::Error("Load scene '{}' failure, error message 'it has no background'.", asset);
        return false;
    }
    Unload();
    loaded = asset;
    Node& place = App::Tree().World().NewChild(std::string(asset.substr(0, space)));
    place.NewChild("Camera").Add<Camera>();
    place.NewChild(std::string(Ground)).Add<Background>(*picture);
    BringLife(place, picture->name);
    root = place;
    Stage::Entities().SetRoot(place);
    Sprites::Want(*picture);
    return true;
}

void Scene::Turn(std::string_view background) {
    const Sprite* picture = Sprites::Find(background);
    auto* shown = root ? root->GetInChildren<Background>() : nullptr;
    if (picture && shown && shown->Turn(*picture)) BringLife(*root, picture->name);
}

bool Scene::Ready() {
    return Sprites::Missing() == 0;
}

void Scene::Unload() {
    // This takes the entities' nodes out of the place, so they can go to their shelves instead of
    // dying with the root.
    Stage::Entities().HideAll();
    if (root) root->DestroyNow();
    loaded.clear();
    for (Stage* stage : Stage::All()) stage->ReleaseIdle();
    if (!App::ShuttingDown()) Sprites::ReleaseUnused();  // it takes a while
}

const std::string& Scene::Loaded() {
    return loaded;
}
Node& Scene::Root() {
    return root ? *root : App::Tree().World();
}

}  // namespace kelvrax::engine
