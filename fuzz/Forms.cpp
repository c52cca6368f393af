#include "Fuzz.h"
#include "net/FormText.h"

using namespace kelvrax;

namespace {

struct Filled {
    std::string name;
    std::optional<std::int32_t> count;
    std::vector<std::int32_t> list;
    FIELDS(name, count, list)
};

const Fuzz form("form", {"name=a%20b+%E5%8F%B2&count=5&list=%5B1%2C2%5D&other=1"}, [](std::string_view input) {
    Filled filled;
    FormText::Read(input, rec::TypeOf<Filled>(), &filled);
});

}  // namespace
