// Checks what the cells of the tables refer to, as the schema's column "refers to" says:
//   Table, Table.Column, A+B       an id, a value of that column, either (or a plain word)
//   A|B, 1=x|2=y                   one of these
//   terms, terms Home/             a term that has a text
//   sprite                         a drawing's name
//   form                           the id of a form that has a layout
//   asset                          the path of an asset; where it shows a drawing, there is one
//   reward, goods                  1002&500#4003&20; also a bare id
//   ids# T, list#& T,int32, fields& T,int32      pieces joined by these characters
//   json, json T                   JSON; its elements or keys are ids of T
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "tools/tables/Tables.h"

namespace kelvrax::tables {

class References {
public:
    // The folder that holds tables/, texts/, sprites/ and forms/.
    References(Tables& tables, const std::string& content);
    void Check();

private:
    using Words = std::vector<std::string>;  // everything wrong with one value
    void CheckTable(const Table& table);
    Words Problems(std::string_view refersTo, std::string_view value);
    void One(std::string_view target, std::string_view value, Words& out);
    void Reward(std::string_view value, Words& out);
    void Json(std::string_view target, std::string_view value, Words& out);
    void List(std::string_view form, std::string_view targets, std::string_view value, Words& out);
    bool HasPicture(std::string_view asset) const;
    bool HasTerm(std::string_view beginning, std::string_view name) const;
    const std::unordered_set<std::string>* Keys(const std::string& target);  // null: there is no such table

    Tables& tables_;
    std::unordered_set<std::string> terms_, termEnds_, sprites_, forms_;
    std::unordered_map<std::string, std::unordered_set<std::string>> keys_;
};

}  // namespace kelvrax::tables
