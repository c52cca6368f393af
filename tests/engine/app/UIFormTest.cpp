#include "engine/app/UIForm.h"

#include <doctest/doctest.h>

#include "engine/app/App.h"
#include "engine/app/Stage.h"
#include "engine/base/Log.h"

using namespace kelvrax::engine;

namespace {

class Page : public UIForm {
public:
    int opened = 0, updates = 0;
    void OnUpdate(FrameTime) override { ++updates; }

protected:
    void OnOpen() override { ++opened; }
};

struct Needy : UIForm {
    bool Takes(const UserData& data) const override { return data.Get<int>() != nullptr; }
};

const std::vector<FormRow> table{
    {1, "Home", "main", false, false, &ViewType::Of<Page>()},       {2, "Shop", "window", false, false, &ViewType::Of<Page>()},
    {3, "Reward", "Pop", true, false, &ViewType::Of<Page>()},       {4, "Leave", "window", false, true, &ViewType::Of<Page>()},
    {5, "Detail", "window", false, false, &ViewType::Of<Needy>()},
};

struct Screen {
    Ref<Node> root = App::Tree().Overlay().NewChild("forms");
    std::string errors;
    Log::Listening listening{[this](LogLevel, std::string_view line) { errors += line; }};

    Screen() {
        UIForms::SetTable([](int id) {
            const auto row = std::ranges::find(table, id, &FormRow::id);
            return row == table.end() ? nullptr : &*row;
        });
        UIForms::AddUIGroup("main", 0);
        UIForms::AddUIGroup("window", 10);
        UIForms::AddUIGroup("Pop", 10);
        Stage::Forms().SetRoot(*root);
        Stage::Forms().SetMaker([](const std::string& asset) { return std::make_unique<Node>(asset); });
    }
    ~Screen() {
        UIForms::CloseAll();
        root->DestroyNow();
    }
};

}  // namespace

TEST_CASE("forms lie in the order opened within their depth, and only some open twice") {
    const Screen screen;
    UIForm* shop = UIForms::Open(2);
    UIForm* home = UIForms::Open(1);
    UIForm* reward = UIForms::Open(3);
    UIForm* second = UIForms::Open(3);
    CHECK(UIForms::Open(2) == nullptr);
    CHECK(home->Depth() == 0);
    CHECK(shop->Depth() == 1000);
    CHECK(reward->Depth() == 1100);
    CHECK(UIForms::Get(3) == second);
    reward->Close();
    CHECK(second->Depth() == 1100);
    shop->Close();
    CHECK(UIForms::Get(2) == nullptr);
    CHECK(UIForms::Open(2) != nullptr);  // at once, though the old one isn't back in its pool
}

TEST_CASE("a closed form opens again from its pool; one that pauses stops those below it") {
    const Screen screen;
    Page* shop = static_cast<Page*>(UIForms::Open(2));
    shop->Close();
    App::Frame(0.01f);
    CHECK(UIForms::Open(2) == shop);
    CHECK(shop->opened == 2);
    UIForm* leave = UIForms::Open(4);
    const int before = shop->updates;
    App::Frame(0.01f);
    CHECK(shop->updates == before);
    leave->Close();
    App::Frame(0.01f);
    CHECK(shop->updates == before + 1);
}

TEST_CASE("a form that is unknown or lacks its parameter doesn't open, and the log says so") {
    Screen screen;
    CHECK(UIForms::Open(99) == nullptr);
    CHECK(screen.errors == "Can not load UI form '99' from data table.");
    CHECK(UIForms::Open(5, std::string("five")) == nullptr);
    CHECK(UIForms::All().empty());
    CHECK(UIForms::Open(5, 5) != nullptr);
}
