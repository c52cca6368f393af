/*
 * Collects the database's collections into one value and turns that into JSON, packed with gzip
 * for the cloud, and back. Assemble reads the database, the device and the current user; the
 * conversions work on their arguments alone, so callers can run them in the background.
 * Collections that are excluded or empty don't appear in a copy at all.
 */
#include "net/archive/OriginalGameData.h"

#include <algorithm>

#include "data/player/CurrentUserInfoManager.h"
#include "data/player/MemberInfo.h"
#include "engine/base/Clock.h"
#include "engine/device/Device.h"
#include "engine/device/SavedVersion.h"
#include "engine/record/Json.h"
#include "framework/encoding/EncodeUtility.h"
#include "framework/storage/DBComponent.h"

namespace kelvrax {
namespace {

// The cloud holds bytes as lists of numbers.
void WriteNumbers(std::string_view bytes, std::string& out) {
    out += '[';
    for (const char byte : bytes) {
        // The bytes 01 FF become [1,255]. Without the cast, FF would come out as -1 where char is
        // signed.
        fmt::format_to(std::back_inserter(out), "{},", static_cast<unsigned char>(byte));
    }
    // Takes off the last comma. For empty bytes it would take the opening bracket instead.
    if (!bytes.empty()) out.pop_back();
    out += ']';
}

struct LastPlayed {  // what all versions of MemberInfoDto have
    std::string Version;
    FIELDS(Version)
};

}  // namespace

rec::Bytes OriginalGameData::Player() const {
    const auto players = Collations.find(MemberInfoDto::Stored);
    return players == Collations.end() || players->second.empty() ? rec::Bytes() : players->second[0];
}

bool OriginalGameData::IsSavedByLater() const {
    try {
        return engine::SavedVersion::IsLater(rec::FromBson<LastPlayed>(Player()).Version);
    } catch (const rec::FormatError&) {  // there is no player, or none that can be read
        return false;
    }
}

std::string OriginalGameData::ToJson() const {
    OriginalGameData head = *this;
    head.Collations.clear();
    std::string json = rec::ToJson(head);
    // The head ends in "{}}". Searching from the second-last character skips the brace of the
    // whole object and finds that of the map, so the cut leaves "{" open for the collections. This
    // needs Collations to stay the last entry in FIELDS.
    json.resize(json.rfind('}', json.size() - 2));  // that of the empty map stays open
    for (const auto& [name, documents] : Collations) {
        json += rec::ToJson(name) + ":[";
        for (const rec::Bytes& document : documents) {
            WriteNumbers(document, json);
            json += ',';
        }
        if (!documents.empty()) json.pop_back();
        json += "],";
    }
    // Without collections the last character is the open brace, which has to stay.
    if (!Collations.empty()) json.pop_back();
    // The first brace closes the map, the second the whole object.
    return json + "}}";
}

OriginalGameData OriginalGameData::ToObject(std::string_view json) {
    return rec::FromJson<OriginalGameData>(json);
}

const std::vector<std::string> AssembleDataUtil::ExcludedTableName{
    "Vantor_LeaderBoardDataDto", "Vantor_LeaderBoardProfileDataDto",
    "GameMain_Scripts_Data_Mail_entity_MailReceiveRecord", "Vantor_LeaderBoardTypeDataDto"};

OriginalGameData::Documents AssembleDataUtil::AssembleDictionaryData(const std::vector<std::string>& excluded) {
    OriginalGameData::Documents all;
    for (const std::string& name : DBComponent::QueryVesselSystemCols()) {
        if (std::ranges::find(excluded, name) != excluded.end()) continue;
        const std::vector<std::string> documents = DBComponent::FindAll2BsonDocument(name);
        if (!documents.empty()) all[name].assign(documents.begin(), documents.end());
    }
    return all;
}

OriginalGameData AssembleDataUtil::Assemble() {
    // The values are matched to the members by position, so their order must follow the struct.
    return {engine::Device::UniqueId(), DBComponent::GetDataVersion(), CurrentUserInfoManager::Instance().UserId,
            engine::Clock::UtcMilliseconds(), AssembleDictionaryData()};
}

rec::Bytes AssembleDataUtil::AssembleSaveData(const OriginalGameData& data) {
    return EncodeUtility::CompressGZip(data.ToJson());
}

OriginalGameData AssembleDataUtil::ReadSaveData(std::string_view bytes) {
    // Gzip data starts with the bytes 1F 8B. Anything else is read as plain JSON, so copies that
    // weren't packed can be read too.
    if (!bytes.starts_with("\x1F\x8B")) return OriginalGameData::ToObject(bytes);
    return OriginalGameData::ToObject(EncodeUtility::DecompressGZipBytes(bytes));
}

}  // namespace kelvrax
