/*
 * Checks the parameters that purchases, draws, merges and quests put into their reports. Told
 * collects the lines that are sent, and its Line reads them by name as text or number. The first
 * test wraps parameters in such a line by hand, the second lets real draws and merges send theirs,
 * and the third just asks which quest a step completes.
 */
#include "data/player/analytics/SystemReports.h"

#include "Player.h"
#include "Told.h"
#include "data/player/equipment/EquipMerging.h"
#include "data/player/equipment/Equips.h"
#include "data/player/tasks/QuestReports.h"
#include "data/tables/tasks/DataSettingTask.h"

using namespace kelvrax;

TEST_CASE("Reports have one place for an item and one for a currency; what was free leaves them empty") {
    const Player player;
    // The expected values stand in the order item, currency, count of items, count of money.
    struct {
        Parameters paid;
        const char *item, *currency;
        std::int64_t items, money;
    } const cases[] = {{SystemReports::Paid({{EnumMaterial::gold, 70}, {EnumMaterial::StarEssence, 3}}), "star_essence",
                        "i_gold", 3, 70},
                       {SystemReports::Paid({{EnumMaterial::gold, 0}, {EnumMaterial::DailyGem, 5}}), "", "i_gem", 0, 5},
                       {SystemReports::Paid("free", 1), "", "", 0, 0},
                       {SystemReports::Paid("diamond", 300), "", "i_gem", 0, 300},
                       {SystemReports::Paid("ticket", 10), "ticket", "", 10, 0},
                       {SystemReports::Paid("essence", 3, 70), "essence", "i_gold", 3, 70}};
    for (const auto& each : cases) {
        const Told::Line line{"", "", each.paid};
        CHECK(line.Text("cost_item_id") == each.item);
        CHECK(line.Number("cost_item_count") == each.items);
        CHECK(line.Text("cost_currency_id") == each.currency);
        CHECK(line.Number("cost_currency_count") == each.money);
    }
}

TEST_CASE("What is drawn and merged is told with its quality and part") {
    const Player player;
    // Has to exist before the draw, as it can hand out just what is sent while it listens.
    const Told told;
    Statistics::AfterSignIn("ann", "Ann");
    SystemReports::Draw("pool", 1, {},
                        std::vector<RewardsDto>{{.PropCode = "101", .PropCategory = "Slime"},
                                                {.PropCode = "1011304", .PropCategory = "Equip"},
                                                {.PropCode = "4001", .Num = 2}});
    const auto prizes = told.All("gacha_reward");
    // Required and not just checked, since the lines below index into the list.
    REQUIRE(prizes.size() == 3);
    // Equipment gets a prefix before its code in the report.
    CHECK(prizes[1].Text("reward_item_id") == "equip_1011304");
    CHECK(prizes[1].Text("reward_item_quality") == "epic");
    CHECK(prizes[2].Text("reward_item_quality") == "common");
    CHECK(prizes[2].Number("reward_item_cnt") == 2);

    using MemberDataManager::NewEquip;
    std::vector<MemberOwnEquip> nine;
    // Nine equal helmets, stored before the merge because OneClickSynthesis picks from what the
    // player owns.
    for (int i = 0; i < 9; ++i) nine.push_back(NewEquip(10113, 1011301));
    MemberDataManager::SetBatchMemberOwnEquips(nine, {});
    REQUIRE(EquipMerging::OneClickSynthesis());
    const Told::Line merged = told.Last("equip_compose");
    CHECK(merged.Text("compose_equip_type") == "helmet");
    CHECK(merged.Text("compose_equip_quality") == "rare");
    // Materials are numbered from 0, so number 8 is the ninth.
    CHECK(merged.Text("cost_material_8_id") != "");  // all nine went into it
}

TEST_CASE("A step of progress tells the first quest that it completes, and none that was done before") {
    const Player player;
    const auto& rows = GetData<DataSettingTask>().FindAllTaskByCategory("DailyNew");
    REQUIRE(!rows.empty());
    const DRSettingTask& quest = *rows.front();
    // Describes a step of progress by its count before and after, and looks for quests in the
    // daily category alone.
    const auto completed = [&](std::int64_t before, std::int64_t now) {
        return QuestReports::Completed({quest.TaskEnumName, before, now}, {"DailyNew"});
    };
    // The step crosses the condition, from one below to five above. The result is the table's own
    // row, so the addresses can be compared.
    CHECK(completed(quest.TaskCondition - 1, quest.TaskCondition + 5) == &quest);
    // The quest was already complete before this step and must not be told twice.
    CHECK(completed(quest.TaskCondition, quest.TaskCondition + 5) == nullptr);
    CHECK(completed(0, quest.TaskCondition - 1) == nullptr);
}
