// Gold and gems that the shop gives for nothing: the very first time at once, then every few hours for an advert.
#pragma once

#include "data/player/MemberInfo.h"
#include "data/player/store/FreeClaim.h"
#include "data/tables/store/DataStore.h"
#include "ui/ItemView.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {

class FreeGoods : public ItemView<const StoreData*> {
protected:
    struct Kind {
        int material = 0;
        std::int32_t MemberInfoDto::*first = nullptr;  // 1: the player has never taken any
        std::string advert;                            // where it is offered
        std::string name;                              // "gold_ad": as the statistics know it
        std::string source;
    };
    explicit FreeGoods(Kind kind) : kind_(std::move(kind)) {}

    virtual std::int64_t Amount() const = 0;

private:
    UI_NODE(Label, count);
    UI_NODE(Button, btnFree);
    UI_NODE(Node, video);
    UI_NODE(Node, objGray);
    UI_NODE(Node, _objAdTicket);
    UI_NODE(Node, _objAdToken);
    UI_NODE(Node, objTime);
    UI_NODE(TimerWrapper, tmpTime);
    UI_NODE(Node, homeIconTips);

    void OnInit() override;
    void OnShow() override;
    void Refresh();
    Task<> OnClickFree();
    void Give(bool first, const std::string& price) const;

    bool IsFirst() const { return MemberInfo::Get().*kind_.first == 1; }
    FreeClaim Claim() const { return FreeClaim::Of(*Data()); }

    const Kind kind_;
};

}  // namespace kelvrax
