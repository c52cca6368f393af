/*
 * Picks colours from text, from ranks and from a timed name colour, with a fallback wherever the
 * input is missing or doesn't fit.
 */
#include "framework/ColorTools.h"

#include "engine/base/Log.h"
#include "engine/text/Label.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {

engine::Color ColorTools::HexToColor(std::string_view text) {
    // Empty text is accepted silently; only text that can't be parsed leaves a warning.
    if (text.empty()) return {};
    const std::optional<engine::Color> color = engine::Color::Parse(text);
    if (!color) engine::Log::Warning("无法解析颜色: {}", text);
    return color.value_or(engine::Color());
}

engine::Color ColorTools::HexToColorByRank(int rank) {
    if (rank == 1) return Colors::FFF8AD;
    if (rank == 2) return Colors::EBF0FF;
    return rank == 3 ? Colors::FFE6B5 : Colors::FFF6E4;
}

engine::Color ColorTools::HexToColorByPersonalRank(int rank) {
    return rank >= 1 && rank <= 3 ? engine::Color() : Colors::FFF6E5;
}

std::int32_t ColorTools::NickColorNow(std::optional<std::int32_t> nickColorId, std::optional<std::int64_t> expiry) {
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    // A missing expiry counts as 0 and means no colour, not an endless one. The end itself is
    // excluded: with expiry 1000, the id holds at 999 and gives 0 at 1000.
    return expiry.value_or(0) > 0 && now < *expiry ? nickColorId.value_or(0) : 0;
}

void ColorTools::SetNickColor(engine::Label* text, engine::Color base, std::optional<std::int32_t> nickColorId,
                              std::optional<std::int64_t> expiry) {
    if (text) text->SetColor(NickColorNow(nickColorId, expiry) == GoldenName ? Colors::Gold : base);
}

}  // namespace kelvrax
