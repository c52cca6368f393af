// A tab of a form: a tap shows its page in place of those of its neighbours, and turns it on and them off.
#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

namespace kelvrax::engine {

class PageTab : public Component {
public:
    void SetPage(std::string id);  // of a node of the same view
    Node* PageNode() const;        // none: there is no such node

    void Select();  // as a tap does, but without telling anybody
    void OnSelect(std::function<void()> listener) { listener_ = std::move(listener); }

private:
    std::string page_;
    std::function<void()> listener_;
};

}  // namespace kelvrax::engine
