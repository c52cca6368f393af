// Stands where a platform's store would ask for money: shows the price and charges nothing.
#pragma once

#include "ui/Form.h"

namespace kelvrax {

struct TestStoreParam {
    std::string Name;
    double Price = 0;  // yuan
    Completion<bool> Confirmed;
};

class TestStore final : public Form<TestStoreParam> {
    UI_NODE(Button, btnConfirm);
    UI_NODE(Button, btnCancel);
    UI_NODE(Label, txtName);
    UI_NODE(Label, txtPrice);

    void OnInit() override;
    void OnOpen() override;
    void OnCloseClick() override { Answer(false); }
    void Answer(bool confirmed);
};

}  // namespace kelvrax
