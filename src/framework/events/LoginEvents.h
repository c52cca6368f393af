// Answers that the start-up waits for, the player's profile, and what a live-operations service may follow.
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>

namespace kelvrax {

struct CheckAppVersionResp;
struct InitAndroidResp;
struct LoginResp;
struct NativeInfo;

struct LoginParam {  // of a user whom the game server has confirmed
    std::string Result;
    std::string UserId;
    std::string MemberNo;  // names the player's database file
    std::string Nickname;
    std::string AreaCode;  // "area_default": the first price system
    std::string AreaName;
    int NewFlag = 0;
    std::optional<std::int64_t> gameZoneId;
    std::string gameZoneName;
};
struct LoginEventArgs {  // one of the two
    std::shared_ptr<const LoginResp> loginResp;
    std::optional<LoginParam> loginParam;
};
struct CheckLoginEventArgs {
    std::shared_ptr<const LoginResp> loginResp;
};
struct CheckDataVersionEventArgs {
    bool CheckDataVersionResult = false;
};
struct CheckForUpdateCompleteEventArgs {
    std::shared_ptr<const CheckAppVersionResp> CheckAppVersion;
};
struct IsAgreeUpdateEventArgs {
    std::string result;
};
struct NeedUpdateEventArgs {};
struct LogoutEventArgs {};  // the player is leaving; everything of theirs is still there
struct InitAndroidCompleteEventArgs {
    std::shared_ptr<const InitAndroidResp> initAndroidResp;
};
struct LoginPrivaceEventArgs {
    bool IsAgree = false;
};
struct RecieveNativeInfoEventArgs {
    std::shared_ptr<const NativeInfo> nativeInfo;
};

// Profile
struct ChangeNameEventArgs {
    std::string Name;
};
struct ChangeAratarEventArgs {
    int Avatar = 0;
};
struct AvatarFrameChangedEventArgs {
    int FrameId = 0;
};
struct CountryChangeEventArgs {
    std::string countryCode;
};
struct LanguageChangeEventArgs {
    int lanuageId = 0;
};
struct NickColorChangedEventArgs {
    int NickColor = 0, NickExpiredTime = 0;
};

// Live operations
struct SyncInventoriesEventArgs {
    std::string OperationType;  // "Add" or "sub"
    std::string Type;           // "coin", "gem" or "heart"
    std::int64_t Amount = 0;
};
struct SyncPlayerInfo {
    int Type = 0;
    std::string MemberLoginCountDate;  // for 1
};
struct SyncGameInfoToBalancyEventArgs {
    std::string GameOverType;
    int GameWorldId = 0;
    std::string CurGameMode;
};
struct SyncGameInfoUnlockModelEventArgs {
    std::string Record;
};
struct SyncAdEventArg {
    double Amount = 0;
    std::string EventName;
};
struct SyncDayInfo {
    std::string Type;
    int Days = 0;
};

}  // namespace kelvrax
