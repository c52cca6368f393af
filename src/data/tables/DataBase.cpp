#include "data/tables/DataBase.h"

#include <cxxabi.h>

#include <filesystem>

#include "data/tables/TableOverrides.h"
#include "engine/base/Log.h"
#include "engine/device/SafeFile.h"

namespace kelvrax {
namespace {

// The build makes the tables beside the programs that read them.
std::string FileOf(const DataTable& table) {
    static const std::filesystem::path folder =
        std::filesystem::read_symlink("/proc/self/exe").parent_path() / "tables";
    return engine::SafeFile::Read(folder / (table.Name() + ".bytes"));
}

}  // namespace

std::string DataBase::Name() const {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(*this).name(), nullptr, nullptr, nullptr), std::free);
    const std::string_view type = name.get();
    return "Vantor.Data." + std::string(type.substr(type.rfind(':') + 1));
}

void DataBase::Preload() {
    loadedFlag_.assign(tables_.size(), false);
    for (std::size_t i = 0; i < tables_.size(); ++i) {
        DataTable& table = *tables_[i];
        try {
            table.Read(FileOf(table));
            TableOverrides::Apply(table, *this);
            loadedFlag_[i] = true;
        } catch (const std::exception& error) {
            engine::Log::Error("Can not load data table '{0}' from '{0}' with error message '{1}'.", table.AssetPath(),
                               error.what());
        }
    }
    OnPreload();
}

bool DataBase::IsPreloadReady() const {
    return loadedFlag_.size() == tables_.size() &&
           std::find(loadedFlag_.begin(), loadedFlag_.end(), false) == loadedFlag_.end();
}

void DataBase::Load() {
    loadedFlag_.resize(tables_.size());
    for (std::size_t i = 0; i < tables_.size(); ++i) {
        if (!loadedFlag_[i]) throw std::runtime_error("Can not get data table " + tables_[i]->Name());
    }
    state_ = State::Loading;
    try {
        for (TableIndex* index : indexes_) {
            index->Clear();
            index->Build();
        }
        OnLoad();
    } catch (...) {
        state_ = State::Empty;
        throw;
    }
    state_ = State::Loaded;
}

void DataBase::Unload() {
    state_ = State::Empty;
    subscriptions_.clear();
    loadedFlag_.clear();
    OnUnload();
    for (TableIndex* index : indexes_) index->Clear();
    for (DataTable* table : tables_) table->Clear();
}

}  // namespace kelvrax
