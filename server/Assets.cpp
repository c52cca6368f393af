#include "server/Assets.h"

#include <algorithm>

namespace kelvrax::server {
namespace {

constexpr const char* Balance = "asset";
constexpr const char* Applied = "assetCode";       // with the version of the balance that it has led to
constexpr const char* AppliedOld = "assetChange";  // of servers that kept none

std::string KeyOf(const std::string& assetCode, const std::string& uniqueCode) {
    return assetCode + "|" + uniqueCode;
}

std::int64_t Usable(const AssetInfoDto& asset) {
    std::int64_t count = asset.leftCount;
    for (const AssetExpireInfo& batch : asset.expireInfo) count += batch.leftCount;
    return count;
}

void Spend(AssetInfoDto& asset, std::int64_t count) {
    for (AssetExpireInfo& batch : asset.expireInfo) {
        const std::int64_t taken = std::min(batch.leftCount, count);
        batch.leftCount -= taken;
        count -= taken;
    }
    std::erase_if(asset.expireInfo, [](const AssetExpireInfo& batch) { return batch.leftCount <= 0; });
    asset.leftCount -= count;
}

void AddBatch(AssetInfoDto& asset, AssetExpireInfo batch) {
    const auto later = std::find_if(asset.expireInfo.begin(), asset.expireInfo.end(),
                                    [&](const AssetExpireInfo& other) { return other.expireAt > batch.expireAt; });
    asset.expireInfo.insert(later, std::move(batch));
}

AssetInfoDto Keep(Caller& caller, AssetInfoDto asset) {
    asset.version = asset.version.value_or(0) + 1;  // the game ignores what is older than it knows
    asset.leftInTime = Usable(asset);
    caller.Store(Balance, asset, asset.assetCode);
    return asset;
}

void Note(Caller& caller, const AssetInfoDto& asset, const std::string& uniqueCode) {
    caller.Store(Applied, asset.version.value_or(0) + 1, KeyOf(asset.assetCode, uniqueCode));
}

void ForgetSince(Caller& caller, const AssetInfoDto& known) {
    caller.AllState().Database().Run(
        "DELETE FROM records WHERE name = ? AND member = ? AND key >= ? AND key < ? AND CAST(json AS INTEGER) > ?",
        {Applied, caller.Member().id, known.assetCode + "|", known.assetCode + "}", known.version.value_or(0)});
}

}  // namespace

AssetInfoDto Assets::Get(Caller& caller, const std::string& assetCode) {
    auto asset = caller.Load<AssetInfoDto>(Balance, assetCode);
    asset.assetCode = assetCode;
    if (!asset.version) asset.version = 0;
    std::erase_if(asset.expireInfo,
                  [&](const AssetExpireInfo& batch) { return batch.expireAt <= caller.Milliseconds(); });
    asset.leftInTime = Usable(asset);
    return asset;
}

bool Assets::Knows(Caller& caller, const std::string& assetCode, const std::string& uniqueCode) {
    const std::string key = KeyOf(assetCode, uniqueCode);
    return caller.Has(Applied, key) || caller.Has(AppliedOld, key);
}

AssetInfoDto Assets::Change(Caller& caller, const AssetChangeHisDto& change) {
    if (!change.assetCode.starts_with("mt.") || change.uniqueCode.empty())
        throw Refusal(400, "The change is incomplete");
    AssetInfoDto asset = Get(caller, change.assetCode);
    if (Knows(caller, change.assetCode, change.uniqueCode)) return asset;
    if (change.changedCount < 0) {
        if (!change.negative && asset.leftInTime + change.changedCount < 0) {
            throw Refusal(NotEnough, fmt::format("{} of {} are left", asset.leftInTime, change.assetCode));
        }
        Spend(asset, -change.changedCount);
    } else if (change.expireAt) {
        AddBatch(asset, {change.changedCount, *change.expireAt, change.uniqueCode, change.note});
    } else {
        asset.leftCount += change.changedCount;
    }
    Note(caller, asset, change.uniqueCode);
    return Keep(caller, std::move(asset));
}

AssetInfoDto Assets::Grant(Caller& caller, int material, std::int64_t count, const std::string& uniqueCode,
                           std::optional<std::int64_t> expireAt) {
    AssetChangeHisDto change;
    change.assetCode = "mt." + std::to_string(material);
    change.uniqueCode = uniqueCode;
    change.changedCount = count;
    change.expireAt = expireAt;
    return Change(caller, change);
}

void Assets::TakeBack(Caller& caller, int material, const std::string& code) {
    AssetInfoDto asset = Get(caller, "mt." + std::to_string(material));
    const auto gone = std::erase_if(asset.expireInfo, [&](const AssetExpireInfo& batch) {
        if (!batch.uniqueCode.starts_with(code)) return false;
        caller.Remove(Applied, KeyOf(asset.assetCode, batch.uniqueCode));
        return true;
    });
    if (gone > 0) Keep(caller, std::move(asset));
}

AssetInfoDto Assets::TakeOver(Caller& caller, const AssetInitReq& ask) {
    constexpr const char* once = "init";
    AssetInfoDto asset = Get(caller, ask.assetCode);
    if (Knows(caller, ask.assetCode, once)) return asset;
    asset.leftCount += ask.leftCount;
    for (const AssetExpireInfo& batch : ask.expirables) {
        if (batch.expireAt <= caller.Milliseconds() || Knows(caller, ask.assetCode, batch.uniqueCode)) continue;
        AddBatch(asset, batch);
        Note(caller, asset, batch.uniqueCode);
    }
    Note(caller, asset, once);
    return Keep(caller, std::move(asset));
}

AssetInfoDto Assets::TakeOver(Caller& caller, AssetInfoDto known) {
    AssetInfoDto asset = Get(caller, known.assetCode);
    if (!known.assetCode.starts_with("mt.") || known.version.value_or(0) <= *asset.version) return asset;
    return Keep(caller, std::move(known));
}

void Assets::Restore(Caller& caller, const std::vector<AssetInfoDto>& known) {
    std::map<std::string, AssetInfoDto> balances;
    for (const auto& [code, now] : caller.LoadAll<AssetInfoDto>(Balance)) balances[code].assetCode = code;
    for (const AssetInfoDto& balance : known)
        if (balance.assetCode.starts_with("mt.")) balances[balance.assetCode] = balance;
    for (auto& [code, balance] : balances) {
        const std::int64_t now = *Get(caller, code).version;
        if (now == balance.version.value_or(0)) continue;
        ForgetSince(caller, balance);
        balance.version = std::max(now, balance.version.value_or(0));
        Keep(caller, balance);
    }
}

void Assets::ForgetOld(State& state, std::int64_t member) {
    // Those that may come only once in a life stay: "init" and what replaces goods that are no more.
    state.Database().Run(
        "DELETE FROM records WHERE name IN (?, ?) AND member = ? AND at < strftime('%s', 'now') - ? AND key NOT LIKE "
        "'%|init' "
        "AND key NOT LIKE '%|transfer.%'",
        {Applied, AppliedOld, member, std::chrono::seconds(std::chrono::days(30)).count()});
}

}  // namespace kelvrax::server
