/*
 * Links a tab to a page by its id: selecting it goes through all tabs under the same parent,
 * switching their state and showing or hiding their pages.
 */
#include "engine/ui/PageTab.h"

#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"

namespace kelvrax::engine {

void PageTab::SetPage(std::string id) {
    // The click is added only with the first page; later calls just change the id.
    if (page_.empty())
        GetNode().GetOrAdd<Button>().AddClick([this] {
            Select();
            if (const auto listener = listener_) listener();
        });
    page_ = std::move(id);
}

void PageTab::Select() {
    const Node& row = *GetNode().Parent();
    for (std::size_t i = 0; i < row.ChildCount(); ++i) {
        const auto* tab = row.Child(i).Get<PageTab>();
        if (!tab) continue;
        Markup::SetOn(row.Child(i), tab == this);
        if (Node* page = tab->PageNode()) page->SetActive(tab->page_ == page_);
    }
}

Node* PageTab::PageNode() const {
    Node* top = &GetNode();
    while (top->Parent() && !Markup::IsView(*top)) top = top->Parent();
    return Markup::Find(*top, page_);
}

}  // namespace kelvrax::engine
