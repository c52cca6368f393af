/*
 * Turns a formula's text into a tree of nodes by recursive descent, then works out that tree for
 * given values. The parser has a method for each level of precedence, and each calls the next
 * tighter one for its operands, from Choice down to Value, which comes back to Choice for
 * brackets. Names are looked up through the caller's function during parsing, and the places they
 * stand for are gathered in uses_. Work needs just the tree and the values, not the text.
 */
#include "engine/base/Formula.h"

#include <fmt/core.h>

#include <algorithm>
#include <charconv>
#include <cmath>

namespace kelvrax::engine {
namespace {

bool IsLetter(char c) {
    const bool latin = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_';
    // Without the cast, such a byte would be negative where char is signed, and the comparison
    // would fail.
    return latin || static_cast<unsigned char>(c) >= 0x80;  // names may be in any script
}
bool IsDigit(char c) {
    return c >= '0' && c <= '9';
}

}  // namespace

class Formula::Parser {
    // Nodes keep pointers into these tables, so they must be static and outlive the parser. Signs
    // without a function are punctuation and must not reach Result.
    static constexpr Operation Signs[] = {
        // the longer ones first: "<=" is no "<"
        {"<=", [](double a, double b) -> double { return a <= b; }},
        {">=", [](double a, double b) -> double { return a >= b; }},
        {"==", [](double a, double b) -> double { return a == b; }},
        {"!=", [](double a, double b) -> double { return a != b; }},
        {"<", [](double a, double b) -> double { return a < b; }},
        {">", [](double a, double b) -> double { return a > b; }},
        {"+", [](double a, double b) { return a + b; }},
        {"-", [](double a, double b) { return a - b; }},
        {"*", [](double a, double b) { return a * b; }},
        {"/", [](double a, double b) { return a / b; }},
        {"^", [](double a, double b) { return std::pow(a, b); }},
        {"(", nullptr},
        {")", nullptr},
        {"?", nullptr},
        {":", nullptr},
        {",", nullptr},
    };
    // Kept out of Signs, where "-" is the subtraction. Its node has one part, which is how Work
    // knows to pass a single value.
    static constexpr Operation Negative = {"-", [](double a, double) { return -a; }};
    static constexpr Operation Functions[] = {
        {"min", [](double a, double b) { return std::min(a, b); }},
        {"max", [](double a, double b) { return std::max(a, b); }},
        // a hair's breadth beside a whole number is that number: 0.29 * 100
        {"floor", [](double a, double) { return std::floor(a + 1e-9); }},
        {"ceil", [](double a, double) { return std::ceil(a - 1e-9); }},
        {"round", [](double a, double) { return std::floor(a + 0.5); }},
        {"abs", [](double a, double) { return std::abs(a); }},
        {"sqrt", [](double a, double) { return std::sqrt(a); }},
        {"exp", [](double a, double) { return std::exp(a); }},
        {"ln", [](double a, double) { return std::log(a); }},
    };

public:
    Parser(std::string_view text, const Names& names, std::set<int>& uses) : rest_(text), names_(names), uses_(uses) {}

    // Text left over is a mistake: in "2 3" the 2 is a whole formula, and the 3 is reported.
    Node Whole() {
        Node node = Choice();
        if (!Ahead().empty()) throw Mistake(fmt::format("formula: unexpected '{}'", Ahead()));
        return node;
    }

private:
    // What comes next, after blanks; empty at the end.
    std::string_view Ahead() {
        while (!rest_.empty() && (rest_[0] == ' ' || rest_[0] == '\t')) rest_.remove_prefix(1);
        // Ten bytes are enough for a sign and for a message, but not for a long name, so Value
        // searches rest_ itself.
        return rest_.substr(0, 10);
    }

    // Finds the sign that comes next and removes it only if it is wanted. Otherwise nothing but
    // blanks is gone, so a caller can try one thing after another.
    const Operation* Take(std::initializer_list<std::string_view> wanted) {
        const std::string_view ahead = Ahead();
        for (const Operation& sign : Signs) {
            if (!ahead.starts_with(sign.name)) continue;
            if (std::find(wanted.begin(), wanted.end(), sign.name) == wanted.end()) return nullptr;
            rest_.remove_prefix(sign.name.size());
            return &sign;
        }
        return nullptr;
    }

    void Need(std::string_view wanted) {
        if (!Take({wanted})) throw Mistake(fmt::format("formula: '{}' expected before '{}'", wanted, Ahead()));
    }

    // The last part is a Choice again, so "a ? b : c ? d : e" means a ? b : (c ? d : e). Work
    // relies on the order test, yes, no.
    Node Choice() {
        const Deeper level(depth_);
        Node test = Compare();
        if (!Take({"?"})) return test;
        Node yes = Choice();
        Need(":");
        return {.kind = Node::Choice, .parts = {std::move(test), std::move(yes), Choice()}};
    }

    // Takes one comparison at most: of "a < b < c" the second "<" stays behind, and Whole refuses
    // it.
    Node Compare() {
        Node left = Sum();
        const Operation* sign = Take({"<", ">", "<=", ">=", "==", "!="});
        return sign ? Result(*sign, {std::move(left), Sum()}) : left;
    }

    // The loop hangs what it has so far on the left, so 10-4-3 is (10-4)-3 = 3.
    Node Sum() {
        Node left = Product();
        while (const Operation* sign = Take({"+", "-"})) left = Result(*sign, {left, Product()});
        return left;
    }

    Node Product() {
        Node left = Minus();
        while (const Operation* sign = Take({"*", "/"})) left = Result(*sign, {left, Minus()});
        return left;
    }

    // The sign is looser than a power: -2^2 is -(2^2) = -4.
    Node Minus() {
        const Deeper level(depth_);
        return Take({"-"}) ? Result(Negative, {Minus()}) : Power();
    }

    // The exponent goes through Minus, which allows 2^-1 and groups from the right: 2^3^2 is 2^9 =
    // 512.
    Node Power() {
        Node base = Value();
        const Operation* sign = Take({"^"});
        return sign ? Result(*sign, {std::move(base), Minus()}) : base;
    }

    Node Value() {
        const std::string_view ahead = Ahead();
        if (ahead.empty()) throw Mistake("formula: ends too early");
        if (Take({"("})) {
            Node inner = Choice();
            Need(")");
            return inner;
        }
        if (IsDigit(ahead[0]) || (ahead[0] == '.' && ahead.size() > 1 && IsDigit(ahead[1]))) return Number();
        if (!IsLetter(ahead[0])) throw Mistake(fmt::format("formula: unexpected '{}'", ahead));
        // Ahead has already removed the blanks, so rest_ begins with the name.
        const auto end = std::find_if_not(rest_.begin(), rest_.end(), [](char c) { return IsLetter(c) || IsDigit(c); });
        const std::string_view name = rest_.substr(0, end - rest_.begin());
        rest_.remove_prefix(name.size());
        // Only a bracket makes a name a function; "min" without one is looked up like other names.
        if (Take({"("})) return Call(name);
        const Meaning meaning = names_(name);
        // A fixed number is built into the tree and doesn't show up in Uses.
        if (meaning.place < 0) return {.kind = Node::Number, .number = meaning.number};
        uses_.insert(meaning.place);
        return {.kind = Node::Value, .place = meaning.place};
    }

    Node Number() {
        double number = 0;
        // Also reads an exponent, so 1e3 is one number, and takes a point whatever the locale.
        const auto [end, error] = std::from_chars(rest_.data(), rest_.data() + rest_.size(), number);
        if (error != std::errc()) throw Mistake("formula: a number is too large");
        rest_.remove_prefix(end - rest_.data());
        return {.kind = Node::Number, .number = number};
    }

    // Reads at least one value, so empty brackets fail in Choice.
    Node Call(std::string_view name) {
        const auto function = std::find_if(std::begin(Functions), std::end(Functions),
                                           [&](const Operation& f) { return f.name == name; });
        if (function == std::end(Functions)) throw Mistake(fmt::format("formula: no function '{}'", name));
        std::vector<Node> values;
        do {
            values.push_back(Choice());
        } while (Take({","}));
        Need(")");
        const bool takesSeveral = name == "min" || name == "max";
        // min and max need two values or more, the others exactly one: both min(1) and abs(1, 2)
        // are refused.
        if (takesSeveral != (values.size() > 1))
            throw Mistake(fmt::format("formula: wrong number of values for '{}'", name));
        return Result(*function, std::move(values));
    }

    static Node Result(const Operation& operation, std::vector<Node> parts) {
        return {.kind = Node::Result, .operation = &operation, .parts = std::move(parts)};
    }

    // Counts the nesting so that a long run of brackets or signs can't exhaust the stack. Each
    // recursion passes through Choice or Minus, which is why just these two hold one. A pair of
    // brackets costs two levels: 99 pairs reach 200, and the hundredth throws.
    struct Deeper {
        explicit Deeper(int& depth) : depth(depth) {
            if (++depth > 200) throw Mistake("formula: nested too deeply");
        }
        ~Deeper() { --depth; }
        int& depth;
    };

    // A view of the caller's text, which must outlast the parser.
    std::string_view rest_;
    const Names& names_;
    std::set<int>& uses_;
    int depth_ = 0;
};

// The parser lives only for this expression, and the tree keeps nothing of the text or of names.
Formula::Formula(std::string_view text, const Names& names) : root_(Parser(text, names, uses_).Whole()) {}

// The values must reach up to the largest place in Uses, since the index isn't checked here.
double Formula::Work(const Node& node, const std::vector<double>& values) {
    switch (node.kind) {
        case Node::Number:
            return node.number;
        case Node::Value:
            return values[node.place];
        case Node::Choice:
            // Only the chosen side is worked out, so "x != 0 ? 1/x : 0" gives 0 for x = 0 instead
            // of throwing.
            return Work(node.parts[Work(node.parts[0], values) != 0 ? 1 : 2], values);
        case Node::Result:
            break;
    }
    const Operation& operation = *node.operation;
    double result = Work(node.parts[0], values);
    if (node.parts.size() == 1) result = operation.work(result, 0);
    // Several values are folded from the left: min(3, 1, 2) is min(min(3, 1), 2) = 1.
    for (std::size_t i = 1; i < node.parts.size(); ++i) result = operation.work(result, Work(node.parts[i], values));
    // Catches 1/0, ln(0) and sqrt(-1) at the operation where they arise, so the message can name
    // it.
    if (!std::isfinite(result)) throw Mistake(fmt::format("formula: '{}' has no finite result", operation.name));
    return result;
}

}  // namespace kelvrax::engine
