// Between a battle and its screens: what the screens show, and what they ask the battle to do.
// The wave and silver counters are fired with FireNow, so that the top bar shows them in the same frame.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/base/Geometry.h"
#include "engine/base/Ref.h"
#include "framework/events/CountEvents.h"

namespace kelvrax {

namespace engine {
class View;
struct ViewType;
}  // namespace engine

class AttributeComponent;
class LevelControl;
class GameSkillCastControl;
struct EntityData;
struct MemberFortressDto;

// Skills and states
struct GameSkillInfoEventArgs {
    int SkillId = 0;
    std::string SkillText;                               // on the skill's icon; empty hides it
    engine::Ref<GameSkillCastControl> skillCastControl;  // tells battles apart
};
struct SkillInfoEventArgs : GameSkillInfoEventArgs {};
struct ArtifactSkillInfoEventArgs {
    int SkillId = 0;
    std::string SkillText;
};
struct SkillCounterEventArgs {  // the number on a skill's icon; 0 hides it
    int TowerId = 0, SkillId = 0, Count = 0;
};
struct SkillCastEventArgs {  // by its button, or by itself
    int TowerId = 0, SkillId = 0;
};
struct GameSkillSilenceEventArgs {
    int TowerId = 0;
    int State = 0;  // 1: silenced
};
struct GameChangeSkillCastModeArgs {
    const void* sender = nullptr;
};  // battle views pass over their own
struct HolySoringBuffRefreshArgs {
    int TalentId = 0;
};

// The battle's course
struct PauseEventArgs {};
struct ResumeEventArgs {};
struct GameoverEventArgs {};  // the player leaves
struct GameTalentChangeArgs {
    std::shared_ptr<const MemberFortressDto> memberFortressDto;
    int TalentId = 0;
};
struct TowerGameTalentRefreshArgs {
    std::unordered_map<int, int> TalentDictionary;
};
struct ShowEntityInLevelEventArgs {
    int EntityId = -1;
    const engine::ViewType* Type = nullptr;
    std::function<void(engine::View&)> ShowSuccess;
    std::shared_ptr<EntityData> entityData;
};
struct HideEntityInLevelEventArgs {
    int EntityId = -1;
};
struct RaidBossShowingArgs {};
struct BossBoxFlyFastArgs {};
struct GameChangeWeatherEventArgs {
    bool isHeavy = false;
};
struct NewEnemyTipEventArgs {  // not fired itself: the parameter of the new-enemy form
    std::string EnemyType;
    int EnemyId = 0;
    std::string NewEnemyDescription, EnemyName;
    engine::Vec3 Pos;
    engine::Ref<LevelControl> levelControl;
    std::function<void()> CloseCall;
};
struct GameNewEnemyEventArgs {
    NewEnemyTipEventArgs newEnemyTip;
};
struct TravelModeEventArgs {};
struct GameSpeedEventArgs {
    bool IsUnlock = true;
};
struct LoadLevelFinishEventArgs {
    int LevelId = -1;
};

// Counters
enum class EnumWaveCoinTip { Gold, Silver, Fifty, Hundred, Boss, Revive, ExpressBonus };

struct PlayerSilverChangeEventArgs {
    CountChange Change = CountChange::Add;
    int CurrentSilver = 0;
};
struct PlayerWaveCoinTipEventArgs {
    EnumWaveCoinTip Tip = EnumWaveCoinTip::Gold;
    int CurrentCoin = 0;
};
struct EnemyWaveSliderEventArgs {
    int SurplusNum = 0, TotalNum = 0;
};  // enemies left, and of the whole wave
struct WaveInfoUpdateEventArgs {
    int CurrentWave = 0, TotalWave = 0;
};
struct GameStateUpdateEventArgs {
    std::string gameState;  // "Fighting", "Victory", "Defeat" or "Complete"; the term behind "Common/"
    float leftSec = 0;      // of the travel mode
    int tickets = 0;        // that the travel costs
};
struct PlayerHPChangeEventArgs {  // not fired: towers hand it to their battle view
    int TowerId = 0;
    engine::Ref<AttributeComponent> Attribute;
    bool NyxMoonIllusion = false;
};
struct PlayerShieldHPChangeEventArgs {
    bool IsShield = false;
    double LastHP = 0, CurrentHP = 0, TotaleHp = 0;
};

}  // namespace kelvrax
