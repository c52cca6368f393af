// What players can read about a slime: its story, and what its element means.
#include "data/EnumMaterial.h"
#include "data/tables/heroes/DataTower.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

// A story's first line is its title.
std::string WithTitle(const std::string& story) {
    // This looks for a backslash followed by the letter n, two characters in the text, not for a
    // real line break. In a story that starts with Bo and then this mark, end is 2: Bo gets the
    // large coloured style, and the rest follows with its mark kept. A story without the mark is
    // returned unchanged.
    const std::size_t end = story.find("\\n");
    if (end == story.npos) return story;
    return fmt::format("<size=50><color=#5b3f93>{}</color></size>{}", story.substr(0, end), story.substr(end));
}

class SlimeStory final : public Form<const Tower*> {
    UI_NODE(Label, title);
    UI_NODE(Label, content);
    UI_NODE(Node, showNode);
    void OnOpen() override {
        const TowerData& slime = Param()->Data;
        title.SetTerm("Slime/" + slime.NameId);
        content.SetText(WithTitle(Texts::Get("Slime/" + slime.Describe)));
        Markup::Set(showNode, "src", PictureOfSlime(slime.Id));
    }
};
REGISTER_FORM(SlimeStory);

class SlimeElementDetail final : public Form<int> {  // the element's material
    UI_NODE(Label, txtElementTitle);
    void OnOpen() override {
        const struct {
            int material;
            const char *title, *panel;
        } elements[] = {{4004, "Slime/Fire Element", "objFire"},
                        {4005, "Slime/Water Element", "objWater"},
                        {4006, "Slime/Wind Element", "objWind"},
                        {4007, "Slime/Earth Element", "objEarth"},
                        {4008, "Slime/Special Element", "objSpecial"}};
        // Each panel is set on every opening, so the one from an earlier element can't stay
        // visible. With 4005 only objWater is on; a material outside the table turns all five off
        // and leaves the title alone.
        for (const auto& [material, title, panel] : elements) {
            const bool shown = material == Param();
            Bind<Node>(panel).SetActive(shown);
            if (shown) txtElementTitle.SetTerm(title);
        }
    }
};
REGISTER_FORM(SlimeElementDetail);

}  // namespace
}  // namespace kelvrax
