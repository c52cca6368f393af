/*
 * Reads the command line in one pass from left to right into an Options value. Every option but
 * --help and --dev takes the argument after it, and small parsers for numbers, sizes, lists and
 * pairs check that text; what they can't read ends the reading with a std::invalid_argument that
 * says which option was meant. The options that let the game walk by itself are all turned into
 * lines of one script text, so that --do, --script, --frames and --shot need no fields of their
 * own.
 */
#include "app/Options.h"

#include <charconv>
#include <cstdio>
#include <stdexcept>

#include "app/DeveloperSteps.h"
#include "engine/device/SafeFile.h"
#include "ui/LanguageNormalizeUtility.h"

namespace kelvrax {
namespace {

// The whole text has to be the number: std::from_chars stops at the first character that doesn't
// fit, and an end before the last character is refused. So "12a", " 5", "+5" and an empty text
// throw, as do negative numbers and those too large for N.
template <class N>
N Number(const std::string& option, const std::string& text) {
    N value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size() || value < 0) {
        throw std::invalid_argument(fmt::format("{} needs a number, not '{}'", option, text));
    }
    return value;
}

// Both sides may be 100 to 8000, the limits included. The zeros at the start make a side that
// wasn't read fall below the limit as well.
engine::Vec2 Size(const std::string& text) {
    int width = 0, height = 0;
    if (std::sscanf(text.c_str(), "%dx%d", &width, &height) != 2 || width < 100 || height < 100 || width > 8000 ||
        height > 8000) {
        throw std::invalid_argument(fmt::format("--size needs something like 562x1218, not '{}'", text));
    }
    return {static_cast<float>(width), static_cast<float>(height)};
}

// An empty text gives an empty list and a comma at the end adds nothing, but a gap as in
// "101,,108" throws, since Number gets an empty part.
std::vector<int> Numbers(const std::string& option, const std::string& text) {
    std::vector<int> numbers;
    std::stringstream parts(text);
    for (std::string part; std::getline(parts, part, ',');) numbers.push_back(Number<int>(option, part));
    return numbers;
}

// "115x2,108x2", "100006@181"
Options::Numbered Pairs(const std::string& option, const std::string& text, char sign) {
    Options::Numbered pairs;
    std::stringstream parts(text);
    for (std::string part; std::getline(parts, part, ',');) {
        // Splits at the first sign only, so "115x2" becomes {115, 2}, while "115x2x3" fails in
        // Number, which gets "2x3" for the second half.
        const std::size_t middle = part.find(sign);
        if (middle == part.npos)
            throw std::invalid_argument(fmt::format("{} needs something like 115{}4, not '{}'", option, sign, part));
        pairs.emplace_back(Number<int>(option, part.substr(0, middle)), Number<int>(option, part.substr(middle + 1)));
    }
    return pairs;
}

}  // namespace

// "101,108:104,106" gives duel {101, 108} and rivals {104, 106}. Only the first colon divides; a
// second one would land in the rivals' text and be refused there as no number.
void Options::Duel(const std::string& text) {
    const std::size_t middle = text.find(':');
    if (middle == text.npos) throw std::invalid_argument("--duel needs two teams, like 101,108:104,106");
    duel = Numbers("--duel", text.substr(0, middle));
    rivals = Numbers("--duel", text.substr(middle + 1));
}

Options Options::Read(int count, const char* const* arguments) {
    Options options;
    // The picture and the frames are kept aside until all arguments are read, because their steps
    // belong after those of --do and --script, wherever they stand on the command line.
    std::string picture;
    // -1 stands for not given, which lets --frames 0 still add its step.
    int frames = -1;
    // Argument 0 is the program itself.
    for (int i = 1; i < count; ++i) {
        const std::string option = arguments[i];
        // The order of this chain matters. The two flags without a value come first, then the
        // check for the last argument, so that each arguments[++i] below it has something to read.
        // A value is taken as it stands, even if it looks like an option: after --save, "--dev" is
        // a folder. Given twice, an option keeps its last value; only --do and --script add to
        // what is there, each with a line break so that its last step doesn't run into the next
        // one's first.
        if (option == "--help")
            options.help = true;
        else if (option == "--dev")
            options.development = true;
        else if (i + 1 == count)
            throw std::invalid_argument(fmt::format("{} isn't known, or lacks its value; see --help", option));
        else if (option == "--size")
            options.size = Size(arguments[++i]);
        else if (option == "--save")
            options.saveFolder = arguments[++i];
        else if (option == "--account")
            options.account = arguments[++i];
        else if (option == "--language")
            options.language = LanguageNormalizeUtility::NormalizeSupported(arguments[++i]);
        else if (option == "--seed")
            options.seed = Number<std::uint64_t>(option, arguments[++i]);
        else if (option == "--speed")
            options.speed = Number<float>(option, arguments[++i]);
        else if (option == "--arena")
            options.arena = Numbers(option, arguments[++i]);
        else if (option == "--duel")
            options.Duel(arguments[++i]);
        else if (option == "--talents")
            options.talents = Numbers(option, arguments[++i]);
        else if (option == "--foes")
            options.foes = Numbers(option, arguments[++i]);
        else if (option == "--battle")
            options.battle = Number<int>(option, arguments[++i]);
        else if (option == "--wave")
            options.wave = Number<int>(option, arguments[++i]);
        else if (option == "--team")
            options.team = Numbers(option, arguments[++i]);
        else if (option == "--stars")
            options.stars = Number<int>(option, arguments[++i]);
        else if (option == "--wear")
            options.wear = Pairs(option, arguments[++i], 'x');
        else if (option == "--artifact")
            options.artifacts = Pairs(option, arguments[++i], '@');
        else if (option == "--relic")
            options.relics = Pairs(option, arguments[++i], '@');
        else if (option == "--elements")
            options.elements = Number<int>(option, arguments[++i]);
        else if (option == "--form")
            options.form = arguments[++i];
        else if (option == "--do")
            options.script += std::string(arguments[++i]) + '\n';
        else if (option == "--script")
            options.script += engine::SafeFile::Read(arguments[++i]) + '\n';
        else if (option == "--frames")
            frames = Number<int>(option, arguments[++i]);
        else if (option == "--shot")
            picture = arguments[++i];
        else
            throw std::invalid_argument(fmt::format("{} isn't known; see --help", option));
    }
    // Frames go before the picture: "--shot a.png --frames 30" also ends with the lines "frames
    // 30" and "shot a.png", so the picture is taken after the waiting.
    if (frames >= 0) options.script += fmt::format("frames {}\n", frames);
    if (!picture.empty()) options.script += fmt::format("shot {}\n", picture);
    return options;
}

// The general steps are written out by hand here and have to match what Script::Read accepts, so a
// change there needs one here. The developers' steps come from DeveloperStep::Help().
std::string Options::Help() {
    return "./play [OPTIONS]\n"
           "  --size WxH       the window, in pixels\n"
           "  --save FOLDER    where the player's data is kept; another folder is another device\n"
           "  --account NAME   signs in as this one, new or known; F10 shows all accounts in the game\n"
           "  --language NAME  English, for who has chosen none\n"
           "  --seed N         the same chance each time\n"
           "  --speed X        of the game\n"
           "  --dev            with the developers' panels\n"
           "  --form NAME      only this form, filled with sample data\n"
           "  --arena IDS      only a battle: these heroes at their best, against a wave that comes again\n"
           "  --duel IDS:IDS   the same against other heroes, as in the arena\n"
           "  --talents IDS    of a guild, for the first team: as in the guild war\n"
           "  --foes IDS       of these enemies\n"
           "  --battle WORLD   the same in a world: 105 is world 5 in hard, 205 in hell\n"
           "  --wave N         from this wave on, as all battles do then\n"
           "  --team IDS       with these heroes\n"
           "  --stars N        that they have\n"
           "  --wear 115x4     and pieces of sets: 108x2,115x2\n"
           "  --artifact 100006@181   and artifacts, at a level; each goes to its hero, else to the first without one\n"
           "  --relic 204002@15       and relics, with stars\n"
           "  --elements 90           and the talents of their elements, up to that layer\n"
           "  --frames N       ends after so many frames\n"
           "  --shot FILE.png  then saves a picture\n"
           "  --do STEPS       walks by itself, then ends; steps are separated by ';' or stand on lines of their own\n"
           "  --script FILE    the same, from a file\n"
           "Steps:\n"
           "  tap NAME         touches the node of that name as soon as it can be touched; 'list/btnBuy#2' is the "
           "second one in list\n"
           "                   an offer that has opened over it is closed after a while\n"
           "  drag NAME X Y    pulls at it, in pixels to the right and upwards\n"
           "  hold NAME SECONDS  keeps the finger on it\n"
           "  type TEXT        into the input that has the focus\n"
           "  key back         or key menu: the accounts, like F10\n"
           "  wait SECONDS     or wait NAME: until it shows\n"
           "  frames N\n"
           "  shot FILE.png\n"
           "With --dev also, once the player is somewhere:\n" +
           DeveloperStep::Help() + "Without a display it all works the same, unseen.\n";
}

}  // namespace kelvrax
