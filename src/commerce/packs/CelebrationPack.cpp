// A celebration: a column of bags, one of them free, each with goods for everybody and some of the player's choice.
#include "commerce/packs/BagButton.h"
#include "commerce/packs/PackForm.h"
#include "commerce/packs/RewardChoice.h"
#include "data/player/unlocks/ModuleUnlocks.h"
#include "framework/text/ByLanguage.h"
#include "ui/ItemView.h"

namespace kelvrax {
namespace {

// Delays and lengths of the tweens are counted in thirtieths of a second.
constexpr float Frame = 1.0f / 30;

// The larger the box, the better the bag.
struct Box {
    // The id is compared with the BoxItemId of a bag; the color goes into the rich text of the
    // labels.
    const char *id, *picture, *color;
};
// The order matters: the box at index i lights the nodes numbered i + 1, and the first box stands
// in for an unknown id.
constexpr Box Boxes[] = {{"13201", "big.chest.normal", "#C4F6F9"},
                         {"13202", "big.chest.premium", "#F9C4F3"},
                         {"13203", "big.chest.epic", "#FFF9B1"}};

// One card for one bag. ShowGoods must run before ShowBox, which counts the choices that ShowGoods
// put into optionalContent.
class SlimeCelebrationItem final : public ItemView<GiftBagVo> {
    UI_NODE(Label, bagName);
    UI_NODE(Node, bagIcon);
    UI_NODE(Label, discount);
    UI_NODE(Label, optional1);
    UI_NODE(Label, optional2);
    UI_NODE(List<RewardChoice>, rewardContent);
    UI_NODE(List<RewardChoice>, optionalContent);
    UI_NODE(Node, addIcon);
    UI_NODE(Label, limitNum);
    UI_NODE(Node, noBuy);
    UI_NODE(Node, hasBuy);
    UI_NODE(BagButton, buy);
    UI_NODE(BagButton, freeBtn);

    void OnShow() override {
        const GiftBagVo& bag = Data();
        const bool isFree = bag.IsFree(), isLeft = bag.Left() > 0;
        ShowGoods();
        ShowBox();
        bagName.SetText(Name());
        // With 2 left of 3 this reads "2/3". A free bag has no count.
        limitNum.SetText(isFree ? "" : fmt::format("{}/{}", bag.Left(), bag.CanPurchaseCount));
        // A paid bag shows one of the two nodes. A free one that is still left shows neither.
        noBuy.SetActive(!isFree && isLeft);
        hasBuy.SetActive(!isLeft);
        buy.Show(bag);
        freeBtn.ShowFor(bag, GiftBagType::Free);
        // This has to follow ShowFor, which switches the button on for a free bag even when none
        // is left.
        if (!isLeft) freeBtn.GetNode().SetActive(false);
    }

    void ShowGoods() {
        std::vector<RewardChoice> goods = RewardChoice::Of(Data());
        const auto isChoice = [](const RewardChoice& each) { return !each.Options.empty(); };
        // Choices move to the front, and both groups keep their order. The result is the second
        // group, so its begin is also the end of the choices: gold, choice A, gems, choice B
        // become A, B, gold, gems, with fixed starting at index 2.
        const auto fixed = std::ranges::stable_partition(goods, isChoice);
        optionalContent.Show(std::ranges::subrange(goods.begin(), fixed.begin()));
        rewardContent.Show(fixed);
        addIcon.SetActive(fixed.begin() != goods.begin());
    }

    void ShowBox() {
        const auto known = std::ranges::find(Boxes, Data().BoxItemId, &Box::id);
        // A reference into Boxes, not a copy, because the loop below tells the box by its address.
        const Box& box = known == std::end(Boxes) ? Boxes[0] : *known;
        const bool hasChoice = optionalContent.Count() > 0;
        // For "13202" the index is 1, so bg2 and material0bg2 are on and the others off.
        // material1bg2 joins them only if the bag has a choice.
        for (int i = 0; i < 3; ++i) {
            const bool isThis = &Boxes[i] == &box;
            Bind<Node>(fmt::format("bg{}", i + 1)).SetActive(isThis);
            Bind<Node>(fmt::format("material0bg{}", i + 1)).SetActive(isThis);
            Bind<Node>(fmt::format("material1bg{}", i + 1)).SetActive(isThis && hasChoice);
        }
        Markup::Set(bagIcon, "src", box.picture);
        // A Multiple of 5 reads "5x"; 0 leaves the label empty.
        discount.SetText(Data().Multiple > 0 ? fmt::format("{}x", Data().Multiple) : "");
        ShowChoices(box.color);
    }

    // What can be chosen, in words.
    void ShowChoices(const char* color) {
        static const std::map<std::string, std::string> terms = {{"5010", "Home/Myth rune Optional"},
                                                                 {"5011", "Home/Myth S equipment Optional"},
                                                                 {"5012", "Home/Material selection"},
                                                                 {"5021", "Home/Material selection"}};
        // Each phrase is kept once, in the order of the choices: "5012" and "5021" share a term
        // and give one word. Codes without a term are passed over.
        std::vector<std::string> words;
        for (const RewardChoice& choice : RewardChoice::ToChoose(Data()))
            if (const auto term = terms.find(choice.Reward.PropCode); term != terms.end())
                if (std::ranges::find(words, term->second) == words.end()) words.push_back(term->second);
        Label* const labels[] = {&optional1, &optional2};
        // There are two labels, so a third phrase isn't shown. A label without a phrase is hidden.
        for (std::size_t i = 0; i < 2; ++i) {
            labels[i]->GetNode().SetActive(i < words.size());
            if (i < words.size()) labels[i]->SetText(fmt::format("<color={}>{}</color>", color, Texts::Get(words[i])));
        }
    }

    // The server may have another name for each language.
    std::string Name() const {
        const auto own = OnlyInPlayersLanguage(Data().TitleLanguage);
        return own ? *own : Texts::Get(Data().Name());
    }
};
REGISTER_ITEM(SlimeCelebrationItem);

// ShowPack may run again while the window is open, for instance after a purchase. isNew_ makes
// sure that the entrance plays once for each opening.
class CelebrationPack final : public PackForm {
    static constexpr int First = 36;

    UI_NODE(Node, _alpha);
    UI_NODE(Node, phase1);
    UI_NODE(Node, phase2);
    UI_NODE(TimerWrapper, time);
    UI_NODE(List<GiftBagVo>, bagContent);

    void OnClose() override { isNew_ = true; }

    void ShowPack(const GiftActivityVo& pack) override {
        phase1.SetActive(pack.Id == First);
        phase2.SetActive(pack.Id != First && MemberDataManager::IsUnlocked("Celebration500w1"));
        time.SetEndAt(pack.ActEndTs);
        std::vector<GiftBagVo> bags = pack.Bags;
        // Bags that are used up sink to the end, and the rest keep their order: A used up, B, C
        // become B, C, A. The pack itself is const, hence the copy.
        std::ranges::stable_partition(bags, [](const GiftBagVo& bag) { return bag.Left() > 0; });
        bagContent.Show(bags);
        // Appear moves the cards that bagContent has just made, so it comes after Show. The
        // exchange clears the mark in the same step.
        if (std::exchange(isNew_, false)) Appear();
    }

    // The window fades in, then one card after the other slides in from the right.
    void Appear() {
        // Invisible at once; the fade begins after 5/30 of a second and takes 10/30.
        _alpha.SetAlpha(0);
        DoDelay(5 * Frame, [this] { Tweens().Register(engine::Tween::Fade(_alpha, 1, 10 * Frame)); });
        float delay = 0;
        for (View* view : bagContent.Views()) {
            view->GetNode().MakeFrame().anchored = {1200, 0};
            // The delay grows before it is used: the first card starts at 2/30 of a second, the
            // second at 4/30, the third at 6/30. Each slides from 1200 back to zero.
            DoDelay(delay += 2 * Frame, [card = Ref<View>(view)] {  // gone when the pack was shown anew
                if (card) engine::Tween::MoveAnchored(card->GetNode(), {}, 6 * Frame).SetEase(engine::Ease::OutBack);
            });
        }
    }

    bool isNew_ = true;
};
REGISTER_FORM(CelebrationPack);

}  // namespace
}  // namespace kelvrax
