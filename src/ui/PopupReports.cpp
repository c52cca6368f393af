// Reports which pop-ups players see and how they leave them. The layouts say which forms are pop-ups.
#include <algorithm>

#include "engine/base/Log.h"
#include "framework/AppMetricaUtility.h"
#include "framework/text/StringUtility.h"
#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

using engine::UIForm;

constexpr EnumUIForm ByThemselves[] = {
    EnumUIForm::GameOverSuccess, EnumUIForm::MergeSuccess, EnumUIForm::LevelDownSuccess, EnumUIForm::MergeSuccessMany,
    EnumUIForm::NewEnemy,        EnumUIForm::Notification, EnumUIForm::ArchiveConflict,  EnumUIForm::GoodReputation};
constexpr EnumUIForm InBattles[] = {EnumUIForm::NewEnemy, EnumUIForm::GameOverSuccess};

template <std::size_t N>
bool IsOneOf(const UIForm& form, const EnumUIForm (&forms)[N]) {
    return std::ranges::find(forms, static_cast<EnumUIForm>(form.Row().id)) != std::end(forms);
}

void Report(const UIForm& form, const char* reason, const char* result) {
    if (form.Row().group != "Pop") return;
    AppMetricaUtility::ReportEvent("pop_up",
                                   {{"pop_up_id", StringUtility::CamelCaseSpaceToSnakeCase(form.Row().name)},
                                    {"show_reason", reason},
                                    {"result", result},
                                    {"tab_id", IsOneOf(form, InBattles) ? "game" : "home"}},
                                   form.Row().id != static_cast<int>(EnumUIForm::ArchiveConflict));
}

void OnOpened(const UIForm& form) {
    const bool* unasked = form.GetUserData().Get<bool>();  // some offers come by themselves or at a tap
    const bool launched = IsOneOf(form, ByThemselves) || (unasked && *unasked);
    Report(form, launched ? "launch" : "tap", "show");
}

void OnClosed(const UIForm& form, std::string_view how) {
    if (!how.empty()) Report(form, "tap", how == "hand" ? "close" : "get");
}

const bool observed = (engine::UIForms::Observe({OnOpened, OnClosed}), true);

}  // namespace
}  // namespace kelvrax
