// For developers: other numbers for all enemies of a kind.
#include "app/developer/ValueTest.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

using Attribute = TestEnemyAttributeEnum;

// The rows stand on the form in this order, each with its label; Rows copies the table as it is.
// The number of the enumerator, not the label, goes into the key of a tried value.
constexpr std::pair<Attribute, const char*> Attributes[] = {{Attribute::Hp, "生命值"},
                                                            {Attribute::Attack, "攻击力"},
                                                            {Attribute::AttackSpeed, "攻速"},
                                                            {Attribute::MoveSpeed, "移速"},
                                                            {Attribute::AttackRange, "攻击范围"},
                                                            {Attribute::PassiveSkillLevelId, "技能等级"},
                                                            {Attribute::Tenacity, "韧性"},
                                                            {Attribute::DeathResistance, "即死抗性"},
                                                            {Attribute::HardenedSkin, "硬化皮肤"},
                                                            {Attribute::DodgeRate, "闪避"},
                                                            {Attribute::HitRate, "命中"},
                                                            {Attribute::CriticalRate, "暴击率"},
                                                            {Attribute::CriticalMultiplier, "暴击倍率"},
                                                            {Attribute::SplashRate, "溅射率"},
                                                            {Attribute::SplashMultiplier, "溅射倍率"},
                                                            {Attribute::CriticalResistance, "暴击抗性"},
                                                            {Attribute::HpRate, "血量浮动倍率"}};

// Two rules hang on this: Sound keeps such values above zero, and ShowValues offers 1 instead of 0
// while nothing has been tried.
bool IsOfHealth(Attribute attribute) {  // without any, nobody could stand
    return attribute == Attribute::Hp || attribute == Attribute::HpRate;
}

// One attribute across nine kinds of enemy, a field for each kind. What is typed goes through
// Sound into TestedEnemies, and the fields are then filled from there again.
class AttributeTestItem final : public ItemView<std::pair<Attribute, const char*>> {
    // The index runs from 0 to 8, while the keys of TestedEnemies hold i + 1, so from 1 to 9. Put
    // and Find must shift it alike, or a value would turn up under the neighbouring kind.
    static constexpr int Kinds = 9;  // a MonsterCategory each

    UI_NODE(Label, txtName);
    // Filled once in OnInit, in the order of the kinds, so that fields_[i] belongs to kind i + 1.
    std::vector<engine::TextInput*> fields_;

    void OnInit() override {
        for (int i = 0; i < Kinds; ++i) {
            // The fields are found by name, from inputCustomValue0 to inputCustomValue8; the
            // layout has to keep these names.
            fields_.push_back(&Bind<engine::TextInput>("inputCustomValue" + std::to_string(i)));
            // Data() is read when a number arrives, not here, so the handler writes to the
            // attribute that the row shows at that moment.
            TakeNumber(*fields_.back(), [this, i](std::optional<double> value) {
                // Without a number nothing is stored, and ShowValues puts the former value back. A
                // 2 in the first field of Hp is stored as kind 1, Hp, 2.
                if (value) TestedEnemies.Put({i + 1, static_cast<int>(Data().first), Sound(*value)});
                ShowValues();
            });
        }
    }
    void OnShow() override {
        txtName.SetText(Data().second);
        ShowValues();
    }
    // Reads every field back from TestedEnemies, so a value that Sound has changed is seen at
    // once.
    void ShowValues() {
        for (int i = 0; i < Kinds; ++i) {
            const auto tried = TestedEnemies.Find({i + 1, static_cast<int>(Data().first)});
            fields_[static_cast<std::size_t>(i)]->Set(NumberText(tried                      ? tried->Value
                                                                 : IsOfHealth(Data().first) ? 1
                                                                                            : 0));
        }
    }
    // Only the two attributes of health are held above zero: -5 for Hp becomes 1 with a warning in
    // the log, while -5 for Attack passes unchanged.
    double Sound(double value) const {
        if (!IsOfHealth(Data().first) || value > 0) return value;
        engine::Log::Warning("{} 必须大于 0，已自动改为 1", rec::NameOf(Data().first));
        return 1;
    }
};
REGISTER_ITEM(AttributeTestItem);

class DebugEnemyAttributeTest final : public ValueTest<std::pair<Attribute, const char*>, TestEnemyAttributeData> {
public:
    DebugEnemyAttributeTest() : ValueTest(TestedEnemies) {}

private:
    std::vector<std::pair<Attribute, const char*>> Rows() const override {
        return {std::begin(Attributes), std::end(Attributes)};
    }
};
REGISTER_FORM(DebugEnemyAttributeTest);

}  // namespace
}  // namespace kelvrax
