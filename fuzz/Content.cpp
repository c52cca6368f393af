#include "Fuzz.h"
#include "engine/motion/Clip.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Showcase.h"

using namespace kelvrax::engine;

namespace {

const char Layouts[] = R"(<ui><style name="big" size="80" fit="wrap"/>
 <template name="plate" src="plate"><box wh="300 100" tap="1" src="$src"><text s="big" t="$label" text="{0}" args="a|b" sec="90"/><slot/></box></template>
 <item name="Row"><row gap="8" align="s"><text id="name" fit="shrink" text="史莱姆"/><bar val=".4" radial="1"/><col id="more" item="Row"/></row><sample name="x"><fill id="more"/></sample></item>
 <form name="F" dim="1" bg="bg.home"><plate id="p" label="word.take" at="rb" xy="4 -3" grow="1" alpha=".5" on.turn="30"/>
  <scroll at="ff" wh="60" pos="10"><grid id="list" item="Row" cols="3" gap="4" at="ft" pad="5 6"/></scroll><safe><col hide="0"><input hint="word.take" max="4"/><toggle val="1"/></col></safe>
  <sample p.on="1" under="bg.home"><fill id="list" n="7"><row name="a&lt;"/></fill></sample></form></ui>)";

const Fuzz layouts("layouts", {Layouts}, [](std::string_view input) {
    Markup markup;
    markup.Read("fuzz.xml", input);
    for (const Markup::Form& form : markup.Forms()) Showcase(markup, form.name).AddBelow();
    for (const std::string& item : markup.Items()) Showcase(markup, item).AddBelow();
});
const Fuzz sample("sample", {R"({"a": "x", "b.hide": true, "c": [{"d": 1.5, "e": []}, {}]})"},
                  [](std::string_view input) { Sample::FromJson(std::string(input)); });
const Fuzz text("text", {"<color=#ff0000>红<size=50>a b</size>\\n</color>，{0}", "long words and 很多中文字，（a）"},
                [](std::string_view input) {
                    for (const TextFit fit : {TextFit::Wrap, TextFit::Shrink})
                        TextLayout(input, {.fit = fit}, {0, 0, 120, 90});
                });
const Fuzz clips("clips", {"clip attack .55 loop\nbody sy 0:1 .12:.78 .55:1\nheld r 0:0 .12:-35\n!hit .26"},
                 [](std::string_view input) {
                     Clip clip = Clip::ReadHead(std::string(input.substr(0, input.find('\n'))));
                     while (input.find('\n') != input.npos) {
                         input.remove_prefix(input.find('\n') + 1);
                         clip.ReadLine(std::string(input.substr(0, input.find('\n'))));
                     }
                 });

}  // namespace
