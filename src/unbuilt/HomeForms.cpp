#include <map>

#include "data/player/GuideSpines.h"
#include "ui/Form.h"
#include "ui/FormsToCome.h"
#include "ui/dialogs/UITip.h"
#include "ui/guide/GuideMaskNode.h"

namespace kelvrax {
namespace {

// A form that does something has a class.
bool IsToCome(int form) {
    const auto& forms = engine::Markup::Game().Forms();
    const auto found = std::ranges::find(forms, form, &engine::Markup::Form::id);
    return found == forms.end() || !engine::ViewType::Named(found->name);
}

// The home's pages lie between its bars, so the word stands there.
bool IsPage(int form) {
    static constexpr EnumUIForm pages[] = {EnumUIForm::HomeTalents, EnumUIForm::HomeSlime, EnumUIForm::HomeEquip,
                                           EnumUIForm::HomeDailyEvent};
    return std::ranges::find(pages, static_cast<EnumUIForm>(form)) != std::end(pages);
}

// Their pages would go on with them, and until then nothing else can be touched.
void EndGuides(int form) {
    static const std::multimap<EnumUIForm, std::string> guides{{EnumUIForm::ArtifactAltar, "ArtifactsEquip"}};
    const auto [first, last] = guides.equal_range(static_cast<EnumUIForm>(form));
    for (auto guide = first; guide != last; ++guide) MemberDataManager::RemoveMemberGuideAnimRecord(guide->second);
    GuideMaskNode::CloseGuideMask();
}

// The form itself, with that word in place of what it will show.
Ref<engine::UIForm> OpenEmptyPage(int id) {
    constexpr const char* Word = "HomePageToCome";
    const Ref<engine::UIForm> page = OpenUIForm(id);
    if (!page || page->GetNode().Find(Word)) return page;
    for (std::size_t i = 0; i < page->GetNode().ChildCount(); ++i) page->GetNode().Child(i).SetActive(false);
    page->GetNode().Add(engine::Markup::Game().Make(Word)).SetName(Word);
    return page;
}

}  // namespace

bool TellIfToCome(engine::RowId form) {
    if (!IsToCome(form.value)) return false;
    OpenUIForm(EnumUIForm::UITip, UITipPro{.Content = "Comming Soon", .Time = 1});
    return true;
}

Ref<engine::UIForm> OpenOrTell(engine::RowId form, engine::UserData data) {
    if (!IsToCome(form.value)) return OpenUIForm(form, std::move(data));
    EndGuides(form.value);
    if (!IsPage(form.value)) {
        TellIfToCome(form);
        return {};
    }
    return OpenEmptyPage(form.value);
}

}  // namespace kelvrax
