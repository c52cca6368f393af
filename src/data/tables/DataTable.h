// One data table: its rows in the order of the file, found by their id. A data module holds its tables as members,
//     Table<DRSound> sounds_{*this};
// fills them when it preloads and empties them when it unloads; in between the rows stay where they are.
// How tables and indexes are made stands in DataTableMaking.h, for those who register modules: it's too much to be
// compiled in every file that reads a row.
#pragma once

#include <fmt/core.h>

#include <algorithm>
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/record/Record.h"

namespace kelvrax {

class DataBase;
class TableIndex;

class DataTable {
public:
    DataTable(const DataTable&) = delete;
    DataTable& operator=(const DataTable&) = delete;

    const std::string& Name() const { return name_; }  // "Sound", for rows of DRSound
    std::string AssetPath() const;                     // "Assets/GameMain/DataTables/Sound.bytes"

    // Throws on a damaged file or a repeated id; the rows before the bad one are then in the table.
    void Read(std::string_view file);
    void Clear();

    // Sets one cell from a text. Nothing happens when the row or the column is missing; throws when the text doesn't
    // fit.
    void Set(int id, std::string_view column, std::string_view value);

    int Count() const { return static_cast<int>(positions_.size()); }
    bool HasDataRow(int id) const { return positions_.contains(id); }

protected:
    DataTable(DataBase& module, const rec::Type& list, void* rows, std::string name);
    ~DataTable() = default;
    int PositionOf(int id) const {
        const auto found = positions_.find(id);
        return found == positions_.end() ? -1 : found->second;
    }

private:
    friend class TableIndex;
    const rec::Type& Row() const { return list_.element(); }
    DataBase& module_;
    std::string name_;
    const rec::Type& list_;
    void* rows_;
    std::unordered_map<int, int> positions_;
};

template <class R>
class Table : public DataTable {
public:
    // With a name, where several tables have the same columns.
    explicit Table(DataBase& module, std::string name = "");

    const R* GetDataRow(int id) const {  // null when there is none
        const int position = PositionOf(id);
        return position < 0 ? nullptr : &rows_[position];
    }
    const std::vector<R>& GetAllDataRows() const { return rows_; }
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }

private:
    std::vector<R> rows_;
};

// Rows found by something other than their id. A module makes its indexes when it loads, in the order of their
// declaration.
class TableIndex {
public:
    TableIndex(const TableIndex&) = delete;
    TableIndex& operator=(const TableIndex&) = delete;

protected:
    explicit TableIndex(DataTable& table);
    ~TableIndex() = default;

private:
    friend class DataBase;
    virtual void Build() = 0;
    virtual void Clear() = 0;
};

namespace detail {
template <class R, class V>
R RowOf(V R::*);
template <class R, class V>
V ValueOf(V R::*);
}  // namespace detail

enum class Repeated { Refused, FirstCounts, LastCounts };

// Index<&DRAvatarFrame::MaterialId> byMaterial_{frames_}; finds the one row with a value.
template <auto Column>
class Index : public TableIndex {
public:
    using R = decltype(detail::RowOf(Column));
    using Key = decltype(detail::ValueOf(Column));

    explicit Index(Table<R>& table, Repeated repeated = Repeated::Refused);

    const R* Find(const Key& key) const {
        const auto found = rows_.find(key);
        return found == rows_.end() ? nullptr : found->second;
    }

private:
    void Build() override;
    void Clear() override;

    const Table<R>& table_;
    const Repeated repeated_;
    std::unordered_map<Key, const R*> rows_;
};

// Groups<&DRTravelPackage::GroupId, &DRTravelPackage::Index> steps_{packages_}; finds all rows with a value, in the
// order of the second column or, without one, of the table.
template <auto Column, auto Order = nullptr>
class Groups : public TableIndex {
public:
    using R = decltype(detail::RowOf(Column));
    using Key = decltype(detail::ValueOf(Column));
    using Group = std::vector<const R*>;

    explicit Groups(Table<R>& table);

    const Group& operator[](const Key& key) const {  // empty when there is none
        static const Group none;
        const auto found = groups_.find(key);
        return found == groups_.end() ? none : found->second;
    }
    const std::map<Key, Group>& All() const { return groups_; }

private:
    void Build() override;
    void Clear() override;

    const Table<R>& table_;
    std::map<Key, Group> groups_;
};

// Views<DRScene, SceneData> scenes_{rows_}; makes a record out of each row, for what a row alone can't tell.
template <class R, class T>
class Views : public TableIndex {
public:
    explicit Views(Table<R>& table);

    const T* Find(int id) const {  // null when there is none, or not yet
        const R* row = table_.GetDataRow(id);
        const std::size_t at = row ? row - table_.GetAllDataRows().data() : records_.size();
        return at < records_.size() ? &records_[at] : nullptr;
    }
    const std::vector<T>& All() const { return records_; }  // in the order of the table

private:
    void Build() override;
    void Clear() override;

    const Table<R>& table_;
    std::vector<T> records_;
};

}  // namespace kelvrax
