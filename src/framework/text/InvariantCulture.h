// Numbers in texts of tables and servers, whatever language the device speaks.
#pragma once

#include <string_view>

namespace kelvrax {

class InvariantCulture {
public:
    struct Float {                                  // takes 1,5 and 1/5 for 1.5
        static float Parse(std::string_view text);  // throws when it is no number
        static bool TryParse(std::string_view text, float& number);
    };
    struct Double {
        static double Parse(std::string_view text);                   // commas separate thousands: 1,500 is 1500
        static bool TryParse(std::string_view text, double& number);  // takes no commas
    };
};

}  // namespace kelvrax
