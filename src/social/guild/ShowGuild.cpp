/*
 * Fills views with guilds and their members by looking up widgets by name. A layout may leave out
 * what it doesn't need, because a widget that isn't found is skipped, so one function serves list
 * items and whole pages. ShowGuild does the common part, and ShowGuildWithLink adds the tap on the
 * emblem. The functions can be called again on the same view with other data.
 */
#include "social/guild/ShowGuild.h"

#include "data/player/MemberInfo.h"
#include "engine/draw/Bar.h"
#include "framework/text/NumberUtil.h"
#include "guild/GuildControl.h"
#include "ui/Ask.h"
#include "ui/OpenUIForm.h"
#include "ui/people/Faces.h"
#include "ui/people/ShowPlayer.h"

namespace kelvrax {
namespace {

void SetText(View& view, std::string_view id, const std::string& text) {
    if (auto* label = view.Find<Label>(id)) label->SetPlain(text);
}
void SetActive(View& view, std::string_view id, bool active) {
    if (Node* node = view.Find<Node>(id)) node->SetActive(active);
}

// Another guild each time that the view shows.
struct GuildLink final : engine::Component {
    // Kept on the emblem's node and read at the moment of the tap, so a reused view opens the
    // guild it shows now.
    std::int64_t guildId = 0;
    // Set with the first click handler, so that later calls add no second one.
    bool listens = false;
};

// With 300 of 1200 the bar stands at 0.25 and the text says "300/1200". A layout without the bar
// gets no text either.
void ShowExperience(View& view, const GuildDetailDto& guild) {
    auto* bar = view.Find<engine::Bar>("sliderExp");
    if (!bar) return;
    const std::int64_t most = guild.maxExperience.value_or(0), reached = guild.experience.value_or(0);
    // An unknown highest level counts as 0 and never makes a guild full. At the last level the bar
    // is full and says "Max", whatever the experience.
    const bool isLast = guild.maxLevel.value_or(0) > 0 && guild.level >= *guild.maxLevel;
    // Without a known maximum the part is 0, which avoids dividing by zero.
    const float part = most > 0 ? static_cast<float>(reached) / static_cast<float>(most) : 0;
    bar->SetValue(isLast ? 1 : part);
    SetText(view, "txtExp", isLast ? "Max" : fmt::format("{}/{}", reached, most));
}

void ShowWarRank(View& view, const GuildDetailDto& guild) {
    // Both the rank and its name are needed; if either is empty, the plain ground bg1 is shown and
    // the icon is hidden.
    const bool hasRank = !guild.rankGuildWarEnum.empty() && !guild.rankGuildWarName.empty();
    SetActive(view, "bg1", !hasRank);
    SetActive(view, "bg2", hasRank);
    SetActive(view, "guildWarIcon", hasRank);
    if (!hasRank) return;
    static const std::vector<std::string> ranks{"Bronze", "Silver", "Gold", "Diamond", "Master"};
    const auto rank = std::ranges::find(ranks, guild.rankGuildWarEnum);
    // Pictures count from 1 in the order of the list: Bronze is 1 and Gold is 3. A rank not listed
    // takes picture 1.
    const auto picture = rank == ranks.end() ? 1 : rank - ranks.begin() + 1;
    if (Node* icon = view.Find<Node>("imgWarRank")) Markup::Set(*icon, "src", fmt::format("war.{}", picture));
    if (auto* name = view.Find<Label>("txtWarRank")) name->SetTerm("Guild/" + guild.rankGuildWarName);
}

}  // namespace

std::string JoinCondition(const GuildDetailDto& guild) {
    const std::array chapter{std::to_string(guild.joinLimitChapter)};
    return fmt::format("{} {}", Texts::Get("Common/" + guild.joinLimitMode),
                       Texts::Fill(Texts::Get("Common/CH"), chapter));
}

void ShowGuild(View& view, const GuildDetailDto& guild) {
    if (Node* emblem = view.Find<Node>("emblemItem")) ShowEmblem(*emblem, view.Find<Node>("emblemDesign"), guild.logo);
    SetText(view, "txtName", guild.name);
    SetText(view, "txtLevel", fmt::format("Lv.{}", guild.level));
    SetText(view, "txtId", "UID:" + guild.uid);
    SetText(view, "txtMember", fmt::format("{}/{}", guild.currentMembers, guild.maxMembers));
    SetText(view, "txtFightingCapacity", NumberUtil::Short(static_cast<double>(guild.fightingCapacity.value_or(0))));
    SetText(view, "txtAnnouncement", guild.announcement);
    SetText(view, "txtLanguage", GuildControl::GetLanguageName(guild.language));
    // Looks for the label first, so that views without it don't build the condition for nothing.
    if (view.Find<Label>("txtCondition")) SetText(view, "txtCondition", JoinCondition(guild));
    ShowExperience(view, guild);
    ShowWarRank(view, guild);
}

void ShowGuildWithLink(View& view, const GuildDetailDto& guild) {
    ShowGuild(view, guild);
    auto* emblem = view.Find<Button>("emblemItem");
    if (!emblem) return;
    // List views are reused. The first call adds the component and the handler; later ones only
    // change the id. Shown for guild 7 and then for guild 9, the view opens 9, once per tap.
    auto& link = emblem->GetNode().GetOrAdd<GuildLink>();
    link.guildId = guild.id;
    if (!std::exchange(link.listens, true))
        view.Click(*emblem, [&link] { OpenUIForm(EnumUIForm::GuildJoinInfo, link.guildId); });
}

// Sets all three badges each time, so a reused view doesn't keep the badge of the member before.
void ShowGuildRole(View& view, GuildRoleEnum role) {
    SetActive(view, "roleLeader", role == GuildRoleEnum::leader);
    SetActive(view, "roleViceLeader", role == GuildRoleEnum::vice_leader);
    SetActive(view, "roleMember", role == GuildRoleEnum::member);
}

// Cards of other members come back as they were. For the player's own card, name, country, head
// and name colour come from the local data; strength and the rest stay the server's.
PlayerCard AsKnownHere(PlayerCard card) {
    if (card.memberId != GuildControl::Instance().MemberId) return card;
    card.name = MemberInfo::Get().Name;
    card.countryCode = MemberInfo::Get().CountryCode;
    card.head = MyHead();
    card.nickColor = MemberInfo::Get().NickColor;
    return card;
}

void ShowGuildMember(View& view, const GuildMemberInfoDto& member) {
    const PlayerCard card = AsKnownHere(member.ToPlayerCard());
    ShowPlayer(view, card);
    if (Node* head = view.Find<Node>("imgHead")) ShowHead(*head, card.head);
    if (auto* head = view.Find<Button>("btnHead"); head && member.memberStatus == 2) head->SetInteractable(false);
    // Any status but 0 shows the mark and puts a dash in place of the strength.
    const bool isRestricted = member.memberStatus != 0;
    SetActive(view, "imgBan", isRestricted);
    SetText(view, "txtFightingCapacity", isRestricted ? "—" : NumberUtil::Short(std::nearbyint(card.power)));
    SetText(view, "txtContribution", std::to_string(member.contribution));
    // A role name that the game doesn't know is shown as a plain member.
    ShowGuildRole(view, rec::FromName<GuildRoleEnum>(member.role).value_or(GuildRoleEnum::member));
}

}  // namespace kelvrax
