// A node that is shown as long as this lives, such as the cover over a page that waits: also when what it waits for
// fails.
#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Node.h"

namespace kelvrax::engine {

class ShownWhile {
public:
    explicit ShownWhile(Node& node) : node_(node) { node.SetActive(true); }
    ~ShownWhile() {
        if (node_) node_->SetActive(false);
    }
    ShownWhile(const ShownWhile&) = delete;
    ShownWhile& operator=(const ShownWhile&) = delete;

private:
    const Ref<Node> node_;
};

}  // namespace kelvrax::engine
