// What a member owns of the materials that the server keeps. Each change is applied once for its material and code,
// however often it arrives. Units that expire are used up first, the next to expire before the others.
#pragma once

#include "data/player/materials/MaterialDto.h"
#include "server/Caller.h"

namespace kelvrax::server {

class Assets {
public:
    static constexpr int NotEnough = 1001;

    static AssetInfoDto Get(Caller& caller, const std::string& assetCode);
    // Refuses to take more than is there, unless the change allows it.
    static AssetInfoDto Change(Caller& caller, const AssetChangeHisDto& change);
    static AssetInfoDto Grant(Caller& caller, int material, std::int64_t count, const std::string& uniqueCode,
                              std::optional<std::int64_t> expireAt = {});
    // What is left of units that expire and came under a code that begins so: they are no longer paid for. Who pays
    // anew gets them again.
    static void TakeBack(Caller& caller, int material, const std::string& code);
    static bool Knows(Caller& caller, const std::string& assetCode, const std::string& uniqueCode);
    // Balances that were kept on the device until now; only the first time counts.
    static AssetInfoDto TakeOver(Caller& caller, const AssetInitReq& ask);
    // A balance that the game knows a later version of: this server has lost some of its file.
    static AssetInfoDto TakeOver(Caller& caller, AssetInfoDto known);

    // All of them as they were: whatever was applied since is forgotten, and can come again.
    static void Restore(Caller& caller, const std::vector<AssetInfoDto>& known);

    static void ForgetOld(State& state, std::int64_t member);  // changes that nobody will send again
};

}  // namespace kelvrax::server
