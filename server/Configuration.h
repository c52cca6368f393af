// Answers that are the same for everybody, or nearly so: content/server/config/NAME.json holds what the endpoint /NAME
// ("/" is "." there) sends. In it, rules stand for what changes with the calendar or with what was asked:
//   {"$time": "island.end"}              ms since 1970; see Calendar::Moment; "$date" gives it as text
//   {"$calc": "100*gala+1"}              a whole number; a track's name is its id, gala_no its number, gala_end its end
//   {"$pick": "gala", "of": [..]}        another entry for each run
//   {"$when": "gala", "give": X}         X while it is open; else nothing
//   {"$at": "gala", "give": X}           X as it is then
//   {"$each": "gala", "give": X}         in a list: X for every run of this week; inside, start and end are the run's
//   {"$by": "shopId", "3": X, "4": Y}    by a field of the request
//   {"$copy": "NAME#a.b[2]"}             a part of another answer; [1-4]: the first four; [shopId]: that place, key or
//   id
//   {"$lang": {..}}, {"$text": X}        by the player's language; X as JSON text
//   {"$lines": [..]}                     of texts by language one, with a paragraph for each
//   {"$state": ".."}, {"$neighbours": ".."}   for the endpoint's own code to fill in; nothing until it does
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "framework/text/DateTimeUtility.h"

namespace kelvrax::server {

class Configuration {
public:
    struct Asked {
        DateTime now;
        std::map<std::string, std::string> fields;                // of the request
        std::map<std::string, double, std::less<>> numbers = {};  // for "$calc": the player's own
        std::string language = "Chinese";
    };

    static bool Has(const std::string& name);
    static std::string Answer(const std::string& name, const Asked& asked);  // JSON; "null" when there is nothing now
};

}  // namespace kelvrax::server
