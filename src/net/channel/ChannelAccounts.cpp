#include "net/channel/ChannelAccounts.h"

#include <algorithm>

#include "engine/base/SaveFolder.h"
#include "engine/device/SafeFile.h"
#include "engine/record/Json.h"
#include "engine/text/Texts.h"
#include "framework/encoding/EncryptUtility.h"
#include "framework/text/NumberUtil.h"

namespace kelvrax {
namespace {

using engine::SafeFile;

std::filesystem::path File() {
    return engine::SaveFolder::Get() / "accounts";
}

void Store(const std::vector<ChannelAccount>& accounts) {
    SafeFile::Write(File(), EncryptUtility::Encrypt(rec::ToJson(accounts)));
}

std::string NextName(std::size_t known) {
    const std::string number = std::to_string(known + 1);
    return engine::Texts::Fill(engine::Texts::Get("channel.player"), {&number, 1});
}

}  // namespace

std::vector<ChannelAccount> ChannelAccounts::All() {
    if (!std::filesystem::exists(File())) return {};
    const std::string content = SafeFile::Read(File());
    try {
        return rec::FromJson<std::vector<ChannelAccount>>(EncryptUtility::Decrypt(content));
    } catch (const std::exception&) {
        SafeFile::KeepAside(File());
        return {};
    }
}

ChannelAccount ChannelAccounts::Create(const std::string& name) {
    std::vector<ChannelAccount> accounts = All();
    accounts.push_back(
        {NumberUtil::GenShortUuid(), name.empty() ? NextName(accounts.size()) : name, NumberUtil::GenShortUuid(), ""});
    Store(accounts);
    return accounts.back();
}

ChannelAccount ChannelAccounts::Named(const std::string& name) {
    const std::vector<ChannelAccount> accounts = All();
    const auto found = std::ranges::find(accounts, name, &ChannelAccount::userName);
    return found == accounts.end() ? Create(name) : *found;
}

void ChannelAccounts::Use(std::string_view uid, const std::string& memberNo) {
    std::vector<ChannelAccount> accounts = All();
    const auto used = std::ranges::find(accounts, uid, &ChannelAccount::uid);
    if (used == accounts.end()) return;
    if (!memberNo.empty()) used->memberNo = memberNo;
    std::rotate(accounts.begin(), used, used + 1);
    Store(accounts);
}

}  // namespace kelvrax
