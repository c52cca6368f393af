// The slime expedition's levels, tasks and boxes.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

struct DRSlimeExpeditionLevel {
    int Id = 0, ExpeditionLevel = 0, UpgradeExp = 0, TaskCount = 0;
    // One text cell holds this for the whole level, so it has to be parsed before a quality can be
    // drawn.
    std::string TaskQualityProbability;
    FIELDS(Id, ExpeditionLevel, UpgradeExp, TaskCount, TaskQualityProbability)
};

// Holds the wording of a task. DRSlimeExpeditionTask points here through TaskConfigID and adds
// quality and rewards, so one wording can serve tasks of several qualities.
struct DRSlimeExpeditionTaskConfig {
    int Id = 0;
    std::string TaskName, TaskDesc;
    int ItemId = 0;
    std::string TaskRewars;
    FIELDS(Id, TaskName, TaskDesc, ItemId, TaskRewars)
};

struct DRSlimeExpeditionTask {
    int Id = 0, TaskConfigID = 0;
    std::string TaskQuality, Rewards;
    FIELDS(Id, TaskConfigID, TaskQuality, Rewards)
};

// Found by the text in TaskQuality, which the task rows carry too. Experience, time and reward
// counts are set here once per quality, so a change affects all tasks of that quality.
struct DRSlimeExpeditionTaskQuality {
    int Id = 0;
    std::string TaskQuality;
    int Exp = 0;
    float TimeConsuming = 0;
    int SlimeCount = 0, MainRewardCount = 0, SecRewardCount = 0, DifferentElement = 0;
    FIELDS(Id, TaskQuality, Exp, TimeConsuming, SlimeCount, MainRewardCount, SecRewardCount, DifferentElement)
};

struct DRSlimeExpeditionBoxs {
    int Id = 0;
    std::string Rewards;
    // Each box has its own number, and the row neither bounds it nor relates it to those of the
    // other boxes.
    double Probability = 0;
    FIELDS(Id, Rewards, Probability)
};

}  // namespace kelvrax
