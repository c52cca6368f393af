// For developers: another attack and health for what the player's slime fights with.
#include "app/developer/ValueTest.h"
#include "data/player/artifacts/ArtifactDataManager.h"
#include "data/player/equipment/Equips.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/equipment/DataSettingEquip.h"
#include "data/tables/equipment/DataSettingEquipLv.h"
#include "data/tables/heroes/DataTower.h"

namespace kelvrax {
namespace {

// One row of the form: something that gives attack and health, with the numbers it has by the
// tables. Those stay as they are; tried numbers are kept apart in TestedOthers.
struct Source {
    OtherSourceType type;
    std::string title, name;  // the name is a term
    int level = 0;
    AttackAndHealth configured;
};

// Gives one row for the slime and, if an artifact is bound to it, a second one. The attack and
// health of the slime are those of its current level.
std::vector<Source> OfSlime(const TowerDataDto& slime) {
    const TowerLevelData& level = GetData<DataTower>().GetTowerLevelData(slime.TowerId, slime.CurrentLevel);
    std::vector<Source> sources{{OtherSourceType::Slime,
                                 "史莱姆",
                                 "Slime/" + GetData<DataTower>().GetTowerData(slime.TowerId)->NameId,
                                 slime.CurrentLevel,
                                 {static_cast<double>(level.ATK), static_cast<double>(level.HP)}}};
    // An id of 0 means that no artifact is bound, and then the slime stands alone.
    const auto [id, artifactLevel, star] = ArtifactDataManager::GetBoundArtifactInfoByTowerId(slime.TowerId);
    if (id == 0) return sources;
    // Mind the order: the bound artifact comes as id, level, star, but its attributes are asked
    // for by id, star, level. If there are none, a default ArtifactAttributeVo stands in for them.
    const auto gives =
        ArtifactDataManager::GetArtifactAttributeInfo(id, star, artifactLevel).value_or(ArtifactAttributeVo());
    // The row serves for the name alone; without it the name is empty, and OnShow then leaves the
    // label blank.
    const auto* row = GetData<DataArtifactLoader>().GetArtifactBaseInfoById(id);
    sources.push_back({OtherSourceType::Artifact,
                       "神器",
                       row ? "Game/" + row->ArtifactName : "",
                       artifactLevel,
                       {static_cast<double>(gives.Atk), static_cast<double>(gives.Hp)}});
    return sources;
}

// Gives nothing if the part is bare, so that Rows leaves it out. Worn but missing from the tables
// is another case: the row still appears, with an empty name or default numbers.
std::optional<Source> OfPart(int part, const char* title) {
    const MemberWearEquip* worn = MemberEquipDataManager::Worn::Get(std::to_string(part));
    if (!worn) return std::nullopt;
    const int level = worn->GetEquipPartLv();
    // Attack and health hang on the level of the part and the quality of what is worn; its EquipId
    // is used for the name only.
    const auto* row = GetData<DataSettingEquipLv>().FindSettingEquipmentLvDto(level, worn->EquipmentQualityId);
    const auto* equip = GetData<DataSettingEquip>().FindEquipById(worn->EquipId);
    return Source{SourceOfPart(part), title, equip ? "Equip/" + equip->EquipName : "", level,
                  row ? AttackAndHealth{row->Attack, row->Health} : AttackAndHealth()};
}

class OtherAttributeTestItem final : public ItemView<Source> {
    UI_NODE(Label, txtSourceName);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtLevel);
    UI_NODE(Label, txtAttackConfigValue);
    UI_NODE(Label, txtHpConfigValue);
    UI_NODE(engine::TextInput, inputAttackCustomValue);
    UI_NODE(engine::TextInput, inputHpCustomValue);
    UI_NODE(Node, attackObj);
    UI_NODE(Node, hpObj);
    UI_NODE(Button, btnReset);

    // Both fields share one way of taking numbers, told apart by the member they write. Reset
    // removes the tried pair, after which Now falls back to the configured one.
    void OnInit() override {
        Take(inputAttackCustomValue, &AttackAndHealth::attack);
        Take(inputHpCustomValue, &AttackAndHealth::health);
        Click(btnReset, [this] {
            TestedOthers.Remove(Key());
            ShowValues();
        });
    }
    void OnShow() override {
        txtSourceName.SetText(Data().title);
        // An empty name is no term to look up, so the label is cleared instead.
        Data().name.empty() ? txtName.SetText("") : txtName.SetTerm(Data().name);
        txtLevel.SetText(fmt::format("Lv.{}", Data().level));
        txtAttackConfigValue.SetText(NumberText(Data().configured.attack));
        txtHpConfigValue.SetText(NumberText(Data().configured.health));
        // What the source does not give by the tables cannot be tried either: its part of the row
        // is hidden. The configured number decides this, not the tried one, so trying 0 does not
        // hide the field.
        attackObj.SetActive(Data().configured.attack > 0);
        hpObj.SetActive(Data().configured.health > 0);
        ShowValues();
    }

    // The level is part of the key, so numbers tried at level 5 are not found once the source is
    // at level 6.
    std::pair<int, int> Key() const { return {static_cast<int>(Data().type), Data().level}; }
    // A tried record replaces attack and health together, which is why Take has to store both even
    // if one was typed.
    AttackAndHealth Now() const {
        const auto tried = TestedOthers.Find(Key());
        return tried ? AttackAndHealth{tried->AttackValue, tried->HpValue} : Data().configured;
    }
    void ShowValues() {
        inputAttackCustomValue.Set(NumberText(Now().attack));
        inputHpCustomValue.Set(NumberText(Now().health));
    }
    // Starts from the pair in force, so the other number is kept. With 100 and 500 configured,
    // typing 250 for attack stores 250 and 500; typing 900 for health after that stores 250 and
    // 900.
    void Take(engine::TextInput& field, double AttackAndHealth::*which) {
        TakeNumber(field, [this, which](std::optional<double> value) {
            AttackAndHealth now = Now();
            // Negative numbers become 0. The fallback to the configured number is not stored,
            // since the next line stores only if a number was given.
            now.*which = std::max(value.value_or(Data().configured.*which), 0.0);
            if (value) TestedOthers.Put({Key().first, Key().second, now.attack, now.health});
            ShowValues();
        });
    }
};
REGISTER_ITEM(OtherAttributeTestItem);

class DebugOtherAttributeTest final : public ValueTest<Source, TestOtherAttributeData> {
public:
    DebugOtherAttributeTest() : ValueTest(TestedOthers) {}

private:
    std::vector<Source> Rows() const override {
        // Without an equipped slime the form still shows the equipment.
        const TowerDataDto* slime = MemberDataManager::GetEquipSlime();
        std::vector<Source> sources = slime ? OfSlime(*slime) : std::vector<Source>();
        // The rows of equipment follow the slime and its artifact in this order. The numbers name
        // the parts for both the worn piece and the type of its source.
        for (const auto& [part, title] : {std::pair(11, "武器"), {12, "防具"}, {13, "头盔"}, {14, "饰品"}})
            if (auto source = OfPart(part, title)) sources.push_back(std::move(*source));
        return sources;
    }
};
REGISTER_FORM(DebugOtherAttributeTest);

}  // namespace
}  // namespace kelvrax
