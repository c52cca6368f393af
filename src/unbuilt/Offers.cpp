/*
 * Completes with false and loads no offers.
 */
#include "commerce/IntelligentOfferController.h"

namespace kelvrax {

engine::Task<bool> IntelligentOfferController::LoadRemoteIntelligentOfferInfo() {
    co_return false;
}

}  // namespace kelvrax
