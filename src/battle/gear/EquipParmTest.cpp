// For developers: other numbers for two of the sets. They hold for battles that begin from now on, until the game ends.
#include "data/tables/equipment/DataSettingEquipmentSet.h"
#include "engine/ui/TextInput.h"
#include "ui/Form.h"

namespace kelvrax {
namespace {

constexpr int Revenge = 114, Astral = 116;

class EquipParmTest final : public Form<> {
    UI_NODE(engine::TextInput, revengeSetField2);
    UI_NODE(engine::TextInput, revengeSetField4);
    UI_NODE(Button, btnSaveRevengeSet);
    UI_NODE(engine::TextInput, astralSetField2);
    UI_NODE(engine::TextInput, astralSetField4);
    UI_NODE(Button, btnSaveAstralSet);

    void OnInit() override {
        Click(btnSaveRevengeSet, [this] { Save(Revenge, revengeSetField2, revengeSetField4); });
        Click(btnSaveAstralSet, [this] { Save(Astral, astralSetField2, astralSetField4); });
    }
    void OnOpen() override {
        Fill(Revenge, revengeSetField2, revengeSetField4);
        Fill(Astral, astralSetField2, astralSetField4);
    }
    static void Fill(int set, engine::TextInput& two, engine::TextInput& four) {
        const DRSettingEquipmentSet* row = GetData<DataSettingEquipmentSet>().GetSetInfoById(set);
        two.Set(row ? row->Variable2 : "");
        four.Set(row ? row->Variable4 : "");
    }
    static void Save(int set, const engine::TextInput& two, const engine::TextInput& four) {
        GetData<DataSettingEquipmentSet>().UpdateSkillGrowth(set, two.Text(), four.Text());
    }
};
REGISTER_FORM(EquipParmTest);

}  // namespace
}  // namespace kelvrax
