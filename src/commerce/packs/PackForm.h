// Base of the forms that sell the bags of a gift activity. It finds the activity by the form's id, begins it for the
// player, and shows it anew after each purchase and when the server's counts arrive. When it is over the form closes.
//   class RunePack final : public PackForm {
//       UI_NODE(List<GiftBagVo>, normalBag);
//       void ShowPack(const GiftActivityVo& pack) override { normalBag.Show(std::vector{pack.Bags.at(0)}); }
//   };
#pragma once

#include "store/GiftBagController.h"
#include "ui/Form.h"

namespace kelvrax {

struct ActivityPackageData {  // of several that the form can show: this one
    int ActivityId = 0;
};

class PackForm : public Form<std::optional<ActivityPackageData>> {
protected:
    virtual void ShowPack(const GiftActivityVo& pack) = 0;
    void OnOpen() override;
    void Refresh();
    int ActivityId() const { return activityId_; }

private:
    Task<> AskForCounts();

    int activityId_ = 0;
};

}  // namespace kelvrax
