#include "ui/NetLoading.h"

#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr float DegreesPerSecond = -180;
int waits = 0;

void Spin(Node& node, FrameTime frame) { node.SetAngle(node.Angle() + DegreesPerSecond * frame.dt); }

}  // namespace

REGISTER_FORM(NetLoading);

NetWait::NetWait(float delay) {
    ++waits;
    if (auto* open = GetUIForm<NetLoading>(EnumUIForm::NetLoading)) open->ShowWithin(delay);
    else OpenUIForm(EnumUIForm::NetLoading, delay);
}

NetWait::~NetWait() {
    engine::UIForm* open = GetUIForm(EnumUIForm::NetLoading);
    if (--waits == 0 && open) open->Close();
}

void NetLoading::OnOpen() {
    delay_ = Param() ? *Param() : 0;
    visibleNodes.SetActive(delay_ <= 0);
}

void NetLoading::OnUpdate(FrameTime frame) {
    delay_ -= frame.real;
    visibleNodes.SetActive(delay_ <= 0);
    Spin(loading, frame);
}

void NetLoadingItem::OnUpdate(FrameTime frame) { Spin(GetNode(), frame); }

}  // namespace kelvrax
