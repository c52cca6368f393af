// When a game runs, and what is drawn in it with which chance. All else that its rules say stands in the layout.
#include "data/player/rewards/RewardProbability.h"
#include "data/player/rewards/RewardUtil.h"
#include "framework/text/DateTimeUtility.h"
#include "minigames/hall/MiniGame.h"

namespace kelvrax {
namespace {

// Counts from 1970 in milliseconds: 0 gives 1970-01-01 00:00:00. The zone is not in the result;
// callers write UTC before it.
std::string UtcMoment(std::int64_t ms) {
    return DateTimeUtility::Format(DateTime(std::chrono::milliseconds(ms)), "yyyy-MM-dd HH:mm:ss");
}

// Shows the times of a run. The rules of single games derive from it and call its OnOpen before
// they add their chances.
class MiniGameRules : public Form<> {
    UI_NODE(Label, openTimeDesc);
    UI_NODE(Label, endTimeDesc);

protected:
    const MiniGame& Game() const { return MiniGame::Of(*this); }
    void OnOpen() override {
        const MiniGameDetailInfoResp* config = Game().Config();
        // Without a config this stays empty, and the checks below then hide both labels.
        const MiniGameBaseInfo base = config ? config->baseInfo : MiniGameBaseInfo{};
        // The index is not shown, but without it the end of the season isn't either.
        const bool hasSeason = base.seasonIndex && base.seasonEndTime;
        endTimeDesc.GetNode().SetActive(hasSeason);
        if (hasSeason)
            endTimeDesc.SetText(fmt::format("{} <color=#FF0000>UTC {}</color>",
                                            Texts::Get("DFWHome/Current Season Ends in"),
                                            UtcMoment(*base.seasonEndTime)));
        // Half a period is not shown: both start and end must be known.
        openTimeDesc.GetNode().SetActive(base.startTime && base.endTime);
        if (base.startTime && base.endTime)
            openTimeDesc.SetText(fmt::format("UTC {} -- {}", UtcMoment(*base.startTime), UtcMoment(*base.endTime)));
    }
};
REGISTER_FORM(MiniGameRules);

class GolfRules final : public MiniGameRules {
    void OnOpen() override {
        MiniGameRules::OnOpen();
        constexpr int Potions = 3;  // equally likely
        // A whole-number division: 100 / 3 gives 33, so each of the three labels reads 33%.
        for (const char* potion : {"Strength", "Speed", "Bounce"})
            Bind<Label>(std::string(potion) + "PotionWeightText").SetText(fmt::format("{}%", 100 / Potions));
    }
};
REGISTER_FORM(GolfRules);

class IslandRules final : public MiniGameRules {
    // Compared with the wheelType of the config's fields, so these numbers must stay the same as
    // there.
    enum WheelType { Lucky = 4, Fate = 5, SlotPoints = 6, SlotMultiples = 7 };

    void OnOpen() override {
        MiniGameRules::OnOpen();
        ShowWheel("lucky", Lucky);
        ShowWheel("fate", Fate);
        ShowWheel("point", SlotPoints);
        for (const char* multiple : {"1", "3", "5"}) {
            // Kept in a variable, because Wheel returns a new vector and found points into it.
            const auto fields = Wheel(SlotMultiples);
            const auto found = std::ranges::find(fields, multiple, &MiniGameWheelDto::rewards);
            // In these fields rewards is the bare multiple, such as "3". The probability is a
            // fraction: 0.125 is shown as 12.50%. A missing field or a negative value reads 0%.
            const bool isKnown = found != fields.end() && found->probability >= 0;
            Bind<Label>(std::string("pointMul") + multiple)
                .SetText(isKnown ? fmt::format("{:.2f}%", found->probability * 100) : "0%");
        }
    }
    std::vector<MiniGameWheelDto> Wheel(WheelType type) const {
        std::vector<MiniGameWheelDto> fields =
            Game().Config() ? Game().Config()->WheelList : std::vector<MiniGameWheelDto>();
        // Works on a copy, so the config keeps the fields of the other wheels.
        std::erase_if(fields, [type](const MiniGameWheelDto& field) { return field.wheelType != type; });
        return fields;
    }
    void ShowWheel(const std::string& section, WheelType type) {
        std::vector<RewardProbItemVo> chances;
        for (const MiniGameWheelDto& field : Wheel(type)) {
            const auto rewards = RewardUtil::Read(field.rewards, false);
            // A field is listed with its first reward only. One whose rewards read as empty is
            // left out, so the listed chances may add up to less than 100.
            if (!rewards.empty())
                chances.push_back({.Probability = static_cast<float>(field.probability * 100), .Reward = rewards[0]});
        }
        // A wheel with nothing to list hides its whole section, as happens without a config.
        Bind<Node>(section + "Node").SetActive(!chances.empty());
        Bind<List<RewardProbItemVo>>(section + "Parent").Show(chances);
    }
};
REGISTER_FORM(IslandRules);

}  // namespace
}  // namespace kelvrax
