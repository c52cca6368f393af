// Opening the slime town, with all its buildings, against opening home: up to the first frame that shows it.
#include "Compare.h"
#include "data/player/town/SlimeTownService.h"
#include "data/tables/DataTableMaking.h"
#include "tools/chapters/Chapter.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

int main() {
    GameWithoutWindow game;
    GameWithoutWindow::Until([] { return Chapter::Level() != nullptr; }, "The first battle doesn't begin");
    for (const DRSlimeTown* row : GetData<DataSlimeTown>().GetActiveSlimeTownData()) {
        SlimeTownInfoDto building = SlimeTownService::GetBuilding(row->Id);
        building.TownLv = 3;
        building.TownStatus = SlimeTownStatusEnum::UNLOCK;
        SlimeTownService::SetBuilding(building);
    }
    const auto open = [](const char* scene, EnumUIForm screen) {
        return [=] {
            engine::Procedure::Change(scene);
            GameWithoutWindow::Until([=] { return HasUIForm(screen); }, "The scene doesn't open");
            GameWithoutWindow::Step();
        };
    };
    const auto town = open("ProcedureSlimeTown", EnumUIForm::SlimeTownView);
    const auto home = open("ProcedureHome", EnumUIForm::HomeWorldSelect);
    const auto close = [] {
        for (int frame = 0; frame < 30; ++frame) GameWithoutWindow::Step();
        engine::UIForms::CloseAll();
        for (int frame = 0; frame < 30; ++frame) GameWithoutWindow::Step();
    };
    close();
    fmt::print("The first time: town {:.2f} ms, ", Milliseconds(town));
    close();
    fmt::print("home {:.2f} ms\n", Milliseconds(home));
    close();
    Compare("Opening the town, against home", 1.5, town, home, close);
}
