/*
 * Reads the privileges out of the table, sums up those in force and keeps the blessings that
 * wheels have brought. The queries go through GetEffectivePrivilegeDatas, which asks
 * PrivilegeSource whether a row holds. For the two blessing wheels that leads back to
 * Blessings::Today, so what Blessings::Set stores counts from the next query on, without any cache
 * to refresh.
 */
#include "data/player/boosts/Privileges.h"

#include "data/player/Collection.h"
#include "data/player/boosts/PrivilegeSource.h"
#include "data/player/talents/FortressSource.h"
#include "engine/base/Log.h"
#include "engine/record/Json.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using engine::Log;

// Of all the rows of a wheel, just the one it brought today holds.
bool IsBlessedWith(const DRSettingPrivilege& row) {
    const PrivilegeDto* today = Blessings::Today(row.PrivilegeSource);
    return today && today->PrivilegeId == row.Id;
}
// The names must equal the PrivilegeSource of the rows and the source of the reels, else these
// blessings never count.
const PrivilegeSource galaBlessing("AnniversaryBlessWheel", IsBlessedWith),
    christmasBlessing("ChristmasBlessWheel", IsBlessedWith);

const bool inBattle = engine::Registry<FortressSource>::Add(
    "privileges", {FortressLayer::Battle, [](MemberFortressDto& fortress, const Loadout& loadout) {
                       for (const FortressRaise& privilege : loadout.privileges) fortress.Add(privilege);
                   }});

// One that can't be read counts nothing, and leaves the others alone.
template <class T>
std::optional<T> Read(const PrivilegeData& privilege) {
    T value{};
    if (rec::SetText(rec::TypeOf<T>(), &value, privilege.Variable)) return value;
    Log::Error("The privilege {} of {} is no number", privilege.Variable, rec::NameOf(privilege.PrivilegeType));
    return std::nullopt;
}

// The end of the server's present day, in seconds. It is the same all day, which lets Today
// compare for equality.
std::int64_t Midnight() {
    const auto today = ServerTimeComponent::GetServerDate();
    return DateTimeUtility::TotalSecondsLong(today + std::chrono::days(1));
}

}  // namespace

void DataPrivilege::OnLoad() {
    for (const DRSettingPrivilege& row : All()) {
        // The entry is made before parsing: a row whose JSON is broken keeps an empty list, and
        // Of, which uses at(), still finds it.
        auto& privileges = privileges_[row.Id];
        try {
            privileges = rec::FromJson<std::vector<PrivilegeData>>(row.PrivilegeData);
        } catch (const std::exception& error) {
            Log::Error("PrivilegeData 反序列化失败: {}", error.what());
        }
    }
}

std::vector<const DRSettingPrivilege*> DataPrivilege::GetAllConfigDatasBySource(std::string_view source) const {
    std::vector<const DRSettingPrivilege*> rows;
    for (const DRSettingPrivilege& row : All())
        if (row.PrivilegeSource == source) rows.push_back(&row);
    return rows;
}

std::vector<PrivilegeData> PrivilegeControl::GetEffectivePrivilegeDatas(PrivilegeType type, std::string_view source) {
    std::vector<PrivilegeData> effective;
    const auto& table = GetData<DataPrivilege>();
    for (const DRSettingPrivilege& row : table.All()) {
        if (!source.empty() && row.PrivilegeSource != source) continue;
        // The type is checked first, so a source is asked only about rows that carry this
        // privilege.
        for (const PrivilegeData& privilege : table.Of(row))
            if (privilege.PrivilegeType == type && PrivilegeSource::Holds(row)) effective.push_back(privilege);
    }
    return effective;
}

int PrivilegeControl::GetEffectivePrivilegeValueByType(PrivilegeType type) {
    int value = 0;
    // "10" and "5" make 15; text that can't be read adds 0.
    for (const PrivilegeData& privilege : GetEffectivePrivilegeDatas(type)) value += Read<int>(privilege).value_or(0);
    return value;
}

double PrivilegeControl::GetDiscount(PrivilegeType type) {
    const auto discounts = GetEffectivePrivilegeDatas(type);
    // Discounts don't add up: of "0.8" and "0.9" the first in the table's order counts, here 0.8.
    // If that one can't be read, the price stays as it is.
    return discounts.empty() ? 1 : Read<double>(discounts.front()).value_or(1);
}

std::vector<FortressRaise> PrivilegeControl::GetAdditionalAttributes() {
    std::vector<FortressRaise> raises;
    for (const PrivilegeData& privilege : GetEffectivePrivilegeDatas(PrivilegeType::AdditionalAttribute)) {
        // Caught one by one, so a broken entry drops out alone.
        try {
            const auto added = rec::FromJson<AdditionalAttributeParam>(privilege.Variable);
            const bool isScale = added.TalentAddType == "AddScale";
            // Any other TalentAddType is left out without a message.
            if (isScale || added.TalentAddType == "AddValue")
                raises.push_back({added.TalenId, added.TalentAttribute, isScale});
        } catch (const std::exception& error) {
            Log::Error("Parse4AdditionalAttribute failed on parse {}, error: {}", privilege.Variable, error.what());
        }
    }
    return raises;
}

void Blessings::Set(const DRSettingPrivilege& row) {
    DBComponent::Together([&] {
        // The old blessing goes in the same Together as the new one comes, which keeps a wheel at
        // one record.
        Collection<PrivilegeDto>::RemoveIf(
            [&](const PrivilegeDto& old) { return old.PrivilegeSource == row.PrivilegeSource; });
        PrivilegeDto won;
        won.PrivilegeId = row.Id;
        won.PrivilegeSource = row.PrivilegeSource;
        const auto& privileges = GetData<DataPrivilege>().Of(row);
        // Just the first type is noted here; what the blessing does is read from its row.
        if (!privileges.empty()) won.PrivilegeType = rec::NameOf(privileges.front().PrivilegeType);
        won.ExpiryDate = std::to_string(Midnight());
        Collection<PrivilegeDto>::Add(std::move(won));
    });
}

const PrivilegeDto* Blessings::Today(std::string_view source) {
    // A blessing won on the 16th carries the midnight that begins the 17th. On the 17th Midnight()
    // is a day later, so the record no longer matches, though it stays stored until the next Set.
    // That call removes it, so don't keep the returned pointer across one.
    for (const auto& [id, blessing] : Collection<PrivilegeDto>::All())
        if (blessing.PrivilegeSource == source && blessing.ExpiryDate == std::to_string(Midnight())) return &blessing;
    return nullptr;
}

}  // namespace kelvrax
