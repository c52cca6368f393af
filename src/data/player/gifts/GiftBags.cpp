/*
 * Finds the bags of gift activities and works out what they hold and how their purchases are
 * limited. Bags the server sent, kept in a collection under the bag's id, are looked up before the
 * table's rows. The pointers returned lead into that collection or the table, so those to sent
 * bags don't outlast a Replace of their activity.
 */
#include "data/player/gifts/GiftBags.h"

#include <algorithm>

#include "data/player/gifts/GiftBagService.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/store/DataSettingGiftBagLoader.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

const DataSettingGiftBagLoader& Rows() {
    return GetData<DataSettingGiftBagLoader>();
}

}  // namespace

std::vector<const DRSettingGiftBag*> GiftBags::Of(int activityId) {
    std::vector<const DRSettingGiftBag*> bags;
    for (const auto& [id, sent] : Collection<RemoteGiftBagDto>::All())
        if (sent.Bag.ActivityId == activityId) bags.push_back(&sent.Bag);
    // One sent bag is enough to hide all the activity's rows: with 1 sent and 5 in the table, 1
    // comes back. Find goes bag by bag instead.
    return bags.empty() ? Rows().GetBagsByActivity(activityId) : bags;
}

const DRSettingGiftBag* GiftBags::Find(int bagId) {
    const RemoteGiftBagDto* sent = Sent(bagId);
    return sent ? &sent->Bag : Rows().GetBagById(bagId);
}

void GiftBags::Replace(int activityId, std::vector<RemoteGiftBagDto> sent) {
    DBComponent::Together([&] {
        // Removal and new entries are stored together. An empty list only removes, which puts the
        // table's rows back in force.
        Collection<RemoteGiftBagDto>::RemoveIf([=](const auto& bag) { return bag.Bag.ActivityId == activityId; });
        for (RemoteGiftBagDto& bag : sent) {
            // Both ids are set here whatever was sent: Sent looks up by _id, while Of and the
            // removal above match on ActivityId.
            bag._id = bag.Bag.Id;
            bag.Bag.ActivityId = activityId;
            Collection<RemoteGiftBagDto>::Add(std::move(bag));
        }
    });
}

const RemoteGiftBagDto* GiftBags::Sent(int bagId) {
    const auto& sent = Collection<RemoteGiftBagDto>::All();
    const auto found = sent.find(bagId);
    return found == sent.end() ? nullptr : &found->second;
}

bool GiftBags::AreSent(int activityId) {
    return std::ranges::any_of(Collection<RemoteGiftBagDto>::All(),
                               [=](const auto& sent) { return sent.second.Bag.ActivityId == activityId; });
}

// Two chains can share their goods: the one that the player has begun last counts.
const DRSettingGiftBag* GiftBags::OfStore(int storeId) {
    for (const auto& [id, sent] : Collection<RemoteGiftBagDto>::All())
        if (sent.Bag.StoreId == storeId) return &sent.Bag;
    const auto begun = [](const DRSettingGiftBag* bag) {
        const MemberGiftActivityDo* record = GiftBagDataManager::GetByActId(bag->ActivityId);
        return record ? record->Start : 0;
    };
    const auto& bags = Rows().GetBagsByStoreId(storeId);
    // An activity never begun counts as 0. Starts of 0, 500 and 300 pick the second bag; if none
    // has begun, the first in the table's order is taken.
    const auto latest = std::ranges::max_element(bags, {}, begun);
    return latest == bags.end() ? nullptr : *latest;
}

std::vector<RewardsDto> GiftBags::SelectMaterials(const DRSettingGiftBag& bag, const MemberGiftActivityDo* record) {
    const DRSettingGiftActivity* row = Rows().GetActivityById(bag.ActivityId);
    // Once begun, the stored flag decides; before that, what a start now would give.
    const bool isFirst = record ? record->UsePrimaryMt : row && GiftBagService::CanUsePrimary2Start(*row, nullptr);
    const std::string& text = isFirst && !bag.PrimaryMaterial.empty() ? bag.PrimaryMaterial : bag.MaterialId;
    if (text.empty()) return {};
    std::vector<RewardsDto> rewards;
    // An & marks a written-out list of rewards; other text is read as a material id, and a
    // material with a Child list is replaced by what that list holds.
    if (text.find('&') != text.npos) {
        rewards = RewardUtil::Read(text);
    } else if (const MaterialsData* material = GetData<DataMaterials>().GetMaterial(std::atoi(text.c_str()))) {
        rewards = material->Child.empty() ? std::vector{RewardUtil::GetMaterialReward(material->Id, 1)}
                                          : RewardUtil::Read(material->Child);
    } else {
        engine::Log::Error("MaterialId {0} in GiftBag {1} is incorrect", text, bag.Id);
    }
    rewards = RewardUtil::ExpandGiftMaterialRewards(rewards);
    // Set after the expansion, so that the rewards which came out of it carry the activity too.
    for (RewardsDto& reward : rewards) reward.GiftActivityId = bag.ActivityId;
    return rewards;
}

// From 5406 on the fireworks' packs are there for the whole event; those before are for each day.
bool GiftBags::IsDaily(const GiftActivityVo& activity, int bagId) {
    constexpr int Fireworks = 54, FirstOfEvent = 5406;
    return activity.PeriodType == static_cast<int>(GiftActPeriodType::Daily) ||
           (activity.Id == Fireworks && bagId < FirstOfEvent);
}
LimitedItem GiftBags::LimitOf(const GiftActivityVo& activity, int bagId) {
    if (IsDaily(activity, bagId)) return LimitedItem::Today(GiftBagEnum::GiftActivity, bagId);
    // ActStartTs goes before StartTs, and with neither the limit counts from 0; a missing end
    // means Forever.
    const std::int64_t start = activity.ActStartTs.value_or(activity.StartTs.value_or(0));
    return LimitedItem(GiftBagEnum::GiftActivity, bagId, start, activity.ActEndTs.value_or(LimitedItem::Forever));
}

}  // namespace kelvrax
