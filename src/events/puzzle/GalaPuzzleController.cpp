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
#include "engine/app/Scope.h"
#include "events/StarChest.h"
#include "framework/StartStep.h"
#include "framework/events/ChatEvents.h"
#include "social/guild/GuildControl.h"
#include "store/GiftBagController.h"
#include "ui/dialogs/UITip.h"

namespace kelvrax {
namespace {

using Controller = GalaPuzzleController;
namespace Cmd = GalaPuzzleSyncCmd;

struct GalaPuzzleRewardRecord {
    std::int32_t ActId = 0;
    std::map<std::int64_t, std::vector<std::int64_t>> Guilds;  // whose chests the player has, by guild
    FIELDS(ActId, Guilds)
};
const Value<GalaPuzzleRewardRecord> RewardRecord{"guildPuzzleReward"};

GalaPuzzleRewardRecord OfThisEvent(GalaPuzzleRewardRecord record) {
    if (record.ActId > 0 && record.ActId != Controller::ActId) record.Guilds.clear();
    record.ActId = Controller::ActId;
    return record;
}

// What is known of the guild's puzzles, while somebody plays.
class Puzzles : public engine::Singleton<Puzzles> {
public:
    Puzzles() {
        scope_.On<GalaPuzzleSyncEventArgs>([this](const GalaPuzzleSyncEventArgs& news) { Hear(*news.SyncData); });
    }

    std::vector<GalaPuzzleDto> all;
    std::int64_t guild = 0;  // whose they are
    PuzzlePieces guildBackpack;

    GalaPuzzleDto* Find(std::int64_t id) {
        const auto found = std::ranges::find(all, id, [](const GalaPuzzleDto& puzzle) { return puzzle.id; });
        return found == all.end() ? nullptr : &*found;
    }
    GalaPuzzleDto* Find(std::int64_t id, int puzzleIndex) {  // the server names it by either
        if (GalaPuzzleDto* puzzle = Find(id)) return puzzle;
        const auto found = std::ranges::find(all, puzzleIndex, &GalaPuzzleDto::puzzleIndex);
        return found == all.end() ? nullptr : &*found;
    }
    void Put(std::vector<GalaPuzzleDto> puzzles, std::int64_t ofGuild) {
        all = std::move(puzzles);
        guild = ofGuild;
        for (const GalaPuzzleSyncDto& news : std::exchange(early_, {})) Hear(news);
        Changed();
    }
    void Put(const GalaPuzzleDto& puzzle) {
        if (GalaPuzzleDto* known = Find(puzzle.id.value_or(0), puzzle.puzzleIndex)) *known = puzzle;
        Changed();
    }
    static void Changed() { Fire(DotsChanged{}); }
    // The server decides which puzzles are open once another is complete.
    void Completed() { scope_.Run(Load()); }
    static engine::Task<> Load() {
        if (Runs::Find(Controller::Event).IsOn() && GuildControl::GuildId() > 0) co_await Controller::FetchPuzzles();
    }

private:
    // Also of what this player did: that says nothing new.
    void Hear(const GalaPuzzleSyncDto& news) {
        if (all.empty()) return early_.push_back(news);
        GalaPuzzleDto* puzzle = Find(news.puzzleId, news.puzzleIndex);
        if (!puzzle) return;
        const std::pair before(puzzle->grid, puzzle->status);
        Apply(news, *puzzle);
        if (news.guildBackpack) guildBackpack = *news.guildBackpack;
        if (before.second == 0 && puzzle->status > 0) Completed();
        if (!puzzle->grid.empty() && puzzle->grid != puzzle->GridOfPlacements())
            scope_.Run(Controller::RefreshPuzzleFromServer(puzzle->id.value_or(0)));  // something was missed
        else if (std::pair(puzzle->grid, puzzle->status) != before || news.guildBackpack)
            Changed();
    }
    static void Apply(const GalaPuzzleSyncDto& news, GalaPuzzleDto& puzzle) {
        const std::string what = Cmd::Normalize(news.action.empty() ? news.cmd : news.action);
        const bool isLaid = what == Cmd::Place || what == Cmd::Move;
        if (!isLaid && what != Cmd::Remove && what != Cmd::ToGuildBackpack && what != Cmd::Complete) return;
        if (!news.grid.empty()) puzzle.grid = news.grid;
        if (what == Cmd::Complete) puzzle.status = std::max(news.status, 1);
        if (isLaid && news.status > 0) puzzle.status = news.status;
        if (what == Cmd::Complete || news.placementId <= 0) return;
        const auto known = std::ranges::find(puzzle.placements, news.placementId, &GalaPuzzlePlacementDto::id);
        if (!isLaid) {
            if (known != puzzle.placements.end()) puzzle.placements.erase(known);
        } else if (known != puzzle.placements.end()) {
            *known = PieceOf(news, *known);
        } else {
            puzzle.placements.push_back(PieceOf(news, {.memberId = news.memberId, .placedBy = news.memberId}));
        }
    }
    static GalaPuzzlePlacementDto PieceOf(const GalaPuzzleSyncDto& news, GalaPuzzlePlacementDto piece) {
        piece.id = news.placementId;
        if (news.ownerMemberId > 0) piece.memberId = news.ownerMemberId;
        if (!news.ownerMemberName.empty() || !news.memberName.empty())
            piece.memberName = news.ownerMemberName.empty() ? news.memberName : news.ownerMemberName;
        if (news.placedBy > 0) piece.placedBy = news.placedBy;
        if (news.fragmentType > 0) piece.fragmentType = news.fragmentType;
        piece.ownerLeft = news.ownerLeft;
        piece.anchorRow = news.anchorRow;
        piece.anchorCol = news.anchorCol;
        return piece;
    }

    engine::Scope scope_;
    std::vector<GalaPuzzleSyncDto> early_;  // before the puzzles themselves were known
};

void Completed(GalaPuzzleDto& puzzle, const std::vector<std::int64_t>& grid) {
    puzzle.grid = grid;
    if (puzzle.status == 0 && puzzle.IsPuzzleComplete()) {
        puzzle.status = 1;
        Puzzles::Instance().Completed();
    }
    Puzzles::Changed();
}
void TakePiece(std::int64_t puzzleId, std::int64_t piece, const std::vector<std::int64_t>& grid) {
    GalaPuzzleDto* puzzle = Puzzles::Instance().Find(puzzleId);
    if (!puzzle) return;
    std::erase_if(puzzle->placements, [piece](const GalaPuzzlePlacementDto& known) { return known.id == piece; });
    Completed(*puzzle, grid);
}
void Book(const GalaPuzzlePlaceResultDto& result, int change) {
    for (const AssetInfoDto& asset : result.assets)
        ServerTook(MaterialDataManager::MaterialOf(asset.assetCode), -change, asset,
                   {change < 0 ? "use" : "get", "gala_window", "gala_puzzle", "", "material"});
}

// The server may also answer that it did nothing, and not say why.
template <class Answer>
int CodeOf(const Reply<Answer>& reply) {
    return reply && !reply->success ? Reply<Answer>::NoAnswer : reply.Code();
}

void Placed(const GalaPuzzleApi::NewPiece& ask, const GalaPuzzlePlaceResultDto& result, Grant& grant) {
    if (!result.success) return;
    grant.With([ask, result] {
        Book(result, -1);
        DBComponent::AfterCommit([ask, result] {
            GalaPuzzleDto* puzzle = Puzzles::Instance().Find(ask.puzzleId);
            if (!puzzle || !result.placementId) return;
            const std::int64_t me = GuildControl::Instance().MemberId;
            // What everybody heard may be here already, and takes a piece of the guild for the player's own.
            std::erase_if(puzzle->placements, [&](const auto& known) { return known.id == *result.placementId; });
            puzzle->placements.push_back({.id = *result.placementId,
                                          .memberId = ask.source == GalaPuzzleApi::GuildBackpack ? 0 : me,
                                          .memberName = result.memberName,
                                          .placedBy = me,
                                          .fragmentType = ask.fragmentType,
                                          .anchorRow = ask.anchorRow,
                                          .anchorCol = ask.anchorCol});
            Completed(*puzzle, result.grid);
        });
    });
}
const Trade placeTrade(GalaPuzzleApi::PlaceFragment, Placed);

void TakenBack(const GalaPuzzleApi::Piece& ask, const GalaPuzzlePlaceResultDto& result, Grant& grant) {
    grant.With([ask, result] {
        Book(result, 1);
        DBComponent::AfterCommit([ask, result] { TakePiece(ask.puzzleId, ask.placementId, result.grid); });
    });
}
const Trade removeTrade(GalaPuzzleApi::RemoveFragment, TakenBack);

bool HasFragments() {
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
        if (Controller::GetFragmentCount(type) > 0) return true;
    return false;
}

const QuestGate gate("GalaPuzzle", GalaPuzzleController::Event, QuestGate::EachDay);
const Dot pieces("gala.puzzle.pieces",
                 [] { return GuildControl::GuildId() > 0 && Controller::CanOperatePuzzleBoard() && HasFragments(); });
const Dot quests("gala.puzzle.quests", [] {
    return GuildControl::GuildId() > 0 && (QuestController::HasReward(GalaPuzzleController::Quests) ||
                                           GiftBagController::HasFreeReward(GalaPuzzleController::ActId));
});
const Dot chests("gala.puzzle.chests", [] {
    return Runs::Find(GalaPuzzleController::Event).IsOn() &&
           std::ranges::any_of(Controller::GetPuzzles(), Controller::IsPuzzleRewardClaimable);
});

const StartStep load(StartTurn::Loads, "the guild's puzzles", Puzzles::Load);

}  // namespace

const QuestList GalaPuzzleController::Quests{.category = "GalaPuzzle", .run = Event};

const std::vector<GalaPuzzleDto>& GalaPuzzleController::GetPuzzles() {
    static const std::vector<GalaPuzzleDto> none;
    const Puzzles& known = Puzzles::Instance();
    return known.guild == GuildControl::GuildId() ? known.all : none;
}
const GalaPuzzleDto* GalaPuzzleController::FindPuzzleById(std::int64_t id) {
    return Puzzles::Instance().Find(id);
}
const GalaPuzzleDto* GalaPuzzleController::GetCurrentPuzzle(int puzzleIndex) {
    const auto found = std::ranges::find(GetPuzzles(), puzzleIndex, &GalaPuzzleDto::puzzleIndex);
    return found == GetPuzzles().end() ? nullptr : &*found;
}

engine::Task<bool> GalaPuzzleController::FetchPuzzles() {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfGuild{.guildId = GuildControl::GuildId()});
    const auto answer = co_await GalaPuzzleApi::GetPuzzleList(ask);
    if (answer) Puzzles::Instance().Put(answer->puzzles, ask.guildId);
    co_return bool(answer);
}

engine::Task<> GalaPuzzleController::RefreshPuzzleFromServer(std::int64_t id) {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfPuzzle{.puzzleId = id});
    const auto answer = co_await GalaPuzzleApi::GetPuzzleDetail(ask);
    if (answer) Puzzles::Instance().Put(*answer);
}

// ---- what the player may do

bool GalaPuzzleController::CanOperatePuzzleBoard() {
    return Runs::Find(Event).Now() == EventRun::Open;
}
bool GalaPuzzleController::IsPuzzleUnlocked(const GalaPuzzleDto& puzzle) {
    return kelvrax::IsPuzzleUnlocked(GetPuzzles(), puzzle);
}
bool GalaPuzzleController::IsPuzzleSubmittable(const GalaPuzzleDto& puzzle) {
    if (!CanOperatePuzzleBoard() || !IsPuzzleUnlocked(puzzle) || puzzle.status != 0) return false;
    for (int type = 1; type <= GalaPuzzleDto::Types; ++type)
        if (GetFragmentCount(type) > 0 && puzzle.CanPlaceFragmentAnywhere(type)) return true;
    return false;
}
int GalaPuzzleController::GetFragmentMaterialId(int type) {
    return type >= 1 && type <= GalaPuzzleDto::Types ? EnumMaterial::PuzzleItemA + type - 1 : 0;
}
int GalaPuzzleController::GetFragmentCount(int type) {
    const int material = GetFragmentMaterialId(type);
    return material ? MaterialDataManager::GetMaterialCount(material) : 0;
}

bool GalaPuzzleController::IsGuildLeader() {
    return GuildControl::GuildId() > 0 && GuildControl::MemberRole() != GuildRoleEnum::member;
}
bool GalaPuzzleController::CanOperatePlacement(const GalaPuzzlePlacementDto& piece) {
    return IsGuildLeader() || CanRemoveToPersonalBackpack(piece);
}
bool GalaPuzzleController::CanRemoveToPersonalBackpack(const GalaPuzzlePlacementDto& piece) {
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
        if (material && count + MaterialSync::OpenChange(material) != GetFragmentCount(type))
            others.push_back(material);
    }
    if (!others.empty()) co_await MaterialSync::Instance().FetchRemoteMaterial(others);
}

int GalaPuzzleController::GetGuildFragmentCount(int type) {
    const PuzzlePieces& pieces = Puzzles::Instance().guildBackpack;
    const auto found = pieces.find(type);
    return found == pieces.end() ? 0 : found->second;
}
engine::Task<> GalaPuzzleController::RefreshGuildBackpack() {
    if (!IsGuildLeader()) co_return;
    const auto ask = GuildControl::Asked(GalaPuzzleApi::Own{});
    const auto answer = co_await GalaPuzzleApi::GetGuildBackpack(ask);
    if (!answer) co_return;
    Puzzles::Instance().guildBackpack = answer->fragments;
    Puzzles::Changed();
}

// ---- moves

engine::Task<int> GalaPuzzleController::PlaceFragment(std::int64_t puzzle, int type, PuzzleCell anchor,
                                                      bool isOfGuild) {
    const GalaPuzzleApi::NewPiece ask{puzzle, type, anchor.row, anchor.col,
                                      isOfGuild ? GalaPuzzleApi::GuildBackpack : "backpack"};
    const auto placed = co_await placeTrade(ask);
    co_return CodeOf(placed);
}

engine::Task<int> GalaPuzzleController::MoveFragment(std::int64_t puzzleId, std::int64_t piece, PuzzleCell anchor) {
    const GalaPuzzleApi::MovedPiece ask{puzzleId, piece, anchor.row, anchor.col};
    const auto moved = co_await GalaPuzzleApi::MoveFragment(ask);
    GalaPuzzleDto* puzzle = Puzzles::Instance().Find(puzzleId);
    if (CodeOf(moved) != 0 || !puzzle) co_return CodeOf(moved);
    for (GalaPuzzlePlacementDto& known : puzzle->placements) {
        if (known.id != piece) continue;
        known.anchorRow = anchor.row;
        known.anchorCol = anchor.col;
    }
    Completed(*puzzle, moved->grid);
    co_return 0;
}

engine::Task<int> GalaPuzzleController::RemoveFragment(std::int64_t puzzle, std::int64_t piece) {
    const GalaPuzzleApi::Piece ask{puzzle, piece};
    const auto removed = co_await removeTrade(ask);
    co_return removed.Code();
}

engine::Task<int> GalaPuzzleController::MoveToGuildBackpack(std::int64_t puzzle, std::int64_t piece) {
    const GalaPuzzleApi::Piece ask{puzzle, piece};
    const auto given = co_await GalaPuzzleApi::MoveToGuildBackpack(ask);
    if (!given) co_return given.Code();
    Puzzles::Instance().guildBackpack = given->guildBackpack;
    TakePiece(puzzle, piece, given->grid);
    co_return 0;
}

// ---- chests

int GalaPuzzleController::StarLevelOf(const GalaPuzzleDto& puzzle) {
    const DRSettingPuzzleReward* row = GetData<DataSettingPuzzleReward>().GetByPuzzleIndex(puzzle.puzzleIndex);
    return row ? row->StarLevel : 0;
}
bool GalaPuzzleController::IsRewardClaimed(const GalaPuzzleDto& puzzle) {
    const GalaPuzzleRewardRecord record = OfThisEvent(RewardRecord.Get());
    const auto guild = record.Guilds.find(GuildControl::GuildId());
    return guild != record.Guilds.end() && std::ranges::count(guild->second, puzzle.id.value_or(0)) > 0;
}
bool GalaPuzzleController::IsPuzzleRewardClaimable(const GalaPuzzleDto& puzzle) {
    return puzzle.status > 0 && puzzle.id.value_or(0) > 0 && GuildControl::GuildId() > 0 && StarLevelOf(puzzle) > 0 &&
           !IsRewardClaimed(puzzle);
}

// The claim is stored with what the chest brings, or not at all.
engine::Task<int> GalaPuzzleController::ClaimPuzzleReward(std::int64_t id) {
    const auto ask = GuildControl::Asked(GalaPuzzleApi::OfPuzzle{.puzzleId = id});
    const auto answer = co_await GalaPuzzleApi::ReceivePuzzleReward(ask);
    if (!answer) co_return answer.Code();
    const GalaPuzzleDto* puzzle = FindPuzzleById(id);
    if (!puzzle || !std::ranges::count(answer->claimablePuzzleIds, id) || !IsPuzzleRewardClaimable(*puzzle))
        co_return 0;
    const std::int64_t guild = GuildControl::GuildId();
    const auto mark = [guild, id] {
        RewardRecord.Change([guild, id](GalaPuzzleRewardRecord& record) {
            record = OfThisEvent(std::move(record));
            record.Guilds[guild].push_back(id);
        });
    };
    const int level = StarLevelOf(*puzzle);
    const std::string code = fmt::format("guild.puzzle.starchest.{}.{}.{}", answer->activityResetId, guild, id);
    co_await StarChest::Open(level, code, mark);
    Puzzles::Changed();
    co_return 0;
}

void GalaPuzzleController::ShowApiError(int code) {
    if (const std::string why = ResolveApiErrorTipKey(code); !why.empty()) ShowTip(why);
}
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
