#include "ui/scroll/ClickableScrollRect.h"

#include "engine/ui/Tags.h"

namespace kelvrax {

static const bool added = engine::Tags::Add({.name = "clickScroll",
                                             .attributes = engine::Tags::Boxed(),
                                             .make = [](engine::Node& node) { node.Add<ClickableScrollRect>(); },
                                             .kind = engine::Layout::Kind::Scroll});

}  // namespace kelvrax
