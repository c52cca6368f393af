/*
 * Fills the parts of a view that show a player, passing over those its layout lacks, and leads
 * from the head to the profile. ShowProfile asks the server, stores a profile it gets and
 * otherwise falls back on the stored one, so a player seen before can be shown without a
 * connection.
 */
#include "ui/people/ShowPlayer.h"

#include "engine/base/Log.h"
#include "framework/storage/StoreNowOrLater.h"
#include "framework/text/NumberUtil.h"
#include "net/RankApi.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/NetLoading.h"
#include "ui/dialogs/UITip.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// Whose head it is: views show one player after another.
struct HeadOwner final : engine::Component {
    std::int64_t memberId = 0;
    int place = 0;
    std::string CateGory;
    bool listens = false;
};

void LeadToProfile(View& view, Button& head, const PlayerCard& player, int place, const std::string& CateGory) {
    auto& owner = head.GetNode().GetOrAdd<HeadOwner>();
    owner.memberId = player.memberId;
    owner.place = place;
    owner.CateGory = CateGory;
    // Without a member id there is no profile to ask for.
    head.SetInteractable(player.memberId != 0);
    // The handler is added once per head, or a reused view would open the profile several times.
    // It refers to the owner instead of copying it, so a tap leads to whoever the head shows by
    // then.
    if (std::exchange(owner.listens, true)) return;
    view.Click(head, [&owner] { return ShowProfile(owner.memberId, owner.place, owner.CateGory); });
}

void ShowGuildOf(View& view, const PlayerCard& player) {
    if (Node* guild = view.Find<Node>("nodeGuild")) guild->SetActive(!player.guildName.empty());
    if (Node* emblem = view.Find<Node>("emblemItem"))
        ShowEmblem(*emblem, view.Find<Node>("emblemDesign"), player.guildLogo);
    if (auto* name = view.Find<Label>("txtGuild")) ShowName(*name, player.guildName);
}

}  // namespace

void ShowPlayer(View& view, const PlayerCard& player, int place, const std::string& CateGory) {
    if (Node* head = view.Find<Node>("nodeHead")) ShowHead(*head, player.head);
    if (auto* name = view.Find<Label>("txtName")) ShowName(*name, player.name, player.nickColor, place);
    if (Node* flag = view.Find<Node>("imgFlag")) ShowFlag(*flag, player.countryCode);
    if (auto* power = view.Find<Label>("txtPower")) power->SetText(NumberUtil::Short(std::floor(player.power)));
    if (auto* head = view.Find<Button>("btnHead")) LeadToProfile(view, *head, player, place, CateGory);
    ShowGuildOf(view, player);
}

// CateGory is taken by value: the coroutine still needs it after the co_await, when a caller's
// string may be gone.
Task<> ShowProfile(std::int64_t memberId, int place, std::string CateGory) {
    std::optional<LeaderBoardProfileDataDto> profile;
    bool isAnswered = true;
    {
        // Lives to the end of this block, so the wait is over before any form opens.
        const NetWait wait;
        const ProfileAsk ask{memberId};
        const auto answer = co_await GetPlayerRankInfo(ask);
        if (answer) profile = *answer;
        // An answer without a profile still counts as answered; only silence doesn't.
        isAnswered = answer.Code() != answer.NoAnswer;
        if (!isAnswered) engine::Log::Error("网络请求异常");
    }
    // The lambda gets a copy, as the profile itself is moved into the form below.
    if (profile)
        StoreNowOrLater([seen = *profile] { MemberDataManager::UpsertLocalLeaderBoardProfileDataDto(seen); });
    else
        profile = MemberDataManager::getLocalLeaderBoardProfileDataDto(std::to_string(memberId));
    // Only with place 0 does silence get its own notice; with any other place the tip below covers
    // both cases.
    if (!profile && !isAnswered && place == 0) co_return ShowNoAnswer();
    if (!profile) {
        OpenUIForm(EnumUIForm::UITipCenter,
                   UITipPro{"The player's data has not been uploaded yet. Please try again later.", 1, true});
        co_return;
    }
    const bool onPodium = place >= 1 && place <= 3;
    OpenUIForm(onPodium ? EnumUIForm::LeaderBoardProfile1 : EnumUIForm::LeaderBoardProfile4,
               ProfileContentData{place, std::move(CateGory), std::move(*profile)});
}

}  // namespace kelvrax
