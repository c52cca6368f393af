/*
 * Close does nothing, whatever its argument.
 */
#include "net/WebSocketClient.h"

namespace kelvrax {

void WebSocketClient::Close(bool) {}

}  // namespace kelvrax
