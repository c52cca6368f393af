// What tells one mini-game from another: a row for each. Everything that all of them have (tiles, shops, quests,
// passes, rankings, the frame around the game) is written once and asks this row.
//   const MiniGame& golf = MiniGame::Get("golf");       by its run, or by its name "Golf"
//   golf.Run().Now() == EventRun::Open                  it can be played
//   golf.Points()                                       of the player in this run
//   MiniGame::Golf::Get().maxDistance                   what else the server keeps of it
#pragma once

#include <array>
#include <span>

#include "data/EnumMaterial.h"
#include "data/player/Records.h"
#include "data/player/events/EventRun.h"
#include "data/player/tasks/QuestController.h"
#include "minigames/hall/IslandPointsDto.h"
#include "net/minigames/MiniGameApi.h"
#include "net/minigames/MiniGameKeys.h"
#include "ui/CATransition.h"
#include "ui/Form.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {

struct MiniGame {
    // How the player stands in the run that the server told last: MiniGameController::Load.
    using Island = Single<IslandGameInfoDto>;
    using Golf = Single<GolfGameInfoDto>;
    using Bingo = Single<BingoGameInfoDto>;
    using DragonNest = Single<DragonNestGameInfoDto>;

    struct Forms {  // by the names of their layouts
        std::string_view screen, start, shop, exchange, tasks, ranks, rankRewards, pointsRewards, pass, rules;
        std::string_view hunt = {}, huntRules = {};  // a second screen
    };

    MiniGameKeys keys;  // that the server knows, too
    const char *name = keys.name, *run = keys.run;
    int ticket = keys.ticket, coin = keys.coin, points = keys.points;
    int scene;
    std::vector<int> kept;  // materials whose balance is asked for when the player comes in
    Forms forms;
    std::array<int, 2> passes;  // rows of the store: premium and ultimate
    Value<IslandPointsDto> pointsTaken;
    bool hasGuilds = false;  // they have quests and places of their own
    bool sellsOn = false;    // late, the way to its gifts leads to what coins buy
    const char* look;        // the picture behind it
    const char* over;        // what the player reads who still tries to play: a term under "Tip/"
    const char* giftsOver;   // and to buy gifts
    void (*cover)(CATransition::Action covered);

    engine::Task<int> (*load)();  // the server's code
    const MiniGameInfoDto& (*info)();
    void (*setPoints)(std::int64_t points);  // as the server told them with another answer

    static std::span<const MiniGame> All();
    static const MiniGame* Find(std::string_view nameOrRun);  // none: there is no such game
    static const MiniGame& Get(std::string_view nameOrRun);
    static const MiniGame& Of(const engine::UIForm& form);  // whose form it is

    static EnumUIForm Id(std::string_view form);  // OpenUIForm(MiniGame::Id(golf.forms.shop))

    EventRun Run() const { return Runs::Find(run); }
    static constexpr int QuestDays = 7;  // have quests of their own
    QuestList Quests() const;            // of today; once they are over, of the last day
    std::string DotName(std::string_view of) const { return std::string(run).append(".").append(of); }
    const MiniGameDetailInfoResp* Config() const;  // of the run that is or comes next; none: not known yet
    const MiniGameInfoDto* Info() const;           // of this run; none: the player hasn't come in yet
    std::int64_t Points() const { return Info() ? Info()->currentPoint : 0; }
};

}  // namespace kelvrax
