// Something that the player owns and counts has changed: money, tickets, materials of the modes.
// The counts are the new totals. Whoever shows one subscribes and draws it again.
#pragma once

#include <cstdint>

namespace kelvrax {

enum class CountChange { Add, Subtract };

struct PlayerCoinChangeEventArgs {
    CountChange Change = CountChange::Add;
    std::int64_t CurrentCoin = 0;
};
struct PlayerDiamondChangeEventArgs {
    CountChange Change = CountChange::Add;
    std::int64_t CurrentDiamond = 0;
};
struct AdTicketEventArgs {
    CountChange Change = CountChange::Add;
    std::int64_t CurrentAdTicket = 0;
};
struct PlayerDynamismChangeEventArgs {
    CountChange Change = CountChange::Add;
    int CurrentDynamism = 0;
};
struct PlayerDiceChangeEventArgs {
    CountChange Change = CountChange::Add;
};
struct PlayerEnergyChangeEventArgs {
    float LastEnergy = 0, CurrentEnergy = 0;
};
struct PlayerGoldKeyRechargeEventArgs {
    int CurrentGoldKey = 0;
};
struct BackPackMaterialUseEventArgs {
    int MaterialId = 0;
};
struct PlayerEquipMaterialChangeEventArgs {};
struct ChangePointOrTicketEventArgs {};
struct ChangeUpgradeCrystalEventArgs {};
struct BossChallengeTicketsChangeArgs {};
struct DungeonsChallengeTicketsChangeArgs {};
struct QuickStartTicketChangeEventArgs {};
struct PvpExchangeShopMaterialChangeEventArgs {};

struct PlayerBingoMaterialChangeEventArgs {
    bool RefreshHammer = true;
};
struct PlayerDragonNestMaterialChangeEventArgs {
    bool RefreshMagicOrbs = true;
};
struct PlayerGolfMaterialChangeEventArgs {};
struct SlimeExpeditionMaterialChangeArgs {};
struct MiningClickermaterialsChangeArgs {
    int EnumMaterialId = 0;  // 50139 pickaxe, 50140 drill, 50141 bomb
    bool IsEnterNextDay = false;
    bool IsRefreshBottomUI = false;  // all tools
};

}  // namespace kelvrax
