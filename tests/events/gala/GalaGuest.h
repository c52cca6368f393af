// Somebody who plays an event of the gala, in front of its forms.
#pragma once

#include "HttpPeer.h"
#include "data/player/events/EventRun.h"
#include "data/player/gifts/GiftPlayer.h"
#include "data/player/materials/MaterialDataManager.h"
#include "data/player/tasks/MemberTasks.h"
#include "engine/app/App.h"
#include "ui/OpenUIForm.h"

// A player for whom the activity has begun as run "7". The destructor closes the forms, so that
// none stays open for the next test.
struct GalaGuest : GiftPlayer {
    explicit GalaGuest(int activity) {
        Reach(8, 1);
        kelvrax::TaskComponent::Instance();
        Begin(activity, "7");
    }
    static void Frames() {
        for (int i = 0; i < 5; ++i) kelvrax::engine::App::Frame(0.1f);
    }
    // The server is asked in vain when a phase is over.
    static void GoOn(std::chrono::milliseconds time) {
        // The time jumps first, then Update looks at the runs, and frames go by until a
        // RunEventArgs arrives. told is declared before hears because the handler writes to it.
        Pass(time);
        kelvrax::Runs::Instance().Update();
        bool told = false;
        const auto hears = kelvrax::engine::Events::Subscribe<kelvrax::RunEventArgs>(
            [&](const kelvrax::RunEventArgs&) { told = true; });
        REQUIRE(HttpPeer::WaitFor([&] {
            kelvrax::engine::App::Frame(0.1f);
            return told;
        }));
        Frames();
    }
    // Dereferences both lookups, so the form has to be open and the id present in it.
    static kelvrax::Node& In(kelvrax::EnumUIForm form, const char* id) {
        return *kelvrax::Markup::Find(kelvrax::GetUIForm(form)->GetNode(), id);
    }
    static int Count(int material) { return kelvrax::MaterialDataManager::GetMaterialCount(material); }
    ~GalaGuest() { kelvrax::engine::UIForms::CloseAll(); }
};
