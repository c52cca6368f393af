/*
 * Checks how markup becomes nodes, and what is said about markup that is wrong. Read takes in
 * templates, styles, items, entities and forms, Make builds one of them by name, and Markup::Find
 * gets at a node in it by its id. Mistakes don't stop the loading: they go to the log, where the
 * cases collect them. Sizes need a layout run after Make, either by Layout::RebuildNow or by a
 * step of the tree.
 */
#include "engine/ui/Markup.h"

#include <doctest/doctest.h>

#include "engine/base/Log.h"
#include "engine/scene/SceneTree.h"
#include "engine/text/Label.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"

using namespace kelvrax::engine;

namespace {

// Collects what is logged as an error or worse for as long as it lives; lesser messages are left
// out. The order of the members matters: the list is made before the listener that writes into it
// and goes after it. The listener holds the address of this object, so it must stay where it was
// made.
struct Errors {
    std::vector<std::string> all;
    Log::Listening listening{[this](LogLevel level, std::string_view text) {
        if (level >= LogLevel::Error) all.emplace_back(text);
    }};
};

}  // namespace

TEST_CASE("a template takes the caller's attributes, children and place") {
    Errors errors;
    Markup markup;
    // The dollar names are filled from the attributes of the caller. The first plate gives a
    // label, the second gets the default "none". Neither gives "more", so the text that depends on
    // it is left out, nor "tone", so the colour of the style holds. The id and size of the caller
    // go to the outermost box, and its children to the slot.
    markup.Read("a.xml", R"(<ui>
        <style name="big" size="80" color="#ff0000"/>
        <template name="plate" label="none"> <box wh="300 100" tap="1"><text id="$txt" s="big" color="$tone" text="$label"/><text if="$more" id="more"/><slot/></box> </template>
        <form name="F"> <plate id="btn" txt="title" wh="500 100" label="Hello"><text id="inside"/></plate> <plate txt="second"/> </form></ui>)");
    const auto form = markup.Make("F");
    CHECK(errors.all.empty());
    Node* button = Markup::Find(*form, "btn");
    REQUIRE(button);
    CHECK(button->Get<Button>());
    CHECK(Markup::Find(*button, "inside"));
    CHECK_FALSE(Markup::Find(*form, "more"));
    const Label& title = *Markup::Find(*button, "title")->Get<Label>();
    CHECK(title.Text() == "Hello");
    CHECK(title.Style().size == 80);
    CHECK(title.Style().color == Color::Hex(0xff0000));
    CHECK(Markup::Find(*form, "second")->Get<Label>()->Text() == "none");
    // The size is known only after a layout run; the caller's 500 wins over the template's 300.
    Layout::RebuildNow(*button);
    CHECK(button->Size() == Vec2{500, 100});
}

TEST_CASE("whatever is wrong is reported with its line, and the rest loads") {
    struct Case {
        const char* text;
        const char* problem;
    };
    // A case holds one mistake and one text with the id "ok", which has to come through. Lines
    // count from the start of the case's text, as the tag put before it brings no line break. For
    // the template within itself the message names the line of the outer use, 3, and in brackets
    // that of the inner one, 2. Of two forms with one name the first stays, and what stood before
    // broken XML is kept.
    const Case cases[] = {
        {"<form name='F'>\n<bix/><text id='ok'/></form>", "a.xml:2: unknown tag <bix>"},
        {"<form name='F'><text id='ok' wdh='4'/></form>", "a.xml:1: <text> has no attribute wdh"},
        {"<form name='F'><text id='ok' size='big'/></form>", "a.xml:1: 'big' is no number"},
        {"<form name='F'><text id='ok' color='#12'/></form>", "a.xml:1: '#12' is no colour"},
        {"<form name='F'><text id='ok' s='none'/></form>", "a.xml:1: unknown style none"},
        {"<form name='F'><text id='ok' t='no.such.term'/></form>", "a.xml:1: unknown term no.such.term"},
        {"<form name='F'><text id='ok'/><box src='no.such.sprite'/></form>", "a.xml:1: unknown sprite no.such.sprite"},
        {"<form name='F'><text id='ok'/><row item='None'/></form>", "a.xml:1: unknown item None"},
        {"<template name='t'>\n<box><t/></box></template><form name='F'>\n<t/><text id='ok'/></form>",
         "a.xml:3: <t> contains itself (a.xml:2)"},
        {"<template name='t'><box/></template><form name='F'>\n<t w='4'/><text id='ok'/></form>",
         "a.xml:2: <t> has no attribute w"},
        {"<form name='F'><text id='ok'/></form>\n<form name='F'/>", "a.xml:2: form F exists already"},
        {"<form name='F'><text id='ok'/></form>\n<box/>",
         "a.xml:2: <box> here: only style, template, item, entity and form, with a name"},
        {"<form name='F'><text id='ok'/></form>\n</form>", "a.xml:2: broken XML: Start-end tags mismatch"},
    };
    for (const Case& each : cases) {
        CAPTURE(each.text);
        Errors errors;
        Markup markup;
        markup.Read("a.xml", "<ui>" + std::string(each.text) + "</ui>");
        const auto form = markup.Make("F");
        // Exactly one: a mistake must neither go unseen nor bring further messages after it. The
        // next line also relies on there being one.
        REQUIRE(errors.all.size() == 1);
        CHECK(errors.all[0] == each.problem);
        REQUIRE(form);
        CHECK(Markup::Find(*form, "ok"));
    }
}

TEST_CASE("what only layouts know is reported in the world, and the rest of the tag counts") {
    for (const char* text : {"<text id='ok' fit='wrap'", "<box id='ok' pad='4 4'", "<row id='ok' gap='4'",
                             "<col id='ok' align='l'", "<grid id='ok' cols='3'", "<box id='ok' wh='4 4'"}) {
        CAPTURE(text);
        Errors errors;
        Markup markup;
        markup.Read("a.xml", "<ui><entity name='E'>\n" + std::string(text) + " alpha='0.5'/></entity></ui>");
        const auto entity = markup.Make("E");
        REQUIRE(errors.all.size() == 1);
        CHECK(errors.all[0] == "a.xml:2: this means nothing in the world, where no layout is");
        CHECK(Markup::Find(*entity, "ok")->Alpha() == 0.5f);
    }
}

TEST_CASE("a state shows in a node and all inside, but not in rows or where there is another") {
    Markup markup;
    // Three kinds of text hang below "top": one follows its state, one lies in a box with a state
    // of its own, and one is in a row added to the list.
    markup.Read("a.xml", R"(<ui> <item name="Row"><text id="cell" color="#00ff00" on.color="#ff0000"/></item>
        <form name="F"><box id="top"><text id="plain" color="#00ff00" on.color="#ff0000"/><box id="own" on="0"><text id="other" on.color="#ff0000"/></box><row id="list" item="Row"/></box></form></ui>)");
    const auto form = markup.Make("F");
    Node& top = *Markup::Find(*form, "top");
    Node* row = Markup::AddRow(*Markup::Find(*form, "list"));
    REQUIRE(row);
    const auto colorOf = [](Node* node) { return node->Get<Label>()->Style().color; };
    Markup::SetOn(top, true);
    CHECK(colorOf(Markup::Find(*form, "plain")) == Color::Hex(0xff0000));
    // Still without a colour, since the box around it is off by its own state.
    CHECK(colorOf(Markup::Find(*form, "other")) == Color());
    CHECK(colorOf(row) == Color::Hex(0x00ff00));
    // Turning it off has to bring back the colour from before, not merely drop the red.
    Markup::SetOn(top, false);
    CHECK(colorOf(Markup::Find(*form, "plain")) == Color::Hex(0x00ff00));
}

TEST_CASE("what stands beside a text makes room for it in every language") {
    Texts::Set("Test/Long", "English", "A much longer text");
    Texts::Set("Test/Long", "Chinese", "短");
    Markup markup;
    markup.Read(
        "a.xml",
        R"(<ui><form name="F"><row at="lt"><text t="Test/Long"/><box id="next" wh="10 10"/></row></form></ui>)");
    SceneTree tree;
    Node& next = *Markup::Find(Canvas::Of(tree).Add(markup.Make("F")), "next");
    // The step is what moves the box: nothing here asks for a layout after the language has
    // changed.
    const auto place = [&] {
        tree.Step({});
        return next.Position().x;
    };
    const float chinese = place();
    Texts::SetLanguage("English");
    CHECK(place() > chinese + 100);
    // Puts the language back for the cases that follow, and shows that the room shrinks again as
    // well.
    Texts::SetLanguage("Chinese");
    CHECK(place() == chinese);
}
