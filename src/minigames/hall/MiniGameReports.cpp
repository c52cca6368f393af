#include "minigames/hall/MiniGameReports.h"

#include "framework/AppMetricaUtility.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

void ReportWindow(const MiniGame& game, std::string window) {
    if (std::string_view(game.name) != "Island")
        window = StringUtility::CamelCaseToUnderlineSnakeCase(game.name) + "_" + window;
    ReportEvent("open_window", {{"window_id", window}});
}

}  // namespace kelvrax
