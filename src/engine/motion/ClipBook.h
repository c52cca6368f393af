// All clips, and which of them an animation's name stands for: an archer draws a bow where a wolf bites.
#pragma once

#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/motion/Clip.h"

namespace kelvrax::engine {

class ClipBook {
public:
    static const ClipBook& Game();  // of content/

    // What makes no sense is logged with its place; the rest counts.
    static ClipBook Read(const std::filesystem::path& folder);

    const Clip* Find(std::string_view clip) const;

    struct Choice {
        const Clip* clip = nullptr;
        float speed = 1;
        bool named = false;  // false: only what stands for all unknown names
    };
    // `pieces` are the parts of the drawing that the figure consists of.
    Choice Choose(const std::string& animation, bool looped, const std::vector<std::string>& pieces) const;

private:
    struct Rule {
        std::vector<std::string> names, pieces;  // with * and ?; no pieces: for every figure
        bool onlyLooped = false;
        const Clip* clip = nullptr;
        float speed = 1;
    };
    void ReadClips(const std::filesystem::path& path);
    void ReadNames(const std::filesystem::path& path);
    Rule ReadRule(const std::string& line) const;

    std::map<std::string, Clip, std::less<>> clips_;
    std::vector<Rule> rules_;
};

}  // namespace kelvrax::engine
