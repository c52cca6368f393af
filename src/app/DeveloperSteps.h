// Steps of scripts that change the player's data, for who tries something out; only with --dev:
//   const DeveloperStep give("give", "REWARDS  gives them", [](const std::string& rewards) { ... });
#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace kelvrax {

class DeveloperStep {
public:
    using Action = std::function<void(const std::string& text)>;  // what stands behind the step's name

    DeveloperStep(std::string_view name, std::string_view help, Action action);

    static bool Has(std::string_view name);
    // False: the player hasn't come to a scene yet, or to the next one. Throws without --dev, and when the step can't
    // be done.
    static bool Do(std::string_view name, const std::string& text);
    static std::string Help();
};

}  // namespace kelvrax
