// The languages to choose from. All texts on the screen change at once, and the next start keeps the choice. One that
// the game has no texts in yet says so, and brings the nearest that it has.
#pragma once

#include "ui/Form.h"

namespace kelvrax {

class ChooseLanguage final : public Form<> {
public:
    static std::string_view NameOf(std::string_view language);  // in that language

private:
    void OnInit() override;
    void OnOpen() override { RefreshGou(); }
    void RefreshGou();
    void Choose(std::string_view language);
};

}  // namespace kelvrax
