// Opens and finds forms by their id: OpenUIForm(EnumUIForm::UITip, UITipPro{"Not enough gold"}).
#pragma once

#include "engine/app/UIForm.h"
#include "ui/EnumUIForm.h"

namespace kelvrax {

struct FormId {  // forms that tables name come as plain numbers
    FormId(EnumUIForm form) : value(static_cast<int>(form)) {}
    FormId(int form) : value(form) {}
    int value;
};

// Empty: there is no such form, only one may be open and is, or it can't be shown with this data.
inline engine::Ref<engine::UIForm> OpenUIForm(FormId form, engine::UserData data = {}) {
    return engine::UIForms::Open(form.value, std::move(data));
}
inline engine::UIForm* GetUIForm(FormId form) { return engine::UIForms::Get(form.value); }
inline bool HasUIForm(FormId form) { return GetUIForm(form) != nullptr; }

template <class T>  // GetUIForm<HomeShop>(EnumUIForm::HomeShop); none: it isn't open
T* GetUIForm(FormId form) {
    return dynamic_cast<T*>(GetUIForm(form));
}

}  // namespace kelvrax
