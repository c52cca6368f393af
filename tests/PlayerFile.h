// A player's file in a folder of its own, for one test.
#pragma once

#include <fstream>

#include "TemporaryFolder.h"
#include "engine/base/Deployment.h"
#include "engine/base/SaveFolder.h"
#include "framework/storage/DBComponent.h"

// A ready key: making one out of a password takes longer than most tests.
inline const std::string& UseReadyKey() {
    static const std::string key = "x'" + std::string(64, 'a') + "'";
    kelvrax::engine::Deployment::Set("DatabasePassword", key);
    return key;
}

class PlayerFile {
public:
    PlayerFile() {
        kelvrax::engine::SaveFolder::Set(folder_.Path());
        std::ofstream(folder_ / "device-id") << std::string(32, 'd');  // draws go by it
        UseReadyKey();
        Reopen();
    }
    ~PlayerFile() { kelvrax::DBComponent::Close(); }
    void Reopen() { kelvrax::DBComponent::Init("player"); }

    static int VersionsRaisedBy(const std::function<void()>& work) {
        const int before = kelvrax::DBComponent::GetDataVersion();
        work();
        return kelvrax::DBComponent::GetDataVersion() - before;
    }

private:
    TemporaryFolder folder_;
};
