// Fields as browsers send them: name=value&name=value, with everything unusual escaped.
#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/record/Record.h"

namespace kelvrax {

class FormText {
public:
    void Add(std::string_view name, std::string_view value);
    void Add(const rec::Type& type, const void* record);  // all members; optional ones only when they are set
    const std::string& Text() const { return text_; }

    static std::map<std::string, std::string> Read(std::string_view text);
    static void Read(std::string_view text, const rec::Type& type,
                     void* record);  // fields that the record lacks are skipped

private:
    std::string text_;
};

}  // namespace kelvrax
