// For developers: other blessings for good than the player has.
#include "app/developer/ValueTest.h"
#include "data/player/developer/TestedBlessings.h"
#include "data/player/town/SlimeTown.h"
#include "data/tables/town/DataSlimeTownBuff.h"

namespace kelvrax {
namespace {

// Both numbers are sums for the talent of the row: one from what the player owns, the other from
// what is being tried.
struct Blessing {
    const DRSlimeTownBuff* row = nullptr;
    double owned = 0, tried = 0;
};

// Saves on the button, not while typing. The row is a pointer into the table and must be set,
// since it is used without asking.
class PermanentBuffTestItem final : public ItemView<Blessing> {
    UI_NODE(Label, buffId);
    UI_NODE(Label, buffName);
    UI_NODE(Label, memberValue);
    UI_NODE(engine::TextInput, addValue);
    UI_NODE(Button, saveBtn);

    void OnInit() override {
        Click(saveBtn, [this] {
            double value = 0;
            // Text that does not read as a number saves nothing and stays in the field.
            if (rec::SetText(rec::TypeOf<double>(), &value, addValue.Text())) TestedBlessings::Save(*Data().row, value);
        });
    }
    void OnShow() override {
        buffId.SetText(fmt::format("Id.{}", Data().row->Id));
        buffName.SetText(NameOf(*Data().row));
        memberValue.SetText(NumberText(Data().owned, 3));
        addValue.Set(NumberText(Data().tried, 3));
    }
    // Cuts the description before its first plus sign: from Attack+5% stays Attack. Without a plus
    // sign, find gives npos and the whole text remains.
    static std::string NameOf(const DRSlimeTownBuff& row) { return row.Describe.substr(0, row.Describe.find('+')); }
};
REGISTER_ITEM(PermanentBuffTestItem);

class PermanentBuffTest final : public Form<> {
    UI_NODE(Button, resetBtn);
    UI_NODE(List<Blessing>, listView);

    void OnInit() override {
        Click(resetBtn, [this] {
            TestedBlessings::Reset();
            // Opening again reads everything anew, so the fields return to what the player owns.
            OnOpen();
        });
    }
    void OnOpen() override {
        const auto tried = TestedBlessings::Get();
        const auto owned = TestedBlessings::SumsByTalent(SlimeTownBuffs::Get().PermanentBuffs);
        // As long as nothing is tried, the fields start from the owned sums. Once anything is
        // tried, they come from the tried ones alone, and a talent missing there shows 0 even if
        // the player owns some of it.
        const auto sums = tried.empty() ? owned : TestedBlessings::SumsByTalent(tried);
        const auto of = [](const std::map<int, double>& values, int talent) {
            const auto found = values.find(talent);
            return found == values.end() ? 0 : found->second;
        };
        std::vector<Blessing> rows;
        // The sums are looked up by TalentId, not by the Id of the row, so rows that share a
        // talent show the same numbers.
        for (const DRSlimeTownBuff* row : GetData<DataSlimeTownBuff>().GetAllPermanentBuffs())
            rows.push_back({row, of(owned, row->TalentId), of(sums, row->TalentId)});
        listView.Show(rows);
    }
};
REGISTER_FORM(PermanentBuffTest);

}  // namespace
}  // namespace kelvrax
