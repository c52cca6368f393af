/*
 * Shows the rows around the line as a grid of cells, follows the finger over them and plays what
 * digging does. Show has to come first, as it sets mine_ and first_; from there items_ holds the
 * cells row by row, an order on which End and ItemOf rely. A finger goes through PlaceAt to Touch,
 * which marks the cells that the tool would hit, and lifting it calls dig. Strike animates the
 * blow and redraws from the field; Sink scrolls down and then builds the grid anew.
 */
#include "town/mine/OreBoard.h"

#include "data/EnumItem.h"
#include "data/tables/town/DataMineral.h"
#include "engine/draw/Bar.h"
#include "engine/motion/Sequence.h"
#include "engine/ui/Layout.h"
#include "framework/AdapterComponent.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

using engine::Tween;
using engine::Vec2;

constexpr float CellSize = 150;
constexpr int RowsBelow = 6;  // the line, where the window has room for them

// In world coordinates, so that nodes with different parents can be compared.
Vec2 MiddleOf(const Node& node) {
    return node.WorldMatrix() * node.LocalRect().Center();
}

}  // namespace

// ---- a cell

void OreItem::OnShow() {
    GetNode().SetName(fmt::format("ore{}_{}", Data().place.row, Data().place.column));
    SetMark(Unmarked);
    breakAnim.SetActive(false);
    Draw();
}

void OreItem::Draw() {
    const MineField& field = Data().mine->Field();
    const OreDto* ore = field.Find(Data().place);
    const bool isSolid = ore && !ore->IsDug();
    bgObj.SetActive(isSolid);
    // Set before the early return, because the mask depends on the field and not on whether solid
    // ore lies here.
    maskObj.SetActive(field.IsDark(Data().place));
    hpObj.SetActive(false);
    if (!isSolid) return;
    const int most = GetData<DataMineral>().GetOreMaxHP(static_cast<int>(ore->OreEnum));
    std::string picture = "mine." + std::string(rec::NameOf(ore->OreEnum));
    const bool isDamaged = ore->Hp < most;
    // The damaged picture is used only where such a sprite exists; otherwise the whole one stays,
    // and just the bar tells of the damage.
    if (isDamaged && engine::Sprites::Find(picture + ".1")) picture += ".1";
    Markup::Set(bgObj, "src", picture);
    hpObj.SetActive(isDamaged);
    // The share of health that is left: 3 of 4 gives "0.75".
    if (isDamaged) Markup::Set(hpObj, "val", fmt::format("{:.2f}", static_cast<float>(ore->Hp) / most));
}

void OreItem::SetMark(Mark mark) {
    greenObj.SetActive(mark == Green);
    redObj.SetActive(mark == Red);
}

void OreItem::Burst() {
    for (Node* part : {&bgObj, &maskObj, &hpObj}) part->SetActive(false);
    breakAnim.SetActive(true);
    // Set back each time, as a burst ends at scale 1.1 and alpha 0.
    breakAnim.SetScale(0.3f);
    breakAnim.SetAlpha(1);
    Tween::Scale(breakAnim, 1.1f, 0.3f);
    Tween::Fade(breakAnim, 0, 0.3f).OnDone([node = Ref<Node>(breakAnim)] { node->SetActive(false); });
}
REGISTER_ITEM(OreItem);

// ---- all of them

void OreBoard::OnInit() {
    // The finger marks cells instead of scrolling; the board moves through SetOffset alone.
    mineralScrollRect.SetAxes(false, false);
    auto& finger = oreContent.GetNode().GetOrAdd<engine::PointerEvents>();
    const auto follow = [this](const engine::PointerEvent& event) { Touch(PlaceAt(event.position)); };
    finger.down = follow;
    finger.drag = follow;
    finger.up = [this](const engine::PointerEvent&) {
        // Copied because Touch({}) clears touched_. The marks are gone before dig runs, and a
        // finger lifted where nothing is marked digs nothing.
        const auto marked = touched_;  // a finger slides a little before its mark follows
        Touch({});
        if (marked && dig) dig(*marked);
    };
}

void OreBoard::OnShow() {
    On<ScreenResolutionChangeEventArgs>([this](const auto&) { FitToWindow(); });
}
void OreBoard::OnHide() {
    items_.clear();
    touched_.reset();
}

void OreBoard::Show(const MiningClickerGameControl& mine) {
    mine_ = &mine;
    // Has to be set before AddRows, which continues from End(), and that counts from first_. With
    // items_ emptied, End() equals first_.
    first_ = FirstSeen();
    oreContent.Clear();
    items_.clear();
    // The extra row fills the part of the window that whole rows leave over: at a height of 1000,
    // 6 rows fit and 7 are made.
    AddRows(first_ + RowsSeen() + 1);
    mineralScrollRect.SetOffset({});
    engine::Layout::RebuildNow(GetNode());
    MoveMiner();
}

int OreBoard::RowsSeen() const {
    return static_cast<int>(mineralScrollRect.GetNode().Size().y / CellSize);
}

std::int64_t OreBoard::FirstSeen() const {
    // What the window has beyond RowsBelow goes above the line, but at least 2 rows and at most
    // MineField::Air. A window of 8 rows leaves 8 - 6 = 2, so with the line at 20 the board begins
    // at 18, unless Top() is deeper.
    const int above = std::clamp(RowsSeen() - RowsBelow, 2, MineField::Air);
    return std::max(mine_->Field().Line() - above, mine_->Field().Top());
}

// A higher one has room for further rows, in a lower one the line moves up. The cells stay: a guide may point at one.
void OreBoard::FitToWindow() {
    // The window may change before the first Show, when there is no field to measure by.
    if (!mine_) return;
    engine::Layout::RebuildNow(GetNode());
    // first_ stays as it is, so a later beginning is reached by scrolling past these rows. It is 0
    // where the board would begin higher, and the new room is then filled from below.
    const std::int64_t above = std::max<std::int64_t>(FirstSeen() - first_, 0);
    // Never less than End(): AddRows sets the height of the content from its argument even if it
    // adds nothing, so a smaller one would cut off rows that exist.
    AddRows(std::max(End(), first_ + above + RowsSeen() + 1));
    engine::Layout::RebuildNow(GetNode());
    mineralScrollRect.SetOffset({0, CellSize * static_cast<float>(above)});
}

std::int64_t OreBoard::End() const {
    return first_ + static_cast<std::int64_t>(items_.size()) / MineField::Columns;
}

// Appends whole rows from End() up to, but without, end. Adding cells in any other order would
// break the index in ItemOf.
void OreBoard::AddRows(std::int64_t end) {
    for (std::int64_t row = End(); row < end; ++row)
        for (int column = 0; column < MineField::Columns; ++column)
            items_.push_back(static_cast<OreItem*>(oreContent.Add({mine_, {row, column}})));
    mineralRectcontent.SetSize({CellSize * MineField::Columns, CellSize * static_cast<float>(end - first_)});
}

OreItem* OreBoard::ItemOf(Place place) const {
    // With first_ at 16, row 18 and column 1 give 2 * Columns + 1. The column has to lie within
    // the field, or the index would fall into a neighbouring row.
    const std::int64_t index = (place.row - first_) * MineField::Columns + place.column;
    const bool isThere = place.row >= first_ && index < static_cast<std::int64_t>(items_.size());
    return isThere ? items_[static_cast<std::size_t>(index)].Get() : nullptr;
}

Node* OreBoard::CellOf(Place place) const {
    const OreItem* item = ItemOf(place);
    return item ? &item->GetNode() : nullptr;
}

void OreBoard::PutOn(Node& node, Place place) const {
    const OreItem* item = ItemOf(place);
    if (!item) return;
    engine::Layout::RebuildNow(GetNode());  // it may just have come
    // Moves the node by the distance between the two middles, so it ends up centred wherever its
    // own origin is.
    const Vec2 way = MiddleOf(item->GetNode()) - MiddleOf(node);
    node.SetWorldPosition(node.WorldPosition() + engine::Vec3{way.x, way.y, 0});
}

void OreBoard::MoveMiner() {
    const MineField& field = mine_->Field();
    // From the line upwards, and in each row the columns nearest to the last dig first. From
    // column 1 that is 1, 0, 2, -1, 3, so IsReached is asked about columns off the field too. If
    // nothing is found, the miner stays where he is.
    for (std::int64_t row = field.Line(); row >= first_; --row)
        for (const int away : {0, -1, 1, -2, 2, -3, 3, -4, 4, -5, 5})
            if (field.IsReached({row, minerColumn_ + away})) return PutOn(miner, {row, minerColumn_ + away});
}

void OreBoard::Draw() {
    for (const Ref<OreItem>& item : items_)
        if (item) item->Draw();
}

// ---- the finger

std::optional<OreBoard::Place> OreBoard::PlaceAt(Vec2 pixels) const {
    const auto& window = mineralScrollRect;
    // The content can be larger than the window, so the point has to lie in the visible part as
    // well.
    if (!mine_ || !window.GetNode().LocalRect().Contains(window.ToLocal(pixels))) return std::nullopt;
    const auto* cells = oreContent.GetNode().Get<engine::PointerEvents>();
    const engine::Rect all = oreContent.GetNode().LocalRect();
    const Vec2 at = cells->ToLocal(pixels);
    const int column = static_cast<int>((at.x - all.x) / CellSize);
    // Rows are counted downwards from the upper edge: 320 below it is 2.13 cells, hence row first_
    // + 2.
    const Place place{first_ + static_cast<std::int64_t>((all.Top() - at.y) / CellSize), column};
    // The casts cut towards zero, so a point just left of the cells or above them would pass for
    // column or row 0 without these comparisons.
    if (at.x < all.x || at.y > all.Top() || !mine_->Field().Find(place)) return std::nullopt;
    return place;
}

void OreBoard::Touch(std::optional<Place> place) {
    // While the finger stays within one cell, nothing is marked anew.
    if (place == touched_) return;
    touched_ = place;
    for (const Ref<OreItem>& item : items_)
        if (item) item->SetMark(OreItem::Unmarked);
    if (!place) return;
    const MineField& field = mine_->Field();
    // During the guide any tool is marked like the pickaxe, with a single cell.
    const bool byHand = tool_ == MiningToolEnum::IronPickaxe || mine_->IsGuiding();
    // Only digging by hand depends on CanBeDug; drill and bomb are marked green wherever they are
    // held.
    const bool canBe = !byHand || field.CanBeDug(*place);
    const MineField::Places touched = byHand                                ? MineField::Places{*place}
                                      : tool_ == MiningToolEnum::SuperDrill ? field.Column(place->column)
                                                                            : field.Around(*place);
    for (const Place one : touched)
        if (OreItem* item = ItemOf(one)) item->SetMark(canBe ? OreItem::Green : OreItem::Red);
}

// ---- what happens

Task<> OreBoard::Strike(MiningToolEnum kind, Place place, MineField::Places broken) {
    // MoveMiner at the end searches outwards from this column.
    minerColumn_ = place.column;
    Markup::Set(tool, "src", fmt::format("item.{}", MiningTool::Of(kind).material));
    tool.SetActive(true);
    // Angle and scale are left over from the last strike: the pickaxe ends at -45 degrees, the
    // bomb at 1.5.
    tool.SetAngle(0);
    tool.SetScale(1);
    if (kind == MiningToolEnum::IronPickaxe)
        co_await StrikeByHand(place, broken);
    else if (kind == MiningToolEnum::SuperDrill)
        co_await Drill(place.column, broken);
    else
        co_await Blast(place, broken);
    tool.SetActive(false);
    // Comes after the animation, so cells that changed without bursting take their new look only
    // when the tool has struck.
    Draw();
    MoveMiner();
}

void OreBoard::Burst(const MineField::Places& broken) {
    for (const Place one : broken)
        if (OreItem* item = ItemOf(one)) item->Burst();
}

Task<> OreBoard::StrikeByHand(Place place, MineField::Places broken) {
    PutOn(tool, place);
    tool.SetAngle(45);
    Tween::Rotate(tool, -45, 0.18f);
    // Outlasts the swing of 0.18 s, so the ore bursts after the blow.
    co_await engine::Seconds(0.2f);
    PlaySound(EnumSound::tf_MinePickaxe);
    Burst(broken);
}

// All the way down the column; what lies there bursts when the drill comes by.
Task<> OreBoard::Drill(int column, MineField::Places broken) {
    PlaySound(EnumSound::tf_MineDrill);
    const std::int64_t bottom = mine_->Field().Line();
    // The walk below goes only downwards, so the broken cells have to come from top to bottom.
    std::ranges::sort(broken);
    PutOn(tool, {first_, column});
    std::int64_t row = first_;
    for (const Place one : broken) {
        // With first_ at 10 and broken cells in rows 12 and 14, the drill passes 10 and 11, 12
        // bursts, it passes 12 and 13, and 14 bursts. Below the line it takes no more steps, and
        // what is left there bursts at once.
        for (; row < one.row && row <= bottom; ++row) {
            PutOn(tool, {row, column});
            co_await engine::Seconds(0.07f);
        }
        Burst({one});
    }
    co_await engine::Seconds(0.3f);
}

Task<> OreBoard::Blast(Place place, MineField::Places broken) {
    PlaySound(EnumSound::tf_MineBomb);
    PutOn(tool, place);
    Tween::Scale(tool, 1.5f, 0.4f);
    co_await engine::Seconds(0.4f);
    // The bomb goes before the ore bursts; the wait after it covers the 0.3 s of the burst.
    tool.SetActive(false);
    Burst(broken);
    co_await engine::Seconds(0.4f);
}

Task<> OreBoard::Sink(int rows) {
    constexpr float eachRow = 0.33f;
    // The new rows have to be there before the scrolling starts, or it would run into empty space.
    // Sinking by 3 rows takes 0.99 s and moves the board by 450.
    AddRows(End() + rows);
    engine::Layout::RebuildNow(GetNode());
    const float seconds = eachRow * static_cast<float>(rows);
    Tween::To([this] { return mineralScrollRect.Offset().y; },
              [this](float down) {
                  mineralScrollRect.SetOffset({0, down});
              },
              mineralScrollRect.Offset().y + CellSize * static_cast<float>(rows), seconds)
        .SetTarget(GetNode());
    co_await engine::Seconds(seconds);
    // Puts the offset back to 0 and takes first_ from the line again, so the field must have its
    // new line by now.
    Show(*mine_);
}

void OreBoard::Reveal(const RewardsDto& found, Place place) {
    if (const auto shown = ShowItem(EnumItem::MiningRewardAni, GetNode(), found)) PutOn(shown->GetNode(), place);
}

}  // namespace kelvrax
