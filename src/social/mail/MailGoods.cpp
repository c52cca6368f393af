#include "social/mail/MailGoods.h"

#include "data/EnumMaterial.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "engine/base/Log.h"
#include "store/DeliverGoodsUtility.h"
#include "store/GiftGrants.h"
#include "ui/rewards/ShowRewards.h"

namespace kelvrax {
namespace {

using Rewards = std::vector<RewardsDto>;

struct Sold {
    int material;
    EnumStore row;
    const char* chosen = "";
};
// Everything else is sold by the row that names it.
constexpr Sold Others[] = {{10021, EnumStore::ResetTalents}, {9015, EnumStore::MiningMonthlyCard, "7"}};  // days
// Cards and hours of speed are things to use, though the shop sells some of them as well.
constexpr int Things[] = {9003, 11005, 11007}, OldMiningSpeed = 9006;  // which does nothing any more

// A pack, a pass or a card has a price of its own. What is sold by the dozen, or for gems, is there to be used: of that
// comes as much as the letter says.
bool IsProduct(const StoreData& row) {
    return row.CurrencyType == "CNY" && row.Num() == 1;
}

int FirstOf(const MailItemDto& mail) {
    const auto& attached = mail.mailAttachmentDtoList;
    return attached.empty() ? 0 : std::atoi(attached.front().propCode.c_str());
}

std::string OrderOf(const MailItemDto& mail) {
    return "mail." + mail.mailId;
}

std::optional<PaidGoods> FindGoods(const MailItemDto& mail) {
    const int material = FirstOf(mail);
    if (mail.propType != MailItemDto::Goods || material == 0) return {};
    const std::string order = OrderOf(mail);
    const DataStore& store = GetData<DataStore>();
    for (const Sold& sold : Others)
        if (sold.material == material)
            return PaidGoods{*store.GetData(sold.row), order, 0, sold.chosen, MailGoods::Metrica};
    if (std::ranges::find(Things, material) != std::end(Things)) return {};
    const auto row = std::ranges::find_if(
        store.GetAllData(), [material](const StoreData& row) { return row.ItemId() == material && IsProduct(row); });
    if (row == store.GetAllData().end()) return {};
    return PaidGoods{*row, order, 0, "", MailGoods::Metrica};
}

void ShowLater(const Rewards& given) {
    DBComponent::AfterCommit([given] { ShowRewards(given); });
}

// A bundle stands for what is in it.
Rewards Unpacked(const Rewards& rewards) {
    Rewards all;
    for (const RewardsDto& reward : rewards) {
        const DRMaterials* material =
            reward.PropCategory == "Material" ? GetData<DataMaterials>().GetMaterial(reward.Id()) : nullptr;
        if (material && !material->Child.empty())
            std::ranges::move(RewardUtil::Read(material->Child, false), std::back_inserter(all));
        else
            all.push_back(reward);
    }
    return all;
}

}  // namespace

// One that can't be read doesn't take the others away.
Rewards MailGoods::CoverReward(const MailItemDto& mail) {
    Rewards rewards;
    for (const MailItemPropDto& one : mail.mailAttachmentDtoList) {
        try {
            std::ranges::move(RewardUtil::Read(fmt::format("{}&{}&{}", one.propCode, one.count, one.propCategory)),
                              std::back_inserter(rewards));
        } catch (const std::invalid_argument& error) {
            engine::Log::Exception("[CoverReward] 材料 propCode 格式错误", error);
        }
    }
    RewardUtil::Sort(rewards);
    return rewards;
}

bool MailGoods::CanBeGiven(const MailItemDto& mail) {
    const auto goods = FindGoods(mail);
    return !goods || engine::Registry<SoldGoods>::Find(goods->row.Type);
}

void MailGoods::Give(const MailItemDto& mail, Grant& grant) {
    if (mail.propType == MailItemDto::Goods && FirstOf(mail) == OldMiningSpeed) return;
    MailItemDto rest = mail;
    const auto goods = FindGoods(mail);
    if (goods) {
        grant.With([goods] { DeliverGoodsUtility::Give(*goods); });
        rest.mailAttachmentDtoList.erase(rest.mailAttachmentDtoList.begin());
    }
    const Rewards rewards = CoverReward(rest);
    Rewards plain = Unpacked(rewards);
    RewardUtil::AssignUniqCode(plain, OrderOf(mail));
    if (goods || rewards.size() != 1 || mail.propType == MailItemDto::Plain) return grant.Add(std::move(plain));
    // It may stand for the gift of an activity.
    grant.With([gift = rewards.front(), plain] {
        if (!GiftGrants::GrantByEmail(gift)) ShowLater(RewardUtil::ReviceReward(plain, MailGoods::Metrica));
    });
}

}  // namespace kelvrax
