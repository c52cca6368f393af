// Numbers that developers try in place of configured ones. They are kept with the player, and the game goes by them
// only with --dev, while they are switched on.
//   TestedTalents.Put({.TalentId = 1001, .TalentLevel = 5, .Attribute = 900});
//   const double worth = Tested(talentRow);                       // where the game reads it
#pragma once

#include <optional>

#include "data/player/Value.h"
#include "data/player/talents/FortressSource.h"
#include "engine/device/Device.h"

namespace kelvrax {

struct DREnemyLevel;
struct DRSettingTalent;

struct TestTalentItemData {
    std::int32_t TalentId = 0, TalentLevel = 0;
    double Attribute = 0;
    std::int32_t Coins = 0, Silvers = 0;
    FIELDS(TalentId, TalentLevel, Attribute, Coins, Silvers)
    auto Key() const { return std::pair(TalentId, TalentLevel); }
};
struct TestTalentData {
    bool IsTestMode = false;
    std::vector<TestTalentItemData> Items;
    FIELDS(IsTestMode, Items)
};

enum class OtherSourceType { Slime, Artifact, Weapon, Armor, Helmet, Accessory };
constexpr OtherSourceType SourceOfPart(int equipPart) {  // an EquipPartEnum
    return static_cast<OtherSourceType>(equipPart - 11 + static_cast<int>(OtherSourceType::Weapon));
}

struct TestOtherAttributeItemData {
    std::int32_t SourceType = 0, Level = 0;
    double AttackValue = 0, HpValue = 0;
    FIELDS(SourceType, Level, AttackValue, HpValue)
    auto Key() const { return std::pair(SourceType, Level); }
};
struct TestOtherAttributeData {
    bool IsTestMode = false;
    std::vector<TestOtherAttributeItemData> Items;
    FIELDS(IsTestMode, Items)
};

// Each is a column of an enemy's level.
NAMED_ENUM(TestEnemyAttributeEnum, Hp, Attack, AttackSpeed, MoveSpeed, AttackRange, PassiveSkillLevelId, Tenacity,
           DeathResistance, HardenedSkin, DodgeRate, HitRate, CriticalRate, CriticalMultiplier, SplashRate,
           SplashMultiplier, CriticalResistance, HpRate)

struct TestEnemyAttributeItem {
    std::int32_t Category = 0, AttributeType = 0;
    double Value = 0;
    FIELDS(Category, AttributeType, Value)
    auto Key() const { return std::pair(Category, AttributeType); }
};
struct TestEnemyAttributeData {
    bool IsTestMode = false;
    std::vector<TestEnemyAttributeItem> Items;
    FIELDS(IsTestMode, Items)
};

template <class Data>
class TestValues {
public:
    using Item = typename decltype(Data::Items)::value_type;
    using Key = decltype(Item().Key());

    consteval explicit TestValues(const char* key) : stored_(key) {}

    bool IsTestMode() const { return stored_.Get().IsTestMode; }
    void Switch(bool on) const {
        Change([on](Data& data) { data.IsTestMode = on; });
    }
    std::optional<Item> Find(const Key& key) const { return FindIn(stored_.Get(), key); }
    void Put(const Item& item) const {  // in place of the one with the same key
        Change([&](Data& data) {
            const auto known = std::ranges::find(data.Items, item.Key(), &Item::Key);
            known == data.Items.end() ? data.Items.push_back(item) : void(*known = item);
        });
    }
    void Remove(const Key& key) const {
        if (Find(key))
            Change([&](Data& data) { std::erase_if(data.Items, [&](const Item& item) { return item.Key() == key; }); });
    }
    void RemoveAll() const {
        Change([](Data& data) { data.Items.clear(); });
    }

    std::vector<Item> InUse() const {  // what the game goes by now
        if (!engine::Device::DevelopmentBuild()) return {};
        Data data = stored_.Get();
        return data.IsTestMode ? std::move(data.Items) : std::vector<Item>();
    }
    std::optional<Item> InUse(const Key& key) const {
        const std::vector<Item> items = InUse();
        const auto found = std::ranges::find(items, key, &Item::Key);
        return found == items.end() ? std::nullopt : std::optional(*found);
    }

private:
    static std::optional<Item> FindIn(const Data& data, const Key& key) {
        const auto found = std::ranges::find(data.Items, key, &Item::Key);
        return found == data.Items.end() ? std::nullopt : std::optional(*found);
    }
    template <class F>
    void Change(F change) const {
        stored_.Change(change);
        TellOfStrength();
    }

    Value<Data> stored_;
};

inline constexpr TestValues<TestTalentData> TestedTalents{"talent.test.debug."};
inline constexpr TestValues<TestOtherAttributeData> TestedOthers{"other.attribute.test.debug."};
inline constexpr TestValues<TestEnemyAttributeData> TestedEnemies{"enemy.attribute.test.debug."};

struct AttackAndHealth {
    double attack = 0, health = 0;
};

// What the game goes by: the configured value, or the one that is tried.
double Tested(const DRSettingTalent& talent);
AttackAndHealth Tested(OtherSourceType source, int level, AttackAndHealth configured);
void ApplyTested(int category, DREnemyLevel& enemy);  // a MonsterCategory

}  // namespace kelvrax
