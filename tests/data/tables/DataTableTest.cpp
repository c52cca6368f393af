/*
 * Checks how tables are read, indexed and overridden, and how modules are registered and loaded,
 * mostly with a small row type made up here. TableFile turns rows into the bytes that Read takes
 * apart again, and ErrorOf turns a thrown error into text that a check can compare. TableOverrides
 * and DataComponent keep their state in statics, so the cases that touch them put it back at their
 * end; otherwise later cases would meet leftover cells or modules.
 */
#include "data/tables/DataTable.h"

#include <doctest/doctest.h>

#include "GameTables.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/TableOverrides.h"
#include "data/tables/rows/Numbered.h"
#include "engine/base/Log.h"

namespace kelvrax {
namespace {

// The skill columns are numbered 2 and 5, with a gap, so that a column's number and its place in
// the list differ: GetSkill(5) and GetSkillAt(1) mean the same cell.
struct DRTestTower {
    int Id = 0, Group = 0, Order = 0;
    std::string Skill2, Skill5;
    FIELDS(Id, Group, Order, Skill2, Skill5)
    NUMBERED(Skill, Skill2, Skill5)
};

// Members are constructed in the order in which they are declared, so the table has to stand
// before the index and the groups, which take it in their constructors.
struct DataTestTower : DataBase {
    Table<DRTestTower> towers{*this};
    Index<&DRTestTower::Order> byOrder{towers, Repeated::FirstCounts};
    Groups<&DRTestTower::Group, &DRTestTower::Order> groups{towers};
};

// Takes a range of rows or a range of pointers to rows. The choice has to be made with if
// constexpr, since row.Id doesn't compile for a pointer; decay_t first strips the const reference,
// which would hide the pointer from is_pointer_v.
std::vector<int> Ids(const auto& rows) {
    std::vector<int> ids;
    for (const auto& row : rows) {
        if constexpr (std::is_pointer_v<std::decay_t<decltype(row)>>) {
            ids.push_back(row->Id);
        } else {
            ids.push_back(row.Id);
        }
    }
    return ids;
}

// Gives the text of the error, or an empty string if the work ends normally, so comparing with an
// expected text also fails when nothing was thrown.
std::string ErrorOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST_CASE("a table keeps the order of its file and finds rows by id") {
    DataTestTower data;
    data.towers.Read(TableFile<DRTestTower>({{.Id = 7, .Order = 1}, {.Id = -1}, {.Id = 300}}));
    // The ids come back as they stood in the file, not sorted, and a negative one is an id like
    // others.
    CHECK(Ids(data.towers) == std::vector{7, -1, 300});
    CHECK(data.towers.GetDataRow(7)->Order == 1);
    // An unknown id gives null here, not an error.
    CHECK(data.towers.GetDataRow(8) == nullptr);
    // a file of a later version, whose rows have one column more
    struct DRWider : DRTestTower {
        std::string More = "more";
        FIELDS_AFTER(DRTestTower, More)
    };
    // Each row is preceded by its length in bytes, so a reader that knows only the base's columns
    // can step over the further one to the next row. The first row keeps the default id 0, the
    // second gets 5.
    std::vector<DRWider> wider(2);
    wider[1].Id = 5;
    data.towers.Read(TableFile(wider));
    // Reading again replaces the rows: 7, -1 and 300 are gone.
    CHECK(Ids(data.towers) == std::vector{0, 5});

    // An empty text is a valid file without rows, and it also clears what was read before.
    // LoadWith relies on this for tables that a test doesn't name.
    data.towers.Read("");
    CHECK(data.towers.Count() == 0);
    CHECK(data.towers.GetDataRow(7) == nullptr);
}

TEST_CASE("a damaged file is refused, and the rows before the damage stand") {
    DataTestTower data;
    const std::string good = TableFile<DRTestTower>({{.Id = 1}, {.Id = 2}});
    // The good file holds two rows. Glued to a second file, its third row repeats id 2. A single
    // zero byte announces a row of length 0, which ends before its first column; it is built with
    // a count because a plain literal would stop at the zero. With the last byte cut off, the
    // second row is shorter than its length says. Four bytes ff give 28 set bits and 0f the other
    // four, which makes -1 as a 32 bit number; a fifth ff doesn't fit into 32 bits at all.
    const struct {
        std::string file;
        const char* error;
        int rows;
    } cases[] = {
        {good + TableFile<DRTestTower>({{.Id = 2}, {.Id = 3}}), "row 3: the id 2 stands twice", 2},
        {good + std::string(1, '\0'), "row 3: the row ends too early", 2},
        {good.substr(0, good.size() - 1), "row 2: the row ends too early", 1},
        {good + "\xff\xff\xff\xff\x0f", "row 3: a text of -1 bytes", 2},
        {"\xff\xff\xff\xff\xff", "row 1: 7 bit encoded int is invalid.", 0},
    };
    // One module serves all the cases, so the counts also show that a refused file leaves nothing
    // of the one before: the fourth case has two rows after the third had one.
    for (const auto& [file, error, rows] : cases) {
        CHECK(ErrorOf([&] { data.towers.Read(file); }) == error);
        CHECK(data.towers.Count() == rows);
        // Counting and walking have to agree even after a read that broke off midway.
        CHECK(Ids(data.towers).size() == static_cast<std::size_t>(rows));
    }
}

TEST_CASE("numbered columns are also a list") {
    const DRTestTower row{.Skill2 = "a", .Skill5 = "b"};
    CHECK(DRTestTower::SkillCount() == 2);
    CHECK(row.GetSkill(5) == "b");
    CHECK(row.GetSkillAt(0) == "a");
    // Skill 1 is refused although there are two skills, because the number in the column's name is
    // what counts.
    CHECK(ErrorOf([&] { row.GetSkill(1); }) == "GetSkill with invalid id '1'.");
    CHECK(ErrorOf([&] { row.GetSkillAt(2); }) == "GetSkillAt with invalid index '2'.");
    CHECK(ErrorOf([&] { row.GetSkillAt(-1); }) == "GetSkillAt with invalid index '-1'.");
}

TEST_CASE("replaced cells count until one can't be applied") {
    DataTestTower data;
    data.towers.Read(TableFile<DRTestTower>({{.Id = 1}}));
    // Of these three cells only the first finds its target. The unknown column and the unknown id
    // 9 are passed over and don't count as failures.
    TableOverrides::Values["TestTower"] = {
        {"TestTower", "Order", 1, "5"}, {"TestTower", "Nothing", 1, "5"}, {"TestTower", "Order", 9, "5"}};
    TableOverrides::Apply(data.towers, data);
    CHECK(data.towers.GetDataRow(1)->Order == 5);
    // The list names the module and not the table, and has one entry for the three cells.
    CHECK(TableOverrides::SuccessList == std::vector<std::string>{"Vantor.Data.DataTestTower"});

    // The text x is no number for Order, which raises the flag. The 6 behind it isn't applied
    // either, as the check for 5 further down shows.
    TableOverrides::Values["TestTower"] = {{"TestTower", "Order", 1, "x"}, {"TestTower", "Order", 1, "6"}};
    TableOverrides::Apply(data.towers, data);
    CHECK(TableOverrides::FailFlag);
    // A cell that is fine by itself comes too late once the flag is up: Order stays 5.
    TableOverrides::Values["TestTower"] = {{"TestTower", "Order", 1, "7"}};
    TableOverrides::Apply(data.towers, data);
    CHECK(data.towers.GetDataRow(1)->Order == 5);
    // These are statics, so without the reset the raised flag would keep later cases from
    // replacing any cell.
    TableOverrides::Values.clear();
    TableOverrides::SuccessList.clear();
    TableOverrides::FailFlag = false;
}

namespace {

// Filled by the OnLoad methods below in the order in which they run. It stands outside the case
// because DataComponent makes the modules from their types alone, with no way to hand them a list.
std::vector<std::string> loaded;

struct DataTestLater : DataBase {
    void OnLoad() override { loaded.push_back("later"); }
};
// Asks for the other module before it notes itself, so its own name can only come second if the
// asking makes the other one load at once.
struct DataTestSooner : DataBase {
    void OnLoad() override {
        GetData<DataTestLater>();
        loaded.push_back("sooner");
    }
};

}  // namespace

TEST_CASE("a module that another one asks while loading has loaded before") {
    DataComponent::AddData<DataTestSooner>();
    DataComponent::AddData<DataTestLater>();
    // Added last but with 5 as its priority, this module comes first among all of them.
    DataComponent::AddData<DataTestTower>(5);
    CHECK(DataComponent::GetAllData()[0]->Name() == "Vantor.Data.DataTestTower");
    // Only the end of the message is compared, as the module's full name stands before it.
    CHECK(ErrorOf([] { DataComponent::AddData<DataTestLater>(); }).ends_with("DataTestLater' is already exist."));
    DataComponent::RemoveData<DataTestTower>();
    // Asking for a module that isn't registered throws, where asking a table for an unknown row
    // gives null.
    CHECK(ErrorOf([] { GetData<DataTestTower>(); }).ends_with("DataTestTower' is not exist."));

    DataComponent::LoadFunctionData();
    // The module asked for early is in the list once, so the regular pass doesn't load it a second
    // time.
    CHECK(loaded == std::vector<std::string>{"later", "sooner"});
    CHECK(DataComponent::GetData("Vantor.Data.DataTestLater") == &GetData<DataTestLater>());
    // LoadGameTables returns at once while any module is registered. If the two modules stayed,
    // later cases would take them for the game's tables.
    DataComponent::Shutdown();
    CHECK(DataComponent::DataCount() == 0);
}

TEST_CASE("a table without a file leaves its module unready, with the reason in the log") {
    std::string logged;
    // Listening lasts as long as this object. The text it writes to is declared before it and so
    // outlives it.
    const engine::Log::Listening listening([&](engine::LogLevel, std::string_view text) { logged += text; });
    DataTestTower data;
    data.Preload();
    // A missing file doesn't throw while preloading; it is logged and the module stays unready.
    // The error comes only with Load.
    CHECK_FALSE(data.IsPreloadReady());
    CHECK(logged.find("Can not load data table 'Assets/GameMain/DataTables/TestTower.bytes'") != std::string::npos);
    CHECK(ErrorOf([&] { data.Load(); }) == "Can not get data table TestTower");
}

}  // namespace kelvrax
