// What players are given is good for something, and they can come by all slimes, skins and quests of the tables.
#include <doctest/doctest.h>

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "Player.h"
#include "data/player/gifts/OptionalRewardBuilder.h"
#include "data/player/materials/MaterialsController.h"
#include "data/player/rewards/HourCoinController.h"
#include "data/player/rewards/RewardKind.h"
#include "data/player/rewards/RewardUtil.h"
#include "data/tables/Cells.h"
#include "data/tables/catalogue/DataMaterials.h"
#include "data/tables/heroes/DataTower.h"
#include "net/minigames/MiniGameKeys.h"
#include "server/TableText.h"
#include "tools/tables/Tables.h"
#include "ui/home/HomePlace.h"

using namespace kelvrax;

namespace {

using Names = std::set<std::string>;

// The files below a folder that say one of these.
std::string FilesWith(const char* folder, const std::vector<std::string>& words) {
    // The texts are joined in the order of the folder walk, which isn't fixed. Callers may only
    // search the result for patterns, not rely on what comes first.
    std::string files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        if (!entry.is_regular_file()) continue;
        std::ostringstream text;
        text << std::ifstream(entry.path()).rdbuf();
        const auto says = [&](const std::string& word) { return text.view().find(word) != text.view().npos; };
        if (std::ranges::any_of(words, says)) files += text.view();
    }
    return files;
}

// All that stands in the pattern's brackets.
Names Found(const std::string& text, const std::string& pattern) {
    const std::regex regex(pattern, std::regex::optimize);
    Names found;
    // Takes the first group of each hit, so a pattern needs one pair of brackets around what is
    // wanted. The set drops repeats.
    for (std::sregex_iterator hit(text.begin(), text.end(), regex), end; hit != end; ++hit) found.insert((*hit)[1]);
    return found;
}

// What the tables and the server give, and what something is paid with.
class Economy {
public:
    // Gathers both sets once, from the tables, the server's files, the mini games and the source
    // code. The children of given materials come last, because they need given_ to be filled.
    Economy() {
        const tables::Tables tables("content/tables");
        for (const auto& [name, table] : tables.All())
            for (const tables::Block& block : table.blocks)
                for (const auto& [column, values] : block.cells)
                    for (const auto& value : values)
                        Read(name, table.columns[static_cast<std::size_t>(column)], tables::TextOf(value));
        // Asking for a quotation mark takes in each server file that holds a quoted text.
        const std::string server = FilesWith("content/server", {"\""});
        // Finds quoted texts that start like a reward, with a number and an ampersand, wherever
        // they stand.
        for (const std::string& rewards : Found(server, "\"([0-9]+&[^\"]*)\"")) AddRewards(rewards);
        for (const std::string& goods : Found(server, "\"materialId\": \"?([0-9]+)")) AddRewards(goods);
        for (const std::string& price : Found(server, "\"voucherId\": ([0-9]+)")) paid_.insert(std::stoi(price));
        for (const MiniGameKeys& game : AllMiniGameKeys) paid_.insert({game.ticket, game.coin});
        ReadCode();
        // Loops over a copy because AddRewards inserts into given_. That opens one level of
        // children: what a child holds in turn isn't followed.
        for (const auto& [id, category] : std::set(given_))
            if (category == "Material") AddRewards(GetData<DataMaterials>().GetMaterial(id)->Child);
    }

    bool Gives(int id, const std::string& category = "Material") const { return given_.contains({id, category}); }
    // Lists only ids given as materials; slimes and other categories aren't asked for a use.
    std::string Useless() const {
        std::string useless;
        for (const auto& [id, category] : given_)
            if (category == "Material" && !paid_.contains(id) && !HasUse(id)) useless += std::to_string(id) + " ";
        return useless;
    }

private:
    // Sorts one cell into given_, paid_, both or neither, by the column's full name and by what
    // its refersTo says it holds.
    void Read(const std::string& table, const tables::Column& column, const std::string& cell) {
        static const Names goods{"DailyShop.ItemId", "SlimeTownStore.MaterialId"},
            prices{"Tower.ShardMaterialId",
                   "SettingArtifact.FragmentMaterialId",
                   "RelicBaseConfig.FragmentMaterialId",
                   "SettingEquipLv.MaterialId",
                   "SettingGiftBag.BagType",
                   "SettingSlimeTownFountain.SummonMaterialId",
                   "SettingWheel.LotteryVoucher"};
        // The full name looks like "Tower.ShardMaterialId", the form used in the two lists above.
        const std::string name = table + "." + column.name, &holds = column.refersTo;
        // The battle itself pays out what falls as coins.
        const bool falls = holds.ends_with(" Materials,int32,int32,int32") && column.name != "FallingCoins";
        const bool isBundle = table == "Materials";  // whose content is only given with it
        if ((holds == "reward" && !isBundle) || holds == "goods" || falls || goods.contains(name)) AddRewards(cell);
        // std::stoi throws on text without a leading number, so a column listed in prices needs
        // one in each cell.
        if (prices.contains(name)) paid_.insert(std::stoi(cell));
        // The fifth character of refersTo is the separator between the prices. std::stoi stops at
        // the first character that is no digit, so only the id before the amount is taken. Columns
        // of what falls end in three int32 and don't match here.
        if (holds.ends_with(" Materials,int32"))
            for (const std::string_view price : Pieces(cell, holds[4])) paid_.insert(std::stoi(std::string(price)));
    }
    // The first example gives 1002 as "Material" and 103 as "Slime". The second is split at its
    // commas, and as its third part, 692, doesn't start with a letter, 4003 is a "Material" too. A
    // bare id works as well: it is a single part without a category.
    void AddRewards(std::string_view rewards) {  // 1002&500#103&1&Slime, or 4003,2,692,10000
        for (const std::string_view reward : Pieces(rewards, '#')) {
            const auto parts = Pieces(reward, reward.find(',') == reward.npos ? '&' : ',');
            const bool hasCategory = parts.size() > 2 && std::isalpha(parts[2].front());
            given_.emplace(Number(parts[0]), hasCategory ? parts[2] : "Material");
        }
    }
    // Code names what it takes where it takes it.
    void ReadCode() {
        // Collects every name in the files that take payment, not just those inside the calls. A
        // material constant therefore counts as paid as soon as its name occurs anywhere in such a
        // file.
        const Names words = Found(FilesWith("src", {"Wallet::Pay", "PayAll(", "ServerTook(", "SubtractMaterialCount("}),
                                  "\\b([A-Za-z]\\w+)");
        const std::string names = FilesWith("src/data", {"namespace kelvrax::EnumMaterial {"});
        // Matches members written as "Name = 123" with one blank on each side of the sign; other
        // spellings are passed over.
        const std::regex member("(\\w+) = (\\d+)");
        for (std::sregex_iterator hit(names.begin(), names.end(), member), end; hit != end; ++hit)
            if (words.contains((*hit)[1])) paid_.insert(std::stoi((*hit)[2]));
    }
    // Asks the game's own code about a reward of one piece, so a new kind of use counts here once
    // that code knows it.
    static bool HasUse(int material) {
        const RewardsDto reward = RewardUtil::GetMaterialReward(material, 1);
        const auto turns = [&](const auto& kind) { return kind->Takes(reward); };  // into something else, at once
        const bool isPoint = GetData<DataMaterials>().GetMaterial(material)->PackAssetId == "1";  // it only counts
        return isPoint || HourCoinController::IsPaidOut(reward) || OptionalRewardBuilder::IsChoice(reward) ||
               MaterialsController::CanUseMaterial(material) ||
               std::ranges::any_of(InstanceManager::GetAll<RewardKind>(), turns);
    }

    // The category belongs to the key because the same number may be a slime and a material.
    std::set<std::pair<int, std::string>> given_;  // with the category
    std::set<int> paid_;
};

}  // namespace

TEST_CASE("what players are given is good for something, and all slimes and skins are given or sold") {
    const Player player;
    const Economy economy;
    CHECK(economy.Useless() == "");
    std::string missing;
    // A slime can be had from the start, for diamonds, as a gift, or through its shards; one of
    // these is enough.
    for (const auto& [id, slime] : GetData<DataTower>().GetAllTowerDatas()) {
        const DRTower& row = slime.Data;
        const bool isSold = row.ObtainType == "Start" || row.ResumeDiamond > 0;
        if (!isSold && !economy.Gives(id, "Slime") && !economy.Gives(row.ShardMaterialId)) missing += row.NameId + " ";
        // Default skins and those with a fragment count are passed over. Each other one must have
        // its material given somewhere.
        for (const DRTowerSkin* skin : GetData<DataTower>().GetTowerSkinData(id))
            if (skin->DefaultSkin == 0 && skin->FragmentCount == 0 && !economy.Gives(skin->MaterialId))
                missing += skin->Name + " ";
    }
    CHECK(missing == "");
}

TEST_CASE("each quest is in a list that players see, counts what they do, and leads to where they do it") {
    // The optional quotation mark is part of what is found, so a text literal and a bare name
    // remain different words: "\"Daily" isn't Daily.
    const auto wordsWith = [](const std::vector<std::string>& words) {
        return Found(FilesWith("src", words), "(\"?\\b[A-Z]\\w+)");
    };
    const Names lists =
                    wordsWith({"QuestList", "QuestGate", "QuestWeek", "FindAllTaskByCategory", "struct MiniGameKeys"}),
                deeds = wordsWith({"TaskEnums::", "enum TaskEnums"});
    std::map<std::string, std::string> pages;
    for (const server::TableText::Row& quest : server::TableText::Of("SettingTask")) {
        const std::string &kind = quest.at("TaskEnumName"), &page = quest.at("GoNowCategory");
        CAPTURE(quest.at("Id"));
        // Looks for the category as a text literal, hence the leading quotation mark; the deeds
        // below are looked up as bare names.
        CHECK(lists.contains("\"" + quest.at("TaskCategory")));
        // Some count other quests, and the server counts the raid.
        CHECK((deeds.contains(kind) || kind.ends_with("FinishTaskNum") || kind == "GuildRaidDamage"));
        // A quest without a page leads nowhere, and the checks below don't apply to it.
        if (page.empty()) continue;
        CHECK(HomePlace::Find(page));
        // emplace leaves an existing entry alone and returns it, so a second quest with the same
        // TaskName but another page fails here.
        CHECK(pages.emplace(quest.at("TaskName"), page).first->second == page);  // one deed, one place
    }
}
