// Base of the forms that sell the bags of a gift activity: an event form that finds its activity by its own id, begins
// it for the player, and asks for the server's counts.
//   class RunePack final : public PackForm {
//       UI_NODE(List<GiftBagVo>, normalBag);
//       void ShowPack(const GiftActivityVo& pack) override { normalBag.Show(std::vector{pack.Bags.at(0)}); }
//   };
#pragma once

#include "store/GiftBagController.h"
#include "ui/events/EventForm.h"

namespace kelvrax {

struct ActivityPackageData {  // of several that the form can show: this one
    int ActivityId = 0;
};

class PackForm : public EventForm<std::optional<ActivityPackageData>> {
protected:
    virtual void ShowPack(const GiftActivityVo& pack) = 0;
    int ActivityId() const { return activityId_; }

private:
    std::string Event() const final { return fmt::format("gift.{}", activityId_); }
    void OnOpen() final;
    void OnRefresh() final;
    Task<> AskForCounts();

    int activityId_ = 0;
};

}  // namespace kelvrax
