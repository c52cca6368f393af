// A player of gift activities who plays alone, on a Friday: how far they have come, and what day it is.
#pragma once

#include "Player.h"
#include "data/player/Worlds.h"
#include "data/player/gifts/GiftBagService.h"
#include "framework/ServerTimeComponent.h"

class GiftPlayer : public Player {
public:
    GiftPlayer() { SetTime("2026-05-08 10:00:00"); }
    ~GiftPlayer() { kelvrax::ServerTimeComponent::Reset(); }

    static void SetTime(const char* time) { SetTime(kelvrax::DateTimeUtility::Parse(time)); }
    static void SetTime(kelvrax::DateTime time) { kelvrax::ServerTimeComponent::SetServerTime(time); }
    static void Pass(std::chrono::milliseconds time) { SetTime(kelvrax::ServerTimeComponent::GetServerTime() + time); }
    static void Reach(int world, int wave) {
        using namespace kelvrax::MemberDataManager;
        for (int id = 1; id <= world; ++id) {
            UnLockWorld(id);
            SetMaxMave(id, id < world ? 40 : wave);
        }
    }
};
