/*
 * Turns a chest's table row into chances, draws pieces from them with the player's fixed random
 * numbers and books the result. Open takes the payment and runs Give inside paid.Use; Give draws,
 * stores the counters, uses up a free claim and adds the equipment, and only when it has returned
 * do the statistics, the refresh and the opening dialog follow. The odds page and the draw both go
 * through GetChances, so they agree on luck and on the cut to 100 %. The view is rebuilt by
 * Refresh, and wasFree_ remembers what the free button last showed.
 */
#include "commerce/chests/EquipmentChest.h"

#include "commerce/chests/ChestOpening.h"
#include "data/player/Dots.h"
#include "data/player/FixedRandom.h"
#include "data/player/analytics/AppMetricaDataManager.h"
#include "data/player/analytics/ShopController.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/equipment/Equips.h"
#include "data/player/equipment/UnlockedEquips.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/profile/WatchedAds.h"
#include "data/player/slimes/Slimes.h"
#include "engine/base/Log.h"
#include "framework/events/CountEvents.h"
#include "framework/events/ShopEvents.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/rewards/ShowOdds.h"
#include "ui/time/TimerWrapper.h"

namespace kelvrax {
namespace {

using Piece = EquipmentChest::Piece;

// Nobody goes empty-handed whose pieces of a group are all still locked.
std::vector<const Piece*> PiecesOf(const ProbData& group) {
    DataSettingEquipmentQuality::Filter filter{.Quality = EquipmentQualityEnum::COMMON,
                                               .SuperLevel = static_cast<EquipSuperEnum>(group.equipSuperEnum)};
    // The table gives the quality as text, which is written over the COMMON set above. That value
    // is there so that Quality holds something when it is dereferenced.
    rec::SetText(rec::TypeOf<EquipmentQualityEnum>(), &*filter.Quality, group.equipQuality);
    std::vector<const Piece*> pieces = UnlockedEquips::FindEquips(filter);
    // Pick takes an index into this list, so the table needs at least one piece for each group
    // that can be drawn.
    return pieces.empty() ? GetData<DataSettingEquipmentQuality>().FindEquips(filter) : pieces;
}

// The epic one is there again at midnight, the others some hours later.
FreeClaim ClaimOf(const StoreData& row) {
    FreeClaim claim = FreeClaim::Of(row);
    if (row.ScriptName == "EpicChests") claim.hours = 0;
    return claim;
}

// The rule looks at all chest rows, not at one view, and asks for an advert that is ready as well
// as for a due claim. ShowFree fires DotsChanged when a claim turns.
const Dot freeChests("shop.chests", [] {
    const auto& rows = GetData<DataStore>().getChestData();
    return AppLovinUtility::IsRewardReady() &&
           std::ranges::any_of(rows, [](const StoreData* row) { return ClaimOf(*row).Ready(); });
});

RewardsDto ToReward(const Piece* piece) {
    // The chance passed is 0 because only the Reward of the result is used.
    return RewardProbabilityUtil::ToRewardProb(*piece, 0).Reward;
}

}  // namespace

// ---- what it holds

float EquipmentChest::LuckOf(const ProbData&) const {
    // The group is ignored here, so all of them gain the same number of percentage points. A chest
    // that favours some groups overrides this.
    return static_cast<float>(MemberDataManager::GetLuckCount() / 100);
}

// Luck raises every group. What exceeds 100 % is lost from the first ones on.
EquipmentChest::Chances EquipmentChest::GetChances() const {
    Chances chances;
    for (const ProbData& row : Row().Probabilities) {
        Group& group = chances.emplace_back(Group{row, PiecesOf(row)});
        group.probability += LuckOf(row);
        // Weigh runs before the cut below, so an override sees the chance with luck added, not yet
        // the final one.
        Weigh(group);
    }
    float total = 0;
    // Going from the last group to the first keeps the best ones whole. With 60, 30 and 10 and a
    // luck of 2 the groups stand at 62, 32 and 12; from the back 12 and 32 are kept, and the first
    // gets the 56 that are left.
    for (auto group = chances.rbegin(); group != chances.rend(); ++group) {
        group->probability = std::min(group->probability, 100 - total);
        total += group->probability;
    }
    return chances;
}

RewardProbabilityPageVo EquipmentChest::GetRewardProbabilities() const {
    RewardProbabilityPageVo page;
    for (const Group& group : GetChances()) {
        RewardGroupVo& shown = page.RewardGroups.emplace_back();
        shown.SuperEnum = static_cast<EquipSuperEnum>(group.equipSuperEnum);
        rec::SetText(rec::TypeOf<EquipmentQualityEnum>(), &shown.EquipQuality.emplace(), group.equipQuality);
        shown.GroupProbability = group.probability;
        // Quality counts a hundredfold, so the grade only orders groups within one quality as long
        // as it stays below 100. The minus puts the highest first: quality 4 with grade 2 gives
        // -402 and comes before -401 and -302.
        shown.SortFact = -100 * static_cast<int>(*shown.EquipQuality) - group.equipSuperEnum;
        for (std::size_t i = 0; i < group.pieces.size(); ++i) {
            // A group of 20 % with five pieces that are all alike shows 4 % for each; with
            // weights, a piece of 0.5 shows 10 %.
            const float share = group.weights.empty() ? 1 / static_cast<float>(group.pieces.size()) : group.weights[i];
            shown.Items.push_back(RewardProbabilityUtil::ToRewardProb(*group.pieces[i], group.probability * share));
        }
        std::ranges::stable_sort(shown.Items, std::less());
    }
    std::ranges::stable_sort(page.RewardGroups, {}, &RewardGroupVo::SortFact);
    return page;
}

// Finer than whole percents, since luck may add half of one.
std::vector<const Piece*> EquipmentChest::Draw(int count, GoodsDto& counters) const {
    constexpr int Steps = 1000;
    const Chances chances = GetChances();
    // Each chest uses two numbers, one for the group and one in Pick, hence twice the count. Pick
    // takes its number even when weights decide, so every chest moves along the row by the same
    // amount.
    FixedRandom random = FixedRandom::Take(kind_.draws, 2 * count);
    std::vector<const Piece*> pieces;
    for (int i = 0; i < count; ++i) {
        // Gives 0.000 to 99.999, in the same percent as the chances.
        float rest = static_cast<float>(random.Next(100 * Steps)) / Steps;
        const Group* rolled = nullptr;
        for (const Group& group : chances) {
            // The roll is walked down group by group. With 56, 32 and 12 a roll of 70.5 passes the
            // first, leaves 14.5 and lands in the second. Once a group is found, later
            // subtractions no longer matter.
            if (!rolled && rest < group.probability) rolled = &group;
            rest -= group.probability;
        }
        // If the chances add up to less than 100, a roll beyond them falls to the first group.
        // Decide may replace the group and change the counters, so it runs once for each chest in
        // turn, and a prize that falls due in the middle of a batch is given there.
        pieces.push_back(&Pick(Decide(chances, rolled ? *rolled : chances.front(), counters), random));
    }
    return pieces;
}

const Piece& EquipmentChest::Pick(const Group& group, FixedRandom& random) const {
    // Taken before the weights are looked at, because Draw has set aside a number for it either
    // way.
    const int any = random.Next(static_cast<int>(group.pieces.size()));
    if (group.weights.empty()) return *group.pieces[any];
    // Weighted groups roll on their own row. With weights 0.5, 0.3 and 0.2 a roll of 0.6 leaves
    // 0.1 after the first and drops below zero at the second, which is the one given.
    double rest = FixedRandom::Take(group.draws).NextDouble();
    for (std::size_t i = 0; i < group.pieces.size(); ++i)
        if ((rest -= group.weights[i]) < 0) return *group.pieces[i];
    // Rounding can leave the weights a little short of 1, and then a very high roll ends here.
    return *group.pieces.back();
}

// ---- opening it

EquipmentChest::Price EquipmentChest::KeysFor(int most) const {
    const int one = Row().KeyNum;
    // With 25 keys at 2 each there would be 12 chests, which the default limit cuts to 10 for 20
    // keys. Without enough for one the count still is 1, so the price names what is needed. KeyNum
    // must not be 0.
    const int count = std::clamp(MaterialDataManager::GetMaterialCount(kind_.key) / one, 1, most);
    return {.count = count, .material = kind_.key, .amount = count * one};
}

std::string EquipmentChest::KeysText(const Price& price) const {
    return fmt::format("{}/{}", MaterialDataManager::GetMaterialCount(price.material), price.amount);
}

Task<> EquipmentChest::Open(Price price) {
    if (TellIfBarred()) co_return;
    const AppMetricaDataDto from = MetricaOf(price);
    // A free opening comes this way too, with material 0 and amount 0.
    auto paid = co_await Wallet::Pay(price.material, price.amount, from);
    if (paid.Missing()) co_return TellMissing(paid.Missing());
    if (!paid) co_return ShowTip("Open Chest Failed");
    // Read before Give, since Take may unlock what the guide is waiting for, and the answer would
    // be different afterwards.
    const bool guided = IsGuideOpen();
    std::vector<const Piece*> pieces;
    try {
        // An exception from Give ends the opening here, before anything is reported or shown.
        paid.Use([&] { pieces = Give(price); });
    } catch (const std::exception& error) {
        engine::Log::Error("{} can't be opened: {}", kind_.name, error.what());
        ShowTip("Open Chest Failed");
        co_return;
    }
    std::vector<RewardsDto> rewards;
    std::ranges::transform(pieces, std::back_inserter(rewards), ToReward);
    Report(price, rewards);
    // This chest listens for its own name in OnShow, so this also brings its prices and counters
    // up to date.
    Fire(RefreshShopItemEventArgs{Data()->ScriptName});
    ShowOpening({.ChestType = Data()->ScriptName, .RewardsDtos = std::move(rewards), .IsGuideOpen = guided});
}

std::vector<const Piece*> EquipmentChest::Give(const Price& price) const {
    // A copy that Draw counts on. It replaces the stored record as a whole below, so a change made
    // to that record in between would be lost.
    GoodsDto counters = Counters();
    std::vector<const Piece*> pieces = Draw(price.count, counters);
    Goods::Change(counters.ItemId, [&](GoodsDto& goods) { goods = counters; });
    // Whatever stood in for the payment, a watched advert, RemoveAds or a token, uses up the free
    // claim.
    if (price.advert != MaxAdRewardSuccessType::None) ClaimOf(*Data()).Take();
    // Has to come before the lists below are built: an override may exchange the pieces, and those
    // it leaves are booked, returned and shown.
    Take(pieces);

    std::vector<MemberOwnEquip> equips;
    std::vector<int> kinds;
    for (const Piece* piece : pieces) {
        equips.push_back(MemberDataManager::NewEquip(piece->EquipmentId, piece->Id));
        kinds.push_back(piece->EquipmentId);
    }
    MemberDataManager::SetBatchMemberOwnEquips(equips, MetricaOf(price));
    UnlockedEquips::RecordUnlockEquip(kinds);

    // The deed counts only once the transaction is through. The values are captured as copies
    // because the callback runs after this function's locals are gone.
    DBComponent::AfterCommit([deed = kind_.deed, count = price.count] { Did(deed, count); });
    return pieces;
}

std::string EquipmentChest::MeansOf(const Price& price) {
    using How = MaxAdRewardSuccessType;
    // A chest opened with another material needs an entry here, or at() throws.
    static const std::map<int, std::string> keys{{EnumMaterial::gem, "hard"},
                                                 {EnumMaterial::SuperKey, "super_key"},
                                                 {EnumMaterial::SilverKey, "silver_key"},
                                                 {EnumMaterial::GoldKey, "gold_key"}};
    return price.advert == How::None        ? keys.at(price.material)
           : price.advert == How::RemoveAds ? "free"
           : price.advert == How::AdToken   ? "ad_token"
                                            : "ad";
}

// Ten premium chests for gold keys are told as buy, with premiumm_chest_gold_key as the item. The
// epic chest names the number instead of the means: epic_chest_extract_10.
AppMetricaDataDto EquipmentChest::MetricaOf(const Price& price) const {
    const std::string source = kind_.name == "premium_chest" ? "premiumm_chest" : kind_.name;  // so receivers know it
    const bool isEpic = source == "epic_chest";
    const char* action = price.advert == MaxAdRewardSuccessType::None        ? "buy"
                         : price.advert == MaxAdRewardSuccessType::RemoveAds ? "get"
                                                                             : "ad";
    return {action, "shop_window", source,
            source + "_" + (isEpic ? fmt::format("extract_{}", price.count) : MeansOf(price)), "material"};
}

void EquipmentChest::Report(const Price& price, const std::vector<RewardsDto>& pieces) const {
    const std::string paid = MeansOf(price);
    // "premium_chest" becomes "premium"; a name without an underscore stays whole.
    const std::string kind = kind_.name.substr(0, kind_.name.find('_'));
    std::vector<std::string> names;
    for (const RewardsDto& piece : pieces)
        names.push_back(AppMetricaDataManager::getEquipNameStrByQuality(piece.Id()) + "_1:1");  // of level 1, one piece
    ReportEvent("chest_action", Parameters{{"action", "open"},
                                           {"chest_id", kind_.name},
                                           {"chest_type", kind},
                                           {"open_type", paid},
                                           {"value", price.amount},
                                           {"reward", ReportText::List(names)}} +
                                    Wishes() + Parameters{{"source", "shop"}});
    SystemReports::Draw(kind + "_chest_pool", price.count >= 10 ? 10 : 1, SystemReports::Paid(paid, price.amount),
                        pieces);
    // The shop statistics use their own words for some means; the others, such as "gold_key" or
    // "free", go through unchanged.
    const std::string coin = paid == "hard"        ? "ZS"
                             : paid == "super_key" ? "chest_keys"
                             : paid == "ad_token"  ? "ad"
                                                   : paid;
    // An opening that cost nothing sends an empty amount, not "0".
    const std::string amount = price.amount > 0 ? std::to_string(price.amount) : "";
    ShopController::shop_action_buy(ShopEnum::MainShop, ShopTabEnum::EquipmentShop,
                                    (kind == "epic" && price.count == 10 ? "10_" : "") + kind_.name,
                                    ShopController::GetPriceItem(coin, amount));
}

// ---- the free one

Task<> EquipmentChest::OnClickFree() {
    if (TellIfBarred()) co_return;
    const AppMetricaDataDto from{.Screen = "shop_window", .Source = kind_.name, .ItemId = kind_.name + "_ad"};
    const MaxAdRewardDto earned = co_await AppLovinUtility::PlayRewardAds(kind_.advert, from);
    if (!earned) co_return;
    // Count stays 1 and the amount 0, so nothing is charged, and the advert makes Give use up the
    // claim. Open asks TellIfBarred again, which covers the time the advert took.
    Price price{.advert = earned.SuccessType};
    co_await Open(price);
}

void EquipmentChest::ShowFree() {
    const FreeClaim claim = ClaimOf(*Data());
    const bool ready = AppLovinUtility::IsRewardReady();
    // Compared before wasFree_ is overwritten, so the dots are told only when the claim turns and
    // not at each refresh.
    if (wasFree_ != claim.Ready()) Fire(DotsChanged{});
    wasFree_ = claim.Ready();
    btnFree.GetNode().SetActive(wasFree_);
    // The claim decides whether the button is there, the advert whether it can be pressed. A due
    // claim without an advert shows it grey.
    btnFree.SetInteractable(ready);
    objGray.SetActive(!ready);
    homeIconTips.SetActive(ready);
    adTicket.SetActive(MaterialDataManager::HasAdTicketMaterial());
    adToken.SetActive(MemebrWatchAdService::CanReviceAdToken());
    if (auto* left = Find<TimerWrapper>("_timeLeft"))
        left->SetEndAt(wasFree_ ? std::nullopt : std::optional(claim.ReadyAt()), {}, TimerWrapper::ClockFormat);
}

void EquipmentChest::OnClock() {
    // Refresh sets wasFree_ anew, so a claim that turns causes one refresh and the checks after it
    // do nothing.
    if (ClaimOf(*Data()).Ready() != wasFree_) Refresh();
}

// ---- the view

void EquipmentChest::OnInit() {
    Click(btnFree, &EquipmentChest::OnClickFree);
    // The odds are worked out at the press, so they include the luck the player has then.
    for (Button* odds : {&tipRed, &detailNodeBtn}) Click(*odds, [this] { ShowOdds(GetRewardProbabilities()); });
}

void EquipmentChest::OnShow() {
    Refresh();
    On<RefreshShopItemEventArgs>([this](const RefreshShopItemEventArgs& goods) {
        // An event without a name is meant for all chests.
        if (goods.scriptName.empty() || goods.scriptName == Data()->ScriptName) Refresh();
    });
    On<MaterialChangedEventArgs>([this](const MaterialChangedEventArgs& changed) {
        if (changed.MaterialId == kind_.key) Refresh();
    });
    On<AdTicketEventArgs>([this](const auto&) { Refresh(); });
    DoDelay(
        1, [this] { OnClock(); }, -1);
}

void EquipmentChest::Refresh() {
    // Stays first, because an override of ShowPrices may go by the state of btnFree.
    ShowFree();
    ShowPrices();
    ShowCounters(Counters());
}

}  // namespace kelvrax
