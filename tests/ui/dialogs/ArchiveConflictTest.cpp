/*
 * Opens the comparison of two saved games with different server documents and reads its two
 * columns of labels. Ids that end in 0 belong to the server's game, those in 1 to the device's. A
 * document that can't be read has to show zeros and still leave both buttons working.
 */
#include "ui/dialogs/ArchiveConflict.h"

#include <doctest/doctest.h>

#include "data/player/MemberInfo.h"
#include "engine/record/Bson.h"
#include "ui/OpenUIForm.h"

using namespace kelvrax;

namespace {

Node& Part(std::string_view id) {
    return *Markup::Find(GetUIForm(EnumUIForm::ArchiveConflict)->GetNode(), id);
}

std::string Column(const std::string& number) {
    std::string shown;
    for (const char* id : {"coninsTmp", "battleTimeTmp", "wavePassedTmp"})
        shown += Part(id + number).Get<Label>()->Text() + " ";
    return shown;
}

// It has neither ConverStatus nor the fields ending in Res, so the dialog must fall back on Coins
// and BattleTimes: "700 8 0 ".
struct OldMember {  // as the first versions stored it
    std::int32_t Coins = 700, BattleTimes = 8;
    FIELDS(Coins, BattleTimes)
};

}  // namespace

TEST_CASE("two games are compared, also a damaged or an old one, and the player's choice is carried out") {
    MemberInfoDto device, server;
    device.CoinsRes = -20;
    device.BattleTimesRes = 12'345;
    // With this status the fields ending in Res count. The column therefore starts with 900, not
    // with the 5 in Coins.
    server.ConverStatus = 1;
    server.Coins = 5;
    server.CoinsRes = 900;
    server.WavePassedRes = 31;
    const std::pair<std::string, std::string> servers[] = {{rec::ToBson(server), "900 0 31 "},
                                                           {rec::ToBson(OldMember()), "700 8 0 "},
                                                           {"damaged", "0 0 0 "},
                                                           {"", "0 0 0 "}};
    std::string chosen;
    for (const auto& [document, shown] : servers) {
        // Four documents times two buttons make eight choices, in the order server, device. A
        // click must run one callback and close the form, or the next round would start with an
        // open one.
        for (const char* button : {"btnUseServer", "btnUseDevice"}) {
            OpenUIForm(EnumUIForm::ArchiveConflict,
                       UIArchiveConflictParam{std::make_shared<MemberInfoDto>(device), document,
                                              [&] { chosen += "device "; }, [&] { chosen += "server "; }, 0, 7200});
            CHECK(Column("0") == shown);
            // Of the two numbers given last, the 0 hides its label while 7200 shows the other.
            CHECK_FALSE(Part("ageTmp1").Active());  // nobody knows
            CHECK(Part("ageTmp0").Active());
            CHECK(Column("1") == "-20 12345 0 ");
            Part(button).Get<Button>()->Click();
            CHECK_FALSE(HasUIForm(EnumUIForm::ArchiveConflict));
        }
    }
    CHECK(chosen == "server device server device server device server device ");
}
