// The player's own file: a collection of documents for each kind of stored record, encrypted as a whole.
// It also holds the data version: a number that each change raises by one, so that the newer of two copies is known.
// Errors of the file reach the caller. Main thread only; a transaction can't last longer than the call that runs it.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax {

class DBComponent {
public:
    static void Init(std::string_view fileName);  // in the save folder; closes the file that was open
    static void Close();

    static int GetDataVersion();
    static void SetDataVersion(int version);

    // All writes of the work or, when it throws, none. However many there are, the version rises once at the end.
    static void Transaction(const std::function<void()>& work, bool changeVersion = true);
    static bool DoSaveInTrans(const std::function<void()>& work, bool changeVersion = true);  // logs the error, false

    // Grows whenever records may have changed behind their reader's back: another file, a transaction taken back.
    static std::int64_t Generation();

    // Collections by name, for copies of the whole file. These leave the version alone.
    static std::vector<std::string> QueryVesselSystemCols();
    static std::vector<std::string> FindAll2BsonDocument(std::string_view collection);
    static int DeleteAll4CollectionName(std::string_view collection);
    static int Insert4BsonDocument(std::string_view collection, const std::vector<std::string>& documents);
};

}  // namespace kelvrax
