#include <doctest/doctest.h>

#include "Player.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/equipment/Equips.h"
#include "data/player/ladders/Ladder.h"
#include "data/player/materials/MaterialDataManager.h"
#include "engine/app/App.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

const Ladder Pass{.key = "choice test",
                  .steps =
                      [] {
                          return std::vector<LadderStep>{{1, 1, {"4003&2#5017&1"}}};
                      },  // a key, any epic piece
                  .reached = [] { return 1; }};

Task<> ClaimPass() {
    co_await Pass.ClaimAll();
}

void Frames() {
    for (int i = 0; i < 5; ++i) engine::App::Frame(0.1f);
}

}  // namespace

TEST_CASE("a milestone that lets the player choose is taken with the choice, and stays when that is closed") {
    const Player player;
    engine::Scope owner;
    const std::size_t before = MemberDataManager::Equips::All().size();
    for (const bool chooses : {false, true}) {
        CAPTURE(chooses);
        owner.Run(ClaimPass());
        Frames();
        engine::UIForm* form = GetUIForm(EnumUIForm::ChooseEquip);
        REQUIRE(form);
        const RewardChoice choice = *form->GetUserData().Get<RewardChoice>();
        if (chooses) choice.Choose(choice.Options.front());
        form->Close();
        Frames();
        CHECK(Pass.HasReward() != chooses);
        CHECK(MaterialDataManager::GetMaterialCount(4003) == (chooses ? 2 : 0));
        CHECK(MemberDataManager::Equips::All().size() == before + chooses);
    }
    engine::UIForms::CloseAll();
}
