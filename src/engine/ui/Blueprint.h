// One node of a view, ready to be made any number of times. It stays as long as its markup, so nodes may point to it.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/ui/MarkupText.h"
#include "engine/ui/Tags.h"

namespace kelvrax::engine {

class Markup;

struct Blueprint {
    struct Setting {
        const Attribute* attribute;
        std::string value;
    };

    Markup* markup = nullptr;
    const Tag* tag = nullptr;
    std::string id;
    std::string item;  // what it repeats, if it is a list
    std::vector<Setting> settings;
    std::vector<Setting> whenOn;  // in place of the above
    std::optional<bool> on;       // its own state; otherwise that of what it lies in
    std::vector<Blueprint> children;
    MarkupElement place;  // for messages: no more than its lines

    std::string_view ValueOf(const Attribute& attribute) const;
};

// Remembers how its node was written down. Only nodes that need it carry one.
class MarkupOrigin : public Component {
public:
    MarkupOrigin(const Blueprint& blueprint, const Blueprint* view) : blueprint(blueprint), view(view) {}
    const Blueprint& blueprint;
    const Blueprint* const view;  // the form, item or entity of which this is the top node; none: of none
    bool on = false;
};

}  // namespace kelvrax::engine
