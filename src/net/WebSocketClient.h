// The chat's connection to the server.
#pragma once

namespace kelvrax {

class WebSocketClient {
public:
    static void Close(bool force);
};

}  // namespace kelvrax
