// Base of the data modules: a module holds a group of tables and answers questions about them. Its life is driven by
// DataComponent. What a module makes of its rows it makes in OnLoad, and drops in OnUnload.
#pragma once

#include <string>
#include <vector>

#include "data/tables/DataTable.h"
#include "engine/app/Events.h"

namespace kelvrax {

class DataBase {
public:
    DataBase() = default;
    DataBase(const DataBase&) = delete;
    DataBase& operator=(const DataBase&) = delete;
    virtual ~DataBase() = default;

    std::string Name() const;  // "Vantor.Data.DataSound"

    void Init() { OnInit(); }
    void Preload();  // reads the tables; a failure is logged, and calling it again tries again
    bool IsPreloadReady() const;
    void Load();    // from here on the module answers
    void Unload();  // other modules may point to its rows: they have to load again, too
    void Shutdown() { OnShutdown(); }

    const std::vector<DataTable*>& Tables() const { return tables_; }

protected:
    virtual void OnInit() {}
    virtual void OnPreload() {}
    virtual void OnLoad() {}
    virtual void OnUnload() {}
    virtual void OnShutdown() {}

    // Until the module is unloaded.
    template <class E, class F>
    void Subscribe(F handler) {
        subscriptions_.push_back(engine::Events::Subscribe<E>(std::move(handler)));
    }

private:
    friend class DataTable;
    friend class TableIndex;
    friend class DataComponent;
    enum class State { Empty, Loading, Loaded };

    std::vector<DataTable*> tables_;
    std::vector<TableIndex*> indexes_;
    std::vector<bool> loadedFlag_;  // of each table
    std::vector<engine::Subscription> subscriptions_;
    State state_ = State::Empty;
};

}  // namespace kelvrax
