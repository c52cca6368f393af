/*
 * Switches the newcomers' pack between its two times according to the player's NewbiePackState.
 * Below Bought it touches nothing and leaves both to the setters; at Bought it shows the wait for
 * the next daily reward; above it hides both. The setters look their nodes up by id and do nothing
 * where the layout lacks one.
 */
#include "ui/time/NewBiePackEndTime.h"

#include "data/player/MemberInfo.h"
#include "framework/ServerTimeComponent.h"
#include "ui/Widgets.h"

namespace kelvrax {
namespace {

constexpr int Bought = 2;  // and not every daily reward taken yet

void Say(Node& view, std::string_view id, std::string text) {
    if (Node* node = Markup::Find(view, id)) node->GetOrAdd<Label>().SetValue(std::move(text));
}

void Show(Node& view, std::string_view id, bool active) {
    if (Node* node = Markup::Find(view, id)) node->SetActive(active);
}

}  // namespace

void NewBiePackEndTime::SetNewBiePackTimeEnInText(std::string text) {
    Say(GetNode(), "timeEnInText", std::move(text));
}
void NewBiePackEndTime::SetNewBiePackTimeNextRewardText(std::string text) {
    Say(GetNode(), "timeNextRewardText", std::move(text));
}
void NewBiePackEndTime::SetNewBiePackTimeEnInActive(bool active) {
    Show(GetNode(), "timeEnIn", active);
}
void NewBiePackEndTime::SetNewBiePackTimeNextRewardActive(bool active) {
    Show(GetNode(), "timeNextReward", active);
}

void NewBiePackEndTime::OnEnable() {
    const int state = MemberInfo::Get().NewbiePackState;
    if (state < Bought) return;
    SetNewBiePackTimeEnInActive(false);
    SetNewBiePackTimeNextRewardActive(state == Bought);
    if (state > Bought) return;
    const DateTime now = ServerTimeComponent::GetServerTime();
    // A missing purchase date is filled with the server's present time; one that is there stays.
    if (MemberInfo::Get().NewbiePackBuyDate.empty())
        MemberInfo::Change([now](MemberInfoDto& member) { member.NewbiePackBuyDate = DateTimeUtility::Format(now); });
    // Written once per enabling; nothing here counts it down afterwards.
    SetNewBiePackTimeNextRewardText(
        DateTimeUtility::doFormatDateStr(DateTimeUtility::GetSecondsToNextDayZeroHour(now)));
}

}  // namespace kelvrax
