#include <doctest/doctest.h>
#include <fmt/format.h>

#include "framework/AppMetricaUtility.h"
#include "framework/events/BattleEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/UIDialog.h"

using namespace kelvrax;

namespace {

// "pop_up home_quest tap show home"; "!" before what may come without a player.
struct Reports {
    std::vector<std::string> heard;

    Reports() {
        AppMetricaUtility::SetReceiver([this](const std::string& name, const auto& parameters, bool global) {
            std::string line = (global ? "" : "!") + name;
            for (const auto& [key, value] : parameters) line += " " + *value.template Get<std::string>();
            heard.push_back(line);
        });
    }
    ~Reports() {
        engine::UIForms::CloseAll();
        AppMetricaUtility::SetReceiver({});
    }
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

}  // namespace

TEST_CASE("the statistics hear of pop-ups and of lost connections, and of nothing else") {
    using Lines = std::vector<std::string>;
    Reports reports;
    OpenUIForm(EnumUIForm::HomeQuest)->Close();
    CHECK(reports.Take() == Lines{"pop_up home_quest tap show home", "pop_up home_quest tap close home"});
    OpenUIForm(EnumUIForm::NewEnemy, NewEnemyTipEventArgs{.EnemyType = "Boss", .EnemyId = 5031306})->Close("get");
    CHECK(reports.Take() == Lines{"pop_up new_enemy launch show game", "pop_up new_enemy tap get game"});
    OpenUIForm(EnumUIForm::IceSlimeSpecialPackage, true)->Close("");
    CHECK(reports.Take() == Lines{"pop_up ice_slime_special_package launch show home"});
    OpenUIForm(EnumUIForm::WorldDrop, 1)->Close();
    CHECK(reports.Take().empty());

    const auto ask = [](UIDialogPro dialog) { OpenUIForm(EnumUIForm::Disconnect, std::move(dialog))->Close(); };
    ask({.DialogFrom = "GetServerTime"});
    ask({.DialogFrom = "Mail"});
    ask({.IsConnectionError = false});
    CHECK(reports.Take() == Lines{"!connection_error", "connection_error"});
}
