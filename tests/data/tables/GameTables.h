// The game's own tables, loaded once for all tests that need them.
#pragma once

#include "data/tables/DataComponent.h"

inline void LoadGameTables() {
    using kelvrax::DataComponent;
    if (DataComponent::DataCount() > 0) return;
    DataComponent::Start();
    DataComponent::PreLoadBaseData();
    DataComponent::PreLoadFunctionData();
    DataComponent::LoadBaseData();
    DataComponent::LoadFunctionData();
}
