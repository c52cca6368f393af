/*
 * Turns the form's two buttons and its close click into one yes or no for whoever opened it.
 */
#include "net/channel/TestStore.h"

namespace kelvrax {

REGISTER_FORM(TestStore);

void TestStore::OnInit() {
    Click(btnConfirm, [this] { Answer(true); });
    Click(btnCancel, [this] { Answer(false); });
}

void TestStore::OnOpen() {
    txtName.SetText(Param().Name);
    txtPrice.SetTerm("channel.yuan", Param().Price);
}

void TestStore::Answer(bool confirmed) {
    // Copied first, so that Set needs nothing of the form after Close().
    const Completion<bool> asked = Param().Confirmed;
    Close();
    asked.Set(confirmed);
}

}  // namespace kelvrax
