// Collections as they are meant to be while the player's file can't be written: copies in memory, which come before the
// file's own in every statement. The next change that can be stored takes them along, or isn't stored itself. What has
// nothing to store goes on without the disk.
#pragma once

#include <string>

namespace kelvrax {

class CopiesInMemory {
public:
    static constexpr const char* Columns = " (_id INTEGER PRIMARY KEY, doc BLOB NOT NULL)";  // of every collection

    static inline bool exist = false;
    static inline bool areChanged = false;  // by the running transaction, in place of the file
    static inline bool areDue = false;      // the running transaction stores something, and them with it

    static void Prepare(const std::string& collection);  // before a change
    static bool Has(const std::string& collection);
    static void Store();  // within a transaction
};

}  // namespace kelvrax
