/*
 * Turns the data of a player or guild into sprites and text styles and sets them on nodes that the
 * caller passes. A node may show one person after another, so each call writes the look anew. What
 * must outlast a call, the frame and the layout's own text style, is kept on the node itself.
 */
#include "ui/people/Faces.h"

#include "data/player/MemberInfo.h"
#include "data/tables/assets/DataItem.h"
#include "data/tables/catalogue/DataAvatar.h"
#include "data/tables/catalogue/DataAvatarFrame.h"
#include "data/tables/catalogue/DataCountry.h"
#include "framework/ColorTools.h"
#include "framework/ServerTimeComponent.h"

namespace kelvrax {
namespace {

std::string SpriteOf(int item) {
    // An unknown item gives an empty sprite. The path loses its first folder: "a/b/c" becomes
    // "b/c"; without a slash, npos + 1 is 0 and the whole path stays.
    const ItemData* picture = GetData<DataItem>().GetItemData(item);
    return picture ? picture->AssetPath.substr(picture->AssetPath.find('/') + 1) : "";
}

std::string FrameNow(const HeadItemData& head) {
    const DRAvatarFrame* frame = GetData<DataAvatarFrame>().GetAvatarFrameById(head.CurrentAvatarFrameId);
    const bool lasts = ServerTimeComponent::GetServerTimeTotalSeconds() < head.CurrentAvatarFrameExpiredTime;
    return frame && lasts ? SpriteOf(frame->ItemId) : "";
}

// It lies around the picture, so it is a bit larger.
void ShowFrame(Node& place, const std::string& sprite) {
    constexpr const char* Name = "HeadFrame";
    Node* frame = place.Find(Name);
    if (!frame) {
        // The frame's node is made only once there is a frame to show; later calls find it by its
        // name and hide it rather than remove it.
        if (sprite.empty()) return;
        frame = &place.Add(Markup::Game().Make(Name));
        frame->SetName(Name);
        frame->SetScale(1.22f);
    }
    frame->SetActive(!sprite.empty());
    if (!sprite.empty()) Markup::Set(*frame, "src", sprite);
}

// Names have a line around them on dark ground alone; on light plates the same metals are deeper.
std::optional<engine::Color> ColourOfName(int nickColor, int place, bool onLight) {
    constexpr auto Gold = engine::Color::Hex(0x7E4300), Silver = engine::Color::Hex(0x4A5C8C),
                   Bronze = engine::Color::Hex(0x9C3F1A);
    // A golden name goes before the colour of a place: in second place it is still gold, not
    // silver.
    if (nickColor == ColorTools::GoldenName) return onLight ? Gold : ColorTools::Colors::Gold;
    if (place < 1 || place > 3) return std::nullopt;
    if (!onLight) return ColorTools::HexToColorByRank(place);
    return std::array{Gold, Silver, Bronze}[static_cast<std::size_t>(place - 1)];
}

// What the layout says of a name, while that has a colour of its own.
struct PlainName final : engine::Component {
    // Copied when the component is created, which ShowName does before it first changes the label;
    // read later, it would be the coloured style of an earlier name.
    engine::TextStyle style;

private:
    void OnCreate() override { style = GetNode().Get<Label>()->Style(); }
};

}  // namespace

void ShowHead(Node& place, const HeadItemData& head) {
    Markup::Set(place, "src", SpriteOf(GetData<DataAvatar>().getDrAvatar(head.Avatar)->AvatarItem));
    ShowFrame(place, FrameNow(head));
}

HeadItemData MyHead() {
    const MemberInfoDto& me = MemberInfo::Get();
    return {me.Avatar, me.CurrentAvatarFrameId, me.CurrentAvatarFrameExpiredTime};
}

void ShowName(Label& label, const std::string& name, int nickColor, int place) {
    // Starts from the layout's style, so a name without a colour loses that of the one before.
    engine::TextStyle style = label.GetNode().GetOrAdd<PlainName>().style;
    if (const auto colour = ColourOfName(nickColor, place, style.outline == 0)) {
        style.color = *colour;
        style.color2.reset();
    }
    label.SetStyle(style);
    label.SetPlain(name);
}

void ShowFlag(Node& place, std::string_view countryCode) {
    Markup::Set(place, "src", GetData<DataCountry>().SpriteOfFlag(countryCode));
}

void ShowEmblem(Node& shape, Node* sign, std::string_view logo) {
    constexpr int Patterns = 8, Designs = 20, Colours = 8;
    int pattern = 1, design = 1, colour = 1;
    // All three or none: "3_12" fills only two and falls back to 1, 1, 1. "9_25_0" is read, then
    // held in range below: shape 8_1 and sign 20.
    if (std::sscanf(std::string(logo).c_str(), "%d_%d_%d", &pattern, &design, &colour) != 3)
        pattern = design = colour = 1;
    Markup::Set(shape, "src",
                fmt::format("guild.shape.{}_{}", std::clamp(pattern, 1, Patterns), std::clamp(colour, 1, Colours)));
    if (sign) Markup::Set(*sign, "src", fmt::format("guild.sign.{}", std::clamp(design, 1, Designs)));
}

}  // namespace kelvrax
