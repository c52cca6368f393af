/*
 * Turns wishes into blessings and finds them a place. Summon settles the price, then in one
 * transaction draws, stores, places and counts; quality is rolled first, then the table row, then
 * its value. Permanent blessings are owned as soon as they are drawn. A single timed one goes
 * straight to a free place, and whatever is left to choose is kept in waiting_ until Keep or
 * Discard. While something waits, Summon and Grant answer with nothing. Events and reports are
 * held back until the commit.
 */
#include "data/player/town/FountainWish.h"

#include <cmath>

#include "data/player/analytics/ReportText.h"
#include "data/player/analytics/SystemReports.h"
#include "data/player/boosts/Privileges.h"
#include "data/player/tasks/Deeds.h"
#include "data/player/town/HolySpringBuffController.h"
#include "data/tables/town/DataSlimeTownBuff.h"
#include "data/tables/town/DataSlimeTownFountain.h"
#include "engine/app/Events.h"
#include "framework/ServerTimeComponent.h"
#include "framework/events/BattleEvents.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"

namespace kelvrax {
namespace {

using namespace BlessingQuality;
using Rules = HolySpringBuffController;

// The quality as the table writes it, in text. The draw itself works with the index Permanent, and
// CodeOf leads from such an index to the text.
constexpr const char* ForGood = "60";

// ---- a blessing's value

int GetDecimalValue(double value) {  // of how many parts of 1 such a value is made
    // The small tolerance absorbs floating point error, as a product like 0.07 * 100 needn't be
    // exactly 7.
    const auto isWhole = [value](int parts) {
        return std::abs(value * parts - std::nearbyint(value * parts)) <= 0.00001;
    };
    // 0.05 gives 100, 0.125 gives 1000 and 0.0125 gives 10000. Whole numbers, and values that fit
    // none of these, give 100.
    if (!isWhole(1000) && isWhole(10000)) return 10000;
    return isWhole(1000) && !isWhole(100) ? 1000 : 100;
}
// The finer of the two ends, so that both can be written as whole parts.
int GetDecimalValue(const DRSlimeTownBuff& row) {
    return std::max(GetDecimalValue(row.MinValue), GetDecimalValue(row.MaxValue));
}

// Rolls in whole parts and divides afterwards, so the value has no more digits than the table's
// ends. From 0.05 to 0.1 it rolls between 5 and 10 and divides by 100. Equal ends use up no random
// number.
double RollValue(const DRSlimeTownBuff& row, FixedRandom& random) {
    const int parts = GetDecimalValue(row);
    const auto in = [parts](double value) {
        return static_cast<int>(std::nearbyint(static_cast<float>(value * parts)));
    };
    const int least = in(row.MinValue), most = in(row.MaxValue);
    const double value = 1.0 * (least < most ? random.Next(least, most) : least) / parts;
    if (row.BuffQuality != ForGood || row.LimitValue <= 0) return value;
    // A permanent blessing with a limit gets no more than what is left of it. With a limit of 0.5
    // and 0.48 owned, a roll of 0.05 becomes 0.02. One part is the least, so it is never zero or
    // negative.
    const double room = row.LimitValue - Rules::GetMemberPermanentBuffValueByBuffId(row.Id);
    return value <= room ? value : std::max(1.0 / parts, room);
}

// Builds the blessing from its row and a value, rolled or given. The text is made from the value
// after rounding, so what the player reads matches what is stored.
SlimeTownBuffDetail Make(const DRSlimeTownBuff& row, double value) {
    constexpr int CountsInTenths = 1017;
    const int parts = GetDecimalValue(row);
    const bool isShare = row.Describe.ends_with('%');
    // Shares and the one talent counted in tenths keep their fractions. Others are cut to whole
    // numbers of at least 1: 3.7 becomes 3 and 0.4 becomes 1.
    value = isShare || row.TalentId == CountsInTenths ? std::nearbyint(value * parts) / parts
                                                      : std::max(1.0, std::trunc(value));
    std::string text = row.Describe;
    // A share is shown times 100: 0.125 reads 12.5, while 0.0125 reads 1.25 and needs the second
    // digit.
    StringUtility::Replace(text, "#value#", NumberUtil::format(isShare ? value * 100 : value, parts == 10000 ? 2 : 1));
    return {.BuffId = row.Id,
            .TalentId = row.TalentId,
            .TalentAddType = row.TalentAddType,
            .Value = static_cast<float>(value),
            .BuffDesc = std::move(text),
            .IconItemId = row.BuffIconId,
            .BuffDuration = row.BuffDuration,
            .BuffQuality = row.BuffQuality,
            .SummonDate = ServerTimeComponent::GetServerTimeStr()};
}

// ---- a draw

int QualityFor(const HolySpringBeliefLevelDto& level, int percent, int permanent) {
    // Adds up the rates until they pass the rolled percent. With 0.5 for the first quality and 0.3
    // for the second, a roll of 60 is not below 50 but is below 80, so it gives the second. The
    // last parameter is what a hit on Permanent turns into.
    float reached = 0;
    for (int quality = Normal; quality < Count; ++quality) {
        reached += static_cast<float>(level.Rates[static_cast<std::size_t>(quality)] * 100);
        if (static_cast<float>(percent) < reached) return quality == Permanent ? permanent : quality;
    }
    return Normal;  // what the rates leave
}

// One roll serves both the wanted quality and the fallback. It is made for a sure wish too, since
// that one needs a fallback as well when no permanent blessing can come any more. There a hit on
// Permanent turns into Legend.
SlimeTownBuffDetail DrawOne(const HolySpringBeliefLevelDto& level, bool isSure, FixedRandom& random) {
    const int percent = random.Next(100);
    const int quality = isSure ? Permanent : QualityFor(level, percent, Permanent);
    const DRSlimeTownBuff* row = Rules::GetRandomBuffByQuality(quality, QualityFor(level, percent, Legend), random);
    if (!row) throw std::logic_error("No blessing has the quality " + CodeOf(quality));
    SlimeTownBuffDetail drawn = Make(*row, RollValue(*row, random));
    drawn.BuffUid = random.GenUid();
    return drawn;
}

// The count is of misses before this wish, hence the minus one: were the guarantee 50, then 49
// misses would make the 50th wish sure. Other springs have no guarantee.
bool IsSure(int spring, int since) {  // after so many wishes without one for good
    return spring == Rules::Goddess && since >= Rules::Guarantee - 1;
}

void Own(const SlimeTownBuffDetail& buff) {
    std::vector<SlimeTownBuffDetail> all = SlimeTownBuffs::Get().PermanentBuffs;
    all.push_back(buff);
    MemberDataManager::SetSlimeTownPermanentBuffs(std::move(all));
}

// The more are owned, the fewer can still come: so each is stored before the next one is drawn.
std::vector<SlimeTownBuffDetail> Draw(int spring, int wishes) {
    // Read once, so all wishes of a batch use the same rates; the belief they bring is added after
    // the draw.
    const auto level = Rules::GetSpringBeliefLevel(spring, MemberDataManager::GetSlimeTownBeliefLevel());
    FixedRandom random = FixedRandom::Take(fmt::format("Buff.{}", spring), 3 * wishes);
    std::vector<SlimeTownBuffDetail> drawn;
    // Counted on here between wishes, so the guarantee can fall in the middle of a batch, and the
    // count begins again at 0 after a permanent blessing. Wishes at other springs leave it as it
    // was.
    int since = SlimeTownBuffs::Get().SummonCount;
    for (int wish = 0; wish < wishes; ++wish) {
        drawn.push_back(DrawOne(level, IsSure(spring, since), random));
        const bool isForGood = drawn.back().BuffQuality == ForGood;
        if (isForGood) Own(drawn.back());
        if (spring == Rules::Goddess) since = isForGood ? 0 : since + 1;
    }
    SlimeTownBuffs::Change([since](SlimeTownBuffDto& town) { town.SummonCount = since; });
    return drawn;
}

// Adds belief and climbs as many levels as it pays for, up to what the fountain allows. At the
// top, gains are dropped.
void AddBeliefValue(int gained) {
    const int most = Rules::MaxBeliefLevel();
    int level = MemberDataManager::GetSlimeTownBeliefLevel();
    if (level >= most) return;
    const float more = PrivilegeControl::GetEffectivePrivilegeRateByType(PrivilegeType::FaithValueGain);
    // The privilege's share is added and the fraction cut off: 25 gained with 0.5 more gives 37.
    int value = SlimeTownBuffs::Get().BeliefValue + static_cast<int>((1 + more) * static_cast<float>(gained));
    // If this level needs 100, a value of 120 climbs one level and keeps 20 for the next. The top
    // is tested first, so no need is looked up for it.
    for (int needed; level < most && value >= (needed = Rules::GetSpringBeliefLevel(1, level).MaxBeliefValue); ++level)
        value -= needed;
    SlimeTownBuffs::Change([=](SlimeTownBuffDto& town) {
        town.BeliefLevel = level;
        town.BeliefValue = level < most ? value : 0;
    });
}

std::string NameOf(int spring) {
    return ReportText::Name(GetData<DataSlimeTownFountain>().GetHolySpring(spring).Describe);
}

// Qualities missing from the map are reported as common. The name is the text up to the plus sign,
// so the rolled value doesn't split one blessing into many names.
void Report(int spring, bool isSure, const SlimeTownBuffDetail& buff, const std::vector<Price>& cost) {
    static const std::map<std::string, std::string> qualities{
        {"20", "good"}, {"30", "rare"}, {"40", "epic"}, {"50", "legend"}, {ForGood, "legend(permanent)"}};
    const auto quality = qualities.find(buff.BuffQuality);
    const std::string lasts =
        buff.BuffQuality == ForGood ? "permanent_buff" : fmt::format("time_{}", buff.BuffDuration * 60);
    const SystemReports::Prize prize{
        .item = ReportText::Name(buff.BuffDesc.substr(0, buff.BuffDesc.find('+'))) + "_" + lasts,
        .quality = quality == qualities.end() ? "common" : quality->second};
    SystemReports::Draw(NameOf(spring), 1, SystemReports::Paid(cost), std::vector{prize}, isSure);
}

// ---- its place

void Tell(const SlimeTownBuffDetail& buff) {
    // The talent's id is copied into the callback, because the blessing itself may be gone by the
    // commit, as the one taken out of the map in PlaceAt is.
    if (buff.TalentAddType != "AdditionalDamageReduction")
        DBComponent::AfterCommit([talent = buff.TalentId] { engine::Fire(HolySoringBuffRefreshArgs{talent}); });
}

// Tells of the blessing that leaves as well as of the one that comes, since both talents change.
void PlaceAt(int slot, const SlimeTownBuffDetail* buff) {  // none: empties it
    SlimeTownBuffs::Change([&](SlimeTownBuffDto& town) {
        if (const auto before = town.DicSlimeTownBuff.extract(slot)) Tell(before.mapped());
        if (!buff) return;
        SlimeTownBuffDetail& placed = town.DicSlimeTownBuff[slot] = *buff;
        placed.SlotId = slot;
        placed.SummonDate = ServerTimeComponent::GetServerTimeStr();  // its time begins now
        Tell(placed);
    });
}

// A blessing whose time has run out doesn't hold its place, even though its entry is still in the
// map.
bool IsTaken(int slot) {
    const auto& placed = SlimeTownBuffs::Get().DicSlimeTownBuff;
    const auto found = placed.find(slot);
    return found != placed.end() && MemberDataManager::SecondsLeft(found->second) > 0;
}

// Not just a question: it also places a single timed blessing when its place is free. It needs at
// least one blessing and must run inside the transaction. Several together always wait, even if
// some of them are permanent.
bool IsSettled(const DrawnBlessings& drawn) {  // nothing is left to choose
    if (drawn.Buffs.size() > 1) return false;
    const SlimeTownBuffDetail& only = drawn.Buffs.front();
    if (only.BuffQuality == ForGood) return true;
    if (IsTaken(drawn.SlotId)) return false;
    PlaceAt(drawn.SlotId, &only);
    return true;
}

}  // namespace

bool FountainWish::IsFree(int spring, int wishes) {
    return spring == Rules::Goddess && wishes == 1 && Rules::IsTodayGuildCanFreeSummon();
}

engine::Task<DrawnBlessings> FountainWish::Summon(int spring, int slot, int wishes) {
    DrawnBlessings drawn{slot, {}};
    if (Waiting()) co_return drawn;
    // Both are read before the draw, which moves the count and so would change the answer that the
    // report needs.
    const bool isFree = IsFree(spring, wishes), isSure = IsSure(spring, SlimeTownBuffs::Get().SummonCount);
    const std::vector<Price> cost = isFree ? std::vector<Price>() : Rules::GetCost(spring, wishes);
    // Shared by the free and the paid way, and run inside the transaction of either, so the draw,
    // the waiting blessings, the free wish's mark and the belief are stored together.
    const auto wish = [&] {
        drawn.Buffs = Draw(spring, wishes);
        if (!IsSettled(drawn)) waiting_.Set(drawn);
        if (isFree) MemberDataManager::UpdateGuildFreeSummonTime();
        AddBeliefValue(GetData<DataSlimeTownFountain>().GetHolySpring(spring).BeliefValue * wishes);
        // Holds copies, as it runs after the commit and mustn't lean on the coroutine's locals.
        // Both deeds count the number of wishes, but only a single wish is reported.
        DBComponent::AfterCommit([=, first = drawn.Buffs.front()] {
            if (spring == Rules::Goddess) Did(Deed::WeeklyFountain, wishes);
            Did(Deed::Fountain, wishes);
            if (wishes == 1) Report(spring, isSure, first, cost);
        });
    };
    if (isFree) {
        DBComponent::Transaction(wish);
        co_return drawn;
    }
    const AppMetricaDataDto from{"use", "fountain_of_wishes", "slime_town", NameOf(spring), "material"};
    auto paid = co_await PayAll(cost, from);
    // Without payment the draw never runs and the empty result tells the caller so.
    if (paid) paid.Use(wish);
    co_return drawn;
}

// Carries out the player's choice: a place mapped to 0 gets the first blessing, Empty clears it,
// Stays leaves it alone. Timed blessings that were given no place are lost with the Discard;
// permanent ones are owned already. An index outside the list throws.
void FountainWish::Keep(const std::map<int, int>& places) {
    DBComponent::Transaction([&] {
        const std::vector<SlimeTownBuffDetail> drawn = Waiting().Buffs;
        for (const auto& [slot, what] : places)
            if (what != Stays) PlaceAt(slot, what == Empty ? nullptr : &drawn.at(static_cast<std::size_t>(what)));
        Discard();
    });
}

// Follows the same way as a draw from owning onwards, but the value is only rounded by Make and
// not held to the row's range or limit. The guarantee's count and the belief don't move.
DrawnBlessings FountainWish::Grant(int buffId, double value, int slot) {
    DrawnBlessings granted{slot, {}};
    const DRSlimeTownBuff* row = GetData<DataSlimeTownBuff>().Get(buffId);
    if (!row || Waiting()) return granted;
    DBComponent::Transaction([&] {
        granted.Buffs = {Make(*row, value)};
        if (row->BuffQuality == ForGood) Own(granted.Buffs.front());
        if (!IsSettled(granted)) waiting_.Set(granted);
    });
    return granted;
}

}  // namespace kelvrax
