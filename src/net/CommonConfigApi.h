// Fetches the common configuration. Whoever asks hands its parts to their owners; the products go to the store from
// here.
#pragma once

#include "data/CommonConfig.h"
#include "engine/motion/Task.h"
#include "net/Endpoint.h"

namespace kelvrax {

class CommonConfigApi {
public:
    static engine::Task<Reply<ConfigCompositedDto>> GetConfigComposited();
    static engine::Task<Reply<PureDataCompositeDto>> GetPureDataComposite();  // once for each sign-in

    static void RegisterCnsProducts();                                        // the last ones received
    static inline void (*sell)(const std::vector<CnsProductDto>&) = nullptr;  // how: the store says it
};

}  // namespace kelvrax
