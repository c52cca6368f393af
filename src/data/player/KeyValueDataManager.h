// The player's small state that needs no record type of its own: flags, counters, selections, copies of remote
// settings. Each is stored as JSON under a text key, with an end if it has one; the ended ones go when the player signs
// in. A feature declares what it keeps here as a Value.
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/record/Json.h"
#include "framework/storage/StoredRecord.h"

namespace kelvrax {

struct KeyValueDataDo : StoredRecord {
    static constexpr const char* Stored = "Vantor_Data_KeyValueDataDo";
    std::string Key;
    std::string Value;
    std::optional<std::int64_t> ExpireSec;  // server time
    FIELDS_AFTER(StoredRecord, Key, Value, ExpireSec)
};

template <class T>
class Value;

class KeyValueDataManager {
public:
    using Expiry = std::optional<std::int64_t>;  // server time in Unix seconds; none: it stays

    // For tables, whose conditions name a key.
    static bool IsSet(const std::string& key);

    // Codes that are made up as they are needed count under their own names.
    static int GetAndIncrease(const std::string& key);  // the new count
    // Runs an action once and for all; when it throws, again the next time.
    static void ExecuteAndSetTrueWhenNot(const Value<bool>& done, const std::function<void()>& whenNotTrue,
                                         const std::function<void()>& whenTrue = nullptr);

    // What the server lets this player do.
    static void SetUserType(int userType);
    static bool IsVip();      // restricted: the entrances to some features stay shut
    static bool IsVipPlus();  // slightly restricted
    static void SetBlockFeatures(const std::vector<std::string>& features);
    static bool IsFeatureBlocked(const std::string& feature);

private:
    template <class T>
    friend class Value;

    template <class T>
    static void SetData(const std::string& key, const T& value, Expiry expireAtSec = {}) {
        SetJson(key, rec::ToJson(value), expireAtSec);
    }
    // False, and the value as it is made, when there is nothing under the key.
    template <class T>
    static bool TryGetData(const std::string& key, T& value) {
        value = {};
        return ReadJson(key, rec::TypeOf<T>(), &value);
    }
    static bool Remove(const std::string& key);

    static void SetJson(const std::string& key, std::string json, Expiry expireAtSec);
    static bool ReadJson(const std::string& key, const rec::Type& type, void* value);
    static void RemoveOldData();
};

}  // namespace kelvrax
