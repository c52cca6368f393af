/*
 * Moves the server's clock around a stored daily record and watches when its count still holds. An
 * earlier date keeps it, while a later day makes it read as zero.
 */
#include "data/player/DailyRecords.h"

#include <doctest/doctest.h>

#include "FaultyDisk.h"
#include "PlayerFile.h"
#include "data/player/store/TownStores.h"

using namespace kelvrax;

TEST_CASE("records of a day are gone on the next one, but not when the clock went back") {
    FaultyDisk disk;
    PlayerFile file;
    const auto exchangedAt = [](const char* now) {
        ServerTimeComponent::SetServerTime(DateTimeUtility::Parse(now));
        return CrystalStore::Find(7).ExchangeNum;
    };
    CHECK(exchangedAt("2024-05-02 23:00:00") == 0);
    CrystalStore::Change(7, [](CrystalStoreData& store) { store.ExchangeNum += 2; });
    file.Reopen();
    CHECK(exchangedAt("2024-05-02 23:59:59") == 2);
    CHECK(exchangedAt("2024-05-01 12:00:00") == 2);
    disk.Set(FaultyDisk::Full);
    CHECK(exchangedAt("2024-05-02 00:00:00") == 0);  // looking needs no room
    disk.Set(FaultyDisk::None);
    // The first change on the new day, though made to store 8, clears away the outdated record of
    // store 7.
    CrystalStore::Change(8, [](CrystalStoreData&) {});
    CHECK_FALSE(CrystalStore::Has(7));
    CHECK(DBComponent::FindAll<CrystalStoreData>().size() == 1);
}
