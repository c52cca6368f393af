#include "net/channel/Advert.h"

#include <cmath>

#include "data/player/Dots.h"
#include "data/player/slimes/Slimes.h"
#include "data/tables/heroes/DataTower.h"
#include "engine/base/Deployment.h"
#include "engine/base/Random.h"
#include "engine/motion/Particles.h"
#include "framework/events/ShopEvents.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"

namespace kelvrax {
namespace {

using engine::Puppet;
using engine::Random;
using engine::Tween;

constexpr std::array<std::array<const char*, 3>, 4> Gangs = {{
    {"foe.RoyalGuard", "foe.RoyalArcher", "foe.RoyalAssassin"},
    {"foe.DesertArcher", "foe.DesertButcher", "foe.DesertHunter"},
    {"foe.DevilGrunt", "foe.DevilShooter", "foe.DevilChef"},
    {"foe.FlameArcher", "foe.FlameAssassin", "foe.FlamePioneer"},
}};

// Who has them all sees any of them.
int SlimeToShow() {
    std::vector<int> missing, all;
    for (const auto& [id, tower] : GetData<DataTower>().GetAllTowerDatas()) {
        all.push_back(id);
        if (!MemberDataManager::HasSlime(id)) missing.push_back(id);
    }
    const std::vector<int>& choice = missing.empty() ? all : missing;
    return choice[Random::Range(0, static_cast<int>(choice.size()))];
}

engine::Vec3 MiddleOf(const Puppet& figure) {
    const engine::Vec2 middle = figure.GetNode().WorldMatrix() * figure.GetNode().LocalRect().Center();
    return {middle.x, middle.y};
}

}  // namespace

REGISTER_FORM(Advert);

bool Advert::Playing() {
    return engine::UIForms::Get(static_cast<int>(EnumUIForm::Advert)) != nullptr;
}
bool Advert::Ready() {
    return engine::Deployment::Text("Adverts") == "on" && !Playing();
}

void Advert::OnOpen() {
    left_ = Length;
    const int slime = SlimeToShow();
    const TowerData& row = *GetData<DataTower>().GetTowerData(slime);
    txtName.SetTerm("Slime/" + row.NameId);
    Markup::Set(hero.GetNode(), "src", PictureOfSlime(slime, 0));
    Markup::Set(shot, "src", "shot." + std::to_string(slime));
    shot.SetActive(false);
    const auto& gang = Gangs[Random::Range(0, static_cast<int>(Gangs.size()))];
    const std::array foes{&foe1, &foe2, &foe3};
    for (std::size_t i = 0; i < foes.size(); ++i) Markup::Set(foes[i]->GetNode(), "src", gang[i]);
    // A battle behind the film may run faster, the film doesn't.
    for (Puppet* figure : {&hero, &foe1, &foe2, &foe3}) {
        figure->SetSpeed(1 / engine::Clock::Speed());
        figure->GetNode().SetActive(true);
        figure->Play("daiji", true);
    }
    Run(Play(row.ShootSound));
}

// Free goods that asked meanwhile were told that there is no film.
void Advert::OnClose() {
    Param().Seen.Post(left_ <= 0);
    Fire(RefreshShopItemEventArgs{});
    Fire(DotsChanged{});
}

void Advert::OnUpdate(FrameTime frame) {
    left_ -= frame.real;
    txtLeft.SetText(std::to_string(static_cast<int>(std::ceil(std::max(left_, 0.f)))));
    if (left_ <= 0) Close("get");
}

Task<> Advert::Play(int shootSound) {
    hero.Play("chuxian");
    co_await engine::RealSeconds(1.2f);
    for (Puppet* foe : {&foe3, &foe2, &foe1}) {
        for (int strike = 1; strike <= 3; ++strike) {
            const bool last = strike == 3;
            co_await Strike(*foe, shootSound, last);
        }
    }
    hero.Play("shengli", true);
}

Task<> Advert::Strike(Puppet& foe, int shootSound, bool last) {
    hero.Play("attack");
    co_await engine::RealSeconds(0.3f);
    PlaySound(static_cast<EnumSound>(shootSound));
    shot.SetActive(true);
    shot.SetWorldPosition(MiddleOf(hero));
    Tween::Move(shot, MiddleOf(foe), 0.25f).SetEase(engine::Ease::Linear).SetRealTime();
    co_await engine::RealSeconds(0.28f);
    shot.SetActive(false);
    hit.SetWorldPosition(MiddleOf(foe));
    engine::Particles::ReplayIn(hit);
    foe.Play(last ? "dead" : "hurt");
    co_await engine::RealSeconds(0.75f);
    if (last) foe.GetNode().SetActive(false);
}

}  // namespace kelvrax
