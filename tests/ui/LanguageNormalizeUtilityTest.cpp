/*
 * Checks on a database in a temporary folder that an unsupported language is replaced by English,
 * once and for good.
 */
#include "ui/LanguageNormalizeUtility.h"

#include <doctest/doctest.h>

#include "TemporaryFolder.h"
#include "data/player/GameInfo.h"
#include "engine/base/SaveFolder.h"
#include "framework/storage/DBComponent.h"

using namespace kelvrax;

TEST_CASE("a stored language that can't be chosen any more becomes English") {
    const TemporaryFolder folder;
    engine::SaveFolder::Set(folder.Path());
    DBComponent::Init("language.db");
    // Nothing is stored yet, so there is nothing to migrate and the result is empty.
    CHECK(!LanguageNormalizeUtility::MigrateGameSettingLanguageIfNeeded());
    GameSettingDto setting;
    setting.Language = "Arabic";
    DBComponent::Insert(setting);
    CHECK(LanguageNormalizeUtility::MigrateGameSettingLanguageIfNeeded() == "English");
    CHECK(DBComponent::FindOne<GameSettingDto>()->Language == "English");
    const int version = DBComponent::GetDataVersion();
    // A second run gives the same answer without writing, which the unchanged data version shows.
    CHECK(LanguageNormalizeUtility::MigrateGameSettingLanguageIfNeeded() == "English");
    CHECK(DBComponent::GetDataVersion() == version);
    DBComponent::Close();
    // These two work on the name alone and need no open database.
    CHECK(LanguageNormalizeUtility::NormalizeSupported("Italiano") == "Italiano");
    CHECK(LanguageNormalizeUtility::Normalize("") == "English");
}
