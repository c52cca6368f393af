// Whom the player can challenge, and what there is to win from each. Others can be asked for, once a day for nothing.
#include "data/player/Dots.h"
#include "data/player/materials/Wallet.h"
#include "engine/device/Device.h"
#include "engine/ui/TextInput.h"
#include "framework/text/NumberUtil.h"
#include "modes/arena/ArenaSeason.h"
#include "modes/arena/ArenaTickets.h"
#include "modes/arena/PvpController.h"
#include "modes/arena/SlimeChoicePvpChallengeHandler.h"
#include "net/login/GuestFeatureGuard.h"
#include "ui/OpenUIForm.h"
#include "ui/dialogs/TellMissing.h"
#include "ui/dialogs/UITip.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// The count passes through a double, which holds whole numbers exactly up to 2^53.
std::string Number(std::int64_t count) {
    return NumberUtil::coverNegativeNumber(static_cast<double>(count));
}

// The form may be closed by the time that the team is chosen, so the challenge goes on by itself.
void ChooseTeam(std::int64_t member) {
    // Nothing of the form is captured, just the member's id by value, and Start lets the task run
    // without anyone awaiting it.
    const auto start = [member](const std::vector<int>& slimes) { PvpController::Challenge(slimes, member).Start(); };
    OpenUIForm(EnumUIForm::SlimeTeam, MultiStartData{std::make_shared<SlimeChoicePvpChallengeHandler>(start)});
}

// One opponent in the list. The row shows what the server said of them, while its ticket text is
// about the player, which is why that part alone is refreshed on a player change.
class PvpGameChallengeItem final : public ItemView<MatchablePlayerInfo> {
    UI_NODE(Button, challengeBtn);
    UI_NODE(Button, headBtn);
    UI_NODE(Node, headIcon);
    UI_NODE(Label, ticketText);
    UI_NODE(Label, nameText);
    UI_NODE(Label, combatText);
    UI_NODE(Label, maxNumTest);
    UI_NODE(Label, curPointText);
    UI_NODE(Label, victoryPointText);
    UI_NODE(Label, defeatPointText);

    void OnInit() override {
        Click(challengeBtn, &PvpGameChallengeItem::OnChallenge);
        Click(headBtn, [this] { OpenUIForm(EnumUIForm::PVPPlayerDetail, Data()); });
    }
    void OnShow() override {
        const MatchablePlayerInfo& player = Data();
        ShowHead(headIcon, player.ToPlayerCard().head);
        ShowName(nameText, player.nickname, player.nickColor);
        combatText.SetText(Number(player.cambatPower));
        curPointText.SetText(Number(player.currentPoints));
        // Zero gets no sign: 15 is shown with a plus before it, 0 as a bare 0.
        victoryPointText.SetText((player.victoryPoints ? "+" : "") + Number(player.victoryPoints));
        // Works whichever sign the server uses for a loss: 8 and -8 both come out as a single
        // minus and 8.
        defeatPointText.SetText((player.defeatPoints ? "-" : "") + Number(std::abs(player.defeatPoints)));
        // The record power is filled in regardless, but its label is visible in development builds
        // alone.
        maxNumTest.GetNode().SetActive(engine::Device::DevelopmentBuild());
        maxNumTest.SetText(Number(player.historicalMaxCombatPower));
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowTickets(); });
        ShowTickets();
    }
    void ShowTickets() { ticketText.SetText(ArenaTickets::Text()); }

    // The season is checked at the tap and not when the row is drawn, because the list can stay
    // open while the phase changes. Tickets aren't checked here; a refusal for them comes back
    // through PvpController.
    void OnChallenge() {
        const ArenaSeason& arena = ArenaSeason::Instance();
        if (GuestFeatureGuard::TryBlock(GuestRestrictedFeature::Pvp)) return;
        // Has to be tested before the battle period, so that a freeze gets its own message instead
        // of the one about settling.
        if (arena.Phase() == ArenaSeason::Freeze)
            ShowTip("The game is currently locked and unavailable to play");
        else if (!arena.IsInBattlePeriod())
            ShowTip("The current arena has ended and is now being settled");
        else
            ChooseTeam(Data().memberId);
    }
};
REGISTER_ITEM(PvpGameChallengeItem);

// Developers challenge anybody.
class PvpGameChallengeTest final : public Panel {
    UI_NODE(Button, challengeBtn);
    UI_NODE(engine::TextInput, challengeMemberIdText);

    void OnInit() override {
        Click(challengeBtn, [this] {
            // Text that doesn't begin with a number gives 0, which the test below turns away along
            // with negative ids.
            const std::int64_t member = std::atoll(challengeMemberIdText.Text().c_str());
            if (member > 0)
                ChooseTeam(member);
            else
                ShowTip("Please enter a valid MemberId");
        });
    }
    void OnShow() override { GetNode().SetActive(engine::Device::DevelopmentBuild()); }
};

// Opens with the opponents that PvpHome has already fetched. A refresh swaps the rows in place and
// leaves the form open; when it fails, the old rows stay.
class PvpGameChallenge final : public Form<std::vector<MatchablePlayerInfo>> {
    // In gems, for a refresh when no free one is left. The label and the payment both use this
    // value.
    static constexpr std::int64_t Price = 20;

    UI_NODE(List<MatchablePlayerInfo>, itemContainer);
    UI_NODE(Button, refreshBtn);
    UI_NODE(Button, buyTicketBtn);
    UI_NODE(Label, ticketCountText);
    UI_NODE(Label, curPointsText);
    UI_NODE(Node, noPlayersObj);
    UI_NODE(Node, freeObj);
    UI_NODE(Node, buyObj);
    UI_NODE(Label, priceText);
    UI_NODE(PvpGameChallengeTest, challengeTest);

    void OnInit() override {
        Click(refreshBtn, &PvpGameChallenge::OnRefresh);
        Click(buyTicketBtn, [] { return ArenaTickets::TryOpenPurchaseTicketForm(); });
    }
    void OnOpen() override {
        Dot::Watch();
        // Tickets, points and gems can change while the form is open, for instance after buying
        // tickets, so the counts are drawn again.
        On<PlayerChangedEventArgs>([this](const PlayerChangedEventArgs&) { ShowCounts(); });
        Show(Param());
        ShowCounts();
    }
    // Shared by opening and refreshing. An empty list is valid and brings up the node for no
    // players.
    void Show(const std::vector<MatchablePlayerInfo>& players) {
        itemContainer.Show(players);
        noPlayersObj.SetActive(players.empty());
    }
    void ShowCounts() {
        const bool isFree = ArenaTickets::FreeRefreshes() > 0;
        ticketCountText.SetText(Number(ArenaTickets::GetAvailableTicketCount()));
        curPointsText.SetText(Number(ArenaSeason::Instance().CurrentPoints()));
        freeObj.SetActive(isFree);
        buyObj.SetActive(!isFree);
        const std::string price = std::to_string(Price);
        // Too few gems colour the price but don't disable the button; the tap then ends in
        // TellUnpaid.
        priceText.SetText(Wallet::Covers(EnumMaterial::gem, Price) ? price : "<color=#FF8859>" + price + "</color>");
    }

    // Who gets no others keeps the gems.
    Task<> OnRefresh() {
        // Stays empty for a free refresh. Further down, its mere presence tells the paid way from
        // the free one.
        std::optional<Payment> paid;
        if (ArenaTickets::FreeRefreshes() < 1) {
            const AppMetricaDataDto from{"use", "pvp_home_window", "pvp_arena_refresh_player", "gems", "material"};
            paid = co_await Wallet::Pay(EnumMaterial::gem, Price, from);
            // The star opens the optional, and the negation asks the Payment itself whether it
            // succeeded. Mixing up the two would let a failed payment through.
            if (!*paid) {
                TellUnpaid(*paid, "Not connected to internet! Please connect and retry!");
                co_return;
            }
        }
        const auto players = co_await PvpController::ReqRefreshMatchablePlayers();
        // Leaves before either kind of refresh is used up: the payment hasn't been used and the
        // free one hasn't been counted.
        if (!players || players->empty()) co_return;
        // Asking for presence is enough here, since a failed payment has already returned above.
        if (paid)
            paid->Use([] {});
        else
            ArenaTickets::TakeFreeRefresh();
        Show(*players);
        ShowCounts();
        ShowTip("Refresh Success!");
        if (!paid) refreshBtn.Rest(1);  // a double tap on the free ones doesn't buy others
    }
};
REGISTER_FORM(PvpGameChallenge);

}  // namespace
}  // namespace kelvrax
