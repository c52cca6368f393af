/*
 * Keeps the values of one preferences file in memory and finds, changes and writes them. Current
 * is the way in: it loads the file when the save folder's path differs from the one loaded last,
 * and otherwise hands out the same map. SetText and Delete raise `changed`, which Save turns into
 * a write of the whole map through SafeFile.
 */
#include "engine/device/Preferences.h"

#include <fstream>

#include "engine/base/Log.h"
#include "engine/base/SaveFolder.h"
#include "engine/device/SafeFile.h"
#include "engine/record/Json.h"

namespace kelvrax::engine {
namespace {

using Values = std::map<std::string, std::string, std::less<>>;

std::filesystem::path file;  // whose values these are
Values values;
bool changed = false;

// Tests and scripts change the save folder; each has its own values.
Values& Current() {
    const std::filesystem::path path = SaveFolder::Get() / "preferences.json";
    if (file == path) return values;
    file = path;
    values.clear();
    changed = false;
    if (!std::filesystem::exists(file)) return values;
    try {
        values = rec::FromJson<Values>(SafeFile::Read(file));
    } catch (const std::exception&) {
        values.clear();
        SafeFile::KeepAside(file);
    }
    return values;
}

}  // namespace

const std::string* Preferences::Find(std::string_view key) {
    const auto found = Current().find(key);
    return found == values.end() ? nullptr : &found->second;
}

void Preferences::SetText(std::string_view key, std::string text) {
    const std::string* old = Find(key);
    // An equal value leaves `changed` alone, so setting the same thing again in every frame costs
    // no write.
    if (old && *old == text) return;
    // Find has gone through Current, so `values` belongs to the present save folder by now.
    values.insert_or_assign(std::string(key), std::move(text));
    changed = true;
}

void Preferences::Delete(std::string_view key) {
    if (const auto found = Current().find(key); found != values.end()) {
        values.erase(found);
        changed = true;
    }
}

bool Preferences::Save() {
    if (!changed) return true;
    changed = false;  // when the disk refuses, the next change tries again
    try {
        SafeFile::Write(file, rec::ToJson(values));
        return true;
    } catch (const std::exception& error) {
        Log::Exception("The preferences can't be saved", error);
        return false;
    }
}

}  // namespace kelvrax::engine
