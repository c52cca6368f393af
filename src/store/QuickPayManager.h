// Real money: the channel takes it, and the game delivers what was paid. The game server keeps each order open until it
// hears of the delivery, so whatever gets lost on the way is delivered later.
#pragma once

#include <string>

#include "engine/motion/Task.h"

namespace kelvrax {

class QuickPayManager {
public:
    static void Purchase(const std::string& productId, const std::string& chosen);  // the player sees how it went
    // Of an order that is paid.
    static engine::Task<> DoShipping(std::string productId, std::string orderId, std::string chosen = "");
};

class CNSController {
public:
    // Delivers the orders that are still open. At home, and every three minutes there.
    static engine::Task<> CheckUnDeliveredOrders();
    static engine::Task<> RestorePurchases();  // the same for a player who asks for it, and reads how it went
};

}  // namespace kelvrax
