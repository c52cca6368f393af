// Texts as reports to the statistics carry them. What isn't there is "", so no report need ask before.
//   ReportEvent("expedition_finish", About(task) + Parameters{{"slime_id", ReportText::Slimes(task.SelectedSlimes)}});
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/record/Record.h"
#include "framework/AppMetricaUtility.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {

struct Price;

namespace ReportText {

inline std::string Name(std::string_view name) {  // HotAirBalloon: hot_air_balloon
    return StringUtility::CamelCaseSpaceToSnakeCase(name);
}
template <class E>
requires std::is_enum_v<E> std::string Name(E value) {
    return Name(rec::NameOf(value));
}

std::string Lower(std::string_view text);                 // MYTH: myth
std::string List(const std::vector<std::string>& texts);  // a/b
std::string Slime(int towerId);                           // arp
std::string SlimeAs(int towerId, int level, int stars);   // sss_arp_30_4
std::string OwnSlime(int towerId);                        // the same of the player's; "": there is none
std::string Slimes(const std::vector<int>& towerIds);     // arp/yulissa
std::string Date(std::int64_t milliseconds);              // 2024-01-31, by UTC; of 0 none
std::string Dates(std::int64_t from, std::int64_t to);    // 2024-01-31/2024-02-07; without one of them none
std::string Costs(const std::vector<Price>& prices);      // hard:300/soft:1000

}  // namespace ReportText
}  // namespace kelvrax
