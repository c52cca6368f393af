#include "data/tables/DataComponent.h"

#include "engine/base/Log.h"

namespace kelvrax {
namespace {

constexpr std::string_view BaseData[] = {
    "Vantor.Data.DataAssetPath", "Vantor.Data.DataUI",        "Vantor.Data.DataItem",  "Vantor.Data.DataEntity",
    "Vantor.Data.DataSound",     "Vantor.Data.DataPoolParam", "Vantor.Data.DataScene", "Vantor.Data.DataStore"};

bool IsBase(const DataBase& module) {
    return std::count(std::begin(BaseData), std::end(BaseData), module.Name());
}

std::vector<DataBase*> Chosen(bool base) {
    std::vector<DataBase*> modules = DataComponent::GetAllData();
    std::erase_if(modules, [&](const DataBase* module) { return IsBase(*module) != base; });
    return modules;
}

}  // namespace

std::vector<DataComponent::Held> DataComponent::held_;
bool DataComponent::loading_ = false;

void DataComponent::Start() {
    for (const auto& [name, add] : engine::Registry<DataAdder>::All()) add();
    for (DataBase* module : GetAllData()) module->Init();
}

void DataComponent::Shutdown() {
    while (!held_.empty()) {
        held_.back().module->Shutdown();
        held_.back().forget();
        held_.pop_back();
    }
}

DataBase* DataComponent::GetData(std::string_view name) {
    for (const Held& held : held_) {
        if (held.module->Name() == name) return held.module.get();
    }
    return nullptr;
}

std::vector<DataBase*> DataComponent::GetAllData() {
    std::vector<DataBase*> modules;
    for (const Held& held : held_) modules.push_back(held.module.get());
    return modules;
}

std::vector<DataBase*> DataComponent::GetPreloadBaseData() {
    return Chosen(true);
}
std::vector<DataBase*> DataComponent::GetPreloadFunctionData() {
    return Chosen(false);
}

void DataComponent::UnLoadAllData() {
    for (DataBase* module : GetAllData()) module->Unload();
}

void DataComponent::Add(Held held) {
    const auto lower =
        std::find_if(held_.begin(), held_.end(), [&](const Held& other) { return other.priority < held.priority; });
    held_.insert(lower, std::move(held));
}

void DataComponent::Remove(DataBase& module) {
    module.Unload();
    module.Shutdown();
    const auto found =
        std::find_if(held_.begin(), held_.end(), [&](const Held& held) { return held.module.get() == &module; });
    found->forget();
    held_.erase(found);
}

void DataComponent::PreLoad(const std::vector<DataBase*>& modules) {
    for (DataBase* module : modules) module->Preload();
}

void DataComponent::Load(const std::vector<DataBase*>& modules) {
    struct Loading {
        Loading() { loading_ = true; }
        ~Loading() { loading_ = false; }
    } const loading;
    for (DataBase* module : modules) {
        if (module->state_ != DataBase::State::Loaded) module->Load();
    }
}

// A module that isn't read yet belongs to the later group: it can't help, and its tables are empty.
void DataComponent::LoadFirst(DataBase& module) {
    if (module.state_ == DataBase::State::Empty && module.IsPreloadReady()) module.Load();
}

void DataComponent::Fail(std::string_view type, std::string_view what) {
    throw std::runtime_error(fmt::format("Data Type '{}' {}.", type, what));
}

}  // namespace kelvrax
