/*
 * Checks how colour texts are parsed, with the log watched for warnings, and when a player's name
 * is drawn in gold. The second test sets one label again and again, so each case must also undo
 * the colour of the one before.
 */
#include "framework/ColorTools.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/scene/SceneTree.h"
#include "engine/text/Label.h"
#include "framework/ServerTimeComponent.h"

using namespace kelvrax;
using engine::Color;

TEST_CASE("colours are read with or without their mark, and what is none is white") {
    std::string warnings;
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view line) { warnings += line; });
    CHECK(ColorTools::HexToColor("FDE264") == ColorTools::Colors::Gold);
    CHECK(ColorTools::HexToColor("#FDE264") == ColorTools::Colors::Gold);
    // An empty text gives the default colour without a warning, unlike the unreadable one below.
    CHECK(ColorTools::HexToColor("") == Color());
    CHECK(warnings.empty());
    CHECK(ColorTools::HexToColor("zzz") == Color());
    CHECK(warnings == "无法解析颜色: zzz");
}

TEST_CASE("a golden name lasts until its time is over") {
    engine::Node node;
    auto& label = node.Add<engine::Label>();
    const auto now = static_cast<std::int64_t>(ServerTimeComponent::GetServerTimeTotalSeconds());
    const Color base = ColorTools::Colors::FFFFFC;
    // Gold needs both id 10 and an expiry that is still ahead. Another id, a passed expiry, or
    // either value left out gives the base colour. The 100 seconds leave room for the time that
    // the test itself takes.
    const struct {
        std::optional<std::int32_t> id;
        std::optional<std::int64_t> expiry;
        bool gold;
    } cases[] = {
        {10, now + 100, true}, {10, now - 1, false}, {11, now + 100, false}, {10, {}, false}, {{}, now + 100, false}};
    for (const auto& [id, expiry, gold] : cases) {
        ColorTools::SetNickColor(&label, base, id, expiry);
        CHECK(label.Style().color == (gold ? ColorTools::Colors::Gold : base));
    }
    // A missing label is accepted and must not crash.
    ColorTools::SetNickColor(nullptr, base, 10, now + 100);
}
