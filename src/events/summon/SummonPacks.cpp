// The packs of an event that sells draws: those of the day, then those of the whole event.
#include "events/EventBag.h"
#include "events/summon/SummonForm.h"

namespace kelvrax {
namespace {

class SummonPacks final : public SummonForm {
    UI_NODE(List<EventBag>, itemContainer);
    UI_NODE(Node, timeNode);
    UI_NODE(Node, finishNode);

    void OnRefresh() override {
        timeNode.SetActive(IsOpen());  // nothing is sold while the event closes late
        finishNode.SetActive(!IsOpen());
        std::vector<EventBag> bags;
        for (const int id : Summon().packs) {
            const std::vector<EventBag> ofOne = EventBag::Of(id, std::string(Summon().type) + "Pack");
            bags.insert(bags.end(), ofOne.begin(), ofOne.end());
        }
        EventBag::Sort(bags);
        itemContainer.Show(bags);
    }
};
REGISTER_FORM(SummonPacks, "ChristmasPack", "RelicPack");

}  // namespace
}  // namespace kelvrax
