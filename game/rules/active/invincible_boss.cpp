/*
 * Gives the boss an invincibility effect and a globe when it spawns, and counts its finished
 * attacks. After enough of them IsReadyForFire tells the dragon to breathe fire, and the dragon
 * calls RemoveInvincibility when the fire arrives. The boss then makes one last attack, from which
 * a picture floats to the dragon and puts it to sleep. The steps are chained by timers and tweens,
 * which Outit must stop so that none of them goes on after the rule.
 */
#include "game/rules/active/invincible_boss.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/dragon_ally.h"
#include "game/rules/active/shimmer_globe.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t invincibilityEffectID = 560;
constexpr std::int32_t attacksBeforeFire = 4;
constexpr std::int32_t sleepGraphicID = 7187;
constexpr std::int32_t framesUntilSleep = 10; // of the boss's last attack
constexpr float sleepTime = 3;
constexpr float pulseTime = 1;

}

InvincibleBoss::InvincibleBoss(const Json& details)
    : monsterID(SafeRead::Int(details, "id"_sym)),
      globe(New<ShimmerGlobe>(details)),
      sleep(New<engine::Drawable>(sleepGraphicID))
{
}

void InvincibleBoss::Init(OstvarsGameController& inParty, DragonAlly& with)
{
    controller = &inParty;
    dragon = &with;
    attacks = 0;
    ActiveCampaignEventDispatcher& events = inParty.ActiveCampaign().EventDispatcher();
    listen(events.MonsterSpawned, Bind<&InvincibleBoss::MonsterSpawned>(this));
    listen(events.MonsterAttackEnded, Bind<&InvincibleBoss::MonsterAttackEnded>(this));
    listen(events.MonsterDeactivated, Bind<&InvincibleBoss::MonsterDeactivated>(this));
}

void InvincibleBoss::Outit()
{
    listen.Clear();
    EndInvincibility();
    // The scene may be cut off before StartSleep, which would otherwise lift this.
    if (monster)
        monster->SetIndestructable("dragonally"_sym, false);
    sleepTimer.Stop();
    sleepTween.Stop();
    pulseTween.Stop();
    sleep->RemoveFromParent();
}

bool InvincibleBoss::IsReadyForFire() const
{
    // True from the end of the fourth attack, until the count is reset.
    return monster && attacks >= attacksBeforeFire;
}

void InvincibleBoss::MonsterSpawned(ActiveCampaignData&, Monster& spawned)
{
    if (spawned.Def().ID != monsterID)
        return;
    // The old effect has to go before the reference to it is replaced.
    if (invincibility)
        invincibility->UnApplyDestroy(); // another boss of this kind has come
    monster = &spawned;
    attacks = 0;
    if (EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(invincibilityEffectID)) {
        invincibility = New<Effect>(controller, monster, def, monster);
        invincibility->CheckRequirementsAndApply();
    }
    globe->Add(spawned);
}

void InvincibleBoss::MonsterAttackEnded(ActiveCampaignData&, Monster& attacker)
{
    // Attacks are counted by the kind of monster, not by comparing with the stored boss.
    if (attacker.Def().ID == monsterID)
        ++attacks;
}

void InvincibleBoss::MonsterDeactivated(ActiveCampaignData&, Monster& gone)
{
    if (&gone != monster)
        return;
    monster = nullptr;
    EndInvincibility();
}

// Tells whether there was an effect to end. With none, the globe is still removed and the count
// still reset, so repeated calls do no harm.
bool InvincibleBoss::EndInvincibility()
{
    globe->Remove();
    attacks = 0;
    // The field is emptied before the effect is undone, so a nested call finds nothing to end,
    // while the local reference keeps the effect until the work is done.
    const Ref<Effect> ended = std::exchange(invincibility, nullptr);
    if (ended)
        ended->UnApplyDestroy();
    return ended != nullptr;
}

void InvincibleBoss::RemoveInvincibility()
{
    // The invincibility ends in any case. The last attack follows only if there was one to end and
    // the boss is still there and alive.
    if (!EndInvincibility() || !monster || !monster->IsAlive())
        return;
    monster->SetAnimation("attack"_sym, true);
    monster->SetIndestructable("dragonally"_sym, true); // until it has put the dragon to sleep
    // The delay follows the speed of the boss's graphic: 10 frames at 20 per second make 0.5 s.
    sleepTimer.Start(framesUntilSleep / monster->MonsterGraphic().Framerate(), Bind<&InvincibleBoss::StartSleep>(this));
}

// --- The dragon's sleep

void InvincibleBoss::StartSleep()
{
    // The boss may have been deactivated while the timer ran; then the dragon stays awake.
    if (!monster)
        return;
    monster->SetIndestructable("dragonally"_sym, false);
    // Both ends of the path are fixed now, so later movement of the boss or the dragon does not
    // bend it.
    sleepFrom = monster->Position() + Vector2{-120, -180};
    sleepTo = dragon->Position() + Vector2{600, -280};
    monster->Parent()->addChild(sleep);
    sleep->SetZ(controller->GetArea().MonsterLayer().Height());
    // The part runs from 0 to 1 and blends the two ends: at 0.5 the picture is halfway.
    sleepTween.Init(Bind(this, [this](float part) { sleep->SetPosition(sleepFrom + (sleepTo - sleepFrom) * part); }),
        engine::SimpleTween::QuadEaseInOut, 0, 1, sleepTime);
    sleepTween.ForceUpdateCall();
    sleepTween.OnFinish = Bind<&InvincibleBoss::EndSleep>(this);
    Pulse();
}

// One pulse follows the sine from 0 to pi, so the picture fades in, is fully visible after half a
// second and fades out again. Each pulse starts the next when it finishes.
void InvincibleBoss::Pulse()
{
    pulseTween.Init(Bind(this, [this](float value) { sleep->SetAlpha(std::sin(value)); }),
        engine::SimpleTween::EaseLinear, 0, std::numbers::pi_v<float>, pulseTime);
    pulseTween.ForceUpdateCall();
    pulseTween.OnFinish = Bind<&InvincibleBoss::Pulse>(this);
}

void InvincibleBoss::EndSleep()
{
    // The pulse restarts itself, so it would go on without end if it were not stopped here.
    pulseTween.Stop();
    sleep->RemoveFromParent();
    dragon->Sleep();
}

}
