// The store channel through which players sign in and pay. On a desktop it is a small one of our own, with accounts
// that live on this device and a store that charges nothing. Its listener gets the answers.
#pragma once

#include <functional>
#include <string>

#include "engine/motion/Task.h"
#include "net/channel/ChannelListener.h"

namespace kelvrax {

struct RoleInfo {  // the player, as the channel's own pages show them
    std::string serverID, serverName;
    std::string gameRoleID, gameRoleName, gameRoleLevel, vipLevel, roleCreateTime, partyName, rolePower;
};

struct ChannelOrder {
    std::string goodsName;
    double price = 0;                                      // yuan
    std::string cpOrderID;                                 // the game's number
    std::string extrasParams;                              // for the game server
    std::function<bool()> isOnSale = [] { return true; };  // still, once the buyer has confirmed
};

struct ChannelPayment {
    enum Result { Paid, Cancelled, Failed } result = Failed;
    std::string orderId;                     // the channel's; of one that is paid
    std::string problem = "Payment failed";  // what to tell the player otherwise
};

class DesktopChannel {
public:
    static constexpr int Type = 50197;
    static constexpr const char* Name = "desktop";

    static void SetListener(ChannelListener* listener);

    static void ShowPrivacyDialog();
    static void Init();
    static void Login();         // the account used last, or a first one; after a logout the player chooses
    static void ShowAccounts();  // to go on with another one, or to log out
    static void Exit();
    static void Report(const RoleInfo& role);  // who is in the game now

    // Shows what would be bought. The game server knows of a paid order before this answers.
    static engine::Task<ChannelPayment> Pay(ChannelOrder order);
    static void Refund(const std::string& orderId);  // gives the money back, and the game server hears of it
};

}  // namespace kelvrax
