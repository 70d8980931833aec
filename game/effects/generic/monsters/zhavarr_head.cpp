/*
 * Moves one head into and out of the fight and heals it while it is out. Its position is a fixed
 * place plus two movements, one for sliding away and back, one for the shift of the secondary
 * head. SetInactive protects the head and starts the healing; SetActive stops the healing and
 * brings it back, and HasCome lifts the protection on arrival. A killed head isn't removed but
 * sent away, so that Heal can revive it. Deactivated takes its marks off the monster when that
 * leaves for good.
 */
#include "game/effects/generic/monsters/zhavarr_head.h"

#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

using engine::SimpleTween;

namespace
{

// Heads are written for a screen of 16 to 9. On wider ones they move apart, but less than the screen is wider.
float WidthFactor()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    // A screen of 2400 by 1080 is 1.25 times as wide as 16 to 9, which gives a factor of about
    // 1.17. Only x is stretched by it, not y.
    return std::pow(float(screen.ScreenWidth) / float(screen.ScreenHeight) / 1.7777778f, 0.7f);
}

}

bool ZhavarrHead::Init(OstvarsGameController& party, const Json& entry, const Json& effectData)
{
    controller = &party;
    data = entry;
    Area& area = party.GetArea();
    const Ref<MonsterDef> def = area.GetAreaLevel()->CreateMonsterDef(SafeRead::Int(data, "monster_id"_sym));
    place = {std::trunc(float(SafeRead::Int(data, "x"_sym)) * WidthFactor()), float(SafeRead::Int(data, "y"_sym))};
    monster = area.ActivateMonster(def, nullptr, place, true);
    if (!monster)
        return false;
    monster->DoneTransitioning();
    monster->SetManuallyMovingMonster("zhavarr"_sym, true);
    monster->SetHealthBarInvisible("zhavarr"_sym, true);
    // Replaces the usual death, so that the monster stays available for a revival.
    monster->ManualDeath = Bind<&ZhavarrHead::MonsterKilled>(this);
    monster->OnDeactivate.Add(Bind<&ZhavarrHead::Deactivated>(this));
    listen(party.ActiveCampaign().EventDispatcher().MonsterDamaged, Bind<&ZhavarrHead::MonsterDamaged>(this));

    awayBy = float(SafeRead::Int(effectData, "max_inactive_offset"_sym, 600));
    moveTime = float(SafeRead::Int(effectData, "move_time"_sym, 2));
    secondaryOffset = {float(SafeRead::Int(effectData, "secondary_offset_x"_sym, 160)),
        float(SafeRead::Int(effectData, "secondary_offset_y"_sym, 180))};
    // By default a living head regains 2 percent every 5 seconds, and a dead one comes back with
    // full health after 150. The values named percent are shares, where 1 is everything.
    aliveHealTime = SafeRead::Int(effectData, "alive_heal_time"_sym, 5);
    aliveHealShare = SafeRead::Double(effectData, "alive_heal_percent"_sym, 0.02);
    deadHealTime = SafeRead::Int(effectData, "dead_heal_time"_sym, 150);
    deadHealShare = SafeRead::Double(effectData, "dead_heal_percent"_sym, 1);
    return true;
}

bool ZhavarrHead::Alive() const
{
    return monster && monster->IsAlive();
}

// --- In and out of the fight

void ZhavarrHead::SetActive(bool main, bool instant, bool wasActive)
{
    inactive = false;
    secondary = !main;
    // A departure that is cut short here must no longer report its end.
    onFinishInactive = nullptr;
    const auto from = [](const LineMovement& movement) { return Vector2{movement.X(), movement.Y()}; };
    // Starts from the present shift, so nothing jumps. A head that was already out glides to its
    // new place; one that comes in takes the shift at once, while it is still away.
    secondaryMovement.Start(from(secondaryMovement), main ? Vector2() : secondaryOffset,
        wasActive && !instant ? moveTime : 0, SimpleTween::QuadEaseOut);
    // HasLeft took it off the layer, so it has to be back before it slides in.
    controller->GetArea().MonsterLayer().addChild(monster);
    inactiveMovement.Start(from(inactiveMovement), {}, instant ? 0 : moveTime, SimpleTween::QuadEaseOut,
        Bind<&ZhavarrHead::HasCome>(this), Bind<&ZhavarrHead::UpdatePosition>(this));
    StopHealTimer();
    OnActivated();
}

void ZhavarrHead::HasCome()
{
    if (!monster)
        return;
    // Until it has arrived the head keeps the protection from SetInactive and doesn't attack.
    monster->SetIndestructable("zhavarr"_sym, false);
    monster->SetPauseAttacks(false);
}

void ZhavarrHead::SetInactive(bool instant, Callback<void()> onFinish)
{
    if (!monster)
        return;
    inactive = true;
    onFinishInactive = std::move(onFinish);
    monster->SetIndestructable("zhavarr"_sym, true);
    monster->SetPauseAttacks(true);
    inactiveMovement.Start({inactiveMovement.X(), inactiveMovement.Y()}, {awayBy, 0}, instant ? 0 : moveTime,
        SimpleTween::QuadEaseOut, Bind<&ZhavarrHead::HasLeft>(this), Bind<&ZhavarrHead::UpdatePosition>(this));
    // Healing begins with the departure, not when the head is out of sight.
    StartHealTimer();
    OnInactivated();
}

void ZhavarrHead::HasLeft()
{
    // Only the display lets go of it; the monster itself stays for the healing and the next
    // SetActive.
    if (monster)
        monster->RemoveFromParent();
    onFinishInactive.CallOnce();
}

void ZhavarrHead::UpdatePosition()
{
    if (!monster)
        return;
    // With the default offsets a secondary head placed at 1000, 500 fights at 1160, 680 and waits
    // at 1760, 680.
    monster->SetPosition(place + Vector2{inactiveMovement.X(), inactiveMovement.Y()}
        + Vector2{secondaryMovement.X(), secondaryMovement.Y()});
    monster->SetZ(monster->Y());
}

// --- Its health

void ZhavarrHead::StartHealTimer()
{
    if (!monster)
        return; // its death has ended the fight: heads may leave without sliding
    // This ends the chain in which Heal starts the timer again after each step.
    if (monster->Health() >= monster->MaxHealth())
        return StopHealTimer();
    healTimer.Start(float(Alive() ? aliveHealTime : deadHealTime), Bind<&ZhavarrHead::Heal>(this));
    healTimer.OnUpdate = Bind(this, [this](float) { OnHealPercentChanged(); });
}

void ZhavarrHead::StopHealTimer()
{
    healTimer.Stop();
    OnHealPercentChanged(); // back to 0
    OnStopHealing();
}

float ZhavarrHead::HealPercent() const
{
    // Rises from 0 to 1 during one wait: with 30 of 150 seconds left it is 0.8. The check of the
    // duration avoids a division by zero.
    return healTimer.Active() && healTimer.Duration() > 0 ? 1 - healTimer.TimeLeft() / healTimer.Duration() : 0;
}

void ZhavarrHead::Heal()
{
    const bool wasAlive = Alive();
    // A dead head has to count as alive before it is given health.
    if (!wasAlive)
        monster->SetAliveInfo();
    monster->HealMonsterPercent(100 * (wasAlive ? aliveHealShare : deadHealShare), false, true);
    StartHealTimer();
    // Comes after the timer was restarted, because a listener may send this head into the fight at
    // once. That stops the timer; the other way round an active head would go on healing.
    if (!wasAlive)
        OnRevived();
    OnHealed();
}

void ZhavarrHead::MonsterDamaged(ActiveCampaignData&, Monster& damaged)
{
    if (monster == &damaged)
        OnDamaged();
}

void ZhavarrHead::MonsterKilled()
{
    // The death is reported only when the head has slid away, so a swap or the end of the fight
    // waits for that.
    SetInactive(false, Bind(this, [this] { OnKilled(); }));
}

// --- End

void ZhavarrHead::Clear()
{
    if (monster && monster->Active())
        controller->GetArea().DeactivateMonster(*monster);
}

void ZhavarrHead::Deactivated(Monster& gone)
{
    listen.Clear();
    // Cleared early, so that a late callback finds no monster; the rest works on gone.
    monster = nullptr;
    inactive = true;
    onFinishInactive = nullptr;
    healTimer.Stop();
    inactiveMovement.Stop();
    secondaryMovement.Stop();
    gone.SetManuallyMovingMonster("zhavarr"_sym, false);
    gone.SetHealthBarInvisible("zhavarr"_sym, false);
    gone.SetIndestructable("zhavarr"_sym, false);
    gone.SetPauseAttacks(false);
}

}
