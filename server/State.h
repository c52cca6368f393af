// What the server keeps of its players, in a file of its own. Each thing is a record under a name and, where there are
// several, a key. Member 0 is the server itself.
#pragma once

#include <chrono>
#include <functional>
#include <string>
#include <string_view>

#include "engine/record/Json.h"
#include "server/StateFile.h"

namespace kelvrax::server {

class State {
public:
    explicit State(const std::filesystem::path& file, const std::string& password = "");

    template <class T>
    T Load(std::int64_t member, std::string_view name, std::string_view key = "") {  // as it is made when there is none
        const std::string json = Find(member, name, key);
        return json.empty() ? T{} : rec::FromJson<T>(json);
    }
    template <class T>
    void Store(std::int64_t member, std::string_view name, const T& record, std::string_view key = "") {
        Write(member, name, key, rec::ToJson(record));
    }
    void StoreText(std::int64_t member, std::string_view name, const std::string& json) {
        Write(member, name, "", json);
    }
    bool Has(std::int64_t member, std::string_view name, std::string_view key = "") {
        return !Find(member, name, key).empty();
    }
    void Remove(std::int64_t member, std::string_view name, std::string_view key = "");
    void RemoveAll(std::int64_t member);
    void Forget(std::int64_t member, std::string_view name, std::chrono::seconds olderThan);

    // What a member has taken since then, in ms of the device's clock, counts as not taken: see Restored.
    void GoBack(std::int64_t member, std::int64_t moment);
    void ForgetEarlier(std::int64_t member, std::chrono::milliseconds olderThan);

    // All of a member's, by key; and everybody's of one name and key, by member.
    template <class T>
    std::map<std::string, T> LoadAll(std::int64_t member, std::string_view name) {
        std::map<std::string, T> all;
        EachKey(member, name,
                [&](std::string_view key, std::string_view json) { all.emplace(key, rec::FromJson<T>(json)); });
        return all;
    }
    template <class T>
    std::map<std::int64_t, T> OfEverybody(std::string_view name, std::string_view key = "") {
        std::map<std::int64_t, T> all;
        EachMember(name, key,
                   [&](std::int64_t member, std::string_view json) { all.emplace(member, rec::FromJson<T>(json)); });
        return all;
    }

    // What members who are connected are to hear of the request under way: see ChatRoom::Tell.
    struct Notice {
        std::vector<std::int64_t> members;
        std::string text;
    };
    std::vector<Notice> notices;

    engine::SqlDatabase& Database() { return database_; }
    void CopyNowAndThen() { file_.CopyNowAndThen(); }
    void CopyAfterThis() { file_.CopyAfterThis(); }  // what the request stores outlives the loss of the file

private:
    std::string Find(std::int64_t member, std::string_view name, std::string_view key);
    void Write(std::int64_t member, std::string_view name, std::string_view key, const std::string& json);
    void KeepEarlier(std::int64_t member, std::string_view name, std::string_view key);
    void Put(std::int64_t member, std::string_view name, std::string_view key, const std::string& json);
    void EachKey(std::int64_t member, std::string_view name,
                 const std::function<void(std::string_view, std::string_view)>& found);
    void EachMember(std::string_view name, std::string_view key,
                    const std::function<void(std::int64_t, std::string_view)>& found);

    StateFile file_;
    engine::SqlDatabase& database_;
};

}  // namespace kelvrax::server
