// Opens and finds forms by their id: OpenUIForm(EnumUIForm::UITip, UITipPro{"Not enough gold"}).
#pragma once

#include "engine/app/UIForm.h"
#include "ui/EnumUIForm.h"

namespace kelvrax {

// Empty: there is no such form, only one may be open and is, or it can't be shown with this data.
inline engine::Ref<engine::UIForm> OpenUIForm(engine::RowId form, engine::UserData data = {}) {
    return engine::UIForms::Open(form.value, std::move(data));
}
inline engine::UIForm* GetUIForm(engine::RowId form) {
    return engine::UIForms::Get(form.value);
}
inline bool HasUIForm(engine::RowId form) {
    return GetUIForm(form) != nullptr;
}

template <class T>  // GetUIForm<HomeShop>(EnumUIForm::HomeShop); none: it isn't open
T* GetUIForm(engine::RowId form) {
    return dynamic_cast<T*>(GetUIForm(form));
}

}  // namespace kelvrax
