// The choice of a guild's emblem: its shape, its sign and its colour.
#include "engine/ui/ScrollView.h"
#include "guild/GuildControl.h"
#include "social/guild/settings/GuildInfo.h"
#include "ui/ItemView.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// Lets the player put an emblem together from three numbers, joined as "pattern_design_color". The
// form keeps one working emblem and the open tab, and gives each item a copy of that emblem with
// the number it stands for. Tapping an item calls Choose, which writes the number into the open
// tab's part and redraws choices and preview. The result goes to the opener's callback only on
// confirming.
struct EmblemChoice {
    int tab = 0, number = 0;
    GuildEmblemData emblem;
    bool chosen = false;
};

class GuildEmblemItem final : public ItemView<EmblemChoice> {
    UI_NODE(Button, btnItem);
    UI_NODE(Node, imgLight);
    UI_NODE(Node, imgPattern);
    UI_NODE(Node, imgDesign);

    void OnInit() override;
    void OnShow() override {
        // Only the part of the open tab is replaced, so each item previews the whole emblem: with
        // 3_7_2 on tab 1, item 12 draws 3_12_2.
        GuildEmblemData shown = Data().emblem;
        (Data().tab == 0 ? shown.patternId : Data().tab == 1 ? shown.designId : shown.colorId) = Data().number;
        ShowEmblem(imgPattern, &imgDesign, fmt::format("{}_{}_{}", shown.patternId, shown.designId, shown.colorId));
        imgDesign.SetActive(Data().tab != 0);
        imgLight.SetActive(Data().chosen);
    }
};
REGISTER_ITEM(GuildEmblemItem);

class GuildChangeEmblem final : public Form<GuildSetting> {
    UI_NODE(Node, showEmblemItem);
    UI_NODE(Node, showDesign);
    UI_NODE(engine::ScrollView, scrollRect);
    UI_NODE(List<EmblemChoice>, itemParentObj);
    UI_NODE(Button, btnConfirm);

    GuildEmblemData emblem_;
    int tab_ = 0;

    std::string Logo() const { return fmt::format("{}_{}_{}", emblem_.patternId, emblem_.designId, emblem_.colorId); }
    // A reference into emblem_ that follows tab_, so tab_ has to be set before the choices are
    // drawn or written.
    int& Chosen() { return tab_ == 0 ? emblem_.patternId : tab_ == 1 ? emblem_.designId : emblem_.colorId; }

    void OnInit() override {
        for (int tab = 0; tab < 3; ++tab)
            Click(Bind<Button>(fmt::format("btnChoose{}", tab)), [this, tab] {
                if (tab_ != tab) ShowTab(tab);
            });
        Click(btnConfirm, [this] {
            Param().change(Logo());
            Close();
        });
    }
    void OnOpen() override {
        emblem_ = GuildControl::GetEmblemData(Param().value);
        ShowTab(0);
    }
    void ShowTab(int tab) {
        tab_ = tab;
        for (int i = 0; i < 3; ++i) Bind<Node>(fmt::format("btnChooseObj{}", i)).SetActive(i == tab);
        ShowChoices();
        constexpr int InARow = 4, LastRow = 4;
        // Position 1 is the first row and 0 the last. Sign 14 is in row (14 - 1) / 4 = 3, which
        // gives 1 - 3/4 = 0.25.
        const int row = tab == 1 ? (emblem_.designId - 1) / InARow : 0;
        scrollRect.SetPosition({0, 1 - static_cast<float>(row) / LastRow});  // the sign that is chosen is in sight
    }
    void ShowChoices() {
        constexpr int Most[] = {8, 20, 8};
        std::vector<EmblemChoice> choices;
        for (int number = 1; number <= Most[tab_]; ++number)
            choices.push_back({tab_, number, emblem_, number == Chosen()});
        itemParentObj.Show(choices);
        ShowEmblem(showEmblemItem, &showDesign, Logo());
    }

public:
    // Redraws through ShowChoices and not ShowTab, which would set the scroll position anew at
    // each tap.
    void Choose(int number) {
        Chosen() = number;
        ShowChoices();
    }
};
REGISTER_FORM(GuildChangeEmblem);

// Stands below the form because Choose can only be called once GuildChangeEmblem is fully defined.
void GuildEmblemItem::OnInit() {
    Click(btnItem, [this] { Owner<GuildChangeEmblem>().Choose(Data().number); });
}

}  // namespace
}  // namespace kelvrax
