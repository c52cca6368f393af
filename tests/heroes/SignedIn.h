// A player who has signed in to a server of their own, with forms to open, read and tap.
#pragma once

#include "PlayerFile.h"
#include "TestServer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/tables/GameTables.h"
#include "engine/app/App.h"
#include "engine/text/Label.h"
#include "engine/ui/Button.h"
#include "engine/ui/Markup.h"
#include "ui/OpenUIForm.h"

// A tap on a button, by the name that its layout gives it, and the next frames.
inline void Tap(kelvrax::engine::Node& where, std::string_view id) {
    kelvrax::engine::Markup::Find(where, id)->Get<kelvrax::engine::Button>()->Click();
    for (int i = 0; i < 3; ++i) kelvrax::engine::App::Frame(0.05f);
}
inline void Tap(kelvrax::engine::RowId form, std::string_view id) {
    Tap(kelvrax::GetUIForm(form)->GetNode(), id);
}

struct SignedIn {
    TestServer server;
    PlayerFile file;

    SignedIn() {
        LoadGameTables();
        TestServer::SignIn("ann");
        kelvrax::MaterialDataManager::InitMaterial();
    }
    ~SignedIn() { kelvrax::engine::UIForms::CloseAll(); }

    static void Frames(int count = 3) {
        for (int i = 0; i < count; ++i) kelvrax::engine::App::Frame(0.05f);
    }
    static bool Comes(const std::function<bool()>& state) {
        return HttpPeer::WaitFor([&] {
            Frames(1);
            return state();
        });
    }
    static kelvrax::engine::Node& Part(kelvrax::EnumUIForm form, std::string_view id) {
        return *kelvrax::engine::Markup::Find(kelvrax::GetUIForm(form)->GetNode(), id);
    }
    static std::string Text(kelvrax::EnumUIForm form, std::string_view id) {
        return Part(form, id).Get<kelvrax::engine::Label>()->Text();
    }
};
