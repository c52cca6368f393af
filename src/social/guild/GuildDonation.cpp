// Giving to the guild, up to five times a day, the first time for nothing. The server takes the price and counts the
// gift in one step.
#include <algorithm>

#include "data/player/Dots.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/Trade.h"
#include "data/player/tasks/Deeds.h"
#include "framework/ServerTimeComponent.h"
#include "framework/text/DateTimeUtility.h"
#include "guild/GuildControl.h"
#include "guild/GuildEvents.h"
#include "social/guild/GuildReports.h"
#include "ui/Ask.h"
#include "ui/Form.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

GuildPrices::Donations Rules() {
    return GuildControl::Prices().donate;
}

// On until the first gift of the day, while anyDonation stays on until the day's last one is
// given.
const Dot donation("guild.donation", [] { return GuildControl::DonationsToday() == 0; });  // the one that costs nothing
const Dot anyDonation("donations.guild", [] { return GuildControl::DonationsToday() < Rules().perDay; });

void Donated(const GuildAsk::Donation& ask, const GuildDonateRespDto& answer, Grant& grant) {
    using namespace EnumMaterial;
    const std::pair<int, int> gained[] = {
        {GuildExperience, answer.experience}, {GuildCoin, answer.coins}, {GuildContribution, answer.contribution}};
    for (const auto& [material, count] : gained)
        if (count > 0) grant.Add(material, count);
    grant.With([&] {
        // The free gift is in this order just when the day's count was zero before, that is, when
        // the new count equals what was asked. One gift and a count of 1: free, no gems. Two gifts
        // and a count of 3: one was given earlier, so both are paid.
        const bool withFree = answer.donationsCount == ask.donateNum;
        if (const int gems = Rules().gems * (ask.donateNum - withFree); gems > 0)
            ServerTook(EnumMaterial::gem, gems, answer.gems,
                       {"buy", "guild_window", "guild_donate", "guild_donate", "material"});
        GuildControl::KeepDataVersionKey(answer.dataVersionKey);
        GuildControl::KeepDonations(answer.donationsDate, answer.donationsCount);
        // Waits for the commit, so the deed counts and the guild is renewed after the new counts
        // are kept. The count is copied because ask is a reference that may be gone by then.
        DBComponent::AfterCommit([count = ask.donateNum] {
            Did(Deed::GuildDonation, count);
            GuildControl::Renew().Start();
        });
    });
}
const Trade donate(GuildApi::DonateToGuild, Donated,
                   {"get", "guild_window", "guild_donate", "guild_donate", "material"});

class GuildDonation final : public Form<> {
    UI_NODE(Label, txtDonateLeft);
    UI_NODE(Label, rewardsNum1);
    UI_NODE(Label, rewardsNum2);
    UI_NODE(Label, rewardsNum3);
    UI_NODE(Label, donateNum);
    UI_NODE(Button, subBtn);
    UI_NODE(Node, subGreyObj);
    UI_NODE(Button, addBtn);
    UI_NODE(Node, addGreyObj);
    UI_NODE(Button, maxBtn);
    UI_NODE(Node, maxGreyObj);
    UI_NODE(Button, btnFree);
    UI_NODE(Button, btnDonate);
    UI_NODE(Label, txtDonatePrice);
    UI_NODE(Label, txtDonatePriceRed);

    int count_ = 1;

    int Left() const { return Rules().perDay - GuildControl::DonationsToday(); }
    // Takes the price of all chosen gifts and knows nothing of the free one, so Donate looks at
    // isFree first.
    bool Affords() const { return MaterialDataManager::GetMaterialCount(EnumMaterial::gem) >= Rules().gems * count_; }

    void OnInit() override {
        Click(subBtn, [this] { return Choose(count_ - 1); });
        Click(addBtn, [this] { return Choose(count_ + 1); });
        Click(maxBtn, [this] { return Choose(Left()); });
        Click(btnFree, &GuildDonation::Donate);
        Click(btnDonate, &GuildDonation::Donate);
        btnDonate.SetCosts();
    }
    void OnOpen() override {
        Refresh(1);
        // The choice is kept, but Refresh lowers it if fewer gifts are left by now.
        On<UpdateGuildInfoEventArgs>([this](const auto&) { Refresh(count_); });  // others join while one chooses
    }

    bool Choose(int count) {
        // Refuses instead of clamping: with 3 left, a tap on more at 3 changes nothing. While the
        // free gift is waiting the number is fixed at 1, and with none left the maximum of 0 is
        // refused too.
        if (GuildControl::DonationsToday() == 0 || count < 1 || count > Left() || count == count_) return false;
        Refresh(count);
        return true;
    }
    void Refresh(int count) {
        const bool isFree = GuildControl::DonationsToday() == 0;
        // The upper bound is at least 1, since std::clamp needs it not to lie below the lower one.
        // With 2 left, 4 becomes 2; with none left, the number stays at 1.
        count_ = isFree ? 1 : std::clamp(count, 1, std::max(Left(), 1));
        txtDonateLeft.SetText(fmt::format("{} ({}/{})", Texts::Get("Guild/Attempts left"), Left(), Rules().perDay));
        btnFree.GetNode().SetActive(isFree);
        btnDonate.GetNode().SetActive(!isFree);
        maxBtn.GetNode().SetActive(!isFree);
        subGreyObj.SetActive(isFree || count_ == 1);
        for (Node* more : {&addGreyObj, &maxGreyObj}) more->SetActive(isFree || count_ >= Left());
        Markup::Set(btnDonate.GetNode(), "grey", Left() < 1 ? "1" : "0");
        for (Label* reward : {&rewardsNum1, &rewardsNum2, &rewardsNum3})
            reward->SetText(fmt::format("x{}", Rules().brings * count_));
        donateNum.SetText(std::to_string(count_));
        for (Label* price : {&txtDonatePrice, &txtDonatePriceRed})
            price->SetText(std::to_string(Rules().gems * count_));
        // Both labels carry the same price, and one of the two shows, depending on whether the
        // gems suffice.
        txtDonatePrice.GetNode().SetActive(Affords());
        txtDonatePriceRed.GetNode().SetActive(!Affords());
    }

    Task<> Donate() {
        // Asked before the trade, because the trade raises today's count; the report at the end
        // still needs to know whether this gift was free.
        const bool isFree = GuildControl::DonationsToday() == 0;
        if (Left() < 1) co_return ShowTip("You have donated 5 times today, please wait for tomorrow");
        if (!isFree && !Affords()) co_return ShowTip("Not Enough Gems");
        const NetWait wait(0.5f);
        // Gems that were gained here go to the server first, so that it has them in its count when
        // it takes the price.
        if (!isFree) co_await MaterialSync::Instance().SendGains(EnumMaterial::gem);
        GuildAsk::Donation ask = GuildControl::Asked<GuildAsk::Donation>();
        ask.donateNum = count_;
        // The server's day followed by how many gifts were given, so after two gifts the key ends
        // in 2. It stays the same until the count or the day changes, so asking again after a lost
        // answer sends the same key.
        ask.donationsKey = DateTimeUtility::Format(ServerTimeComponent::GetServerTime(), "yyyyMMdd") +
                           std::to_string(GuildControl::DonationsToday());
        const auto given = co_await donate(ask);
        // A refusal ends here: nothing is reported or shown as a reward, and the chosen number
        // stays.
        if (!given) co_return GuildControl::OnRefusal(given.Code());
        GuildReports::Donated(isFree, ask.donateNum, given.Rewards);
        ShowRewards(given.Rewards);
        Refresh(1);
    }
};
REGISTER_FORM(GuildDonation);

}  // namespace
}  // namespace kelvrax
