// What a panel tells about a world's rules: a picture, the numbers, and a text that the same numbers go into.
#pragma once

#include <string>
#include <vector>

namespace kelvrax {

struct WorldEffectRow {
    struct Number {
        std::string label;  // "+20%"
        std::string value;  // as the text has it: "20%"
        bool good = true;   // for the player
    };
    std::vector<std::string> icons;  // several: small, as whom a rule means
    std::vector<Number> numbers;
    std::string term;
    std::vector<std::string> values;

    std::string Label() const;  // its numbers below each other, in their colours
};

class WorldEffectRows {
public:
    // The text takes the values of the numbers, then the further ones.
    void Add(std::string icon, std::vector<WorldEffectRow::Number> numbers, std::string term,
             const std::vector<std::string>& further = {});
    void Add(WorldEffectRow row) { rows_.push_back(std::move(row)); }
    void Add(const WorldEffectRows& others) { rows_.insert(rows_.end(), others.rows_.begin(), others.rows_.end()); }
    const std::vector<WorldEffectRow>& All() const { return rows_; }

private:
    std::vector<WorldEffectRow> rows_;
};

std::string Percent(float share);          // "20%"
WorldEffectRow::Number Boon(float share);  // good for the player: Boon(-0.3f) is something of the enemies'
WorldEffectRow::Number Bane(float share);

}  // namespace kelvrax
