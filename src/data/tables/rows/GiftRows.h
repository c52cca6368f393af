// Gift activities and their bags, the first recharge, and the gifts of each chapter.
// content/tables/schema.tsv says what each column means.
#pragma once

#include "engine/record/Record.h"

namespace kelvrax {

// Carries two conditions, each with its own argument: StartCondition goes with Parameter, and
// PrimaryCondition with PrimaryParam. Each argument is text that has to be read in the light of
// its condition.
struct DRSettingGiftActivity {
    int Id = 0;
    std::string StartCondition, Parameter;
    int PeriodType = 0, FixDayLoop = 0, Days = 0;
    std::string StartMode;
    int LimitCount = 0;
    std::string EnterScreen, MetricaActName, Desc;
    int FormId = 0, StoreId = 0, GroupId = 0, ActMaterial = 0;
    std::string MutualId;
    // These are ints, not bools like the flags in the asset rows, so values other than 0 and 1 are
    // kept as they are.
    int HideForAllBuy = 0, ResetTask = 0;
    std::string TaskCategory, ActiveBox;
    int ActiveNumId = 0;
    std::string PrimaryCondition, PrimaryParam, ActivityType;
    FIELDS(Id, StartCondition, Parameter, PeriodType, FixDayLoop, Days, StartMode, LimitCount, EnterScreen,
           MetricaActName, Desc, FormId, StoreId, GroupId, ActMaterial, MutualId, HideForAllBuy, ResetTask,
           TaskCategory, ActiveBox, ActiveNumId, PrimaryCondition, PrimaryParam, ActivityType)
};

// Belongs to an activity through ActivityId. Both rows have a LimitCount and a StoreId of their
// own, so take care which of the two is being read.
struct DRSettingGiftBag {
    int Id = 0, ActivityId = 0, LimitCount = 0, LimitService = 0;
    // Text here, although ActMaterial on the activity is an int. PrimaryMaterial and
    // CustomizedMaterial are text as well.
    std::string MaterialId;
    // Price is a whole number, so it cannot carry a fraction of its unit.
    int BagType = 0, Price = 0, StoreId = 0;
    std::string PrimaryMaterial, CustomizedMaterial;
    int TakeCount = 0, RandomCount = 0, Multiple = 0;
    std::string Title;
    int UnlockDay = 0;
    std::string Optional;
    int MailEnabled = 0;
    std::string UniqueCode;
    FIELDS(Id, ActivityId, LimitCount, LimitService, MaterialId, BagType, Price, StoreId, PrimaryMaterial,
           CustomizedMaterial, TakeCount, RandomCount, Multiple, Title, UnlockDay, Optional, MailEnabled, UniqueCode)
};

struct DRSettingFirstRecharge {
    int Id = 0;
    // Discount is text, so nothing can be calculated from it without parsing.
    std::string Name, TipDesr, Discount, Rewards;
    int ProductId = 0;
    FIELDS(Id, Name, TipDesr, Discount, Rewards, ProductId)
};

// Like DRSettingFirstRecharge, but tied to a world by WorldId, so there can be a gift for each
// chapter.
struct DRSettingChapterGift {
    int Id = 0;
    std::string ChapterName, TipDesr, Discount, Rewards;
    int ProductId = 0, WorldId = 0;
    std::string Model;
    FIELDS(Id, ChapterName, TipDesr, Discount, Rewards, ProductId, WorldId, Model)
};

}  // namespace kelvrax
