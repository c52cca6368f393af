/*
 * Runs the popup for one unlock or one offer and then hands control back to the home page. OnOpen
 * finds what to show from the parameter and stores the unlock before anything moves. Present plays
 * the picture, waits for a tap or for the time to run out, has the home page make the icon and
 * lets Fly carry the picture there. Finish makes the faded nodes visible again, closes the form
 * and calls back whoever opened it. The early exits of OnOpen go through Finish as well, so
 * OnCompleted is called for them too.
 */
#include "data/tables/unlocks/DataSettingUnlockModel.h"
#include "engine/base/Log.h"
#include "engine/motion/Tween.h"
#include "engine/record/SqlDatabase.h"
#include "engine/text/Texts.h"
#include "engine/ui/Layout.h"
#include "home/icons/HomeModelIcon.h"
#include "home/popups/HomePopups.h"
#include "home/tabs/HomeBottomTab.h"
#include "ui/Form.h"
#include "ui/SoundExtension.h"
#include "ui/params/HomeParams.h"

namespace kelvrax {
namespace {

using engine::Tween;

// Celebrates a module that has just unlocked: its picture shines, and then flies to its place on the home page. An
// offer that has just begun comes in the same way.
class UnlockModule final : public Form<UnlockUIFormParam> {
    UI_NODE(Node, lightObj);
    UI_NODE(Node, imgIcon);
    UI_NODE(Label, txtTitle);
    UI_NODE(Label, txtDesc);
    UI_NODE(Button, btnMask);

    void OnInit() override {
        Click(btnMask, [this] { tapped_ = true; });
    }
    void OnOpen() override;
    Task<> Present(const DRSettingUnlockModel* module);
    HomeIconButton* ShowIcon(HomeModelIcon& home, const DRSettingUnlockModel* module);
    Task<> Fly(engine::Vec3 to);
    void Finish(HomeIconButton* icon);

    // Set by a click on the mask and polled by Present. OnOpen clears it, so that an old tap can't
    // cut a new showing short.
    bool tapped_ = false;
};
REGISTER_FORM(UnlockModule);

// While the disk is full this has to end, too: else it would lie over everything.
bool Stores(const std::function<void()>& change) {
    // Only SqlError is caught here; any other exception goes on to the caller. OnOpen gives up on
    // false, while Present ignores the result and goes on without an icon.
    try {
        change();
        return true;
    } catch (const engine::SqlError& error) {
        engine::Log::Exception("What has unlocked can't be stored now", error);
        return false;
    }
}

void UnlockModule::OnOpen() {
    tapped_ = false;
    const DRSettingUnlockModel* module = GetData<DataSettingUnlockModel>().GetUnlockModelByName(Param().UnlockEnum);
    const auto* offer = Param().UserData.Get<HomeIconData>();
    if (!module && !offer) return Finish(nullptr);
    // An offer has no row to unlock, so this does nothing for it and Stores returns true.
    const auto unlock = [module] {
        if (module) UnlockModelController::Unlock(*module);
    };
    if (!Stores(unlock)) return Finish(nullptr);  // it comes again
    Markup::Set(imgIcon, "src", module ? module->UnlockImage : offer->image);
    txtTitle.SetTerm(module ? module->Title : offer->title);
    // A TipDesr of "x" asks for the term "unlock.x". Where the texts have no such term, the
    // general "unlock.line" is shown.
    const std::string whatFor = module ? "unlock." + module->TipDesr : "unlock.offer";
    txtDesc.SetTerm(engine::Texts::Has(whatFor) ? whatFor : "unlock.line");
    Run(Present(module));
}

HomeIconButton* UnlockModule::ShowIcon(HomeModelIcon& home, const DRSettingUnlockModel* module) {
    // Without a module there is an offer, since OnOpen has already left when both are null.
    return module ? home.UnlockAndShow(*module) : home.UnlockAndShow(*Param().UserData.Get<HomeIconData>());
}

Task<> UnlockModule::Present(const DRSettingUnlockModel* module) {
    constexpr float Shows = 1.9f, Turn = 40;
    PlaySound(EnumSound::tf_newfeature);
    // Fly leaves the picture small and away from its place, so position and scale are set here
    // before the tweens start.
    imgIcon.MakeFrame().anchored = {};
    imgIcon.SetScale(0.3f);
    Tween::Scale(imgIcon, 1, 0.35f).SetEase(engine::Ease::OutBack).SetRealTime();
    // This lasts 2.9 seconds, one more than the wait below, so the light still turns while Fly
    // fades it.
    Tween::Rotate(lightObj, lightObj.Angle() - Turn, Shows + 1).SetEase(engine::Ease::Linear).SetRealTime();
    // Real time, like the tweens, so that the wait and the movement keep the same pace.
    const double until = engine::Clock::RealNow() + Shows;
    const auto wasSeen = [this, until] { return tapped_ || engine::Clock::RealNow() >= until; };
    co_await engine::Until(wasSeen);
    HomeModelIcon* home = HomeModelIcon::Instance();
    Ref<HomeIconButton> icon;
    const auto show = [&] { icon = home ? ShowIcon(*home, module) : nullptr; };
    // If storing fails, icon stays empty, and the popup still runs on to its end.
    Stores(show);
    // The place of a module can be found from its row alone, but that of an offer only from its
    // icon.
    if (home && !Param().SkipFlyIcon && (module || icon)) {
        // Hidden while the picture is on its way, so that it isn't seen twice. Finish makes it
        // visible.
        if (icon) icon->GetNode().SetAlpha(0);
        // The icon may have been added just now, so the layout has to be settled before its
        // position is read.
        engine::Layout::RebuildNow(home->GetNode());
        const engine::Vec3 place = module ? home->GetIconPosition(*module) : icon->GetNode().WorldPosition();
        co_await Fly(place);
    }
    // Others may have had all icons shown anew meanwhile.
    home = HomeModelIcon::Instance();
    Finish(home ? home->FindIcon(module ? HomeIconData(*module) : *Param().UserData.Get<HomeIconData>()) : nullptr);
}

Task<> UnlockModule::Fly(engine::Vec3 to) {
    constexpr float Seconds = 0.55f, Small = 0.32f;
    for (Node* node : {&lightObj, &txtTitle.GetNode(), &txtDesc.GetNode()}) Tween::Fade(*node, 0, 0.2f).SetRealTime();
    Tween::Scale(imgIcon, Small, Seconds).SetRealTime();
    Tween::Move(imgIcon, to, Seconds).SetEase(engine::Ease::InOutQuad).SetRealTime();
    // Waits as long as the longest tweens above, so that Finish closes the form only when the
    // picture has arrived.
    co_await engine::RealSeconds(Seconds);
}

void UnlockModule::Finish(HomeIconButton* icon) {
    for (Node* node : {&lightObj, &txtTitle.GetNode(), &txtDesc.GetNode()}) node->SetAlpha(1);
    // A copy, because it is still read after Close.
    const UnlockUIFormParam param = Param();
    if (icon) icon->GetNode().SetAlpha(1);
    if (HomeBottomTab* tabs = HomeBottomTab::Instance()) tabs->Popups().ReflashIconStatus(param.UnlockEnum);
    Close("");
    // The icon's form opens after this one has closed, and OnCompleted comes last.
    if (icon && param.ForcePopup) icon->OpenForm(true);
    if (param.OnCompleted) param.OnCompleted();
}

}  // namespace
}  // namespace kelvrax
