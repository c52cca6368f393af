/*
 * Keeps one waiting form for overlapping waits: a NetWait opens it if there is none and counts
 * itself in, its destructor counts it out, and the last one closes it.
 */
#include "ui/dialogs/NetLoading.h"

#include "ui/OpenUIForm.h"

namespace kelvrax {
namespace {

constexpr float DegreesPerSecond = -180;

void Spin(Node& node, FrameTime frame) {
    node.SetAngle(node.Angle() + DegreesPerSecond * frame.dt);
}

}  // namespace

REGISTER_FORM(NetLoading);
REGISTER_ITEM(NetLoadingItem);

NetWait::NetWait(float delay) {
    if (!HasUIForm(EnumUIForm::NetLoading)) OpenUIForm(EnumUIForm::NetLoading, delay);
    cover_ = GetUIForm<NetLoading>(EnumUIForm::NetLoading);
    if (cover_) cover_->BeginWait(delay);
}

NetWait::~NetWait() {
    if (cover_) cover_->EndWait();
}

void NetLoading::BeginWait(float delay) {
    ++waits_;
    // The shortest delay wins: with 2 seconds left, a new wait of 0.5 leaves 0.5, and one of 5
    // changes nothing.
    delay_ = std::min(delay_, delay);
}

void NetLoading::EndWait() {
    if (--waits_ == 0) Close();
}

void NetLoading::OnOpen() {
    waits_ = 0;
    delay_ = Param() ? *Param() : 0;
    visibleNodes.SetActive(delay_ <= 0);
}

void NetLoading::OnUpdate(FrameTime frame) {
    delay_ -= frame.real;
    visibleNodes.SetActive(delay_ <= 0);
    Spin(loading, frame);
}

void NetLoadingItem::OnUpdate(FrameTime frame) {
    Spin(Loading, frame);
}

}  // namespace kelvrax
