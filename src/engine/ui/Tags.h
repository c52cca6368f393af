// The tags that forms, items and entities are written with. Each names its attributes and makes the components that
// give a node its look and behaviour. Any folder may add its own:
//     const bool added = Tags::Add({.name = "puppet", .attributes = {{"clip", SetClip}}, .make = MakePuppet});
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/ui/Layout.h"

namespace kelvrax::engine {

struct Sprite;

// What an attribute says. A value that makes no sense is reported with its file and line, and the default stands.
class MarkupValue {
public:
    using Report = std::function<void(std::string_view problem)>;
    MarkupValue(std::string_view text, const Report& report) : text_(text), report_(report) {}

    std::string_view Text() const { return text_; }
    bool Given() const { return !text_.empty(); }
    bool Flag() const { return Given() && text_ != "0"; }
    float Number(float otherwise = 0) const;
    Vec2 Pair() const;  // "x y"; a single number stands for both
    std::optional<Color> AsColor() const;
    const Sprite* AsSprite() const;
    template <class F>
    void Arrange(Node& node, F change) const {  // changes the rules by which the node is laid out
        if (auto* layout = node.Get<Layout>()) return layout->Change(change);
        Complain("this means nothing in the world, where no layout is");
    }
    void Complain(std::string_view problem) const { report_(problem); }

private:
    std::string_view text_;
    const Report& report_;
};

struct Attribute {
    std::string_view name;
    void (*set)(Node& node, const MarkupValue& value);  // an empty value: as if it weren't given
};

struct Tag {
    std::string_view name;
    std::vector<Attribute> attributes;  // besides those of every tag
    void (*make)(Node& node) = nullptr;
    Layout::Kind kind = Layout::Kind::Box;
    Layout::Measure measure = nullptr;
    std::string_view main = "src";  // the attribute that a plain value is for
    bool framed = true;             // false: stands free in the world, with all inside; 100 units are one of the world

    const Attribute* Find(std::string_view attribute) const;
};

class Tags {
public:
    static bool Add(Tag tag);
    static const Tag* Find(std::string_view name);

    // For tags that look or behave like a box: src tint tap page pad.
    static std::vector<Attribute> Boxed(std::vector<Attribute> more = {});
};

}  // namespace kelvrax::engine
