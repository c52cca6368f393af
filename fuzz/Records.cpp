#include "Fuzz.h"
#include "data/tables/DataBase.h"
#include "data/tables/DataTableMaking.h"
#include "data/tables/enemies/ChapterMonsterRuntimeProvider.h"
#include "engine/record/Bson.h"
#include "engine/record/Json.h"
#include "engine/record/Row.h"
#include "framework/encoding/EncodeUtility.h"

using namespace kelvrax;

namespace {

struct DRFuzzed {
    int Id = 0;
    std::int64_t Big = 0;
    std::string Name;
    double Rate = 0;
    bool Flag = false;
    rec::Bytes Data;
    FIELDS(Id, Big, Name, Rate, Flag, Data)
};

struct Fuzzed {
    int Id = 0;
    std::string Name;
    std::optional<double> Rate;
    rec::Time Day{};
    rec::Bytes Face;
    std::vector<Fuzzed> Inner;
    std::map<int, std::string> Names;
    FIELDS(Id, Name, Rate, Day, Face, Inner, Names)
};

Fuzzed Example() {
    Fuzzed example{.Id = 7, .Name = "史莱姆", .Rate = 0.5, .Face = rec::Bytes("abc"), .Names = {{1, "a"}, {-2, "b"}}};
    example.Inner = {example, {}};
    return example;
}

std::string Table() {
    std::string file;
    for (int id = 1; id <= 3; ++id) {
        const std::string row = rec::ToRow(DRFuzzed{.Id = id, .Big = -id, .Name = "hit", .Data = rec::Bytes("x")});
        rec::WriteEncoded(static_cast<std::int64_t>(row.size()), rec::Kind::Int32, file);
        file += row;
    }
    return file;
}

// World 3 with one enemy in wave 101, and its level 71.
std::string PackedWorld() {
    using namespace std::string_literals;
    return "CMR2\3\0\0\0\1\0\0\0\x65\0\0\0\x0d\0\0\0"s + "ES2\1\x47\1\5\0\1\0\0\xc8\x42"s + "\1\0\0\0\x47\0\0\0"s +
           std::string(152, '\0');
}

struct FuzzedData : DataBase {
    ::kelvrax::Table<DRFuzzed> rows{*this};
};

const Fuzz table("table", {Table()}, [](std::string_view input) {
    static FuzzedData data;
    data.rows.Read(input);
});
const Fuzz world("world", {PackedWorld()}, [](std::string_view input) {
    const std::vector<DRChapterMonsterRuntime> worlds = {{.WorldId = 3,
                                                          .LevelIds = "101",
                                                          .AttributeIds = "71",
                                                          .Payload = rec::Bytes(EncodeUtility::CompressGZip(input))}};
    ChapterMonsterRuntimeProvider provider;
    provider.Reset(worlds);
    provider.GetSpawnRows(101);
});
const Fuzz json("json", {rec::ToJson(Example())}, [](std::string_view input) { rec::FromJson<Fuzzed>(input); });
const Fuzz bson("bson", {rec::ToBson(Example())}, [](std::string_view input) { rec::FromBson<Fuzzed>(input); });

}  // namespace
