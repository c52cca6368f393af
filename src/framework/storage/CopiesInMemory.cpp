/*
 * Shadows a collection with a temporary SQLite table of the same name, which unqualified
 * statements find first: Prepare fills it from the file, and Store later replaces the file's rows
 * with it.
 */
#include "framework/storage/CopiesInMemory.h"

#include <vector>

#include "engine/record/SqlDatabase.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {

using engine::SqlDatabase;

bool CopiesInMemory::Has(const std::string& collection) {
    return DBComponent::File().Number("SELECT count(*) FROM sqlite_temp_master WHERE name = ?", {collection}) > 0;
}

void CopiesInMemory::Prepare(const std::string& collection) {
    areDue = true;
    // A copy that exists is left alone, since it holds earlier changes.
    if (!areChanged || Has(collection)) return;
    SqlDatabase& file = DBComponent::File();
    const std::string table = SqlDatabase::Quoted(collection);
    const bool isStored = file.Number("SELECT count(*) FROM sqlite_master WHERE name = ?", {collection}) > 0;
    file.Run("CREATE TEMP TABLE " + table + Columns);
    if (isStored) file.Run("INSERT INTO temp." + table + " SELECT * FROM main." + table);
}

void CopiesInMemory::Store() {
    SqlDatabase& file = DBComponent::File();
    std::vector<std::string> tables;
    // The names are gathered first: SQLite refuses to drop a table while a query still runs.
    file.Each("SELECT name FROM sqlite_temp_master WHERE type = 'table'", {},
              [&](const engine::SqlRow& row) { tables.push_back(SqlDatabase::Quoted(row.Text(0))); });
    for (const std::string& table : tables) {
        file.Run("CREATE TABLE IF NOT EXISTS main." + table + Columns);
        // Emptied first, so that documents deleted in the copy vanish from the file too.
        file.Run("DELETE FROM main." + table);
        file.Run("INSERT INTO main." + table + " SELECT * FROM temp." + table);
        file.Run("DROP TABLE temp." + table);
    }
}

}  // namespace kelvrax
