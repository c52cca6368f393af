// A chest of the shop that is drawn like a lucky wheel: its wheel says what it holds, what is certain after a while and
// until when it is there. Tickets or gems open it, one or ten at once. Each chest only says which wheel it is and what
// sets it apart: RelicChest.cpp.
#pragma once

#include "data/player/tasks/Deeds.h"
#include "data/player/wheels/WheelController.h"
#include "ui/ItemView.h"
#include "ui/PriceButton.h"

namespace kelvrax {

class WheelChest : public ItemView<> {
protected:
    struct Certain {
        int prize = 0;  // by its RewardId
        std::string label, term;
    };
    struct Kind {
        int event = 0;
        ExtractionMethod method = ExtractionMethod::Ticket;
        std::vector<Certain> certain;
        std::optional<Deed> deed{};  // that each one opened is, beside what its wheel counts for
    };
    explicit WheelChest(Kind kind) : kind_(std::move(kind)) {}

    Task<> Open(WheelSpins spins);
    void OnInit() override;
    void OnShow() override;
    virtual void Refresh();

    virtual RewardProbabilityPageVo GetRewardProbabilities() const;
    virtual void Present(std::vector<RewardsDto> drawn) const = 0;  // the player has them already

    UI_NODE(PriceButton, singleDraw);

private:
    UI_NODE(PriceButton, tenDraws);
    UI_NODE(Label, singleDrawPrice);
    UI_NODE(Label, tenDrawsPrice);
    UI_NODE(Button, detailNodeBtn);

    void ShowPrices(const WheelFullInfoDto& wheel);
    void ShowCertain(const WheelFullInfoDto& wheel);
    void ShowBest(const WheelFullInfoDto& wheel);

    const Kind kind_;
};

}  // namespace kelvrax
