/*
 * Draws the page of a weather that a derived form supplies: its picture, its name, the panel for
 * its kind and the numbers of its effects. InitUI does all of this, on opening and again whenever
 * a RefreshWeatherEventArgs for the same mode arrives. When the weather runs out, the timer calls
 * AskForNext, and the event that follows brings the page up to date and sets the timer anew.
 */
#include "modes/arena/WeatherForm.h"

#include <algorithm>

#include "framework/events/ArenaEvents.h"
#include "framework/text/NumberUtil.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

// InitUI goes through this list to switch the panels, so each kind here needs a node named after
// it, such as "sunObj" for Sun.
constexpr EnumWeather Kinds[] = {EnumWeather::Cloudy,    EnumWeather::Sun,       EnumWeather::Rain,
                                 EnumWeather::Sandstorm, EnumWeather::Windstorm, EnumWeather::Aurora};

std::string LowerName(EnumWeather weather) {
    std::string name(rec::NameOf(weather));
    // The letter is taken as unsigned char because std::tolower is undefined for negative values.
    std::ranges::transform(name, name.begin(), [](unsigned char letter) { return std::tolower(letter); });
    return name;
}

// "Fire … increases by #param1#%" with the numbers in it
std::string Filled(const char* term, const std::string& first, const std::string& second = "") {
    // The percent character belongs to the sign that is replaced, so the value has to bring its
    // own. Only the first place of each sign is filled, and a term without the second sign is left
    // as it is.
    std::string text = Texts::Get(term);
    for (const auto& [sign, value] : {std::pair("#param1#%", first), std::pair("#param2#%", second)})
        if (const std::size_t at = text.find(sign); at != std::string::npos)
            text.replace(at, std::string_view(sign).size(), value);
    return text;
}

// The weathers that strengthen one element, by the names of their parts in the layout
constexpr std::pair<EnumWeather, const char*> Effects[] = {
    {EnumWeather::Sun,
     "Arena/Fire Element Slime damage increases by #param1#%, and Water Element Slime damage decreases by #param2#%."},
    {EnumWeather::Rain,
     "Arena/Water Element Slime damage increases by #param1#%, and Fire Element Slime damage decreases by #param2#%."},
    {EnumWeather::Sandstorm,
     "Arena/Ground Element Slime damage increases by #param1#%, and all other Element Slimes damage decreases by "
     "#param2#%."},
    {EnumWeather::Windstorm,
     "Arena/Wind Element Slime damage increases by #param1#%, and all other Element Slimes damage decreases by "
     "#param2#%."}};

}  // namespace

std::string PictureOfWeather(EnumWeather weather) {
    return "weather." + LowerName(weather);
}

void WeatherForm::OnOpen() {
    const bool isInBattle = HasUIForm(EnumUIForm::PvpGameSceneView) || HasUIForm(EnumUIForm::GuildWarGameSceneView);
    // Over a running battle the mask is made invisible; elsewhere it covers what lies behind.
    maskCanvasGroup.SetAlpha(isInBattle ? 0 : 1);
    ButtonWeather.SetInteractable(false);
    On<RefreshWeatherEventArgs>([this](const RefreshWeatherEventArgs& changed) {
        // Other modes send the same event, and their weather is no concern of this form.
        if (changed.gameMode == Mode()) InitUI();
    });
    InitUI();
}

void WeatherForm::InitUI() {
    const WeatherDto weather = Weather();
    const EnumWeather kind = weather.ParseWeatherEnum();
    Markup::Set(ImageWeather, "src", PictureOfWeather(kind));
    weatherNameTxt.SetTerm("Weather/" + std::string(rec::NameOf(kind)));
    for (Node* note : {&eliteControlObj, &eliteControlLineObj}) note->SetActive(EliteMonsterImmuneControl());
    // All panels are set each time, not just the new one, since the panel of the weather before
    // may still be on.
    for (const EnumWeather each : Kinds) Bind<Node>(LowerName(each) + "Obj").SetActive(each == kind);
    timerWrapper.SetEndAt(weather.expirationTimestamp, [this] {
        AskForNext().Start();
        return true;
    });
    const WeatherSystemData system = weather.ParseWeatherSystem();
    // Aurora has three rates instead of a boost and a reduction, so it has texts of its own.
    // Without a config the defaults of ElementRelationConfig are shown.
    if (kind == EnumWeather::Aurora) SetAuroraText(system.ElementRelationConfig.value_or(ElementRelationConfig()));
    // Cloudy is neither in Effects nor Aurora, so no numbers are written for it.
    for (const auto& [each, term] : Effects)
        if (each == kind) SetWeatherText(LowerName(kind), term, system);
}

// The part is the lower-case name of the weather: "rain" fills rainAddTxt, rainReduceTxt and
// rainDescTxt. A boost or a reduction that isn't set counts as 0.
void WeatherForm::SetWeatherText(const std::string& part, const char* term, const WeatherSystemData& system) {
    const std::string more = NumberUtil::formatPercentTwo(system.DamageBoost ? system.DamageBoost->BoostValue : 0),
                      less = NumberUtil::formatPercentTwo(system.DamageReduce ? system.DamageReduce->ReduceValue : 0);
    Bind<Label>(part + "AddTxt").SetText("+" + more);
    Bind<Label>(part + "ReduceTxt").SetText("-" + less);
    Bind<Label>(part + "DescTxt").SetText(Filled(term, more, less));
}

// These rates are what the damage comes to and not a change to it, as the terms say "to" and not
// "by". So they get no plus or minus sign, unlike those in SetWeatherText.
void WeatherForm::SetAuroraText(const ElementRelationConfig& rates) {
    const auto show = [this](const char* number, const char* description, const char* term, float multiplier) {
        const std::string share = NumberUtil::formatPercentTwo(multiplier);
        Bind<Label>(number).SetText(share);
        Bind<Label>(description).SetText(Filled(term, share));
    };
    show("auroraAddTxt", "auroraAddDescTxt", "Arena/When countering an element, final damage increases to #param1#%.",
         rates.AdvantageMultiplier);
    show("auroraReduceTxt", "auroraReduceDescTxt", "Arena/When being countered, final damage is reduced to #param1#%.",
         rates.DisadvantageMultiplier);
    show("auroraCommonTxt", "auroraDescTxt",
         "Arena/Special Element attacks counter all elements and are countered by all elements, with both final "
         "damage modifiers set to #param1#%.",
         rates.SpecialElementMultiplier);
}

}  // namespace kelvrax
