/*
 * Checks how numbers, identifiers, names and enumerators are turned into text and back, and that
 * shuffling can be repeated. Several functions look alike but round or parse by different rules,
 * and the cases pin those differences down. Before replacing one with another, compare their
 * expected results here.
 */
#include <doctest/doctest.h>

#include <set>

#include "framework/CollectionUtils.h"
#include "framework/text/EnumExtensions.h"
#include "framework/text/InvariantCulture.h"
#include "framework/text/NumberUtil.h"
#include "framework/text/StringUtility.h"

using namespace kelvrax;

// The values are neither ascending nor without gaps, so a lookup that mixes up position and value
// fails.
NAMED_ENUM(Hardness, Normal = 3, Hard = 7, Hell = 5)

TEST_CASE("numbers are shortened to four digits and a suffix") {
    // The next suffix starts at 9999.5 of the current unit, where rounding would need a fifth
    // digit: 9'999'499 is still "9999k", 9'999'500 is "10m". Below 1000 units there is one
    // decimal, with a trailing zero dropped, so 999.96 gives "1000". Negative numbers give "0".
    const std::pair<double, std::string_view> cases[] = {{0, "0"},
                                                         {-5, "0"},
                                                         {0.25, "0.2"},
                                                         {12.34, "12.3"},
                                                         {999.96, "1000"},
                                                         {9'999.4, "9999"},
                                                         {9'999.5, "10k"},
                                                         {12'345, "12.3k"},
                                                         {999'999, "1000k"},
                                                         {1'234'567, "1235k"},
                                                         {9'999'499, "9999k"},
                                                         {9'999'500, "10m"},
                                                         {12'345'678, "12.3m"},
                                                         {1'234'567'890, "1235m"},
                                                         {2.5e10, "25b"},
                                                         {1.5e12, "1500b"},
                                                         {9.9995e12, "10t"},
                                                         {3e15, "3000t"}};
    for (const auto& [number, text] : cases) CHECK(NumberUtil::Short(number) == text);
    // Unlike Short, this keeps the sign, but not on a number that rounds to zero.
    CHECK(NumberUtil::coverNegativeNumber(-1'234) == "-1234");
    CHECK(NumberUtil::coverNegativeNumber(-0.01) == "0");

    // As a double, 1.005 is slightly less than that, so it rounds to 1.00, and the zeros are
    // dropped.
    CHECK(NumberUtil::format(1.005, 2) == "1");
    CHECK(NumberUtil::format(-0.001, 1) == "0");
    CHECK(NumberUtil::formatPercent(0.1234) == "12.3%");
    CHECK(NumberUtil::formatPercentTwo(0.12345) == "12.34%");
    CHECK(NumberUtil::FormatPercentWithTwoDecimals(0.5) == "50.00%");
    CHECK(NumberUtil::Round(2.345f, 2) == doctest::Approx(2.35));
    // Halves go away from zero here, while Short turned 0.25 into "0.2".
    CHECK(NumberUtil::Round(-1.25f, 1) == doctest::Approx(-1.3));
    CHECK(NumberUtil::FormatH_M_S(3'725) == "1h2m5s");
    CHECK(NumberUtil::FormatH_M_S(3'600) == "1h");
    CHECK(NumberUtil::FormatBigNumberByDouble(999) == "999");
    CHECK(NumberUtil::FormatBigNumberByDouble(1'250) == "1.3K");
    // Qi stands for 10^18 and is the last suffix used for this number, so the part before it
    // grows: 2.5e24 / 10^18 = 2500000.
    CHECK(NumberUtil::FormatBigNumberByDouble(2.5e24) == "2500000.0Qi");
    CHECK(NumberUtil::NumberToBase32(32) == "10");
    // The digits run from 0 to 9 and on from A, so V is 10 + 21 = 31.
    CHECK(NumberUtil::NumberToBase32(31) == "V");
}

TEST_CASE("identifiers have the standard form and differ") {
    std::set<std::string> all;
    for (int i = 0; i < 100; ++i) all.insert(NumberUtil::getUUID());
    CHECK(all.size() == 100);
    for (const std::string& id : all) {
        CHECK(id.size() == 36);
        CHECK(id.find_first_not_of("0123456789abcdef-") == id.npos);
        // In a random UUID the character at 14 is the version, 4, and the one at 19 holds the
        // variant, which leaves 8, 9, a or b.
        CHECK(id[14] == '4');
        CHECK(std::string_view("89ab").find(id[19]) != std::string_view::npos);
    }
}

TEST_CASE("names for analytics are in snake case") {
    CHECK(StringUtility::CamelCaseToSnakeCase("HomeProfile") == "home_profile");
    // Each capital starts a new word, so an abbreviation falls apart into letters.
    CHECK(StringUtility::CamelCaseToSnakeCase("HPBar") == "h_p_bar");
    CHECK(StringUtility::CamelCaseSpaceToSnakeCase("Arp's Weekend GEMS") == "arps_weekendgems");
    CHECK(StringUtility::CamelCaseToUnderlineSnakeCase("Max HP") == "max_hp");
    // The space and the plus sign become an underscore each, hence two in a row, and the percent
    // sign is dropped.
    CHECK(StringUtility::CamelCaseToNoPercentSnakeCase("Attack +5%") == "attack__5");
    // The first number is coloured only while it is below the second. Both equal, as in the next
    // check, counts as enough.
    CHECK(StringUtility::ToComparingFormat(5, 10'000, "#f00") == "<color=#f00>5</color>/10k");
    CHECK(StringUtility::ToComparingFormat(10, 10, "#f00") == "10/10");
    CHECK(StringUtility::InvariantCultureToString(0.1) == "0.1");
}

TEST_CASE("numbers are read the same in every language") {
    CHECK(InvariantCulture::Float::Parse(" 1,5 ") == 1.5f);
    CHECK(InvariantCulture::Float::Parse("1/5") == 1.5f);
    // Double takes a comma for a thousands separator and skips it, giving 15, whereas Float takes
    // it for the decimal point and gives 1.5.
    CHECK(InvariantCulture::Double::Parse("1,5") == 15);
    CHECK(InvariantCulture::Double::Parse("+1,500.25") == 1500.25);
    CHECK_THROWS(InvariantCulture::Double::Parse("1.5x"));
    CHECK_THROWS(InvariantCulture::Float::Parse(" "));
    double number = 7;
    // TryParse is stricter than Parse: it refuses the comma and leaves the variable as it was.
    CHECK(!InvariantCulture::Double::TryParse("1,5", number));
    CHECK(number == 7);
}

TEST_CASE("enumerators are found by name or number") {
    Hardness hardness{};
    CHECK(EnumExtensions::TryToEnum(" hell ", hardness));
    CHECK(hardness == Hardness::Hell);
    CHECK(EnumExtensions::TryToEnum("7", hardness));
    CHECK(hardness == Hardness::Hard);
    for (const std::string_view text : {"4", "", "Harder"}) {
        // Set anew each time, to show that a failed lookup overwrites the old value with Normal
        // and doesn't keep it.
        hardness = Hardness::Hard;
        CHECK(!EnumExtensions::TryToEnum(text, hardness));
        CHECK(hardness == Hardness::Normal);
    }
}

TEST_CASE("shuffling keeps what is there and follows the seed") {
    engine::Random::Seed(7);
    std::vector<int> list{1, 2, 3, 4, 5, 6, 7, 8}, same = list;
    CollectionUtils::Shuffle(list);
    // This holds for the seed chosen here. Another seed, or another use of the random numbers in
    // Shuffle, could by chance leave the order unchanged.
    CHECK(list != same);
    engine::Random::Seed(7);
    CollectionUtils::Shuffle(same);
    CHECK(list == same);
    std::sort(list.begin(), list.end());
    CHECK(list == std::vector<int>{1, 2, 3, 4, 5, 6, 7, 8});
}
