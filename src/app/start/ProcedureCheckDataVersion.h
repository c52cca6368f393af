// Makes sure that the newest copy of the player's file is the one that they play with: the one on this device, or the
// one in the cloud. Where both have something that the other lacks, the player chooses.
#pragma once

#include "app/start/StartProcedure.h"
#include "framework/AppUtility.h"
#include "net/archive/ArchiveBackend.h"

namespace kelvrax {

class ProcedureCheckDataVersion final : public StartProcedure, public IProcedureLoginBase {
public:
    ProcedureCheckDataVersion() : StartProcedure("09_ProcedureCheckDataVersion", LoadingState::CheckDataVersion) {}

    enum class Newest { OnDevice, InCloud, Unclear };
    struct Copies {
        bool hasPlayedHere = false, hasPlayedThere = false;
        bool isReadableHere = true;
        int versionHere = 0, versionThere = 0;
        bool isOurs = false;  // this device has made or taken the copy in the cloud, and nobody has changed it since
    };
    static Newest Compare(const Copies& copies);

private:
    Task<> Work() override;
    void OnLeave() override;
    const char* WhyItFailed() const override;

    Task<bool> TakesCloud(const ArchiveCopy& copy);
    Task<bool> AskForCloud(const ArchiveCopy& copy);  // the player's choice
    Task<> TakeFromCloud(const OriginalGameData& archive);
    Task<> FollowLoss();
    static void Show(LoadingState state);
};

}  // namespace kelvrax
