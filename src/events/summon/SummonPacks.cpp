// The packs of an event that sells draws: those of the day, then those of the whole event.
#include "events/EventBag.h"
#include "events/summon/SummonForm.h"

namespace kelvrax {
namespace {

class SummonPacks final : public SummonForm {
    UI_NODE(List<EventBag>, itemContainer);

    void OnRefresh() override {
        ShowOpenTime();
        std::vector<EventBag> bags;
        for (const int id : Summon().packs) {
            const std::vector<EventBag> ofOne = EventBag::Of(id, std::string(Summon().type) + "Pack");
            bags.insert(bags.end(), ofOne.begin(), ofOne.end());
        }
        EventBag::Sort(bags);
        itemContainer.Show(bags);
    }
};
REGISTER_FORM(SummonPacks);

}  // namespace
}  // namespace kelvrax
