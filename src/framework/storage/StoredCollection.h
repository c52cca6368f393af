// One collection of the player's file: documents by their id, in a table of their own that the first write makes.
// DBComponent makes records of them.
#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace kelvrax {

class StoredCollection {
public:
    struct Document {
        int id;
        std::string bson;
    };

    static StoredCollection& Named(std::string_view name);
    template <class T>
    static StoredCollection& Of() {
        static StoredCollection& collection = Named(T::Stored);
        return collection;
    }
    static void ForgetAll();  // the file is another one, or went back to an earlier state

    // Grows with each change. Who keeps the records in memory reads them again when it isn't what it was.
    std::int64_t Generation() const { return generation_; }

    void Each(
        const std::function<void(std::string_view bson)>& read);  // by ascending id; logs those that can't be read
    int NextId();
    int Insert(const std::vector<Document>& documents);  // these four: how many
    int Update(const std::vector<Document>& documents);
    int Delete(const std::vector<int>& ids);
    int DeleteAll();

private:
    explicit StoredCollection(std::string_view name);
    bool Exists();

    std::string name_;
    std::string table_;
    bool exists_ = false;
    std::int64_t generation_ = 0;
};

}  // namespace kelvrax
