/*
 * Sends the player's moves on the guild's puzzles to the server and works the answers into the
 * list that GuildPuzzles holds. Questions such as GetPuzzles or IsPuzzleSubmittable are answered
 * from that list and the material counts, without a request. Placing and taking back run through a
 * Trade, whose handler books the material and touches the board only after the commit; moving a
 * piece touches the board directly. Wherever a piece changes, the placements must be put right
 * before SetGrid, which compares them with the server's grid. Claimed chests are remembered in a
 * record of the player's own.
 */
#include "events/puzzle/GalaPuzzleController.h"

#include "data/EnumMaterial.h"
#include "data/player/Dots.h"
#include "data/player/Value.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/materials/MaterialSync.h"
#include "data/player/materials/ServerTook.h"
#include "data/player/rewards/Trade.h"
#include "data/player/tasks/QuestGate.h"
#include "data/tables/DataComponent.h"
#include "data/tables/events/DataGala.h"
#include "events/StarChest.h"
#include "events/puzzle/GuildPuzzles.h"
#include "framework/StartStep.h"
#include "guild/GuildControl.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Controller = GalaPuzzleController;

// The claims hold for one event only: ActId says which, and readers pass the record through
// OfThisEvent before they look at Guilds.
struct GalaPuzzleRewardRecord {
    std::int32_t ActId = 0;
    std::map<std::int64_t, std::vector<std::int64_t>> Guilds;  // whose chests the player has, by guild
    FIELDS(ActId, Guilds)
};
const Value<GalaPuzzleRewardRecord> RewardRecord{"guildPuzzleReward"};

GalaPuzzleRewardRecord OfThisEvent(GalaPuzzleRewardRecord record) {
    // A record of event 52 loses its claims here and becomes one of 53. ActId 0, the default,
    // keeps whatever Guilds holds, and is only stamped.
    if (record.ActId > 0 && record.ActId != Controller::ActId) record.Guilds.clear();
    record.ActId = Controller::ActId;
    return record;
}

// The sign turns round on the way: Placed passes -1, so ServerTook gets 1 and "use"; TakenBack
// passes 1, so it gets -1 and "get".
void Book(const GalaPuzzlePlaceResultDto& result, int change) {
    for (const AssetInfoDto& asset : result.assets)
        ServerTook(MaterialDataManager::MaterialOf(asset.assetCode), -change, asset,
                   {change < 0 ? "use" : "get", "gala_window", "gala_puzzle", "", "material"});
}

// The server may also answer that it did nothing, and not say why.
template <class Answer>
int CodeOf(const Reply<Answer>& reply) {
    // An answer that arrived with success false becomes NoAnswer, since its own code could be 0
    // and callers take 0 as done.
    return reply && !reply->success ? Reply<Answer>::NoAnswer : reply.Code();
}

void Placed(const GalaPuzzleApi::NewPiece& ask, const GalaPuzzlePlaceResultDto& result, Grant& grant) {
    if (!result.success) return;
    // The booking belongs to the grant, while the shared board waits for AfterCommit, so that a
    // grant that isn't committed leaves no piece lying there.
    grant.With([ask, result] {
        Book(result, -1);
        DBComponent::AfterCommit([ask, result] {
            // Looked up only now, because the list may have been replaced since the request; a
            // puzzle that is gone needs no change.
            GalaPuzzleDto* puzzle = GuildPuzzles::Instance().Find(ask.puzzleId);
            if (!puzzle || !result.placementId) return;
            const std::int64_t me = GuildControl::Instance().MemberId;
            // What everybody heard may be here already, and takes a piece of the guild for the player's own.
            std::erase_if(puzzle->placements, [&](const auto& known) { return known.id == *result.placementId; });
            // A piece from the guild's backpack gets owner 0 but still names the player in
            // placedBy, so CanRemoveToPersonalBackpack doesn't take it for the player's own.
            puzzle->placements.push_back({.id = *result.placementId,
                                          .memberId = ask.source == GalaPuzzleApi::GuildBackpack ? 0 : me,
                                          .memberName = result.memberName,
                                          .placedBy = me,
                                          .fragmentType = ask.fragmentType,
                                          .anchorRow = ask.anchorRow,
                                          .anchorCol = ask.anchorCol});
            // Comes after the push: with the new piece still missing, the grids would differ and
            // SetGrid would ask the server for the puzzle again.
            GuildPuzzles::Instance().SetGrid(*puzzle, result.grid);
        });
    });
}
const Trade placeTrade(GalaPuzzleApi::PlaceFragment, Placed);

// The reverse of Placed: the material is booked back inside the grant, and the piece leaves the
// board after the commit.
void TakenBack(const GalaPuzzleApi::Piece& ask, const GalaPuzzlePlaceResultDto& result, Grant& grant) {
    grant.With([ask, result] {
        Book(result, 1);
        DBComponent::AfterCommit(
            [ask, result] { GuildPuzzles::Instance().TakePiece(ask.puzzleId, ask.placementId, result.grid); });
    });
}
const Trade removeTrade(GalaPuzzleApi::RemoveFragment, TakenBack);

// Kinds count from 1 to Types inclusive; 0 stands for no kind.
bool HasFragments() {
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
        if (Controller::GetFragmentCount(type) > 0) return true;
    return false;
}

const QuestGate gate("GalaPuzzle", GalaPuzzleController::Event, QuestGate::EachDay);
// Lights for any piece held, whether or not it fits somewhere; IsPuzzleSubmittable is the stricter
// question.
const Dot pieces("gala.puzzle.pieces",
                 [] { return GuildControl::GuildId() > 0 && Controller::CanOperatePuzzleBoard() && HasFragments(); });
const Dot quests("gala.puzzle.quests", [] {
    return GuildControl::GuildId() > 0 && (QuestController::HasReward(GalaPuzzleController::Quests) ||
                                           GiftBagController::HasFreeReward(GalaPuzzleController::ActId));
});
// Asks IsOn and not for the Open state, which only placing needs. The guild is checked inside
// IsPuzzleRewardClaimable.
const Dot chests("gala.puzzle.chests", [] {
    return Runs::Find(GalaPuzzleController::Event).IsOn() &&
           std::ranges::any_of(Controller::GetPuzzles(), Controller::IsPuzzleRewardClaimable);
});

const StartStep load(StartTurn::Loads, "the guild's puzzles", GuildPuzzles::Load);

}  // namespace

const QuestList GalaPuzzleController::Quests{.category = "GalaPuzzle", .run = Event};

// A list loaded for another guild counts as none, so after a change of guild the old puzzles
// vanish at once, before the new ones are fetched. The empty list is static because a reference to
// it is returned.
const std::vector<GalaPuzzleDto>& GalaPuzzleController::GetPuzzles() {
    static const std::vector<GalaPuzzleDto> none;
    const GuildPuzzles& known = GuildPuzzles::Instance();
    return known.guild == GuildControl::GuildId() ? known.all : none;
}
// The pointer leads into the shared list, which a reload replaces: use it before the next
// co_await, or look it up again after it.
const GalaPuzzleDto* GalaPuzzleController::FindPuzzleById(std::int64_t id) {
    return GuildPuzzles::Instance().Find(id);
}
const GalaPuzzleDto* GalaPuzzleController::GetCurrentPuzzle(int puzzleIndex) {
    // Searches by the puzzle's own index, not by its place in the list, so the order in which the
    // server sends them doesn't matter.
    const auto found = std::ranges::find(GetPuzzles(), puzzleIndex, &GalaPuzzleDto::puzzleIndex);
    return found == GetPuzzles().end() ? nullptr : &*found;
}

engine::Task<bool> GalaPuzzleController::FetchPuzzles() {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfGuild{.guildId = GuildControl::GuildId()});
    const auto answer = co_await GalaPuzzleApi::GetPuzzleList(ask);
    // Stored under the guild that was asked about, not the present one: if the player changed
    // guilds meanwhile, GetPuzzles goes on hiding this list. Without an answer the old list stays.
    if (answer) GuildPuzzles::Instance().Put(answer->puzzles, ask.guildId);
    co_return bool(answer);
}

engine::Task<> GalaPuzzleController::RefreshPuzzleFromServer(std::int64_t id) {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfPuzzle{.puzzleId = id});
    const auto answer = co_await GalaPuzzleApi::GetPuzzleDetail(ask);
    // Put replaces a puzzle that is already in the list and adds none.
    if (answer) GuildPuzzles::Instance().Put(*answer);
}

// ---- what the player may do

bool GalaPuzzleController::CanOperatePuzzleBoard() {
    return Runs::Find(Event).Now() == EventRun::Open;
}
bool GalaPuzzleController::IsPuzzleUnlocked(const GalaPuzzleDto& puzzle) {
    // The namespace is needed: the plain name would find this method again and call itself without
    // end.
    return kelvrax::IsPuzzleUnlocked(GetPuzzles(), puzzle);
}
bool GalaPuzzleController::IsPuzzleSubmittable(const GalaPuzzleDto& puzzle) {
    // Status 0 is a puzzle not yet complete; SetGrid raises it to 1. These checks come before the
    // search of the board for each kind.
    if (!CanOperatePuzzleBoard() || !IsPuzzleUnlocked(puzzle) || puzzle.status != 0) return false;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
        if (GetFragmentCount(type) > 0 && puzzle.CanPlaceFragmentAnywhere(type)) return true;
    return false;
}
int GalaPuzzleController::GetFragmentMaterialId(int type) {
    // The materials of the kinds follow one another: kind 1 is PuzzleItemA, kind 3 is PuzzleItemA
    // + 2. Any other number gives 0, which callers read as no material.
    return type >= 1 && type <= GalaPuzzleDto::Types ? EnumMaterial::PuzzleItemA + type - 1 : 0;
}
int GalaPuzzleController::GetFragmentCount(int type) {
    const int material = GetFragmentMaterialId(type);
    return material ? MaterialDataManager::GetMaterialCount(material) : 0;
}

bool GalaPuzzleController::IsGuildLeader() {
    // Every role other than plain member counts as leading.
    return GuildControl::GuildId() > 0 && GuildControl::MemberRole() != GuildRoleEnum::member;
}
bool GalaPuzzleController::CanOperatePlacement(const GalaPuzzlePlacementDto& piece) {
    return IsGuildLeader() || CanRemoveToPersonalBackpack(piece);
}
bool GalaPuzzleController::CanRemoveToPersonalBackpack(const GalaPuzzlePlacementDto& piece) {
    // Once the owner has left the guild the piece is nobody's to take home, and only leaders can
    // still handle it.
    return !piece.ownerLeft && piece.memberId == GuildControl::Instance().MemberId;
}

// The balances themselves have versions, so that what was spent meanwhile doesn't come back.
engine::Task<> GalaPuzzleController::RefreshFragments() {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::Own{});
    const auto answer = co_await GalaPuzzleApi::GetFragmentCount(ask);
    if (!answer) co_return;
    std::vector<int> others;
    for (const auto& [type, count] : answer->fragments) {
        const int material = GetFragmentMaterialId(type);
        // The server can't know of changes still open here, so they are added before comparing.
        // With 5 there, an open change of -2 and 3 here, all is well; with 4 here, the material is
        // fetched. Kinds without a material are passed over.
        if (material && count + MaterialSync::OpenChange(material) != GetFragmentCount(type))
            others.push_back(material);
    }
    // Fetches only the materials that differ, and sends nothing when all agree.
    if (!others.empty()) co_await MaterialSync::Instance().FetchRemoteMaterial(others);
}

int GalaPuzzleController::GetGuildFragmentCount(int type) {
    const PuzzlePieces& pieces = GuildPuzzles::Instance().guildBackpack;
    // Uses find and not [], which would add an entry for each kind that is merely asked about.
    const auto found = pieces.find(type);
    return found == pieces.end() ? 0 : found->second;
}
engine::Task<> GalaPuzzleController::RefreshGuildBackpack() {
    // Plain members send no request, and what is stored stays as it was.
    if (!IsGuildLeader()) co_return;
    const auto ask = GuildControl::Asked(GalaPuzzleApi::Own{});
    const auto answer = co_await GalaPuzzleApi::GetGuildBackpack(ask);
    if (!answer) co_return;
    GuildPuzzles::Instance().guildBackpack = answer->fragments;
    GuildPuzzles::Changed();
}

// ---- moves

engine::Task<int> GalaPuzzleController::PlaceFragment(std::int64_t puzzle, int type, PuzzleCell anchor,
                                                      bool isOfGuild) {
    const GalaPuzzleApi::NewPiece ask{puzzle, type, anchor.row, anchor.col,
                                      isOfGuild ? GalaPuzzleApi::GuildBackpack : "backpack"};
    // Gains go first and are awaited, so that the server isn't asked for a piece whose gain it
    // hasn't heard of. Pieces of the guild don't come from the player's materials and skip this.
    if (!isOfGuild) co_await MaterialSync::Instance().SendGains(GetFragmentMaterialId(type));
    const auto placed = co_await placeTrade(ask);
    co_return CodeOf(placed);
}

engine::Task<int> GalaPuzzleController::MoveFragment(std::int64_t puzzleId, std::int64_t piece, PuzzleCell anchor) {
    const GalaPuzzleApi::MovedPiece ask{puzzleId, piece, anchor.row, anchor.col};
    const auto moved = co_await GalaPuzzleApi::MoveFragment(ask);
    // Found after the wait, as the list may have changed during it. If the puzzle is gone, a
    // successful move still returns 0 and there is nothing here to update.
    GalaPuzzleDto* puzzle = GuildPuzzles::Instance().Find(puzzleId);
    if (CodeOf(moved) != 0 || !puzzle) co_return CodeOf(moved);
    for (GalaPuzzlePlacementDto& known : puzzle->placements) {
        if (known.id != piece) continue;
        known.anchorRow = anchor.row;
        known.anchorCol = anchor.col;
    }
    // The anchor is already new here; with the old one the grids would differ and cause a needless
    // reload.
    GuildPuzzles::Instance().SetGrid(*puzzle, moved->grid);
    co_return 0;
}

engine::Task<int> GalaPuzzleController::RemoveFragment(std::int64_t puzzle, std::int64_t piece) {
    const GalaPuzzleApi::Piece ask{puzzle, piece};
    // The board isn't touched here: TakenBack does that as part of the trade.
    const auto removed = co_await removeTrade(ask);
    co_return removed.Code();
}

engine::Task<int> GalaPuzzleController::MoveToGuildBackpack(std::int64_t puzzle, std::int64_t piece) {
    const GalaPuzzleApi::Piece ask{puzzle, piece};
    // No Trade is needed, because the piece goes to the guild and the player's materials stay the
    // same.
    const auto given = co_await GalaPuzzleApi::MoveToGuildBackpack(ask);
    if (!given) co_return given.Code();
    // Set before TakePiece, whose SetGrid announces the change, so that screens drawn then see the
    // new backpack too.
    GuildPuzzles::Instance().guildBackpack = given->guildBackpack;
    GuildPuzzles::Instance().TakePiece(puzzle, piece, given->grid);
    co_return 0;
}

// ---- chests

int GalaPuzzleController::StarLevelOf(const GalaPuzzleDto& puzzle) {
    const DRSettingPuzzleReward* row = GetData<DataSettingPuzzleReward>().GetByPuzzleIndex(puzzle.puzzleIndex);
    // A puzzle without a row in the table brings no chest and so is never claimable.
    return row ? row->StarLevel : 0;
}
bool GalaPuzzleController::IsRewardClaimed(const GalaPuzzleDto& puzzle) {
    // Works on a cleaned copy, so claims of an earlier event don't count even while they are still
    // stored. Claims are looked up by guild: one made in a former guild isn't found under the
    // present one.
    const GalaPuzzleRewardRecord record = OfThisEvent(RewardRecord.Get());
    const auto guild = record.Guilds.find(GuildControl::GuildId());
    return guild != record.Guilds.end() && std::ranges::count(guild->second, puzzle.id.value_or(0)) > 0;
}
bool GalaPuzzleController::IsPuzzleRewardClaimable(const GalaPuzzleDto& puzzle) {
    // A puzzle without an id reads as 0 and is refused, since a claim is stored by id.
    return puzzle.status > 0 && puzzle.id.value_or(0) > 0 && GuildControl::GuildId() > 0 && StarLevelOf(puzzle) > 0 &&
           !IsRewardClaimed(puzzle);
}

// The claim is stored with what the chest brings, or not at all.
engine::Task<int> GalaPuzzleController::ClaimPuzzleReward(std::int64_t id) {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfPuzzle{.puzzleId = id});
    const auto answer = co_await GalaPuzzleApi::ReceivePuzzleReward(ask);
    if (!answer) co_return answer.Code();
    const GalaPuzzleDto* puzzle = FindPuzzleById(id);
    // The server must list the puzzle and the player's own record must not have it yet. Otherwise
    // no chest opens, and the result is still 0.
    if (!puzzle || !std::ranges::count(answer->claimablePuzzleIds, id) || !IsPuzzleRewardClaimable(*puzzle))
        co_return 0;
    const std::int64_t guild = GuildControl::GuildId();
    // Handed to StarChest::Open instead of being run here. It cleans the record again, so the
    // first claim of a new event also drops the stored claims of the old one.
    const auto mark = [guild, id] {
        RewardRecord.Change([guild, id](GalaPuzzleRewardRecord& record) {
            record = OfThisEvent(std::move(record));
            record.Guilds[guild].push_back(id);
        });
    };
    // Read before the next wait, after which the pointer may no longer hold.
    const int level = StarLevelOf(*puzzle);
    // Names this one chest: reset 7, guild 20 and puzzle 31 give "guild.puzzle.starchest.7.20.31".
    const std::string code = fmt::format("guild.puzzle.starchest.{}.{}.{}", answer->activityResetId, guild, id);
    co_await StarChest::Open(level, code, mark);
    GuildPuzzles::Changed();
    co_return 0;
}

void GalaPuzzleController::ShowApiError(int code) {
    if (const std::string why = ResolveApiErrorTipKey(code); !why.empty()) ShowTip(why);
}
// The sentence itself is what ShowTip gets. A code without a case gives an empty string, and
// ShowApiError then stays silent.
std::string GalaPuzzleController::ResolveApiErrorTipKey(int code) {
    switch (code) {
        case GalaPuzzleCode::MemberNotInGuild:
            return "You have been removed from the guild!";
        case GalaPuzzleCode::RewardsReceived:
            return "The reward has been claimed.";
        case GalaPuzzleCode::ActivityNotOpen:
            return "Event not started yet";
        case GalaPuzzleCode::ActivityInDelayClose:
            return "The current event has ended. You can no longer place puzzle pieces.";
        case GalaPuzzleCode::ActivityNotActive:
            return "Event Ended";
        case GalaPuzzleCode::PuzzleCompleted:
            return "All rewards claimed!";
        case GalaPuzzleCode::JoinDurationNotEnough:
            return "Claim rewards 3 days after changing guilds.";
        case GalaPuzzleCode::NotGuildLeader:
            return "Only the Leader or Vice Leader can operate.";
        case GalaPuzzleCode::PuzzleNotUnlocked:
            return "Please complete the previously unlocked puzzles.";
        default:
            return "";
    }
}

}  // namespace kelvrax
