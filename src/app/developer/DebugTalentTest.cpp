// For developers: other values for the talents that the player has, at their levels.
#include "app/developer/ValueTest.h"
#include "data/player/talents/Talents.h"
#include "data/tables/heroes/DataTalents.h"

namespace kelvrax {
namespace {

using Talent = const DRSettingTalent*;

// One talent at one level. The configured value stays in its label, while the field shows the
// tried value if there is one.
class TalentTestItem final : public ItemView<Talent> {
    UI_NODE(Label, txtId);
    UI_NODE(Label, txtLevel);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtConfigValue);
    UI_NODE(engine::TextInput, inputCustomValue);
    UI_NODE(Button, btnReset);

    void OnInit() override {
        TakeNumber(inputCustomValue, [this](std::optional<double> value) {
            // The key is talent and level together, so a value tried at level 3 does not carry
            // over to level 4. Without a number nothing is stored, and ShowValue restores the
            // field.
            if (value) TestedTalents.Put({Data()->TalentId, Data()->TalnetLevel, *value});
            ShowValue();
        });
        Click(btnReset, [this] {
            // Once the entry is gone, ShowValue finds nothing and falls back to the Attribute of
            // the table's row.
            TestedTalents.Remove({Data()->TalentId, Data()->TalnetLevel});
            ShowValue();
        });
    }
    void OnShow() override {
        // The row of settings has no name of its own to show here, so the name comes from the
        // talents' table, with Unknown if the talent is missing there.
        const DRTalents* talent = GetData<DataTalents>().GetTalentsInfoById(Data()->TalentId);
        txtId.SetText(fmt::format("ID. {}", Data()->TalentId));
        txtLevel.SetText(fmt::format("Lv. {}", Data()->TalnetLevel));
        txtName.SetText(talent ? talent->TalentName : "Unknown");
        txtConfigValue.SetText(NumberText(Data()->Attribute));
        ShowValue();
    }
    void ShowValue() {
        const auto tried = TestedTalents.Find({Data()->TalentId, Data()->TalnetLevel});
        inputCustomValue.Set(NumberText(tried ? tried->Attribute : Data()->Attribute));
    }
};
REGISTER_ITEM(TalentTestItem);

// Shows the talents of one category at a time. The chosen category is the only state of the form:
// the toggles are marked by it and Rows filters by it.
class DebugTalentTest final : public ValueTest<Talent, TestTalentData> {
public:
    DebugTalentTest() : ValueTest(TestedTalents) {}

private:
    static constexpr std::pair<const char*, const char*> Categories[] = {{"toggleFight", "FIGHT"},
                                                                         {"toggleSubsist", "SUBSIST"},
                                                                         {"toggleIncome", "INCOME"},
                                                                         {"toggleAlliance", "ALLIANCE"}};
    // Must equal one of the Categories, which in turn must match TalentCategory in the table;
    // otherwise no toggle is marked or no row is found.
    std::string category_ = "FIGHT";

    void OnInit() override {
        ValueTest::OnInit();
        for (const auto& [button, category] : Categories)
            Click(Bind<Button>(button), [this, category] {
                // Comes before OnOpen, which marks the toggles by category_ and goes on to the
                // opening of ValueTest.
                category_ = category;
                OnOpen();
            });
    }
    void OnOpen() override {
        // Sets all four toggles, not just the pressed one, so that the former choice goes off.
        // This runs at the first opening too, where FIGHT is marked.
        for (const auto& [button, category] : Categories) Markup::SetOn(Bind<Node>(button), category == category_);
        ValueTest::OnOpen();
    }
    std::vector<Talent> Rows() const override {
        std::vector<Talent> rows;
        for (const DRTalents& talent : GetData<DataTalents>().GetAllTalents()) {
            if (talent.TalentCategory != category_) continue;
            const int level = MemberDataManager::Talents::Find(talent.Id).TalentLevel;
            // A talent without settings for its level is left out. This keeps null from the items,
            // which use Data() without asking. The rows are pointers into the table, not copies.
            if (const Talent row = GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent.Id, level))
                rows.push_back(row);
        }
        return rows;
    }
};
REGISTER_FORM(DebugTalentTest);

}  // namespace
}  // namespace kelvrax
