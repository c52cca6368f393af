#include "net/channel/ChannelAccounts.h"

#include <algorithm>

#include "engine/base/SaveFolder.h"
#include "engine/device/Preferences.h"
#include "engine/device/SafeFile.h"
#include "engine/record/Json.h"
#include "engine/text/Texts.h"
#include "framework/encoding/EncryptUtility.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using engine::SafeFile;

constexpr const char* LeftKey = "channel.left";

std::filesystem::path File() {
    return engine::SaveFolder::Get() / "accounts";
}

// A key of this device's own: those of the installation may change.
std::string DeviceKey() {
    const std::filesystem::path file = engine::SaveFolder::Get() / "device-key";
    std::string key;
    const bool known = SafeFile::ReadEither(file, [&](const std::string& content) {
        EncryptUtility::Encrypt("", content);  // throws when it is none
        key = content;
    });
    if (!known) SafeFile::WriteTwice(file, key = EncryptUtility::GenerateKey());
    return key;
}

void Store(const std::vector<ChannelAccount>& accounts) {
    SafeFile::WriteTwice(File(), EncryptUtility::Encrypt(rec::ToJson(accounts), DeviceKey()));
}

using Accounts = std::vector<ChannelAccount>;

// Earlier versions took the installation's key. Now and then another one seems to fit and brings rubbish.
Accounts Decrypted(const std::string& content, const std::string& key) {
    try {
        return rec::FromJson<Accounts>(EncryptUtility::Decrypt(content, key));
    } catch (const std::exception&) {
        return rec::FromJson<Accounts>(EncryptUtility::Decrypt(content));
    }
}

std::string NextName(std::size_t known) {
    const std::string number = std::to_string(known + 1);
    return engine::Texts::Fill(engine::Texts::Get("channel.player"), {&number, 1});
}

}  // namespace

std::vector<ChannelAccount> ChannelAccounts::All() {
    std::vector<ChannelAccount> accounts;
    const std::string key = DeviceKey();
    SafeFile::ReadEither(File(), [&](const std::string& content) { accounts = Decrypted(content, key); });
    return accounts;
}

void ChannelAccounts::Add(const ChannelAccount& account) {
    std::vector<ChannelAccount> accounts = All();
    if (std::ranges::find(accounts, account.uid, &ChannelAccount::uid) != accounts.end()) return;
    accounts.push_back(account);
    Store(accounts);
}

ChannelAccount ChannelAccounts::Create(const std::string& name) {
    const ChannelAccount account{NumberUtil::GenShortUuid(), name.empty() ? NextName(All().size()) : name,
                                 NumberUtil::GenShortUuid(), ""};
    Add(account);
    return account;
}

ChannelAccount ChannelAccounts::Named(const std::string& name) {
    const std::vector<ChannelAccount> accounts = All();
    const auto found = std::ranges::find(accounts, name, &ChannelAccount::userName);
    return found == accounts.end() ? Create(name) : *found;
}

void ChannelAccounts::Use(std::string_view uid, const std::string& memberNo) {
    engine::Preferences::Delete(LeftKey);
    std::vector<ChannelAccount> accounts = All();
    const auto used = std::ranges::find(accounts, uid, &ChannelAccount::uid);
    if (used == accounts.end()) return;
    if (!memberNo.empty()) used->memberNo = memberNo;
    std::rotate(accounts.begin(), used, used + 1);
    Store(accounts);
}

void ChannelAccounts::Leave() {
    engine::Preferences::Set(LeftKey, true);
}
bool ChannelAccounts::HasLeft() {
    return engine::Preferences::Get<bool>(LeftKey);
}

}  // namespace kelvrax
