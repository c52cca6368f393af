/*
 * Draws star chests, grants their prizes and plays the result to the player. Draw gets the odds
 * first, then rolls the upgrades and the prize and commits the grant in one transaction; the form
 * merely replays that result tap by tap and decides nothing. Open is Draw followed by Show,
 * skipped when there is no prize. Owe notes a sold chest in a stored list, and OpenOwed opens
 * these one after another, each striking its own code as part of the grant.
 */
#include "events/StarChest.h"

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/FixedRandom.h"
#include "data/player/Value.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/RewardUtil.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "net/Endpoint.h"
#include "net/RemoteConfiguration.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {
namespace {

using Configs = std::vector<StarChestConfig>;

struct ConfigAsk {
    std::string channel;
    FIELDS(channel)
};
constexpr Endpoint<ConfigAsk, Configs> GetConfigs{"/starBoxReward/getStarRewardList"};

struct StarChestRewardConfig {
    std::string rewards;
    std::int32_t probability = 0;  // percent
    FIELDS(rewards, probability)
};

struct OwedChest {
    std::int32_t level = 1;
    std::string code;
    FIELDS(level, code)
};
const Value<std::vector<OwedChest>> Owed{"star.chest.owed"};

// Removes what has this code and throws if there was nothing, so a code can be settled once.
// Chests with the same code would go together, hence codes in the list have to differ.
void SettleOwed(const std::string& code) {
    Owed.Change([&code](std::vector<OwedChest>& owed) {
        if (std::erase_if(owed, [&code](const OwedChest& chest) { return chest.code == code; }) == 0)
            throw std::runtime_error("This chest is open already.");
    });
}

// Odds that came with the remote configuration spare the request. A failed request is logged and
// gives an empty list, for which Draw finds no star and so no prize.
Task<Configs> FindConfigs() {
    auto& composite = RemoteConfiguration::Instance().composite;
    if (composite && !composite->starBoxRewards.empty()) co_return composite->starBoxRewards;
    const ConfigAsk ask{CurrentUserInfoManager::Instance().Channel};
    const auto answer = co_await GetConfigs(ask);
    if (!answer) engine::Log::Error("获取星级宝箱配置失败，错误码：{}", answer.Code());
    co_return answer ? *answer : Configs{};
}

int Percent(FixedRandom& random) {
    return static_cast<int>(random.NextDouble() * 100);
}
bool Happens(int percent, FixedRandom& random) {
    // A chance of 30 happens for draws below 30. From 100 up and from 0 down nothing is drawn, so
    // the numbers left for later draws depend on the rates too.
    return percent > 99 || (percent > 0 && Percent(random) < percent);
}

// Whatever lies beyond their chances belongs to the last one.
std::string PrizeOf(const StarChestConfig& chest, FixedRandom& random) {
    const auto prizes = rec::FromJson<std::vector<StarChestRewardConfig>>(chest.rewards);
    // With chances of 50, 30 and 20 a draw of 65 becomes 15, then -15, and takes the second prize.
    // With 50 and 30 alone, a draw of 95 never gets below zero and falls to the last.
    int drawn = Percent(random);
    for (const auto& prize : prizes)
        if ((drawn -= prize.probability) < 0) return prize.rewards;
    return prizes.empty() ? "" : prizes.back().rewards;
}

class StarUpChest final : public Form<StarChestUIDto> {
    UI_NODE(Button, btnConfirm);
    UI_NODE(Node, chestAnim);
    UI_NODE(Node, tipContinue);
    UI_NODE(Node, tipOpen);

    void OnInit() override {
        Click(btnConfirm, [this] { NextStep(); });
    }

    void OnOpen() override {
        step_ = 0;
        stars_ = Param().InitialLevel;
        isOpen_ = false;
        btnConfirm.SetInteractable(true);
        won_ = Unseen(Param().StarChestRewards);
        chestAnim.SetScale(1);
        // A chest has at least one star, so four marks are enough; a chest of level 3 has two
        // chances and hides the other two.
        for (int chance = 1; chance < StarChest::MAX_STAR_LEVEL; ++chance) {
            Node& mark = Chance(chance);
            mark.SetActive(chance <= Chances());
            Look(mark, "spark", false);
        }
        ShowStars();
        idle_ = PlaySound(EnumSound::tf_StarOpenChestLoop);
    }
    void OnClose() override {
        SoundExtension::StopSound(idle_);
        won_ = {};
    }

    int Chances() const { return static_cast<int>(Param().StarUpgradeResult.size()); }
    Node& Chance(int number) { return Bind<Node>("chance" + std::to_string(number)); }
    static void Look(Node& mark, const char* picture, bool isLost) {
        Markup::Set(mark, "src", picture);
        Markup::Set(mark, "grey", isLost ? "1" : "0");
        Markup::Set(mark, "alpha", isLost ? ".5" : "1");
    }

    void ShowStars() {
        for (int star = 1; star <= StarChest::MAX_STAR_LEVEL; ++star)
            Markup::Set(Bind<Node>("star" + std::to_string(star)), "src", star <= stars_ ? "star" : "star.0");
        tipContinue.SetActive(step_ < Chances());
        tipOpen.SetActive(step_ >= Chances());
    }

    // Each tap plays one chance, and the tap after the last one opens the chest: level 2 with won,
    // lost, won shows 3, 3 and 4 stars, then opens.
    void NextStep() {
        if (isOpen_) return;
        if (step_ >= Chances()) return Open();
        // The index is taken before step_ goes up; from here on step_ is the number of the mark
        // just played, as these count from 1.
        const bool won = Param().StarUpgradeResult[static_cast<std::size_t>(step_++)];
        Look(Chance(step_), won ? "star" : "spark", !won);
        stars_ += won;
        PlaySound(won ? EnumSound::tf_StarChestSuccess : EnumSound::tf_StarChestFail);
        ShowStars();
        // A tween still running from the last tap would go on writing the scale set below.
        engine::Tween::KillOf(chestAnim);
        chestAnim.SetScale(won ? 1.25f : 0.92f);
        engine::Tween::Scale(chestAnim, 1, 0.3f).SetEase(engine::Ease::OutBack);
        if (!won) return;
        constexpr float Admired = 0.25f;
        Jump(Bind<Node>("star" + std::to_string(stars_)));
        // Blocks quick taps for a moment, so that a star just won is seen before the next chance
        // is played.
        btnConfirm.SetInteractable(false);
        DoDelay(Admired, [this] { btnConfirm.SetInteractable(true); });
    }
    static void Jump(Node& star) {
        star.SetScale(2);
        engine::Tween::Scale(star, 1, 0.3f);
    }

    void Open() {
        // Set before the delay: the button stays alive meanwhile, and another tap would open the
        // chest twice.
        isOpen_ = true;
        // Leaves idle_ empty, so OnClose does not stop the same sound again.
        SoundExtension::StopSound(std::exchange(idle_, {}));
        PlaySound(EnumSound::tf_StarChestOpen);
        engine::Tween::Scale(chestAnim, 1.4f, 0.5f);
        DoDelay(0.6f, [this] {
            // The form may be gone by the time the rewards have been seen, hence a Ref instead of
            // a plain this.
            ShowRewards(Param().StarChestRewards, [form = Ref<StarUpChest>(*this)] {
                if (form) form->Close();
            });
            won_ = {};  // that pop-up holds it now
        });
    }

    int step_ = 0, stars_ = 1;
    bool isOpen_ = false;
    std::optional<int> idle_;
    Unseen won_;
};
REGISTER_FORM(StarUpChest);

}  // namespace

engine::Task<StarChestUIDto> StarChest::Draw(int level, std::string code, std::function<void()> with) {
    // The request is awaited before the transaction starts; nothing inside it waits.
    const Configs configs = co_await FindConfigs();
    const auto find = [&](int stars) {  // the last one counts
        const auto found = std::ranges::find(configs.rbegin(), configs.rend(), stars, &StarChestConfig::star);
        if (found == configs.rend()) engine::Log::Error("找不到{}星的配置", stars);
        return found;
    };
    StarChestUIDto chest{.InitialLevel = level, .FinalLevel = level};
    DBComponent::Transaction([&] {
        const int chances = std::max(MAX_STAR_LEVEL - level, 0);
        // At most one number for each chance and one for the prize: level 3 has two chances and
        // asks for 3.
        FixedRandom random = FixedRandom::Take(code.empty() ? fmt::format("StarChest_{}", level) : code, chances + 1);
        for (int chance = 0; chance < chances; ++chance) {
            // The rate is that of the stars reached so far, so a chance won changes the odds of
            // the next. If a star has no odds, the rewards stay empty and Open shows nothing.
            const auto config = find(chest.FinalLevel);
            if (config == configs.rend()) return;
            chest.StarUpgradeResult.push_back(Happens(config->upgradeRate, random));
            chest.FinalLevel += chest.StarUpgradeResult.back();
        }
        const auto config = find(chest.FinalLevel);
        const std::string prize = config == configs.rend() ? "" : PrizeOf(*config, random);
        if (prize.empty()) return;
        Grant grant(AppMetricaDataDto{}, code);  // without a source the statistics leave it out
        grant.Add(RewardUtil::Read(prize));
        if (with) grant.With(with);
        chest.StarChestRewards = grant.Commit();
    });
    co_return chest;
}

engine::Task<> StarChest::Show(StarChestUIDto chest) {
    const engine::Ref<engine::UIForm> form = OpenUIForm(EnumUIForm::StarUpChestPage, std::move(chest));
    const auto isOver = [form] { return !form; };
    // The Ref turns empty once the form is gone, which ends the wait.
    co_await engine::Until(isOver);
}

engine::Task<> StarChest::Open(int level, std::string code, std::function<void()> with) {
    StarChestUIDto chest = co_await Draw(level, std::move(code), std::move(with));
    if (chest) co_await Show(std::move(chest));
}

void StarChest::Owe(int level, std::string code) {
    Owed.Change([&](std::vector<OwedChest>& owed) { owed.push_back({level, std::move(code)}); });
}

engine::Task<> StarChest::OpenOwed() {
    // A copy, because settling changes the stored list during the loop. A chest without a prize
    // never reaches its settle step and stays owed for the next call.
    const std::vector<OwedChest> all = Owed.Get();
    for (const OwedChest& chest : all) {
        const std::function<void()> settle = [code = chest.code] { SettleOwed(code); };
        co_await Open(chest.level, chest.code, settle);
    }
}

}  // namespace kelvrax
