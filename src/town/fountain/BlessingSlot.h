// A place for a blessing at the fountain: closed, empty, or with one whose time runs out.
#pragma once

#include <optional>

#include "data/player/town/SlimeTownBuffDetail.h"
#include "ui/ItemView.h"

namespace kelvrax {

class BlessingSlot : public ItemView<int> {  // of this number, from 1
public:
    // `runs`: its time does; else it has yet to begin.
    void Hold(std::optional<SlimeTownBuffDetail> blessing, bool runs = true);
    void HoldStored();  // what the player has there
    bool IsEmpty() const { return !blessing_; }
    bool GetIsLock() const;

    // Shows one slot in each of the layout's rows "slimeTownBuffItem1" to 3.
    template <class T>
    static std::vector<T*> ShowAll(View& form) {
        std::vector<T*> slots;
        for (int slot = 1; slot <= 3; ++slot) {
            auto& row = form.Bind<List<int>>(fmt::format("slimeTownBuffItem{}", slot));
            row.Clear();
            slots.push_back(static_cast<T*>(row.Add(slot)));
        }
        return slots;
    }

protected:
    void OnShow() override;

private:
    UI_NODE(Node, buffSlot);
    UI_NODE(Label, buffDesc);
    UI_NODE(Node, buffAddValueNode);
    UI_NODE(Label, buffAddValue);
    UI_NODE(Node, buffLockNode);
    UI_NODE(Label, buffUnlockLv);
    UI_NODE(Node, buffTimesNode);
    UI_NODE(Label, buffTimesText);

    void ShowTime();

    std::optional<SlimeTownBuffDetail> blessing_;
    bool runs_ = true;
};

}  // namespace kelvrax
