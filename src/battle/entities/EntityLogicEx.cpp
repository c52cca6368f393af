#include "battle/entities/EntityLogicEx.h"

#include "data/tables/assets/DataEntity.h"  // by which entities are found

namespace kelvrax {

void EntityLogicEx::SetTimeSpacePause() {
    isTimeSpacePause_ = true;
    freeze_.Begin(GetNode());
}

void EntityLogicEx::ReSumeTimeSpacePause() {
    isTimeSpacePause_ = false;
    freeze_.End();
}

void EntityLogicEx::OnHide() {
    DamageTipNum = 0;  // those that are still over it have lost it
    isTimeSpacePause_ = false;
    freeze_.End();
}

}  // namespace kelvrax
