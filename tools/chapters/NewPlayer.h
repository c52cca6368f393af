// Somebody who plays the chapters and nothing else: in battle silver goes to the talent that is furthest behind; at
// home 70 % of the gold goes to lasting talents, and three quarters of the crystals to the first slime.
#pragma once

#include <array>
#include <map>

#include "battle/LevelControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/talents/GameTalentControl.h"
#include "data/EnumMaterial.h"
#include "data/player/BaseCoinCount.h"
#include "data/player/MemberCoins.h"
#include "data/player/Worlds.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/player/slimes/Slimes.h"
#include "data/player/talents/Talents.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "data/tables/heroes/DataTalents.h"
#include "data/tables/heroes/DataTower.h"
#include "data/tables/rows/IdleRewardRows.h"

namespace kelvrax {

class DataChapterBoxes : public DataBase {
public:
    const std::vector<DRSettingLevelBox>& All() const { return rows_.GetAllDataRows(); }

private:
    Table<DRSettingLevelBox> rows_{*this};
};

class NewPlayer {
public:
    static constexpr int Slime = 101;
    int spentSilver = 0;

    void BeginBattle() {
        bought_.clear();
        spentSilver = 0;
    }

    void BuyInBattle(LevelControl& level) {
        for (;;) {
            const int talent = FurthestBehind([this](int id) { return bought_[id] + 1; });
            const int silver = level.Purse().SilverNum;
            if (!level.Talents().UpgradeTalent(talent)) return;
            spentSilver += silver - level.Purse().SilverNum;
            ++bought_[talent];
        }
    }

    void SpendAtHome() {
        for (const char* module : {"Game", "1"}) MemberDataManager::AddMemberUnlockModelRecord(module);  // as homes do
        TakeBoxes();
        if (MemberDataManager::GetGameWorldDto(1).MaxWave >= 11) LevelUp();
        for (;;) {
            const int talent = FurthestBehind(Level);
            const auto* row = GetData<DataSettingTalent>().GetSettingTalentDtoFromMap(talent, Level(talent));
            const int coins = row ? row->Coins * 10 / 7 : 0;  // the rest goes to other things
            if (!row || coins > MemberDataManager::GetMemberCoin()) return;
            MemberDataManager::SubtractMemberCoin(coins);
            MemberDataManager::SetTalent(talent, Level(talent) + 1);
        }
    }

    static int Level(int talent) { return std::max(MemberDataManager::Talents::Find(talent).TalentLevel, 1); }
    static int SlimeLevel() { return MemberDataManager::GetTowerInfoById(Slime)->CurrentLevel; }

private:
    static constexpr int FirstBreak = 25;
    static constexpr std::array Talents = {1001, 1020, 1021, 1002, 1004, 1005, 1029, 1030};

    // As levels of the attack talent, by which all others are measured
    template <class Next>
    static int FurthestBehind(Next next) {
        const auto far = [&](int id) {
            const auto& talents = GetData<DataTalents>();
            return 1 + (next(id) - 1) * static_cast<double>(talents.GetTalentsInfoById(1001)->MaxLv()) /
                           talents.GetTalentsInfoById(id)->MaxLv();
        };
        return *std::ranges::min_element(Talents, {}, far);
    }

    void TakeBoxes() {
        for (const DRSettingLevelBox& box : GetData<DataChapterBoxes>().All()) {
            const bool won =
                box.GameMode == "Normal" && MemberDataManager::GetGameWorldDto(box.WorldId).MaxWave >= box.LevelId;
            if (won && !std::exchange(taken_[box.Id], true)) RewardUtil::ReviceReward(box.Rewards, {.Source = "box"});
        }
        // The first quests, the sign-in and the idle box
        if (MemberDataManager::GetGameWorldDto(1).MaxWave >= 24 && !std::exchange(firstGifts_, true))
            MemberDataManager::AddMemberCoin(2 * MemberDataManager::getBaseCoinCount());
    }

    static void LevelUp() {
        for (int next = SlimeLevel() + 1; next < FirstBreak; ++next) {
            const int crystals = GetData<DataTower>().GetTowerLevelData(Slime, next).ResumeCrystal * 4 / 3;  // likewise
            if (crystals > MaterialDataManager::GetMaterialCount(EnumMaterial::UpgradeCrystal)) return;
            MaterialDataManager::SubtractMaterialCount(EnumMaterial::UpgradeCrystal, crystals);
            MemberDataManager::SetTowerInfoById(Slime, [next](TowerDataDto& slime) { slime.CurrentLevel = next; });
        }
    }

    std::map<int, int> bought_;  // levels of each talent, in this battle
    std::map<int, bool> taken_;
    bool firstGifts_ = false;
};

}  // namespace kelvrax
