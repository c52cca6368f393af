// Where players put their defence together: who stands on which place, and the plans that they follow. What is strong
// about it is the player's own, as it is at the moment. Each mode between players has a form of its own, which says
// how many places there are and where the defence is kept:
//   class PvpPreset final : public PresetForm { … };
#pragma once

#include "heroes/team/MultiSlimeShowItem.h"
#include "modes/arena/PresetSlime.h"
#include "ui/Form.h"
#include "ui/items/DropDown.h"
#include "ui/items/EquipMentItem.h"

namespace kelvrax {

class PresetForm : public Form<> {
protected:
    virtual int Places() const = 0;                     // that have a view in the layout
    virtual int Deployable() const = 0;                 // of these, for the player's rank
    virtual PresetDataDto Stored() const = 0;           // as the player left it last, else a first proposal
    virtual Task<int> Save(PresetDataDto defence) = 0;  // 0, the server's code, or Reply::NoAnswer
    virtual Preset InBattle(const PresetDataDto& defence) const { return Preset(defence); }  // with what it gets there
    virtual std::string WhyNotYet(int defending) const;                                      // empty: it can be saved

    void OnInit() override;
    void OnOpen() override;

private:
    UI_NODE(Label, combatPowerText);
    UI_NODE(Button, btnSave);
    UI_NODE(Button, btnSkillRange);
    UI_NODE(Button, btnSkillCounter);
    UI_NODE(Button, btnMask);
    UI_NODE(List<SlimeToChoose>, slmListParent);
    UI_NODE(DropDown, equipPlanChooseBtn);
    UI_NODE(DropDown, runePlanChooseBtn);

    template <class T>
    T& Part(const char* name, int place) {
        return Bind<T>(name + std::to_string(place));
    }
    using Slimes = std::vector<PresetTowerDataDto>;
    Slimes& Team() { return preset_.presetSlimeDefender; }
    PresetTowerDataDto* At(int place);  // null: nobody

    void Refresh();  // after each change: everybody as they are today, and all that shows it
    void ShowPlace(int place, const std::vector<PresetSlimeOnShow>& slimes);
    void ShowGear();
    void ShowPlans();

    void ChooseFor(int place);
    void ShowChoice();
    void ChoiceTower(int towerId);
    void ChooseElementPlan(int material, int plan);
    void SetSkillReleaseMode(const char* mode);
    Task<> OnClickSave();
    Task<> GuideToPlace();  // where the rank has opened one that is still empty

    PresetDataDto preset_;   // nobody else sees it before it is saved
    int place_ = 0;          // that a slime is being chosen for
    bool isGuided_ = false;  // to a new place, for which only others are offered
};

}  // namespace kelvrax
