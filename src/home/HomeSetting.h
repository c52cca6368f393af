// The settings: what is heard and seen, and the player's account with its copies in the cloud.
#pragma once

#include "ui/Form.h"

namespace kelvrax {

class HomeSetting final : public Form<> {
    UI_NODE(Node, toolObj);
    UI_NODE(Label, _ttId);
    UI_NODE(Label, versionText);
    UI_NODE(Node, GraphicsCont);
    UI_NODE(Label, GraphicsText);
    UI_NODE(Node, cloudContent);
    UI_NODE(Node, recoverContent);

    void OnInit() override;
    void OnOpen() override;
    void BindSwitches();
    void BindAccount();

    void ShowSwitches();
    void SetGraphics(int code);
    void InitGraphicsItem(int code);

    Task<> CheckForRecover();
    Task<> OnClickCloud();
    void OnClickDelete();
    static Task<> DeleteMember();
    Task<> DoRecover();
    static Task<> Recover(std::string archiveId);

    std::string remoteArchiveId_;  // of a copy on the game server; empty: there is none
};

}  // namespace kelvrax
