// The markup's text before anything is built: reads files and works styles and templates in, so that what comes out is
// plain elements. Knows no nodes and no tags but templates.
#pragma once

#include <fmt/core.h>

#include <functional>
#include <set>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

namespace kelvrax::engine {

struct MarkupPlace {
    const std::string* file = nullptr;
    int line = 0;
    std::string Text() const { return file ? fmt::format("{}:{}", *file, line) : std::string(); }
};

struct MarkupElement {
    using Attributes = std::vector<std::pair<std::string, std::string>>;

    std::string tag;
    Attributes attributes;
    std::vector<MarkupElement> children;
    MarkupPlace where;
    MarkupPlace caller;  // the template's call that it comes from

    std::string_view Get(std::string_view name) const;  // empty: not given
    void Set(std::string_view name, std::string value);
};

class MarkupText {
public:
    explicit MarkupText(std::function<void(const std::string&)> report) : report_(std::move(report)) {}

    void Read(const std::string& file, std::string_view text);

    const MarkupElement* Find(std::string_view name) const;  // a view as it is written
    std::vector<MarkupElement> Expand(const MarkupElement& view);
    const std::vector<const MarkupElement*>& Views() const { return inOrder_; }

    void Report(const MarkupElement& element, std::string_view problem) const;

private:
    using Elements = std::vector<MarkupElement>;
    using Named = std::unordered_map<std::string, MarkupElement>;
    using Values = std::unordered_map<std::string_view, std::string_view>;
    struct Template {
        MarkupElement text;
        std::set<std::string, std::less<>> parameters;
    };
    struct Call {  // of a template
        const Values& values;
        const Elements& slot;
        MarkupPlace place;
        const Call* outer;
        std::string_view name;
        int depth;
        bool Contains(std::string_view name) const;
    };

    void Keep(MarkupElement element);
    void Expand(const MarkupElement& element, const Call& call, Elements& out);
    void Finish(Elements& elements, int depth) const;
    void ExpandTemplate(const Template& found, const MarkupElement& element, const Call& outer, Elements& out);
    void AddStyles(MarkupElement& element) const;

    std::function<void(const std::string&)> report_;
    std::unordered_map<std::string, std::string> files_;  // names that places point to
    Named styles_, views_;
    std::unordered_map<std::string, Template> templates_;
    std::vector<const MarkupElement*> inOrder_;
    int count_ = 0;  // of the elements of the view under way
};

}  // namespace kelvrax::engine
