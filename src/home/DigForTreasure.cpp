/*
 * Runs a game of covered boxes on a TreasureBoard that InitUI deals. A tap goes from the box to
 * OnClickItem, which asks the board: a trap locks the boxes and deals anew, any other box turns
 * over and fills a place in its treasure's row. The piece that completes a treasure locks the
 * boxes too, and the hops, the chest and the grant then run side by side on matching delays.
 * Treasure values index the names, the pictures and the settings rows, so all of these must keep
 * the same order.
 */
#include "home/DigForTreasure.h"

#include "data/EnumMaterial.h"
#include "data/player/rewards/Grant.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/tables/worlds/DataSettingTreasure.h"
#include "engine/base/Random.h"
#include "engine/motion/Sequence.h"
#include "ui/ItemView.h"
#include "ui/SoundExtension.h"
#include "ui/rewards/Reveal.h"
#include "ui/rewards/ShowRewards.h"
#include "ui/rewards/Unseen.h"

namespace kelvrax {

using engine::Sequence;
using engine::Tween;

namespace {

constexpr const char* Names[] = {"small", "big", "super"};  // in the layout

void ShowPicture(Node& icon, int treasure) {
    static constexpr const char* pictures[] = {"item.3001", "item.3002", "item.3003"};
    Markup::Set(icon, "src", pictures[treasure]);
}

// One of the three places that the pieces of this treasure fill.
class DigForTreasureRewardItem final : public ItemView<int> {
public:
    // The wait lets the box finish its turn of 0.3 s. Both sequences act at 0.47 s; the picture is
    // largest at 0.57 s and back to its size at 0.77 s.
    void DoShowRewardAni() {
        Tweens().Register(Sequence::New().Interval(0.47f).Call([this] { maskObj.SetActive(false); }));
        Tweens().Register(Sequence::New()
                              .Interval(0.47f)
                              .Append(Tween::Scale(iconObj, 1.5f, 0.1f))
                              .Append(Tween::Scale(iconObj, 1, 0.2f)));
    }

private:
    UI_NODE(Node, maskObj);
    UI_NODE(Node, iconObj);
    void OnShow() override {
        ShowPicture(iconObj, Data());
        maskObj.SetActive(true);
        iconObj.SetScale(1);
    }
};
REGISTER_ITEM(DigForTreasureRewardItem);

}  // namespace

class DigForTreasureItem final : public ItemView<int> {
public:
    void Deal(bool isTrap) {
        hasClicked = false;
        piece.reset();
        unknownBox.GetNode().SetActive(true);
        unCanClickBg.SetActive(isTrap);
        icon.SetActive(false);
    }
    // Turns over: what lies in it shows while it is seen from the side.
    void Flip(TreasureBoard::Treasure found) {
        // Both are set before the turn begins: a second tap is refused at once, and HopPieces can
        // find the box by its piece.
        hasClicked = true;
        piece = found;
        Tweens().Register(Sequence::New()
                              .Append(Turn(0))
                              .Call([this, found] {
                                  unknownBox.GetNode().SetActive(false);
                                  ShowPicture(icon, found);
                                  icon.SetActive(true);
                              })
                              .Append(Turn(1)));
    }
    void Hop() {
        Tweens().Register(
            Sequence::New().Append(Tween::Scale(GetNode(), 1.12f, 0.12f)).Append(Tween::Scale(GetNode(), 1, 0.2f)));
    }
    bool hasClicked = false;
    std::optional<TreasureBoard::Treasure> piece;  // of which treasure

private:
    UI_NODE(Button, unknownBox);
    UI_NODE(Node, unCanClickBg);
    UI_NODE(Node, icon);
    void OnInit() override {
        Click(unknownBox, [this] { Owner<DigForTreasure>().OnClickItem(*this); });
    }
    Tween& Turn(float width) { return Tween::Scale(GetNode(), engine::Vec3{width, 1, 1}, 0.15f); }
};
REGISTER_ITEM(DigForTreasureItem);
REGISTER_FORM(DigForTreasure);

void DigForTreasure::OnOpen() {
    treasureItemList.Clear();
    for (int box = 0; box < TreasureBoard::Boxes; ++box) treasureItemList.Add(box);
    InitUI();
    DoDelay(
        3.5f, [this] { DoSaoguangAni(); }, -1);
}

void DigForTreasure::InitUI() {
    // Comes first, because the traps dealt below are read from this board.
    board_ = {};
    canClick_ = true;
    for (const int treasure : {TreasureBoard::Small, TreasureBoard::Big, TreasureBoard::Super}) {
        const std::string name = Names[treasure];
        // For the small treasure, smallBg and smallText show while smallBgFull and smallText1
        // hide. DoTopGetAni swaps them on a win.
        for (const auto& [part, won] : {std::pair{"Bg", "BgFull"}, std::pair{"Text", "Text1"}}) {
            Bind<Node>(name + part).SetActive(true);
            Bind<Node>(name + won).SetActive(false);
        }
        Bind<Node>(name + "Treasure").SetScale(1);
        Bind<List<int>>(name + "RewardItemList").Show(std::vector(TreasureBoard::Pieces, treasure));
    }
    for (View* view : treasureItemList.Views()) {
        auto& box = static_cast<DigForTreasureItem&>(*view);
        box.Deal(board_.IsTrap(box.Data()));
    }
}

void DigForTreasure::OnClickItem(DigForTreasureItem& box) {
    if (!canClick_ || box.hasClicked) return;
    if (board_.IsTrap(box.Data())) {
        // A trap isn't flipped and keeps hasClicked false, so this lock is what stops further taps
        // until InitUI. The hop lasts 0.12 + 0.2 = 0.32 s, and the new deal follows at 0.33 s.
        canClick_ = false;
        box.Hop();
        DoDelay(0.33f, [this] { InitUI(); });
        return;
    }
    const TreasureBoard::Treasure found = board_.Open();
    box.Flip(found);
    auto& pieces = Bind<List<int>>(std::string(Names[found]) + "RewardItemList");
    // Found already counts this piece, so the first gives 1 and fills place 0. Asked before Open,
    // it would give -1 as the index.
    static_cast<DigForTreasureRewardItem*>(pieces.Views()[board_.Found(found) - 1])->DoShowRewardAni();
    if (!board_.Won()) return;
    canClick_ = false;
    // By then the new piece has reached its largest size in the row; the winning boxes hop as the
    // chest changes.
    DoDelay(0.57f, [this, found] { HopPieces(found); });
    DoTopGetAni(found);
    Run(CheckRewardGet(found));
}

// The gold is the player's at once, whatever becomes of the screen.
Task<> DigForTreasure::CheckRewardGet(TreasureBoard::Treasure treasure) {
    const DRSettingTreasure& row = GetData<DataSettingTreasure>().GetSettingTreasureList().at(treasure);
    // The row's material decides what one unit of Count is worth in gold. The product is cut, not
    // rounded: 50.5 gives 50.
    const auto worth = static_cast<double>(HourCoinController::getHourCoinCountByItemId(row.MaterialId));
    Grant grant({"get", "home_window", "dig_for_treasure", "dig_for_treasure", "material"});
    grant.Add(EnumMaterial::gold, static_cast<std::int64_t>(row.Count * worth));
    const std::vector<RewardsDto> rewards = grant.Commit();
    {
        // Lives only for the wait and is gone before ShowRewards runs. The chest takes 0.57 + 0.17
        // + 0.5 + 0.1 + 0.1 = 1.44 s, so it has finished by 1.57 s.
        const Unseen won(rewards);
        co_await engine::Seconds(1.57f);
    }
    // The form may be gone when this is called, so the callback holds a Ref and tests it.
    ShowRewards(rewards, [form = Ref<DigForTreasure>(this)] {
        if (form) form->OnCloseClick();
    });
}

void DigForTreasure::DoTopGetAni(TreasureBoard::Treasure treasure) {
    const std::string name = Names[treasure];
    Node& chest = Bind<Node>(name + "Treasure");
    Tweens().Register(Sequence::New()
                          .Interval(0.57f)
                          .Call([this, name] {
                              for (const auto& [part, won] : {std::pair{"Bg", "BgFull"}, std::pair{"Text", "Text1"}}) {
                                  Bind<Node>(name + part).SetActive(false);
                                  Bind<Node>(name + won).SetActive(true);
                              }
                          })
                          .Append(Tween::Scale(chest, 1.1f, 0.17f))
                          .Append(Tween::Scale(chest, 1.08f, 0.5f))
                          .Append(Tween::Scale(chest, 1.12f, 0.1f))
                          .Append(Tween::Scale(chest, 1, 0.1f)));
}

// The boxes that have won.
void DigForTreasure::HopPieces(TreasureBoard::Treasure treasure) {
    for (View* view : treasureItemList.Views()) {
        auto* box = static_cast<DigForTreasureItem*>(view);
        // A box without a piece equals no treasure, so covered boxes stay still.
        if (box->piece == treasure) box->Hop();
    }
}

// A box that waits draws attention.
void DigForTreasure::DoSaoguangAni() {
    std::vector<DigForTreasureItem*> covered;
    for (View* view : treasureItemList.Views()) {
        auto* box = static_cast<DigForTreasureItem*>(view);
        // Traps are among them, since a tap on one doesn't count as clicked.
        if (!box->hasClicked) covered.push_back(box);
    }
    // Nothing hops while a new deal is due or after a win. The test for empty must stay ahead of
    // the index, which relies on Range leaving out its upper bound.
    if (canClick_ && !covered.empty()) covered[engine::Random::Range(0, static_cast<int>(covered.size()))]->Hop();
}

void DigForTreasure::OnCloseClick() {
    // Copied before Close, so that the action doesn't depend on the form's parameters afterwards.
    const auto then = Param() ? Param()->Action : nullptr;
    Close();
    CallSafely(then);
}

}  // namespace kelvrax
