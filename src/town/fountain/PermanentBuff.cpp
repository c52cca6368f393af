// All kinds of blessings that last for good, and how much of each the player has.
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/items/BlessingRow.h"

namespace kelvrax {
namespace {

class PermanentBuff final : public Form<> {
    UI_NODE(List<LastingBlessing>, buffListNode);

    void OnOpen() override {
        buffListNode.Show(AllLastingBlessings(MemberDataManager::GetSlimeTownPermanentBuffsByMergeAndLimit()));
    }
};
REGISTER_FORM(PermanentBuff);

}  // namespace
}  // namespace kelvrax
