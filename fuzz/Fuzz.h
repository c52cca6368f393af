// Readers of files and answers get damaged input for a few seconds, under the address sanitizer. Each file here adds
// some:
//     const Fuzz rows("rows", {good, alsoGood}, [](std::string_view input) { … });
// The reader may throw, but neither crash, hang nor read beyond the input.
#pragma once

#include <string>
#include <string_view>
#include <vector>

struct Fuzz {
    using Run = void (*)(std::string_view input);
    Fuzz(std::string name, std::vector<std::string> seeds, Run run) {
        All().push_back({std::move(name), std::move(seeds), run});
    }

    struct Target {
        std::string name;
        std::vector<std::string> seeds;
        Run run;
    };
    static std::vector<Target>& All() {
        static std::vector<Target> all;
        return all;
    }
};
