#include "engine/record/Record.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/record/Bson.h"
#include "engine/record/Json.h"
#include "engine/record/Row.h"

namespace kelvrax {
namespace {

NAMED_ENUM(League, Bronze = 1, Silver, Gold = 7)

struct Base {
    std::int32_t _id = 0;
    FIELDS(_id)
};

struct Reward {
    std::int32_t itemId = 0;
    std::int64_t count = 1;
    std::vector<Reward> inner;
    FIELDS(itemId, count, inner)
};

struct Member : Base {
    bool Guest = true;
    std::int32_t Dynamism = 30;
    std::int64_t CoinsRes = 0;
    float Speed = 1;
    double Rate = 0.1;
    std::string Name = "none";
    rec::Bytes Face;
    rec::Time Joined{};
    League Best = League::Bronze;
    std::optional<std::int32_t> Age;
    std::shared_ptr<Reward> Last;
    std::vector<Reward> Rewards;
    std::map<League, std::string> Titles;
    std::unordered_map<std::int32_t, std::int32_t> Counts;
    FIELDS_AFTER(Base, Guest, Dynamism, CoinsRes, Speed, Rate, Name, Face, Joined, Best, Age, Last, Rewards, Titles,
                 Counts)
};

struct Row {
    std::int32_t Id = 0;
    std::int64_t Big = 0;
    std::string Name;
    float Volume = 0;
    double Rate = 0;
    bool Loop = false;
    rec::Bytes Data;
    FIELDS(Id, Big, Name, Volume, Rate, Loop, Data)
};

Member FullMember() {
    Member member;
    member._id = -5;
    member.Guest = false;
    member.CoinsRes = 12345678901234567;
    member.Speed = 0.1f;
    member.Rate = 3;
    member.Name = std::string("史\"\\\n\x01莱\0姆", 14);
    member.Face = rec::Bytes("\x00\xff\x10", 3);
    member.Joined = rec::Time(std::chrono::milliseconds(1709337599500));
    member.Best = League::Gold;
    member.Last = std::make_shared<Reward>(Reward{.itemId = 9});
    member.Rewards = {{.itemId = 1, .inner = {{.itemId = 2, .count = -3}}}, {}};
    member.Titles = {{League::Silver, "a"}, {League{99}, "b"}};
    member.Counts = {{-1, 2}};
    return member;
}

template <class Work>
std::string ErrorOf(Work work) {
    try {
        work();
    } catch (const rec::FormatError& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST_CASE("a record comes back from JSON and BSON with every member, texts with any character") {
    const Member member = FullMember();
    const std::string json = rec::ToJson(member);
    CHECK(
        json ==
        R"({"_id":-5,"Guest":false,"Dynamism":30,"CoinsRes":12345678901234567,"Speed":0.1,"Rate":3.0,"Name":"史\"\\\n\u0001莱\u0000姆",)"
        R"("Face":"AP8Q","Joined":"2024-03-01T23:59:59.500Z","Best":7,"Age":null,"Last":{"itemId":9,"count":1,"inner":[]},)"
        R"("Rewards":[{"itemId":1,"count":1,"inner":[{"itemId":2,"count":-3,"inner":[]}]},{"itemId":0,"count":1,"inner":[]}],)"
        R"("Titles":{"Silver":"a","99":"b"},"Counts":{"-1":2}})");
    CHECK(rec::ToJson(rec::FromJson<Member>(json)) == json);
    CHECK(rec::ToJson(rec::FromBson<Member>(rec::ToBson(member))) == json);
    CHECK(rec::ToJson(std::vector<std::optional<double>>{1e300, std::nullopt}) == "[1e+300,null]");
}

TEST_CASE("what servers and tables send in another form still fits") {
    const struct {
        const char *given, *becomes;
    } cases[] = {
        {R"({"dynamism":"12"})", R"("Dynamism":12,)"},
        {R"({"Dynamism":" "})", R"("Dynamism":0,)"},
        {R"({"Dynamism":"abc"})", R"("Dynamism":0,)"},
        {R"({"Dynamism":true})", R"("Dynamism":1,)"},
        {R"({"Dynamism":2.5})", R"("Dynamism":2,)"},
        {R"({"Dynamism":"3.5"})", R"("Dynamism":4,)"},
        {R"({"Dynamism":null})", R"("Dynamism":0,)"},
        {R"({"Dynamism":3000000000})", R"("Dynamism":0,)"},
        {R"({"Dynamism":1e300})", R"("Dynamism":0,)"},
        {R"({"coinsres":"9223372036854775807"})", R"("CoinsRes":9223372036854775807,)"},
        {R"({"CoinsRes":9223372036854775808})", R"("CoinsRes":0,)"},
        {R"({"DYNAMISM":1,"Dynamism":2,"unknown":[{}]})", R"("Dynamism":2,)"},
        {R"({"Guest":0})", R"("Guest":false,)"},
        {R"({"Name":15})", R"("Name":"15",)"},
        {R"({"Name":null})", R"("Name":"",)"},
        {R"({"Age":"7"})", R"("Age":7,)"},
        {R"({"Age":" "})", R"("Age":null,)"},
        {R"({"Best":"gold"})", R"("Best":7,)"},
        {R"({"Best":"Tin"})", R"("Best":1,)"},
        {R"({"Face":[0,255,-1]})", R"("Face":"AP//")"},
        {R"({"Rewards":"[{\"itemId\":4}]"})", R"("Rewards":[{"itemId":4,)"},
        {R"({"Last":"{\"itemId\":4}"})", R"("Last":{"itemId":4,)"},
        {R"({"Joined":"2024-03-02 07:59:59+08:00"})", R"("Joined":"2024-03-01T23:59:59Z")"},
        {R"({"Joined":"2024-03-01"})", R"("Joined":"2024-03-01T00:00:00Z")"},
        {R"({"Joined":"2024-02-30"})", R"("Joined":"1970-01-01T00:00:00Z")"},
    };
    for (const auto& [given, becomes] : cases) {
        CAPTURE(given);
        const std::string json = rec::ToJson(rec::FromJson<Member>(given));
        CAPTURE(json);
        CHECK(json.find(becomes) != std::string::npos);
    }
}

TEST_CASE("data of another shape is refused with the place where it stands") {
    CHECK(ErrorOf([] { rec::FromJson<Member>(R"({"Rewards":[{},{"inner":7}]})"); }) ==
          "Member.Rewards[1].inner: expected a list");
    CHECK(ErrorOf([] { rec::FromJson<Member>(R"({"Titles":{"Tin":""}})"); }) == "Member.Titles.Tin: expected League");
    CHECK(ErrorOf([] { rec::FromJson<Member>(R"({"Name":[]})"); }) == "Member.Name: expected a text");
    CHECK(ErrorOf([] { rec::FromJson<Member>("{\"a\":1,}"); }).starts_with("Member: no JSON at byte 7"));
    CHECK(ErrorOf([] { rec::FromJson<Member>(""); }) != "");
    CHECK(ErrorOf([] { rec::FromJson<Member>(std::string(1000000, '[')); }) != "");

    Reward deep;
    for (int i = 0; i < 200; ++i) deep = Reward{.inner = {deep}};
    CHECK(ErrorOf([&] { rec::FromJson<Reward>(rec::ToJson(deep)); }).ends_with("nested too deeply"));
    CHECK(ErrorOf([&] { rec::FromBson<Reward>(rec::ToBson(deep)); }).ends_with("nested too deeply"));
}

TEST_CASE("a damaged document or row is refused or read, but never beyond its end") {
    const std::string document = rec::ToBson(FullMember());
    const std::string row = rec::ToRow(Row{.Id = 1, .Big = -1, .Name = "hit", .Data = rec::Bytes("x")});
    for (std::size_t size = 0; size < document.size(); ++size) {
        const std::vector<char> cut(document.begin(),
                                    document.begin() + size);  // on the heap, where the sanitizer sees its end
        CHECK_THROWS_AS(rec::FromBson<Member>({cut.data(), size}), rec::FormatError);
    }
    for (std::size_t size = 0; size < row.size(); ++size) {
        const std::vector<char> cut(row.begin(), row.begin() + size);
        CHECK_THROWS_AS(rec::FromRow<Row>({cut.data(), size}), rec::FormatError);
    }
    engine::Log::ShowFrom(engine::LogLevel::Error);  // hundreds of unknown names
    for (std::size_t i = 0; i < document.size() * 8; ++i) {
        std::vector<char> changed(document.begin(), document.end());
        changed[i / 8] ^= static_cast<char>(1 << i % 8);
        ErrorOf([&] { rec::FromBson<Member>({changed.data(), changed.size()}); });
    }
    engine::Log::ShowFrom(engine::LogLevel::Warning);
}

TEST_CASE("rows hold their members one after the other, numbers in 7 bits a byte") {
    using namespace std::string_literals;
    const struct {
        std::int32_t id;
        std::string bytes;
    } ids[] = {{127, "\x7f"}, {128, "\x80\x01"}, {-1, "\xff\xff\xff\xff\x0f"}};
    for (const auto& [id, bytes] : ids) {
        CHECK(rec::ToRow(Base{id}) == bytes);
        CHECK(rec::FromRow<Base>(bytes + "more")._id == id);
    }
    CHECK(ErrorOf([] { rec::FromRow<Base>("\xff\xff\xff\xff\x8f\x01"); }) == "7 bit encoded int is invalid.");

    const Row row{
        .Id = 5, .Big = -2, .Name = "hit", .Volume = 0.5f, .Rate = -2, .Loop = true, .Data = rec::Bytes("\0"s)};
    const std::string bytes = rec::ToRow(row);
    CHECK(bytes == "\x05\xfe\xff\xff\xff\xff\xff\xff\xff\xff\x01\x03hit\0\0\0\x3f\0\0\0\0\0\0\0\xc0\x01\x01\0"s);
    CHECK(rec::ToRow(rec::FromRow<Row>(bytes)) == bytes);
}

TEST_CASE("a member is set by its exact name, an enumerator found by its name") {
    Row row;
    CHECK(rec::Set(row, "Volume", " 0.5 "));
    CHECK(row.Volume == 0.5f);
    CHECK(rec::Set(row, "Loop", "TRUE"));
    CHECK(row.Loop);
    CHECK_FALSE(rec::Set(row, "volume", "1"));
    for (const auto& [member, text] : {std::pair{"Id", "2.5"}, {"Id", "3000000000"}, {"Loop", "yes"}, {"Rate", "1x"}}) {
        CHECK(ErrorOf([&] { rec::Set(row, member, text); }) == fmt::format("Row.{} can't be '{}'", member, text));
    }
    CHECK(rec::NameOf(League::Silver) == "Silver");
    CHECK(rec::NameOf(League{3}) == "");
    CHECK(rec::FromName<League>("gold") == League::Gold);
    CHECK(rec::FromName<League>("Tin") == std::nullopt);
}

namespace {

struct Forgotten {
    std::int32_t a = 0;
    std::string b;
    FIELDS(a)
};
struct ForgottenFlag {
    bool a = false, b = false;
    FIELDS(b)
};
struct Unstored {
    std::int32_t operator_ = 0, b = 0;
    std::vector<void*> c;
    FIELDS(operator_)
    NOT_FIELDS(b, c)
};
struct Twice {
    std::int32_t a = 0;
    FIELDS(a, a)
};
struct NoValue {
    std::int32_t a;
    FIELDS(a)
};
const std::int32_t elsewhere = 0;
struct Foreign {
    std::int32_t a = 0;
    FIELDS(a, elsewhere)
};

template <class T>
std::string MistakeOf() {
    try {
        rec::TypeOf<T>();
    } catch (const std::logic_error& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST_CASE("a list of fields that must hold every member of its record that isn't left out on purpose") {
    CHECK(MistakeOf<Forgotten>() == "Forgotten has a member after a that its list of fields lacks");
    CHECK(MistakeOf<ForgottenFlag>() == "ForgottenFlag has a member after the beginning that its list of fields lacks");
    CHECK(MistakeOf<Twice>() == "Twice.a is listed twice");
    CHECK(MistakeOf<NoValue>() == "NoValue.a has no initial value");
    CHECK(rec::ToJson(Unstored{.operator_ = 1}) == R"({"operator":1})");
    CHECK(MistakeOf<Foreign>() == "Foreign.elsewhere is no member");
}

}  // namespace kelvrax
