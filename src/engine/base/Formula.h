// The arithmetic of the tables and of what skills do: "round(100*1.05^i)". Parsed once, then worked out for each set of
// values. Loosest first: c ? a : b, one comparison, + -, * /, minus sign, ^ from the right. Everything is a double.
#pragma once

#include <functional>
#include <set>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax::engine {

// A fault in a text that people write; whoever knows the place adds it.
struct Mistake : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class Formula {
public:
    // What a name stands for: a fixed number, or a place in the values that Value gets.
    struct Meaning {
        int place = -1;
        double number = 0;
    };
    using Names = std::function<Meaning(std::string_view)>;  // throws a Mistake for an unknown name

    Formula(std::string_view text, const Names& names);
    double Value(const std::vector<double>& values) const { return Work(root_, values); }
    const std::set<int>& Uses() const { return uses_; }  // the places that it reads

private:
    struct Operation {
        std::string_view name;
        double (*work)(double, double);  // functions of one value leave the second alone
    };
    struct Node {
        enum { Number, Value, Choice, Result } kind;
        double number = 0;
        int place = 0;
        const Operation* operation = nullptr;
        std::vector<Node> parts = {};
    };
    class Parser;

    static double Work(const Node& node, const std::vector<double>& values);
    std::set<int> uses_;  // before the root, whose parsing fills it
    Node root_;
};

}  // namespace kelvrax::engine
