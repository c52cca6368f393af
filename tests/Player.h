// Somebody who plays alone: the game's tables, a file of their own, and a server that never answers.
#pragma once

#include "PlayerFile.h"
#include "data/tables/GameTables.h"
#include "engine/app/Session.h"
#include "net/Requests.h"

class Player : public PlayerFile {
public:
    Player() {
        LoadGameTables();
        kelvrax::Requests::SetBaseUrl("http://127.0.0.1:1");
    }
    ~Player() { kelvrax::engine::Session::End(); }
};
