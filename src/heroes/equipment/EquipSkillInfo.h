// The part of an equipment's detail that tells about its set and its entries: the layout's <setInfo>.
//   UI_NODE(EquipSkillInfo, scrollContent);   scrollContent.Show(piece);
#pragma once

#include "data/player/equipment/MemberEquipDto.h"
#include "ui/ItemView.h"

namespace kelvrax {

struct DRSettingEquipmentSet;

class EquipSkillInfo final : public engine::Component {
public:
    static constexpr bool MadeByClass = true;
    void Show(const MemberEquipDto& piece);  // counts its set only while the player wears it

    // "#damage#%" becomes "15%" where the set's variables are {"damage":0.15}. With its id, a set that is worn tells
    // what it does by now.
    static std::string ReplaceSetVariable(std::string text, const std::string& variables, int setId = 0);

private:
    void ShowSet(const DRSettingEquipmentSet& set, int worn);
    void ShowEntries(int equipmentQualityId);
};

struct EquipEntry {
    std::string Describe;
    bool Owned = false;  // else it comes with a better quality
};

class EquipSkillText final : public ItemView<EquipEntry> {
    void OnShow() override;
};

}  // namespace kelvrax
