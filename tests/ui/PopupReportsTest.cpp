/*
 * Listens to the statistics while forms open and close, and compares the reports as lines of text.
 * Reports sets itself as the receiver and hands out with Take what has come since the last call.
 * Most of the forms are reported in their own way, one isn't at all, and of two dialogs only the
 * one about the network is heard.
 */
#include <doctest/doctest.h>
#include <fmt/format.h>

#include "engine/app/App.h"
#include "framework/AppMetricaUtility.h"
#include "framework/events/BattleEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/Confirm.h"

using namespace kelvrax;

namespace {

// "pop_up home_quest tap show home"; "!" before what may come without a player.
struct Reports {
    std::vector<std::string> heard;

    // The receiver keeps a pointer to this object, so the object must not be moved or copied away
    // while it listens.
    Reports() {
        AppMetricaUtility::SetReceiver([this](const std::string& name, const auto& parameters, bool global) {
            std::string line = (global ? "" : "!") + name;
            for (const auto& [key, value] : parameters) line += " " + *value.template Get<std::string>();
            heard.push_back(line);
        });
    }
    // The forms go first, as their closing may still be reported to this object.
    ~Reports() {
        engine::UIForms::CloseAll();
        AppMetricaUtility::SetReceiver({});
    }
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

engine::Task<> TellLost() {
    co_await AskToRetry("Please check your network and retry.");
}

}  // namespace

TEST_CASE("the statistics hear of pop-ups and of lost connections, and of nothing else") {
    using Lines = std::vector<std::string>;
    Reports reports;
    OpenUIForm(EnumUIForm::HomeQuest)->Close();
    CHECK(reports.Take() == Lines{"pop_up home_quest tap show home", "pop_up home_quest tap close home"});
    // The argument of Close becomes the action in the report. Left out, it reads "close"; an empty
    // text, as for the package below, sends no report of the closing.
    OpenUIForm(EnumUIForm::NewEnemy, NewEnemyTipEventArgs{.EnemyType = "Boss", .EnemyId = 5031306})->Close("get");
    CHECK(reports.Take() == Lines{"pop_up new_enemy launch show game", "pop_up new_enemy tap get game"});
    OpenUIForm(EnumUIForm::IceSlimeSpecialPackage, true)->Close("");
    CHECK(reports.Take() == Lines{"pop_up ice_slime_special_package launch show home"});
    OpenUIForm(EnumUIForm::WorldDrop, 1)->Close();
    CHECK(reports.Take().empty());

    TellLost().Start();
    TellPlayer("Tips", "Somebody is back").Start();
    engine::UIForms::CloseAll();
    engine::App::Frame(0.02f);
    CHECK(reports.Take() == Lines{"connection_error"});
}
