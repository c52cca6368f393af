// Who has paid for a pass between two runs of its event reads once, at home, when it opens.
#include "engine/text/Texts.h"
#include "framework/PlayerWork.h"
#include "framework/text/DateTimeUtility.h"
#include "home/popups/HomePopups.h"
#include "store/DeliverGoodsUtility.h"
#include "store/MyIAPManager.h"
#include "ui/dialogs/Confirm.h"

namespace kelvrax {
namespace {

constexpr float BetweenLooks = 1, WhileUnstored = 600;  // s; else a full disk would bring it again at once
float pause = 0;

Task<> Tell(std::string order, std::string product) {
    const auto opensAt = DeliverGoodsUtility::OpensAt(product);
    const auto pass = MyIAPManager::TryGetProductInfo(product);
    if (opensAt && pass) {
        const std::string date = DateTimeUtility::FormatDateByCurrentCulture(*opensAt / 1000);
        const char* term = *opensAt > 0 ? "common.pass.early" : "common.pass.early.undated";
        const std::string text = Texts::Fill(Texts::Get(term), std::vector{pass->name, date});
        const bool isRead = co_await AskPlayer("Tips", text, "OK", "");
        if (!isRead) co_return;
    }
    pause = WhileUnstored;
    EarlyOrders.Change([&](auto& early) { early[order].clear(); });
    pause = BetweenLooks;
}

const bool telling = PlayerWork::Add([](engine::FrameTime frame) {
    if ((pause -= frame.real) > 0 || !HomePopups::IsFree()) return;
    pause = BetweenLooks;
    const auto orders = EarlyOrders.Get();
    const auto news = std::ranges::find_if(orders, [](const auto& order) { return !order.second.empty(); });
    if (news == orders.end()) return;
    HomePopups::WaitFor(Tell(news->first, news->second).Start());
});

}  // namespace
}  // namespace kelvrax
