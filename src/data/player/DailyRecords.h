// Records that hold for one day of the server's: on a later one they are gone when they are next asked for. The
// member's record keeps the day: DailyRecords<&CrystalStoreData::StoreId, &MemberInfoDto::LastResetCrystalStore>.
#pragma once

#include "data/player/MemberInfo.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

template <auto Key, DateTime MemberInfoDto::*Day>
class DailyRecords;

template <class T, class K, K T::*Key, DateTime MemberInfoDto::*Day>
class DailyRecords<Key, Day> {
public:
    static const T& Find(const K& key) {
        Renew();
        return Records<Key>::Find(key);
    }
    static bool Has(const K& key) {
        Renew();
        return Records<Key>::Has(key);
    }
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
};

}  // namespace kelvrax
