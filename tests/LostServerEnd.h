// A crash that takes the end of the server's file:
//   const auto loseEnd = Remember(server);   …   loseEnd();   the server knows nothing of what came between
#pragma once

#include "TestServer.h"

inline std::function<void()> Remember(TestServer& server) {
    const auto copies = std::make_shared<TemporaryFolder>();
    server.Restart([&](const auto& file) { std::filesystem::copy_file(file, *copies / "server.db"); });
    return [&server, copies] {
        server.Restart([&](const auto& file) {
            std::filesystem::remove(file.string() + ".copy");
            std::filesystem::copy_file(*copies / "server.db", file, std::filesystem::copy_options::overwrite_existing);
        });
    };
}
