/*
 * Keeps small values as JSON text under a key, each with an optional expiry. SetJson and ReadJson
 * first clear out old records, once for each opening of the files, and then work on the single
 * record of the key. The counters, flags and user settings further down build on this store.
 */
#include "data/player/KeyValueDataManager.h"

#include "data/player/Records.h"
#include "data/player/Value.h"
#include "engine/base/Log.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

using Store = Records<&KeyValueDataDo::Key>;

const Value<int> UserLevel{"user.level"};
const Value<std::vector<std::string>> BlockedFeatures{"user.blocked.features"};

std::int64_t Now() {
    return static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
}

}  // namespace

// Once for each sign-in: until the next one, what ends meanwhile can still be read.
void KeyValueDataManager::RemoveOldData() {
    static int cleaned = 0;
    if (cleaned == DBComponent::FilesOpened()) return;
    // Noted before the removal starts, so a call made during it returns at once.
    cleaned = DBComponent::FilesOpened();

    std::vector<std::string> oldPrefixes = {"FRandom."};
    for (const int days : {31, 62}) {  // drop counters of earlier months; a month has at most 31 days
        const DateTime then = ServerTimeComponent::GetServerTime() - std::chrono::days(days);
        oldPrefixes.push_back("mt.drop.count." + DateTimeUtility::Format(then, "yyyy-MM"));
    }
    const std::int64_t now = Now();
    Collection<KeyValueDataDo>::RemoveIf([&](const KeyValueDataDo& data) {
        // Without ExpireSec a record doesn't expire, and one that ends at this very second still
        // stays. The old prefixes are dropped whatever their expiry says.
        return (data.ExpireSec && *data.ExpireSec < now) ||
               std::ranges::any_of(oldPrefixes,
                                   [&](const std::string& prefix) { return data.Key.starts_with(prefix); });
    });
}

void KeyValueDataManager::SetJson(const std::string& key, std::string json, Expiry expireAtSec) {
    RemoveOldData();
    const KeyValueDataDo* known = Store::Get(key);
    // The expiry is compared too: the same value with a later end still has to be written.
    if (known && known->Value == json && known->ExpireSec == expireAtSec) return;  // spares a wait for the disk
    Store::Change(key, [&](KeyValueDataDo& data) {
        data.Value = std::move(json);
        data.ExpireSec = expireAtSec;
    });
}

// True means that the key has a record. Text that can't be parsed is logged and also gives true,
// so callers should give value a sensible content beforehand.
bool KeyValueDataManager::ReadJson(const std::string& key, const rec::Type& type, void* value) {
    RemoveOldData();
    const KeyValueDataDo* data = Store::Get(key);
    if (!data) return false;
    try {
        rec::ReadJson(data->Value, type, value);
    } catch (const rec::FormatError& error) {
        engine::Log::Exception("The value of " + key + " can't be read", error);
    }
    return true;
}

// A missing key and a stored false give the same answer.
bool KeyValueDataManager::IsSet(const std::string& key) {
    bool isSet = false;
    return TryGetData(key, isSet) && isSet;
}

bool KeyValueDataManager::Remove(const std::string& key) {
    return Store::Remove(key);
}

// Returns the count after raising it: 1 for a missing key, 5 where 4 was stored.
int KeyValueDataManager::GetAndIncrease(const std::string& key) {
    int count = 0;
    TryGetData(key, count);
    SetData(key, ++count);
    return count;
}

// whenNotTrue must be callable; whenTrue may be empty.
void KeyValueDataManager::ExecuteAndSetTrueWhenNot(const Value<bool>& done, const std::function<void()>& whenNotTrue,
                                                   const std::function<void()>& whenTrue) {
    if (!done.Get()) {
        // The work and its mark belong to one transaction. If whenNotTrue throws, done isn't set,
        // and the next call tries again.
        DBComponent::Transaction([&] {
            whenNotTrue();
            done.Set(true);
        });
    } else if (whenTrue) {
        whenTrue();
    }
}

void KeyValueDataManager::SetUserType(int userType) {
    UserLevel.Set(userType);
}
bool KeyValueDataManager::IsVip() {
    return UserLevel.Get() > 1;
}
bool KeyValueDataManager::IsVipPlus() {
    return UserLevel.Get() > 0;
}
void KeyValueDataManager::SetBlockFeatures(const std::vector<std::string>& features) {
    BlockedFeatures.Set(features);
}
// Names are compared whole and with their case, so blocking "guild" doesn't block "guild.quests".
bool KeyValueDataManager::IsFeatureBlocked(const std::string& feature) {
    const std::vector<std::string> blocked = BlockedFeatures.Get();
    return std::ranges::find(blocked, feature) != blocked.end();
}

}  // namespace kelvrax
