// What the forms of the home are opened with: quests, passes, offers, the league, the account.
#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/app/UserData.h"
#include "engine/base/Ref.h"

namespace kelvrax {

class League;
struct MemberInfoDto;
struct RewardsDto;

enum class DiamondFundType;
enum class RankEnum : std::int32_t;
enum class TemplateEnum { LimitedOffer2 = 2, LimitedOffer3, LimitedOffer4, LimitedOffer5, LimitedOffer6 };

struct OpenQuestUIParam {
    int Type = 0;                            // the tab
    std::optional<std::int64_t> ServerTime;  // none: the server didn't answer
    bool IsClick = false;
};
struct OpenDailyUIParam {
    std::optional<std::int64_t> ServerTime;
    bool IsClick = false;
};
struct OpenChestsUIParam {
    std::optional<std::int64_t> ServerTime;
};

struct UILeagueUpgradeParam {
    engine::Ref<League> league;
    RankEnum RankLevel{1};
    std::vector<RewardsDto> RewardsDtos;
};

struct IntelligentOffersOpenParam {
    TemplateEnum templateEnum = TemplateEnum::LimitedOffer2;
    int OfferId = 0;
    bool IsExecuteCheckNextPopOnClose = false;
};

struct MerchandiseOpenParam {
    std::string type;  // what was bought, "BattlePass"
    std::shared_ptr<const RewardsDto> rewardsDto;
};

struct UIPassUltimateParam {
    std::optional<DiamondFundType> InitialFundType;  // the fund that opens beside it
    int InitialFundStage = 0;
};

struct UIDigForTreasureParam {
    std::function<void()> Action;
};

struct UIArchiveConflictParam {
    std::shared_ptr<const MemberInfoDto> getMemberInfoDtos;  // the player of this device; none: couldn't be read
    std::string getBsonDocument;                             // the cloud's player, as its archive holds it
    std::function<void()> DoLocalAtion, DoCloudAtion;        // keep what is here; take the cloud's
    std::int64_t localSeconds = 0, cloudSeconds = 0;         // since each was saved last; 0: nobody knows
};

struct EditEmailUIOpenParam {
    std::string Purpose;
    std::string ProductId;
};

struct UnlockUIFormParam {
    std::string UnlockEnum;   // the module's name, "Slime"
    bool ForcePopup = false;  // its form opens at once
    bool SkipFlyIcon = false;
    std::function<void()> OnCompleted;
    engine::UserData UserData;
};

}  // namespace kelvrax
