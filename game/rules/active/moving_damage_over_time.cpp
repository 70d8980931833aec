/*
 * Builds one wandering danger for each entry of "instances" and starts and stops them all with the
 * rule. SlotWanderer supplies the target slot, while a looping timer in each danger hurts the hero
 * found there, so damage and movement keep separate times.
 */
#include "game/rules/active/moving_damage_over_time.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/rules/active/slot_wanderer.h"

namespace game
{

namespace
{

class MovingDamage : public SlotWanderer, public IEffectSource
{
public:
    MovingDamage(const Json& forAll, const Json& own)
    {
        // The order matters: each read takes the value so far as its default, so a danger's own
        // entry wins over the shared details. A shared damage_percent of 5 and an own one of 8
        // give 8; without the own one it stays 5, and without both 10.
        for (const Json* const details : {&forAll, &own}) {
            ReadData(*details);
            ReadTargetSlots(*details);
            restTime = SafeRead::Float(*details, "move_interval"_sym, restTime);
            alwaysNewTarget = SafeRead::Bool(*details, "always_new_target"_sym, alwaysNewTarget);
            damageInterval = SafeRead::Float(*details, "damage_interval"_sym, damageInterval);
            damagePercent = SafeRead::Float(*details, "damage_percent"_sym, damagePercent);
        }
        SetPicture(SafeRead::Int(own, "graphic_id"_sym, SafeRead::Int(forAll, "graphic_id"_sym)));
    }
    base::Object& AsObject() override { return *this; }

private:
    void Started() override
    {
        damageTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
        damageTimer.Start(damageInterval, Bind<&MovingDamage::DamageSlot>(this), engine::Repeat::Loop);
    }
    void Stopped() override { damageTimer.Stop(); }
    // On its way it already hurts the next one.
    void DamageSlot()
    {
        // With no target slot, or no hero in it, this tick does nothing and the timer goes on. The
        // damage depends on the greatest health, not on what is left: at 10 percent, a hero with
        // 200 loses 20 each time.
        if (Hero* const hero = targetSlot ? targetSlot->GetHero() : nullptr)
            hero->TakeDamage(hero->MaxHealth() * damagePercent / 100, this, HeroDamageType::Other);
    }

    float damageInterval = 1; // seconds
    float damagePercent = 10; // of the greatest health
    engine::SimpleTimer damageTimer;
};

}

MovingDamageOverTime::MovingDamageOverTime(const Json& details)
    : initialSlots(SafeRead::ListInt(details, "initial_slots"_sym))
{
    for (const Json& danger : details["instances"_sym].Items())
        dangers.push_back(New<MovingDamage>(details, danger));
}

void MovingDamageOverTime::ApplyEffects(OstvarsGameController& controller)
{
    // Slots are paired with dangers by index. With three dangers and two initial slots, the third
    // is started but not placed here; surplus slots are ignored.
    for (std::size_t i = 0; i < dangers.size(); ++i) {
        dangers[i]->Start(controller);
        if (i < initialSlots.size())
            dangers[i]->SetSlot(initialSlots[i]);
    }
}

void MovingDamageOverTime::RemoveEffects()
{
    for (const Ref<SlotWanderer>& danger : dangers)
        danger->Stop();
}

}
