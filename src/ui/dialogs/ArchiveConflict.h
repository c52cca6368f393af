// This device and the server hold different games of the same player, who decides here which one goes on. Whoever asks
// says what follows from either answer; closing the form answers nothing.
#pragma once

#include "ui/Form.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {

class ArchiveConflict final : public Form<UIArchiveConflictParam> {
    struct Column {
        Label& coins;
        Label& battles;
        Label& waves;
        Label& age;
    };
    UI_NODE(Label, coninsTmp0);
    UI_NODE(Label, battleTimeTmp0);
    UI_NODE(Label, wavePassedTmp0);
    UI_NODE(Label, ageTmp0);
    UI_NODE(Label, coninsTmp1);
    UI_NODE(Label, battleTimeTmp1);
    UI_NODE(Label, wavePassedTmp1);
    UI_NODE(Label, ageTmp1);
    UI_NODE(Button, btnUseServer);
    UI_NODE(Button, btnUseDevice);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override;
    void Answer(const std::function<void()>& action);
    static void Show(const Column& column, const MemberInfoDto& member, std::int64_t seconds);
};

}  // namespace kelvrax
