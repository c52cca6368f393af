// Where the player chooses a flag.
#include "data/player/MemberInfo.h"
#include "data/tables/catalogue/DataCountry.h"
#include "framework/events/LoginEvents.h"
#include "home/profile/ProfileReports.h"
#include "net/archive/DataToServiceController.h"
#include "ui/Form.h"
#include "ui/dialogs/UITip.h"
#include "ui/people/Faces.h"

namespace kelvrax {
namespace {

// The form holds the picked code, and the items ask for it when they draw themselves. A tap on an
// item only changes this code; MemberInfo stays as it is until the player confirms.
class HomeProfileCountry final : public Form<> {
public:
    const std::string& Picked() const { return newCountryCode_; }
    void Pick(const std::string& code);

private:
    UI_NODE(ViewAreaLoadGrid<DRCountry>, countryListContent);
    UI_NODE(Button, confirmBtn);

    void OnInit() override { Click(confirmBtn, &HomeProfileCountry::OnConfirmBtnClick); }
    void OnOpen() override;
    void OnConfirmBtnClick();

    std::string newCountryCode_;  // none: nothing is picked yet
};
REGISTER_FORM(HomeProfileCountry);

class CountryItem final : public ItemView<DRCountry> {
public:
    // Public, because the form calls it on the items in view after each pick.
    void doRefreshUI() {
        const bool picked = Owner<HomeProfileCountry>().Picked() == Data().CountryCode;
        bg0.SetActive(!picked);
        bg1.SetActive(picked);
        selectedImg.SetActive(picked);
    }

private:
    UI_NODE(Button, selectBtn);
    UI_NODE(Node, bg0);
    UI_NODE(Node, bg1);
    UI_NODE(Node, selectedImg);
    UI_NODE(Node, flagImg);
    UI_NODE(Label, nameTmp);

    void OnInit() override {
        Click(selectBtn, [this] { Owner<HomeProfileCountry>().Pick(Data().CountryCode); });
    }
    void OnShow() override {
        ShowFlag(flagImg, Data().CountryCode);
        nameTmp.SetText(Data().Name);
        doRefreshUI();
    }
};
REGISTER_ITEM(CountryItem);

void HomeProfileCountry::OnOpen() {
    const std::string& mine = MemberInfo::Get().CountryCode;
    // A player without a country gets the row for Nobodys. The result can still be null, and then
    // nothing is picked or scrolled to.
    const DRCountry* now = GetData<DataCountry>().Find(mine.empty() ? DataCountry::Nobodys : mine);
    // Set before the grid is filled, since the items compare themselves with it in OnShow.
    newCountryCode_ = now ? now->CountryCode : "";
    const std::vector<DRCountry>& countries = GetData<DataCountry>().FindAll();
    countryListContent.SetData(countries, true);
    // The difference of the pointers is the index of the row, 3 for the fourth country. This needs
    // Find to return a pointer into the same vector that FindAll returns, so neither may hand out
    // copies.
    if (now) countryListContent.ScrollTo(static_cast<int>(now - countries.data()));
    ReportProfile("open");
}

void HomeProfileCountry::Pick(const std::string& code) {
    newCountryCode_ = code;
    // Redraws the marks without setting the data again. A row without a view gives null and is
    // skipped; it gets its mark from OnShow when it is shown.
    for (int i = 0; i < countryListContent.Count(); ++i)
        if (auto* item = dynamic_cast<CountryItem*>(countryListContent.ViewOf(i))) item->doRefreshUI();
}

void HomeProfileCountry::OnConfirmBtnClick() {
    // Empty only if no row was found on opening and nothing has been tapped since.
    if (newCountryCode_.empty()) return ShowTip("Please select your country!");
    ReportProfile("change");
    MemberInfo::Change([this](MemberInfoDto& me) { me.CountryCode = newCountryCode_; });
    // HomeProfile draws the flag anew on this event.
    Fire(CountryChangeEventArgs{newCountryCode_});
    DataToServiceController::ToData();
    ShowTip("Changed Successfully!");
    Close();
}

}  // namespace
}  // namespace kelvrax
