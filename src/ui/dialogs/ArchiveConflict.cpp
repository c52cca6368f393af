/*
 * Shows the server's game and the device's side by side, and runs the action that belongs to the
 * one chosen. OnOpen fills both columns through Show, after the server's has been read from BSON.
 * A game that is absent or can't be read appears as a default MemberInfoDto, so the form still
 * opens and both buttons still answer.
 */
#include "ui/dialogs/ArchiveConflict.h"

#include "data/player/MemberInfo.h"
#include "engine/base/Log.h"
#include "engine/record/Bson.h"
#include "framework/text/DateTimeUtility.h"
#include "framework/text/NumberUtil.h"
#include "ui/SoundExtension.h"

namespace kelvrax {
namespace {

// Games of old versions count in other members.
MemberInfoDto ReadServerMember(const std::string& document) {
    if (document.empty()) {
        engine::Log::Warning("ArchiveConflict >>> bsonDocument == null");
        return {};
    }
    try {
        auto member = rec::FromBson<MemberInfoDto>(document);
        // Show reads only the members that end in Res, so a game with a ConverStatus of 0 needs
        // its counts copied there first, or its column would not show them.
        if (member.ConverStatus == 0) {
            member.CoinsRes = member.Coins;
            member.BattleTimesRes = member.BattleTimes;
            member.WavePassedRes = member.WavePassed;
        }
        return member;
    } catch (const std::exception& error) {
        engine::Log::Warning("ArchiveConflict >>> the server's player can't be read: {}", error.what());
        return {};
    }
}

}  // namespace

REGISTER_FORM(ArchiveConflict);

void ArchiveConflict::OnInit() {
    Click(btnUseServer, [this] { Answer(Param().DoCloudAtion); });
    Click(btnUseDevice, [this] { Answer(Param().DoLocalAtion); });
}

void ArchiveConflict::OnOpen() {
    const auto& device = Param().getMemberInfoDtos;
    if (!device) engine::Log::Warning("ArchiveConflict >>> memberInfoDtos == null");
    Show({coninsTmp0, battleTimeTmp0, wavePassedTmp0, ageTmp0}, ReadServerMember(Param().getBsonDocument),
         Param().cloudSeconds);
    Show({coninsTmp1, battleTimeTmp1, wavePassedTmp1, ageTmp1}, device ? *device : MemberInfoDto(),
         Param().localSeconds);
}

void ArchiveConflict::OnCloseClick() {
    PlaySound(EnumSound::tf_click);
    Close();
}

void ArchiveConflict::Answer(const std::function<void()>& action) {
    const std::function<void()> chosen = action;  // the parameter goes with the form
    Close();
    // An answer that came without an action just closes the form; calling an empty std::function
    // would throw.
    if (chosen) chosen();
}

void ArchiveConflict::Show(const Column& column, const MemberInfoDto& member, std::int64_t seconds) {
    // The age is visible only for a time above 0. The line is switched each time, so an age hidden
    // at one opening can come back at the next.
    column.age.GetNode().SetActive(seconds > 0);
    column.age.SetTerm("common.save.age", DateTimeUtility::doFormatDateStr(seconds));
    column.coins.SetText(NumberUtil::coverNegativeNumber(static_cast<double>(member.CoinsRes)));
    column.battles.SetText(std::to_string(member.BattleTimesRes));
    column.waves.SetText(std::to_string(member.WavePassedRes));
}

}  // namespace kelvrax
