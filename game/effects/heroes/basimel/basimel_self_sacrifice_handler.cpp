/*
 * Listens for the moment before a hero is killed and then trades places with him. HeroDamaged
 * notes the deadly damage, which HeroDies gives back as health after it has swapped and locked the
 * two slots. GoBack undoes the exchange when the time is up, the area changes, she is killed or
 * the effect is removed. The field saved tells whether an exchange is running; without one GoBack
 * merely stops the timer, so its callers needn't ask.
 */
#include "game/effects/heroes/basimel/basimel_self_sacrifice_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/source_grouped_effect_key_tracker.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t lesserRestoration = 5572; // upgrade
const Symbol& slotLock = "BasimelSelfSacrifice"_sym;

}

void BasimelSelfSacrificeHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    hero = OstvarsObjects::GetThisAs<Hero>(key.Target());
}

void BasimelSelfSacrificeHandler::AddEffect()
{
    using H = BasimelSelfSacrificeHandler;
    listen(campaignEvents->HeroDamaged, Bind<&H::HeroDamaged>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::GoBack>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
    // Kept in a field because RemoveEffect must name the same priority to take the listener out
    // again.
    priority = SafeRead::Int(Data(), "priority"_sym, 750);
    campaignEvents->AddHeroPreKilledListener(priority, Bind<&H::HeroDies>(this));
    duration.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
    cooldown.OnSecondsChanged = Bind<&Effect::FireDescriptionUpdated>(effect);
}

void BasimelSelfSacrificeHandler::RemoveEffect()
{
    // This listener wasn't added through listen, so it is removed by hand, with the same priority
    // and binding.
    campaignEvents->RemoveHeroPreKilledListener(priority, Bind<&BasimelSelfSacrificeHandler::HeroDies>(this));
    GoBack();
}

std::int32_t BasimelSelfSacrificeHandler::DurationRemaining() const
{
    return duration.Active() ? duration.TimeSecondsLeft() : 0;
}

std::int32_t BasimelSelfSacrificeHandler::CooldownRemaining() const
{
    return cooldown.Active() ? cooldown.TimeSecondsLeft() : 0;
}

// --- Whom she saves

bool BasimelSelfSacrificeHandler::MaySave(const Hero& other) const
{
    // Both must stand in the formation, in slots that nothing has locked, as the exchange moves
    // them both.
    return gameInstance->IsForgroundInstance() && &other != hero && !other.IsEscort() && hero->Slot() && other.Slot()
        && !hero->Slot()->Locked() && !other.Slot()->Locked();
}

bool BasimelSelfSacrificeHandler::Heals(Hero& other) const
{
    // Asks whether one of the upgrade's effects is a source of the abilities that reach the other
    // hero where he stands now.
    return std::ranges::any_of(hero->GetEffectsForUpgradeId(lesserRestoration),
        [&](Effect* healing) { return other.IncomingFormationAbilities().HasSource(healing); });
}

void BasimelSelfSacrificeHandler::HeroDamaged(ActiveCampaignData&, Hero& hurt, double, double taken)
{
    // Damage that leaves a hero alive is passed over, so the field holds the last deadly amount.
    if (!hurt.Alive())
        killingBlow = taken;
}

void BasimelSelfSacrificeHandler::HeroDies(ActiveCampaignData&, Hero& dying)
{
    if (!Active() || cooldown.Active() || !hero->Alive() || !MaySave(dying) || !Heals(dying))
        return;
    // The cooldown runs from the rescue, not from the return: with the defaults of 60 and 10
    // seconds, 50 are left when she goes back. It needs no callback, since only its state is asked
    // for.
    StartTimer(cooldown, static_cast<float>(SafeRead::Int(Data(), "cooldown"_sym, 60)), {});
    // Raises her overwhelm to that of the hero she replaces. If his is 25 and hers 10, the effect
    // gets 15; if hers is as high or higher, none begins.
    if (const std::int32_t lacking = dying.Overwhelm() - hero->Overwhelm(); lacking > 0)
        overwhelm = Begin(EffectDef::GetEffectDefFromString("overwhelm_start_increase,0"), *hero,
            {.Amount = lacking, .Source = hero});
    // The exchange is temporary: saves keep the places from before.
    for (Hero* const one : {hero, &dying})
        one->SetOverrideSaveSlotID(one->SlotID());
    // Must be set before the swap, which does nothing without it.
    saved = &dying;
    SwapWithSaved();
    // Locks the slots after the swap, to hold both heroes in their new places; GoBack works in the
    // opposite order and unlocks first.
    for (const Hero* const one : {hero, &dying})
        one->Slot()->SetLock(slotLock, true);
    // He gets as much health as the blow took: after deadly damage of 1200 he stands at 1200.
    dying.SetHealth(killingBlow);
    StartTimer(duration, static_cast<float>(SafeRead::Int(Data(), "duration"_sym, 10)),
        Bind<&BasimelSelfSacrificeHandler::TimeIsUp>(this));
}

void BasimelSelfSacrificeHandler::SwapWithSaved()
{
    // A second swap undoes the first, so the same method serves both ways. If either has lost the
    // slot, nobody is moved.
    if (saved && saved->Slot() && hero->Slot())
        hero->Slot()->SwapIn(*saved->Slot());
}

// --- Back again

void BasimelSelfSacrificeHandler::TimeIsUp()
{
    GoBack();
    // Counted only when the full time has passed and she is still alive; the other ways back don't
    // come through here.
    if (hero->Alive())
        StatHandlerInstanced().CountForAccount("BasimelNobleSacrifice"_sym);
}

void BasimelSelfSacrificeHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed == hero)
        GoBack();
}

void BasimelSelfSacrificeHandler::GoBack()
{
    duration.Stop();
    if (!saved)
        return;
    // Takes this lock off every slot, so it doesn't matter where the two stand by now.
    for (FormationSlot* const slot : formation->Slots())
        slot->SetLock(slotLock, false);
    SwapWithSaved();
    // An empty ID ends the override, so saves follow the real places again.
    for (Hero* const one : {hero, saved.Get()})
        one->SetOverrideSaveSlotID({});
    // Cleared only now, because the swap and the loop above still need the saved hero.
    saved = nullptr;
    End(overwhelm);
    effect->FireDescriptionUpdated();
}

}
