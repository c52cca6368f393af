// What screens show of relics, and the steps that players take with them: a relic is made of its shards and grows star
// by star with more of them; each step is one transaction with its payment.
//   const RelicCardDto card = *RelicController::GetRelicCardById(201001);
//   if (card.CanPay()) const auto risen = co_await RelicController::UpgradeRelic(card.RelicId);
#pragma once

#include <optional>

#include "data/player/materials/Wallet.h"

namespace kelvrax {

struct DRRelicBaseConfig;

struct RelicCardDto {
    int RelicId = 0, Quality = 0;
    bool Owned = false;
    int Star = 0, MaxStar = 0;
    std::string RelicName;
    int FragmentMaterialId = 0;
    int CurrentFragment = 0;  // that the player has
    int NextUpgradeCost = 0;  // of the next star, or of the relic itself; 0: there is nothing to buy
    int Sequence = 0;

    bool CanPay() const { return NextUpgradeCost > 0 && CurrentFragment >= NextUpgradeCost; }
};

struct RelicAffixDto {
    int UnlockStar = 0;
    bool Unlocked = false;
    std::string AffixDesc, AffixParams;  // a term, and JSON with its values
};

struct RelicDetailDto {
    RelicCardDto Card;
    std::string RelicDesc;
    int BaseAtk = 0, BaseHp = 0;
    std::vector<RelicAffixDto> AffixList;  // by their stars
};

struct UpgradeRelicSuccessDto {
    int Star = 0;  // the new one
    int BaseAtkBefore = 0, BaseHpBefore = 0, BaseAtk = 0, BaseHp = 0;
    std::optional<RelicAffixDto> NewAffix;  // that came with it
};

struct RelicSetEffectDto {
    enum State { Locked = -1, Surpassed, Active } state = Locked;  // surpassed: a better one is active
    int RequiredAllStar = 0;
    std::string EffectDesc, EffectParamJson;
};

struct RelicSetDto {
    int SetId = 0;
    std::string SetName;
    std::vector<RelicCardDto> SetRelics;
    std::vector<RelicSetEffectDto> SetEffectList;
};

class RelicController {
public:
    static std::optional<RelicCardDto> GetRelicCardById(int relicId);  // none: there is no such relic
    // forceUnacquiredPreview: as if the player didn't have it
    static std::optional<RelicDetailDto> GetRelicDetail(int relicId, bool forceUnacquiredPreview = false);
    static std::vector<RelicCardDto> GetRelicAtlasList(bool onlyUpgradable);  // owned and rare ones first
    static std::vector<RelicSetDto> GetRelicSetList();
    static std::optional<RelicSetDto> GetRelicSetDto(int setId);

    static bool CanShowRedTips();        // a relic can be made, or get a star
    static bool CanGachaRelicRedTips();  // relics can be summoned

    // None and false: nothing has changed.
    static engine::Task<std::optional<UpgradeRelicSuccessDto>> UpgradeRelic(int relicId);
    static engine::Task<bool> UnlockRelic(int relicId);
};

}  // namespace kelvrax
