// The screen from the launch to the first scene, and again after a logout: who is waited for, and how far it has come.
// It lies over every scene and under every dialog. It is no form, so that it stays when all forms are closed.
#pragma once

#include <string_view>

#include "engine/app/UIForm.h"
#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "ui/Widgets.h"

namespace kelvrax {

enum class LoadingState {
    CheckVersion,
    LoadConfigurationTable,
    Login,
    GetServerTime,
    LoadRemoteApi,
    InitIAP,
    CheckDataVersion,
    LoadRemoteTable,
    LoadFunctionTable,
    InitPlayerData,
    LoadingScene,
    ApplicationUpdating,
    OpenRemoteGameArchives,
    ReadRemoteGameArchives,
    FetchRemoteGameArchivesData,
    PushLocalDataToRemoteGameArchives,
    SelectDataVersion
};

class UILoadingFormCNS final : public engine::Component {
public:
    static UILoadingFormCNS& Get();  // made when first needed, hidden

    void Open();
    void Close();
    bool Shown() const { return GetNode().Active(); }

    void ShowDes(LoadingState state);
    void ShowLoginSlider();  // instead of the button that starts the login
    void SetProgress(float value);
    void AddProgress(float amount, float cap = 1);  // a bar beyond the cap falls back to it

    Task<> LoadAndPlayVideo();  // how it all began; after some seconds it can be skipped

    void CheckAutomaticLoginAnnouncement();  // shows it if this device hasn't yet
    bool IsBeingRead() const;                // something that was opened here: the game waits for it

protected:
    void OnCreate() override;

private:
    template <class T>
    T& Part(std::string_view id) const {
        return *Markup::Find(GetNode(), id)->Get<T>();
    }
    Node& Part(std::string_view id) const { return *Markup::Find(GetNode(), id); }
    void OnTap(std::string_view button, std::function<void()> action);
    Task<> ShowAnnouncement(bool onlyNew);
    void ResetFormVisualState();

    Ref<engine::UIForm> announcement_, support_;
    Ref<Node> film_;
    Completion<> filmOver_;
};

}  // namespace kelvrax
