// Covers the screen while the game waits for the server. It lasts as long as any wait does:
//   const NetWait wait;
//   auto answer = co_await request;
#pragma once

#include "ui/Form.h"
#include "ui/ItemView.h"

namespace kelvrax {

class NetLoading final : public Form<std::optional<float>> {
public:
    void BeginWait(float delay);
    void EndWait();

private:
    UI_NODE(Node, visibleNodes);
    UI_NODE(Node, loading);

    void OnOpen() override;
    void OnUpdate(FrameTime frame) override;

    float delay_ = 0;  // until the player sees it
    int waits_ = 0;
};

class NetWait {
public:
    explicit NetWait(float delay = 0);  // seconds before the player sees anything of it
    NetWait(const NetWait&) = delete;
    NetWait& operator=(const NetWait&) = delete;
    ~NetWait();

private:
    Ref<NetLoading> cover_;  // a logout closes it, whatever still waits
};

// The same inside a form, which goes on working meanwhile.
class NetLoadingItem final : public ItemView<> {
    UI_NODE(Node, Loading);
    void OnUpdate(FrameTime frame) override;
};

}  // namespace kelvrax
