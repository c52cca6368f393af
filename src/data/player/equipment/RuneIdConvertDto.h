// Rewards and bags name a rune and the part that it belongs to with one number: 12005 is rune 12 of part 5.
#pragma once

namespace kelvrax {

struct RuneIdConvertDto {
    int RuneId = 0, PartId = 0;

    static RuneIdConvertDto Of(int code) { return {code / 1000, code % 1000}; }
    int Code() const { return RuneId * 1000 + PartId; }
};

}  // namespace kelvrax
