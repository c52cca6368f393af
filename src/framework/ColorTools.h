// The colours of ranks and of players' names.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "engine/base/Geometry.h"

namespace kelvrax::engine {
class Label;
}

namespace kelvrax {

class ColorTools {
public:
    struct Colors {
        static constexpr engine::Color FFF8AD = engine::Color::Hex(0xFFF8AD), EBF0FF = engine::Color::Hex(0xEBF0FF),
                                       FFE6B5 = engine::Color::Hex(0xFFE6B5), FFF6E4 = engine::Color::Hex(0xFFF6E4),
                                       FFF6E5 = engine::Color::Hex(0xFFF6E5), FFFFFC = engine::Color::Hex(0xFFFFFC),
                                       FFEB7E = engine::Color::Hex(0xFFEB7E), FCECD7 = engine::Color::Hex(0xFCECD7),
                                       C664F3D = engine::Color::Hex(0x664F3D), Gold = engine::Color::Hex(0xFDE264);
    };

    static engine::Color HexToColor(std::string_view text);  // with or without #; white where it is none
    static engine::Color HexToColorByRank(int rank);
    static engine::Color HexToColorByPersonalRank(int rank);

    static constexpr std::int32_t GoldenName = 10;
    // Which colour that is now; 0: none.
    static std::int32_t NickColorNow(std::optional<std::int32_t> nickColorId, std::optional<std::int64_t> expiry);
    // Gold while the player owns the golden name, which ends at a time of the server (Unix seconds).
    static void SetNickColor(engine::Label* text, engine::Color base, std::optional<std::int32_t> nickColorId,
                             std::optional<std::int64_t> expiry);
};

}  // namespace kelvrax
