// Orders that the store has paid back: the game takes the goods back, and tells what was no longer there.
#pragma once

#include "net/Endpoint.h"

namespace kelvrax {

struct RefundAsk {
    std::string googleUserId, channel;
    FIELDS(googleUserId, channel)
};

struct RefundOrderDto {
    std::string transactionID, payFlag;
    FIELDS(transactionID, payFlag)
};

struct PropDto {
    std::string propCode;
    std::int64_t num = 0;
    std::string type;  // the category
    FIELDS(propCode, num, type)
};

struct ReducePropAsk {
    std::string transactionID, payFlag;
    std::vector<PropDto> props;
    std::string googleUserId, channel;
    FIELDS(transactionID, payFlag, props, googleUserId, channel)
};

namespace RefundApi {

inline constexpr Endpoint<RefundAsk, std::vector<RefundOrderDto>> RefundList{"/memberRefundOrder/refundList", AsForm};
inline constexpr Endpoint<ReducePropAsk> ReduceProp{"/memberRefundOrder/reduceProp", AsJson};

}  // namespace RefundApi

}  // namespace kelvrax
