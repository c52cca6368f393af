// Base of the buildings in the slime town. It shows how far the building is, and leads to the forms in which it is
// built, raised and explained; a building's own class says what a level gives and what it opens:
//   class SlimeRoyalInstituteTowerItem final : public TownBuilding {
//       UI_NODE(Button, enterStoreBtn);
//       void OnInit() override {
//           TownBuilding::OnInit();
//           Entrance(enterStoreBtn, EnumUIForm::RoyalInstitute, TownSound::Shop);
//       }
//   };
//   REGISTER_ITEM(SlimeRoyalInstituteTowerItem);
#pragma once

#include "data/player/town/SlimeTownService.h"
#include "engine/draw/Bar.h"
#include "town/buildings/ExpendMaterialsItem.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/home/DotView.h"

namespace kelvrax {

// The town's own sounds, by their rows
namespace TownSound {
constexpr EnumSound Building{11013}, Shop{11015}, Music{20001};
}

struct SlimeTownBuildingItemData {
    int buildingId = 0;
};

class TownBuilding : public ItemView<SlimeTownBuildingItemData> {
public:
    int BuildingId() const { return Data().buildingId; }
    Button& BuildButton() { return buildBtn; }

    bool IsToolBtnShow() const { return toolObj.Active(); }
    void HideToolBtn();
    void ShowFocusNode(bool show) { focusHideObj.SetActive(show); }

protected:
    struct Gain {
        engine::RowId icon;
        std::string name;  // a term under "SlimeTown/"
        double value = 0;
        std::string unit = {};
        bool grows = false;  // the form says by how much, and not to what
    };
    virtual std::vector<Gain> Gives(int /*level*/) const { return {}; }
    // What else the way to a level brings: new buildings, new waters.
    virtual std::vector<ExpendMaterialsItemData> Opens(int /*level*/) const { return {}; }
    virtual void OnBuilt() {}                    // stands, also when it has stood for long
    virtual bool TakeOutput() { return false; }  // a tap was for what the building has made

    void OnInit() override;
    void OnShow() override;
    void OnUpdate(FrameTime frame) override;

    void ShowNews(DotView& dot, std::string name);  // at what it opens, and on the building's name
    void Entrance(Button& button, engine::RowId form, engine::RowId sound = UsualSound);
    void Entrance(Button& button, std::function<void()> open, engine::RowId sound = UsualSound);
    int Level() const { return now_.TownLv; }
    bool IsBuilt() const { return now_.TownLv > 0; }
    void ShowToolBtn();

private:
    UI_NODE(Button, selfBtn);
    UI_NODE(Node, buildingRuinsObj);
    UI_NODE(Node, buildingLockObj);
    UI_NODE(Node, buildingUnlockObj);
    UI_NODE(Node, UpgradeEffectSkeleton);
    UI_NODE(Node, finishParticle);
    UI_NODE(Node, SmokeSkeleton);
    UI_NODE(Node, ChuiziSkeleton);
    UI_NODE(Node, focusHideObj);
    UI_NODE(Node, redTip_name);
    UI_NODE(Node, timeObj);
    UI_NODE(engine::Bar, img_fill);
    UI_NODE(Label, tmp_time);
    UI_NODE(Button, buildBtn);
    UI_NODE(Node, redTip_chuizi);
    UI_NODE(Node, levelObj);
    UI_NODE(Label, tmp_level);
    UI_NODE(Node, toolObj);
    UI_NODE(Button, detailBtn);
    UI_NODE(Button, upgradeBtn);
    UI_NODE(Node, redTip_upgrade);

    void Renew();
    void ShowState();
    void ShowTime();
    void ShowTips();
    void Celebrate();
    void Hammer(bool working);

    Task<> OnClickSelf();
    Task<> OnClickBuild();
    Task<> OnClickDetail();
    Task<> OnClickUpgrade();
    Task<> ShowBuildingProgress();
    Task<> Show(engine::RowId form, std::vector<ExpendMaterialsItemData> lines, std::string term = {},
                std::vector<std::string> values = {});

    std::vector<ExpendMaterialsItemData> GivesNow() const;
    std::vector<ExpendMaterialsItemData> GivesNext() const;

    SlimeTownInfoDto now_;
    std::string news_;  // a Dot of what it opens
    Ref<engine::Tween> hammering_;
};

}  // namespace kelvrax
