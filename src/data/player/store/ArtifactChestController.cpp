/*
 * Counts the exchanges of two chests, each in a single record stamped with its day. Nothing runs
 * at midnight: the first read on another date sets the count to 0.
 */
#include "data/player/store/ArtifactChestController.h"

#include "framework/ServerTimeComponent.h"
#include "framework/storage/StoreNowOrLater.h"

namespace kelvrax {
namespace {

// The date must be spelled as GetServerDateStr spells it, or the next read takes it for another
// day and drops the count.
template <class T>
void SetExchanges(const std::string& date, int exchangeTimes) {
    Single<T>::Change([&](T& chest) {
        chest.ResetDate = date;
        chest.ExchangeTimes = exchangeTimes;
    });
}

template <class T>
const T& Today() {
    const std::string today = ServerTimeComponent::GetServerDateStr();
    if (Single<T>::Get().ResetDate != today) StoreToShow([&] { SetExchanges<T>(today, 0); });
    // Fetched again, so that the caller sees the record as it is after the reset.
    return Single<T>::Get();
}

}  // namespace

const DailyArtifactChestDto& ArtifactChestController::GetDailyArtifactChestInfo() {
    return Today<DailyArtifactChestDto>();
}
const DailyRelicChestDto& ArtifactChestController::GetDailyRelicChestInfo() {
    return Today<DailyRelicChestDto>();
}
void ArtifactChestController::ResetDailyArtifactChest(const std::string& date, int exchangeTimes) {
    SetExchanges<DailyArtifactChestDto>(date, exchangeTimes);
}
void ArtifactChestController::ResetDailyRelicChest(const std::string& date, int exchangeTimes) {
    SetExchanges<DailyRelicChestDto>(date, exchangeTimes);
}

}  // namespace kelvrax
