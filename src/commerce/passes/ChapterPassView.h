// The page of the chapter passes: a tab for each difficulty, one for each pass of it, and a row for each chapter. A tap
// on a reward that waits takes all that wait.
#pragma once

#include "commerce/passes/ChapterPassController.h"
#include "engine/ui/ScrollView.h"
#include "ui/Form.h"
#include "ui/ladders/LadderList.h"
#include "ui/rewards/CommonRewardItem.h"

namespace kelvrax {

struct ChapterPassProductTabItemData {
    std::int64_t PassId = 0;
    int StartChapter = 0, EndChapter = 0;
    int Width = 0;
    bool Selected = false;
};

class ChapterPassView final : public Form<> {
public:
    std::int64_t PassId() const { return passId_; }  // 0: there is none
    void SelectProduct(std::int64_t passId);
    void ClosePurchasePanel() { purchasePanel.Clear(); }

private:
    UI_NODE(Label, topNameObj);
    UI_NODE(List<RewardsDto>, rewards);
    UI_NODE(engine::ScrollView, chapter);
    UI_NODE(List<ChapterPassProductTabItemData>, tabContent);
    UI_NODE(LadderList, content);
    UI_NODE(Button, priceBtn);
    UI_NODE(Label, price);
    UI_NODE(List<std::int64_t>, purchasePanel);

    void OnInit() override;
    void OnOpen() override;
    void OnClose() override;
    void OnChapterPassChanged(const ChapterPassChangedEventArgs& change);
    void LocateInitialProduct();
    void SelectMode(std::size_t mode);
    void RefreshPage();
    void RefreshModeTabs();
    void RefreshProductTabs();
    void RefreshHeader(const ChapterPassConfigRecord* pass);
    void OpenPurchasePanel();

    std::size_t mode_ = 0;
    std::int64_t passId_ = 0;
};

}  // namespace kelvrax
