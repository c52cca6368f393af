// Records that hold for one day of the server's: on a later one they are gone when they are next asked for. The
// member's record keeps the day: DailyRecords<&CrystalStoreData::StoreId, &MemberInfoDto::LastResetCrystalStore>.
#pragma once

#include "data/player/MemberInfo.h"
#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {

template <auto Key, DateTime MemberInfoDto::*Day>
class DailyRecords;

template <class T, class K, K T::*Key, DateTime MemberInfoDto::*Day>
class DailyRecords<Key, Day> {
public:
    static const T& Find(const K& key) {
        static const T none;
        return IsOver() ? none : Records<Key>::Find(key);
    }
    static bool Has(const K& key) { return !IsOver() && Records<Key>::Has(key); }
    template <class F>
    static void Change(const K& key, F change) {
        Renew();
        Records<Key>::Change(key, change);
    }

    // True once a day. A clock that was ahead doesn't give anybody a day twice.
    static bool Renew() {
        const DateTime today = ServerTimeComponent::GetServerDate(), last = MemberInfo::Get().*Day;
        if (today == last) return false;
        DBComponent::Together([&] {
            MemberInfo::Change([&](MemberInfoDto& member) { member.*Day = today; });
            if (today > last) Collection<T>::RemoveIf([](const T&) { return true; });
        });
        return today > last;
    }

private:
    // Whoever only looks stores nothing, unless the clock went back.
    static bool IsOver() {
        const DateTime today = ServerTimeComponent::GetServerDate();
        if (today < MemberInfo::Get().*Day) StoreNowOrLater([] { Renew(); });
        return MemberInfo::Get().*Day < today;
    }
};

}  // namespace kelvrax
