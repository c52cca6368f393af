/*
 * Keeps one hero on the battlefield with its combat entity, picture, skill and perks. OnShow
 * builds all but the skill and the perks, which InitSkills adds and StartPerks sets going;
 * DoUpdate then heals the hero and watches its shields each frame while it stands. Hits, cures and
 * kills arrive through methods that pass them on to perks by Tell, so many special rules lie
 * there. A fall runs through OnDead, the way back through ReviveTower and ResetOnRevive.
 */
#include "battle/towers/EntityTower.h"

#include <algorithm>

#include "battle/LevelControl.h"
#include "battle/abilities/AddStatusAction.h"
#include "battle/abilities/SkillAbility.h"
#include "battle/abilities/SkillExecution.h"
#include "battle/buffs/StatusAbility.h"
#include "battle/combat/CombatContext.h"
#include "battle/combat/CureAction.h"
#include "battle/combat/DamageAction.h"
#include "battle/controls/GameSkillCastControl.h"
#include "battle/controls/TowerControl.h"
#include "battle/screens/DebuffDetail.h"
#include "battle/shots/EntityProjectileHitscan.h"
#include "battle/shown/EntityEnemyHurt.h"
#include "battle/shown/EntityHPBar.h"
#include "battle/statistics/BattleStatistics.h"
#include "battle/talents/GameTalentControl.h"
#include "battle/towers/HeroSigns.h"
#include "battle/worldeffects/WorldEffectBase.h"
#include "data/EnumEntity.h"
#include "data/tables/heroes/DataTowerElementsProjectile.h"
#include "ui/OpenUIForm.h"
#include "ui/SoundExtension.h"
#include "ui/items/SlimePicture.h"
#include "ui/params/BattleParams.h"

namespace kelvrax {
namespace {

// A tap on a slime tells what its buffs do.
void TellOnTap(const EntityTower& tower, engine::Node& body) {
    // The body may still have the button of an earlier showing; without clearing its clicks, one
    // tap would open the form several times. The click holds a reference to the tower and asks for
    // its buffs when tapped.
    auto& button = body.GetOrAdd<engine::Button>();
    button.SetArea({-0.6f, -0.6f, 1.2f, 1.2f});
    button.ClearClicks();
    button.AddClick([&tower] {
        if (tower.Actor() && !DebuffsOf(*tower.Actor()).empty())
            OpenUIForm(EnumUIForm::DebuffDetail, Ref<CombatEntity>(tower.Actor()));
    });
}

// As the player may have set it: who was hurt casts, if the enemy is still there to be paid back.
void StrikeBack(const EntityTower& hero, const CombatEntity* by) {
    const CombatEntity* enemy = by ? by->Owner() : nullptr;
    if (hero.Stands() && enemy && enemy->IsMonster() && !enemy->CheckDead())
        hero.Level().Casts().ReleasedSkillCaseMode3(hero);
}

// In their turn, wherever in the team they hang
bool Rescued(EntityTower& hero) {
    // Gathered first, since the turn goes by RescueTurn and not by the place in the team; equals
    // keep the order in which they were told. The first perk that succeeds ends the search, so
    // later ones keep their rescue for another fall.
    std::vector<Perk*> perks;
    hero.Level().Towers().Tell(&hero, [&](Perk& perk) { perks.push_back(&perk); });
    std::ranges::stable_sort(perks, {}, &Perk::RescueTurn);
    return std::ranges::any_of(perks, [&](Perk* perk) { return perk->Rescue(hero); });
}

// Elsewhere the battle ends with a lone hero before it lies down.
bool LiesDown(const EntityTower& hero) {
    const GameMode mode = hero.Level().GetGameMode();
    return hero.Level().Team().TowerIdList().size() > 1 || mode == GameMode::Dungeons || mode == GameMode::GuildRaid;
}

}  // namespace

// All heroes are this class; the tables know each by a name of its own.
REGISTER_ITEM(EntityTower, "EntityTower", "EntityTowerWater", "EntityTowerYulissa", "EntityTowerWiller",
              "EntityTowerYana", "EntityTowerYsabelle", "EntityTowerGrass", "EntityTowerYolanda", "EntityTowerChilbert",
              "EntityTowerWynne", "EntityTowerSully", "EntityTowerVeinley", "EntityTowerVinomera", "EntityTowerNeprus",
              "EntityTowerVulcayen", "EntityTowerHollis", "EntityTowerChloris", "EntityTowerHaku", "EntityTowerDoraks",
              "EntityTowerFeyria", "EntityTowerSolax", "EntityTowerLunax", "EntityTowerJack", "EntityTowerSylvia",
              "EntityTowerAuralis", "EntityTowerAgnaros", "EntityTowerPanda", "EntityTowerUnicorn",
              "EntityTowerTaranis", "EntityTowerMonilia", "EntityTowerFenicis", "EntityTowerNyxarion");

LevelControl& EntityTower::Level() const {
    return *GetUserData().Get<EntityDataTower>()->LevelControl;
}

void EntityTower::OnShow() {
    EntityLogicEx::OnShow();
    const auto* data = GetUserData().Get<EntityDataTower>();
    if (!data) return;
    info_ = data->EntityTowerInfoDto;
    towerId = info_.TowerId;
    row_ = data->Tower;
    numbers_ = data->SlimAttribute;
    IsSeal = IsImmuneTimeSpacePause = shooting_ = false;
    sinceCure_ = sinceShield_ = 0;
    shields_ = {};
    skill_ = nullptr;
    skillRow_ = nullptr;
    hpBar_ = Find<EntityHPBar>("HPBar");
    if (hpBar_) hpBar_->ResetHealth(false);
    bar_.SetActive(Level().GetGameMode() >= GameMode::Dungeons);  // chapters tell it on their screen
    HeroSigns::Of(*this).Begin();
    InitCombat();
    lasting_.Begin();
    TellOnTap(*this, harm_);
    TakeForm("");
    figure_.SetSpeed(1);
    figure_.GetNode().SetScale(1);
    figure_.Play("daiji", true);
}

void EntityTower::TakeForm(std::string_view form) {
    // An empty form means the usual look and shots. A form changes the picture only if there is
    // one named after the usual picture, a dot and the form. Without a row of other shots, row_
    // goes on giving shape and sound.
    otherShots_ = form.empty() ? nullptr : GetData<DataTowerElementsProjectile>().GetDRTowerElementsProjectile(towerId);
    const std::string usual = PictureOfSlime(towerId, info_.SkinId);
    const std::string other = usual + "." + std::string(form);
    figure_.SetSprite(engine::Sprites::Find(engine::Sprites::Has(other) ? other : usual));
}
EnumSound EntityTower::ShootSound() const {
    return static_cast<EnumSound>(otherShots_ ? otherShots_->ShootSound : row_->ShootSound);
}

void EntityTower::InitCombat() {
    combat_ = CombatContext::NewCombatEntity(EntityType::Hero, Level().BattleAreaName());
    combat_->SetBody(this);
    combat_->shieldType = ShieldType::MagicShield;  // the hit that breaks a shield goes no further
    marks_.Begin(BuffMarks::Hero, *combat_);
    combat_->SetTowerData(static_cast<EnumTowerId>(towerId), this, Element());
    CombatContext::AddObject2CombatEntity(GetNode(), *combat_);
    // The maxima must be in place before the resets below, and combat_ must exist before
    // ApplyNumbers, which reads the old maxima from it.
    ApplyNumbers(numbers_);
    combat_->CurrentHealth().Reset();
    combat_->CurrentShield().Reset();
    combat_->Position = GetNode().WorldPosition();
    combat_->HarmPosition = combat_->BuffBottomPosition = harm_.WorldPosition();
}

// Whoever is hurt stays so: talents that raise the hit points raise what is left by as much.
void EntityTower::ApplyNumbers(const SlimAttribute& numbers) {
    const float health = MaxHp(), shield = combat_->CurrentShield().MaxValue();
    numbers_ = numbers;
    AttributeComponent& to = *combat_->Attributes();
    to.SlimeLevel().SetBase(info_.Level);
    to.Attack().SetBase(numbers.attack);
    to.AttackSpeed().SetBase(numbers.attackSpeed);
    to.HitRate().SetBase(numbers.hitRate);
    to.DodgeRate().SetBase(numbers.dodgeRate);
    to.HealthPointMax().SetBase(numbers.health);
    // If the maximum falls from 1000 to 800, a hero with 900 drops to 800 and one with 500 keeps
    // them. If it rises from 1000 to 1200, 700 become 900. The second number passed is never below
    // that sum, so a hero already above the maximum gets the full raise too. The dead gain
    // nothing.
    if (MaxHp() < health)
        to.HealthPoint().SetBase(std::min(HP(), MaxHp()));
    else if (MaxHp() > health && !IsDead())
        to.HealthPoint().AddBase(MaxHp() - health, std::max(MaxHp(), HP() + MaxHp() - health));
    to.ShieldValueMax().SetBase(numbers.shieldHP);
    const float fullShield = combat_->CurrentShield().MaxValue();
    // The shield grows in the same way, by as much as its maximum; a smaller maximum takes nothing
    // off it here.
    if (fullShield > shield && !IsDead()) to.ShieldValue().AddBase(fullShield - shield, fullShield);
    to.Tenacity().SetBase(std::min(numbers.tenacity, 1.0));  // beyond that, what harms would help
    to.SuckBlood().SetBase(numbers.suckBlood);
    to.CureRate().SetBase(1);
    to.FinalCureRate().SetBase(1);
    to.FinalBloodRate().SetBase(1);
    to.DamageResistance().SetBase(numbers.damageResistance);
    to.ExtraDamageResistance().SetBase(numbers.extraDamageResistance);
    to.CriticalResistance().SetBase(numbers.criticalResistance);
    to.TargetCriticalResistanceRate().SetBase(numbers.targetCriticalResistanceRate);
    to.CriticalDamageFinalRate().SetBase(1);
    to.NoCriticalDamageFinalRate().SetBase(1);
    to.MultiAttackChance().SetBase(numbers.MultiAttackChance);
    to.MultiAttackTargetNumber().SetBase(numbers.MultiAttackTargetNumber);
    to.CriticalChance().SetBase(numbers.CriticalChance);
    to.CriticalMultiplier().SetBase(numbers.CriticalMultiplier);
    to.RangeDamageMultiplier().SetBase(numbers.RangeDamageMultiplier);
    to.AttackRange().SetBase(numbers.AttackRange());
    to.SplashChance().SetBase(numbers.SplashChance);
    to.SkillCriticalChance().SetBase(numbers.SkillCriticalChance);
    to.SkillCriticalMultiplier().SetBase(numbers.SkillCriticalMultiplier);
}

void EntityTower::InitSkills() {
    const DataTower& tables = GetData<DataTower>();
    for (const SettingSkillData* skill : tables.GetSkills(towerId, SkillType::Active, Level().GetGameMode())) {
        if (!skill->IsSkillUnlocked(info_.Level, info_.StarLevel, true)) continue;
        const SkillConfig* config = GetData<DataSkillConfig>().GetData(skill->SkillId);
        if (!config) continue;
        // Each unlocked active skill with a config is attached, but the last of them is the one
        // that doSkill casts. If there is none, both pointers stay null and the hero has no cast.
        skillRow_ = skill;
        skill_ = &combat_->AttachSkill(*config);
    }
    // Adds to perks_ without emptying it, which OnHide does, so this should run once per showing.
    // Rows for which New gives nothing are passed over.
    for (PerkRow& row : Perks::RowsOf(*this))
        if (auto perk = Perks::New(*this, std::move(row))) perks_.push_back(std::move(perk));
}
void EntityTower::StartPerks(bool atBreak) {
    // Goes by index, here and in the loops of DoUpdate and doSkill, because that stays valid if a
    // perk's work adds others to perks_. Only silent perks are started, so a second call, as on
    // revival, leaves those under way alone.
    for (std::size_t i = 0; i < perks_.size(); ++i) {
        Perk& perk = *perks_[i];
        const bool may = !IsSeal || perk.EvenSealed();
        if (perk.Silent() && perk.Row().atBreak == atBreak && may) perk.Start();
    }
}

void EntityTower::OnHide() {
    lasting_.End();
    perks_.clear();
    if (combat_) {
        EndAll();
        marks_.End();
        CombatContext::RemoveObject2CombatEntity(GetNode());
        combat_->Leave();
        combat_.Reset();
    }
    EntityLogicEx::OnHide();
}

void EntityTower::OnReceiveStatus(CombatAction& action) {
    marks_.Came(static_cast<AddStatusAction&>(action).AddStatusEffect.AddStatusConfig->ID);
}
void EntityTower::OnRemoveStatus(const RemoveStatusEvent& event) {
    marks_.Gone(event.Status.StatusConfig.ID);
}

void EntityTower::DoUpdate(const BattleTime& time) {
    combat_->Position = GetNode().WorldPosition();
    combat_->HarmPosition = combat_->BuffBottomPosition = harm_.WorldPosition();
    if (!Stands()) return;
    const float seconds = IsImmuneTimeSpacePause ? time.on : time.dt;
    for (std::size_t i = 0; i < perks_.size(); ++i)
        if (!perks_[i]->Silent()) perks_[i]->OnFrame(seconds);
    Recover(seconds);
    HeroSigns::Of(*this).LookAt(*this);
    LookAtShields();
    UpdateTowerHpUI(false);
}

void EntityTower::LookAtShields() {
    constexpr std::array kinds{AttributeType::ShieldValue, AttributeType::GoldShieldValue};
    // Tells the perks only when a shield appears or is gone, not at every change of its size. The
    // new state is stored before they hear of it, so a perk that causes another look doesn't set
    // off the same message twice.
    for (std::size_t i = 0; i < kinds.size(); ++i) {
        const bool stands = Attribute(kinds[i]) > 0;
        if (std::exchange(shields_[i], stands) != stands)
            Level().Towers().Tell(this, [&](Perk& perk) { perk.OnShield(*this, kinds[i], stands); });
    }
}

// Hit points come back bit by bit, the shield as a whole.
void EntityTower::Recover(float seconds) {
    const double interval = Level().Talents().Fortress(towerId).regenerationInterval;
    // An interval of 0 or less counts as one second. With a pace of 0.5, a frame of 1.2 seconds
    // brings two cures and leaves 0.2 for the next. Time at full health is used up as well, so no
    // cures are saved for later.
    const float pace = interval > 0 ? static_cast<float>(interval) : 1;
    for (sinceCure_ += seconds; sinceCure_ >= pace; sinceCure_ -= pace)
        if (numbers_.regeneration > 0 && !combat_->CurrentHealth().IsFull())
            CureAction(&*combat_, &*combat_, static_cast<float>(numbers_.regeneration)).ApplyCure();
    if (numbers_.shieldHP <= 0 || numbers_.shieldSpawnTime <= 0) return;
    sinceShield_ += seconds;
    if (sinceShield_ < numbers_.shieldSpawnTime) return;
    // Set to zero, not lowered by the interval: a long frame gives one shield at most. The clock
    // also runs while a shield stands, so it can be refilled before it breaks.
    sinceShield_ = 0;
    CureAction(&*combat_, &*combat_, combat_->CurrentShield().MaxValue(), CureType::Shield).ApplyCure();
}

engine::Vec3 EntityTower::Muzzle() const {
    const engine::Node* point = Find<engine::Node>("firePoint");
    const engine::Vec3 place = (point ? *point : harm_).WorldPosition();
    return {place.x, place.y, 0};
}

void EntityTower::ResetTowerAnimTimeScale(float attackSpeed) {
    // While a shot's clip is running, another shot only changes its speed; starting it anew each
    // time would keep a fast hero's clip from getting to its end. Speeds below 1 count as 1, so
    // 0.6 plays at 1 and 2.5 at 2.5.
    if (!std::exchange(shooting_, true)) {
        figure_.Play("attact", false, [this] {
            shooting_ = false;
            if (!IsDead()) figure_.Play("daiji", true);
        });
    }
    figure_.SetClipSpeed(std::max(attackSpeed, 1.f));
}

void EntityTower::CreateProject(const std::shared_ptr<BulletAttribute>& bullet, EntityEnemy& target,
                                bool isDoubleDamage, float delayShow) {
    const int shape = otherShots_ ? otherShots_->ProjectileEntityId : row_->ProjectileEntityId;
    if (target.IsDead() || shape == 0) return;
    EntityDataProjectile data;
    data.Position = Muzzle();
    data.BulletAttributes.push_back(bullet);
    data.TowerId = towerId;
    data.TowerControl = &Level().Towers();
    data.EntityEnemy = target;
    data.IsSplash = !bullet->splashModels.empty();
    data.IsDoubleDamage = isDoubleDamage;
    data.DelayShow = delayShow;
    // The last moment at which perks see the shot's data here: right after, it is moved into the
    // projectile.
    Level().Towers().Tell(this, [&](Perk& perk) { perk.OnShot(*this, data); });
    const auto shot = Level().ShowEntity<EntityProjectileHitscan>(shape, std::move(data));
    if (shot) Level().Towers().AddBullet(*shot);
}

int EntityTower::ActiveSkillId() const {
    return skillRow_ ? skillRow_->Id : 0;
}
bool EntityTower::IsSpellIng() const {
    return skill_ && skill_->Spelling;
}
float EntityTower::SkillCooldown() {
    if (!skillRow_) return 0;
    struct Numbers {
        float cd = 0;
        FIELDS(cd)
    };
    // The config goes by SkillId, the hero's skill level by the row's own Id. A level that isn't
    // found counts as 0 seconds before the perks have their say.
    const auto level = GetData<DataSkillConfig>().GetSkillLevel(
        skillRow_->SkillId, SlimeLevelControl::GetSkillLevel(skillRow_->Id, info_.Level, info_.StarLevel),
        SlimeLevelControl::IsNewServer());
    float seconds = level ? FlexibleJsonUtil::Deserialize<Numbers>(level->SkillParams).cd : 0;
    std::vector<Perk*> perks;  // one kind after the other, whosever they are
    Level().Towers().Tell(this, [&](Perk& perk) { perks.push_back(&perk); });
    // Each perk gets what the one before it left, so the order changes the result: 10 seconds less
    // a fifth and then less 1 are 7, the other way round 7.2. Sorting by kind fixes that order,
    // whoever carries the perks.
    std::ranges::stable_sort(perks, {}, [](const Perk* perk) { return perk->Row().kind; });
    for (Perk* perk : perks) seconds = perk->Cooldown(*this, seconds);
    return seconds;
}

bool EntityTower::doSkill(engine::Vec3 place) {
    if (!skill_ || !Stands()) return false;
    if (row_->SkillSound > 0) SoundExtension::PlaySound(static_cast<EnumSound>(row_->SkillSound));
    // With this setting the hero itself is passed as the target, and the place reaches only the
    // perks.
    if (skill_->SkillConfig.TargetSelect == "手动指定")
        skill_->SpellWithTarget(Combat(), true);
    else
        skill_->SpellWithPoint(place);
    Level().Report().AddCast();
    for (std::size_t i = 0; i < perks_.size(); ++i)
        if (!perks_[i]->Silent()) perks_[i]->OnCast(*this, place);
    return true;
}

void EntityTower::SetTimeSpacePause() {
    EntityLogicEx::SetTimeSpacePause();
    HoldCasts(true);
}
void EntityTower::ReSumeTimeSpacePause() {
    EntityLogicEx::ReSumeTimeSpacePause();
    HoldCasts(false);
}
void EntityTower::HoldCasts(bool hold) {
    for (const auto& cast : Combat().SpellingExecution) {
        if (!cast) continue;
        for (const auto& effect : cast->effectObjs) {
            if (!effect) continue;
            for (engine::Playable* part : effect->GetAllInChildren<engine::Playable>())
                hold ? part->Pause() : part->Resume();
        }
    }
}

// ---- hits

template <class F>
float EntityTower::SumOfOwn(F share) {
    // Shares are added, not multiplied: 0.1 and 0.2 make 0.3, and with no perk to ask the sum is
    // 0. Each perk that Tell reaches is asked, even after another has answered.
    float sum = 0;
    Level().Towers().Tell(this, [&](Perk& perk) { sum += share(perk); });
    return sum;
}
CombatEntity* EntityTower::GetBearerCombatEntity() {
    CombatEntity* bearer = nullptr;
    Level().Towers().Tell(this, [&](Perk& perk) {
        if (!bearer) bearer = perk.Bearer(*this);
    });
    return bearer;
}
float EntityTower::GetSetDamageRatio(const CombatEntity&) {
    return SumOfOwn([&](Perk& perk) { return perk.DamageShare(*this); });
}
float EntityTower::CasterSetDamagePercent() {
    return SumOfOwn([&](Perk& perk) { return perk.SkillShare(*this); });
}
float EntityTower::CasterSetControlPercent() {
    return SumOfOwn([&](Perk& perk) { return perk.ControlShare(*this); });
}
float EntityTower::GetRelicDamageRatio(CombatEntity& target, DamageAction& hit) {
    return SumOfOwn([&](Perk& perk) { return perk.BeforeHit(*this, target, hit); });
}
float EntityTower::GetSetDamageReturnValue(const CombatEntity& creator) {
    return SumOfOwn([&](Perk& perk) { return perk.DamageReturn(*this, creator); });
}
float EntityTower::GetRelicDamageReduce(const CombatEntity& creator) {
    return SumOfOwn([&](Perk& perk) { return perk.DamageReduce(*this, creator); });
}
float EntityTower::getImmortalAvatarDamage() {
    return SumOfOwn([&](Perk& perk) { return perk.ImmortalShare(*this); });
}
bool EntityTower::GetDamageAfterBlock(float& damage) {
    // Asks in turn until one perk blocks; those after it aren't asked and so don't spend a block
    // on the same hit.
    bool blocked = false;
    Level().Towers().Tell(this, [&](Perk& perk) { blocked = blocked || perk.Block(*this, damage); });
    return blocked;
}
float EntityTower::GetActive2Damage(float damage) {
    return SumOfOwn([&](Perk& perk) { return perk.Aegis(*this, damage); });
}
void EntityTower::NotifyTowerReceivePreDamage(DamageAction& hit) {
    Level().Towers().Tell(this, [&](Perk& perk) { perk.BeforeHurt(*this, hit); });
}

void EntityTower::Play(std::string_view clip, bool loop, std::function<void()> done) {
    // A clip cut off by this one may never report its end, and with shooting_ still set the next
    // shot would start no clip.
    shooting_ = false;
    figure_.Play(clip, loop, std::move(done));
}
void EntityTower::OnAnimation(const std::string& name) {
    // Play clears shooting_, so it is set again only afterwards. At the end of the cast, the inner
    // Play clears it once more, which lets shots start their clip again.
    Play(name, false, [this] {
        if (!IsDead()) Play("daiji", true);
    });
    shooting_ = true;  // a cast is seen to its end, as a shot is
}
void EntityTower::UpdateTowerHpUI(bool) {
    if (hpBar_) hpBar_->UpdateHealth(Combat().CurrentHealth().Percent());
    if (hpBar_) hpBar_->SetVisible(!IsDead());
    HeroSigns::Of(*this).ShowShield(*this);
}

void EntityTower::ShowDamage(float value, EnumAttackEnemy kind) {
    HeroSigns::Of(*this).ShowDamage(*this, value, kind);
}
void EntityTower::showMissEntity() {
    Level().ShowDamageEntity<EntityTowerMiss>(
        EnumEntity::SlmMiss, EntityHurtData(0, EnumAttackEnemy::MISS, this, *Find<engine::Node>("damageTransform")));
}

void EntityTower::OnCauseDamage(CombatAction& action) {
    auto& hit = static_cast<DamageAction&>(action);
    // This is damage that came back to the hero from its own hit. At 0.4, say, the bar is updated
    // and the hero may strike back, but no number is shown, as that takes at least 1.
    if (hit.DamageRetrunValue <= 0 || IsDead() || HP() <= 0) return;
    UpdateTowerHpUI(true);
    if (hit.DamageRetrunValue >= 1) ShowDamage(hit.DamageRetrunValue, EnumAttackEnemy::ATTACK);
    StrikeBack(*this, hit.Target);
}
// Nobody answers the blow that fells it: whether it falls is decided right after.
void EntityTower::OnReceiveDamage(CombatAction& action) {
    auto& hit = static_cast<DamageAction&>(action);
    if (IsDead() || HP() <= 0) return;
    Level().Report().AddHurt(hit.DamageValue);
    BattleStatistics::ReportTaken(hit.DamageValue);
    if (hit.DamageValue <= 0 && hit.HurtType == EnumAttackEnemy::MISS)
        showMissEntity();
    else
        ShowDamage(std::max(hit.DamageValue, 0.f), hit.HurtType);
    UpdateTowerHpUI(true);
    // Looked at here too, so that the perks hear of a broken shield before they hear of the hit,
    // and not a frame later.
    LookAtShields();
    Level().Towers().Tell(this, [&](Perk& perk) { perk.OnHurt(*this, hit); });
    if (hit.DamageValue > 0 && hit.DamageSource == DamageSource::Attack)
        Level().World().WorldAttributeWhenSlimeBeHarmed(hit, *this);
    if (hit.DamageValue > 0) StrikeBack(*this, hit.Creator);
}
void EntityTower::OnReceiveCure(CombatAction* action) {
    // Both a cure and the blood drawn from a hit can come in here, so the kind has to be found
    // out. A cure that isn't CureType::All counts as 0, but the perks are told of it all the same.
    const auto* cure = dynamic_cast<CureAction*>(action);
    const auto* hit = dynamic_cast<DamageAction*>(action);
    const float amount = hit ? hit->BloodValue : cure && cure->CureType == CureType::All ? cure->CureValue : 0;
    if (HP() > 0) BattleStatistics::ReportCure(action);
    Level().Towers().Tell(this, [&](Perk& perk) { perk.OnCure(*this, amount); });
    UpdateTowerHpUI(false);
}
void EntityTower::CureShieldByArtifactBottle(float before, float add, float current) {
    // What didn't fit: 80 and 50 more, with 100 now standing, leave 30 over.
    const float rest = before + add - current;
    if (rest > 0) Level().Towers().Tell(this, [&](Perk& perk) { perk.OnOverflow(*this, rest); });
}
void EntityTower::OnSlimeKillEnemy(CombatAction& action) {
    auto& hit = static_cast<DamageAction&>(action);
    auto* enemy = hit.Target ? dynamic_cast<EntityEnemy*>(hit.Target->Body()) : nullptr;
    if (enemy) Level().Towers().Tell(this, [&](Perk& perk) { perk.OnKill(*this, *enemy, hit); });
}

// ---- falling and rising

void EntityTower::OnReceiveDead(const EntityDeadEvent&) {
    OnDead(false);
}

bool EntityTower::OnDead(bool forceDead) {
    if (IsDead()) return true;
    // A forced fall asks no perk for rescue. The method returns true if the hero is dead, also
    // when it was so before, and false if a perk has saved it.
    const bool rescued = !forceDead && Rescued(*this);
    UpdateTowerHpUI(false);
    if (rescued) return false;
    Combat().life = LifeState::Dead;  // buffs that are still on their way miss it
    shooting_ = false;
    Combat().RemoveAllBuffs();
    marks_.Gone("Taunt");  // which is no buff
    // Needed for a forced fall as well, where hit points may still be left.
    Combat().Attributes()->HealthPoint().SetBase(0);
    Combat().Attributes()->ShieldValue().SetBase(0);
    figure_.SetClipSpeed(1);
    LiesDown(*this) ? figure_.Play("dead") : figure_.Play("daiji", true);
    UpdateTowerHpUI(false);
    Level().Towers().Tell(this, [&](Perk& perk) { perk.OnFall(*this); });
    // Silenced only after OnFall, so that a perk can still answer the fall of its own hero.
    // ResetOnRevive can start them again.
    for (const auto& perk : perks_)
        if (perk->Whom() < Perk::Hears::Always) perk->Silence();
    if (Level().Towers().HaveActiveTower()) return true;
    // The remaining heroes fall one inside the other: with B and C sealed, the fall of A fells B,
    // B's fells C, and C's finds nobody left and ends the battle. Each returns at once, so this
    // chain calls Gameover a single time.
    for (EntityTower* sealed : Level().Towers().All())
        if (!sealed->IsDead()) return sealed->OnDead(true);  // nobody is left to fight in its place
    Level().Gameover(EnumGameOverType::Fail, true);
    return true;
}

void EntityTower::ReviveTower(float rate) {
    // Casts end from the back, and each has to leave the list as it ends, for the loop stops when
    // none is left or the last entry is empty.
    while (!Combat().SpellingExecution.empty() && Combat().SpellingExecution.back())
        Combat().SpellingExecution.back()->EndExecute();
    Combat().RemoveAllBuffs();
    lasting_.Begin();
    Combat().life = LifeState::Alive;
    shooting_ = false;
    // A share of the hero's own numbers: 2000 hit points at a rate of 0.3 give 600.
    Combat().Attributes()->HealthPoint().SetBase(numbers_.health * rate);
    figure_.SetClipSpeed(1);
    figure_.Play("daiji", true);
}
void EntityTower::ResetOnRevive() {
    // World effects come first, so the shield is reset with whatever they change about its
    // maximum.
    Level().World().WorldAttributeToSlime(*this);
    Combat().CurrentShield().Reset();
    UpdateTowerHpUI(false);
    // The perks silenced by the fall start again, those without atBreak first, and OnRise comes
    // last so that they can hear it too.
    for (const bool atBreak : {false, true}) StartPerks(atBreak);
    Level().Towers().Tell(this, [&](Perk& perk) { perk.OnRise(*this); });
}

}  // namespace kelvrax
