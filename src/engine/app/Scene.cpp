#include "engine/app/Scene.h"

#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Markup.h"

namespace kelvrax::engine {
namespace {

class Background : public Component {
public:
    explicit Background(const Sprite& picture) : picture_(picture) {}

protected:
    void OnPaint(Painter& painter) override {
        const Camera* camera = Camera::Main();
        if (!camera) return;
        const Vec2 from = camera->ToWorld({0, 0}).Flat(), seen = camera->ToWorld(Screen::Pixels()).Flat() - from;
        const Vec2 size = picture_.size * std::max(seen.x / picture_.size.x, seen.y / picture_.size.y);
        const Vec2 middle = from + seen * 0.5f;
        painter.Picture(picture_, {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y});
    }

private:
    const Sprite& picture_;
};

std::string loaded;
Ref<Node> root;

}  // namespace

bool Scene::Load(std::string_view asset) {
    const std::size_t space = asset.find(' ');
    const Sprite* picture = space == std::string_view::npos ? nullptr : Sprites::Find(asset.substr(space + 1));
    if (!picture) {
        Log::Error("Load scene '{}' failure, error message 'it has no background'.", asset);
        return false;
    }
    Unload();
    loaded = asset;
    Node& place = App::Tree().World().NewChild(std::string(asset.substr(0, space)));
    place.NewChild("Camera").Add<Camera>();
    place.NewChild("Background").Add<Background>(*picture);
    const std::string life = "life." + picture->name;
    if (Markup::Game().Has(life)) place.Add(Markup::Game().Make(life));
    root = place;
    Stage::Entities().SetRoot(place);
    Sprites::Want(*picture);
    return true;
}

bool Scene::Ready() {
    return Sprites::Missing() == 0;
}

void Scene::Unload() {
    Stage::Entities().HideAll();
    if (root) root->DestroyNow();
    loaded.clear();
    for (Stage* stage : Stage::All()) stage->ReleaseIdle();
    Sprites::ReleaseUnused();
}

const std::string& Scene::Loaded() {
    return loaded;
}
Node& Scene::Root() {
    return root ? *root : App::Tree().World();
}

}  // namespace kelvrax::engine
