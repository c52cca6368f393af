// What the field of the mine costs a frame in which nobody digs.
#include "Compare.h"
#include "data/player/mine/MineRecords.h"
#include "data/tables/DataTableMaking.h"
#include "tools/chapters/Chapter.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

int main() {
    GameWithoutWindow game;
    GameWithoutWindow::Until([] { return Chapter::Level() != nullptr; }, "The first battle doesn't begin");
    OreInfo.Change([](OreInfoDto& info) { info.GuideState = 1; });
    engine::Procedure::Change("ProcedureNewMining");
    GameWithoutWindow::Until([] { return HasUIForm(EnumUIForm::MiningClickerGameSceneView); }, "The mine doesn't open");
    engine::Node& mine = GetUIForm(EnumUIForm::MiningClickerGameSceneView)->GetNode();
    engine::Node& field = *engine::Markup::Find(mine, "board");
    const auto second = [] {
        for (int frame = 0; frame < 60; ++frame) GameWithoutWindow::Step();
    };
    for (int i = 0; i < 5; ++i) second();
    double with = 1e9, without = 1e9;
    for (int turn = 0; turn < 15; ++turn) {
        field.SetActive(true);
        with = std::min(with, Milliseconds(second));
        field.SetActive(false);
        without = std::min(without, Milliseconds(second));
    }
    fmt::print("A second in the mine: {:.2f} ms, without its field {:.2f} ms, ratio {:.2f} (at most 1.2)\n", with,
               without, with / without);
}
