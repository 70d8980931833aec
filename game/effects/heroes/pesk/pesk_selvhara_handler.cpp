/*
 * Brings a companion drawable to Pesk's side when his ultimate starts and keeps her there for a
 * timed visit. Call plays her entrance, Stay applies the buff keys and starts the timer, Leave
 * plays her exit and Vanish clears everything. The selvhara pointer is the state they share: while
 * it is set, another ultimate or a change of slot only moves her. Separately, completed areas are
 * added to a user stat if enough heroes in the formation qualify at that moment.
 */
#include "game/effects/heroes/pesk/pesk_selvhara_handler.h"

#include "engine/display/play_with_callback.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void PeskSelvharaHandler::AddEffect()
{
    using H = PeskSelvharaHandler;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::SlotChanged>(this));
    listen(campaignEvents->AreaChangedTransitionStart, Bind<&H::HeroesLeave>(this));
    listen(campaignEvents->AreaChangedTransitionComplete, Bind<&H::HeroesArrive>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::Vanish>(this));
    listen(campaignEvents->AreaCompleted, Bind<&H::AreaCompleted>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::OfflineAreasCompleted>(this));
}

void PeskSelvharaHandler::RemoveEffect()
{
    Vanish();
}

// True from the start of her entrance to the end of her exit, so a little longer than the buff
// keys are applied, which wait for Stay.
bool PeskSelvharaHandler::IsSelvharaActive(Hero* of)
{
    const auto* const handler = GetHandler<PeskSelvharaHandler>(of);
    return handler && handler->selvhara;
}

// --- Her visit

void PeskSelvharaHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    // Call and Follow read the hero's slot without a check, so a hero without one must stop here.
    if (&attacker != hero || !attack.IsUltimate() || !hero->Slot())
        return;
    if (selvhara)
        Follow();
    else
        Call();
}

void PeskSelvharaHandler::SlotChanged(ActiveCampaignData&, Hero& moved)
{
    if (&moved != hero || !selvhara)
        return;
    if (hero->Slot())
        Follow();
    else
        Vanish();
}

void PeskSelvharaHandler::HeroesLeave() const
{
    if (selvhara)
        selvhara->SetVisible(false); // she would stay behind alone
}

void PeskSelvharaHandler::HeroesArrive() const
{
    if (selvhara)
        selvhara->SetVisible(!controller->Transitioning()); // they may go on to the next area at once
}

// Needs a hero with a slot. A slot base at (200, 300) puts her at (170, 275).
Vector2 PeskSelvharaHandler::BesideHim() const
{
    return hero->Slot()->SlotBasePosition() - Vector2{30, 25};
}

void PeskSelvharaHandler::Call()
{
    selvhara = New<engine::Drawable>(GetPropertyValue("selvhara_graphic_id"_sym, 21675));
    selvhara->SetMouseEnabled(false);
    selvhara->SetPosition(BesideHim());
    selvhara->SetZ(hero->Slot()->SlotBasePosition().y - 1);
    CharacterLayer()->addChild(selvhara);
    // She may vanish and be called again before this entrance ends, so the callback compares its
    // own drawable with the current one and an old entrance can't start the new visit.
    engine::PlayWithCallback::Play(*selvhara, 0, Bind(this, [this, called = Weak<engine::Drawable>(selvhara)] {
        if (called == selvhara.Get())
            Stay();
    }));
}

void PeskSelvharaHandler::Follow()
{
    // The depth changes at once, while the position takes half a second, starting from wherever
    // she stands now.
    selvhara->SetZ(hero->Slot()->SlotBasePosition().y - 1);
    move.Start(selvhara->Position(), BesideHim(), 0.5f, {}, {}, Bind(this, [this] {
        if (selvhara)
            selvhara->SetXYUnrounded(move.X(), move.Y());
    }));
}

// Runs once the entrance has finished; from here sequence 1 repeats until the visit timer calls
// Leave.
void PeskSelvharaHandler::Stay()
{
    ApplyBuffEffectKeys();
    selvhara->SetStopAtEnd(false);
    selvhara->SetSequence(1);
    selvhara->gotoAndPlay(0);
    StartTimer(visit, SafeRead::Float(Data(), "duration"_sym, 15), Bind<&PeskSelvharaHandler::Leave>(this));
}

void PeskSelvharaHandler::Leave()
{
    // The buff keys stay applied during the exit, because only Vanish withdraws them.
    engine::PlayWithCallback::Play(*selvhara, 0,
        Bind(this,
            [this, called = Weak<engine::Drawable>(selvhara)] {
                if (called == selvhara.Get())
                    Vanish();
            }),
        engine::Drawable::PlayMode::Backwards);
}

// May be called at any time, also when she is away. The timer and the movement stop before the
// pointer is cleared, since Leave uses it unchecked.
void PeskSelvharaHandler::Vanish()
{
    if (!selvhara)
        return;
    visit.Stop();
    move.Stop();
    selvhara->RemoveFromParent();
    selvhara = nullptr;
    UnapplyBuffEffectKeys();
}

// --- The areas

void PeskSelvharaHandler::AreaCompleted()
{
    if (!gameInstance->InOfflineMode()) // OfflineAreasCompleted counts those areas
        CountAreas(1);
}

void PeskSelvharaHandler::OfflineAreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total)
{
    CountAreas(total);
}

void PeskSelvharaHandler::CountAreas(std::int32_t count)
{
    // The heroes are counted once, when the areas are reported: 8 offline areas add 8 or nothing.
    if (count > 0 && hero && CountHeroes() >= SafeRead::Int(Data(), "req"_sym, 10))
        StatHandler().AddToStatValue("pesk_hero_of_the_people"_sym, count, gameInstance);
}

// Counts the heroes for whom another of his abilities counts something.
std::int32_t PeskSelvharaHandler::CountHeroes() const
{
    // Key 1 of this upgrade supplies the stack function. Without it no hero counts, so the default
    // requirement of 10 isn't met.
    constexpr std::int32_t countingUpgrade = 13429;
    const EffectKeyHandler* const counting = hero->GetUpgradeEffectKeyHandler(countingUpgrade, 1);
    const StackFunction stacks = counting ? counting->StackCalculator() : StackFunction();
    if (!stacks)
        return 0;
    // Each slot is asked on its own and counts once, however many stacks it yields: results of 2,
    // 0 and 1 make two heroes. Escorts and empty slots are left out.
    return static_cast<std::int32_t>(std::ranges::count_if(formation->Slots(), [&](FormationSlot* slot) {
        EffectKey* const key = counting->GetEffectKeyByOwner(slot);
        return key && slot->GetHero() && !slot->GetHero()->IsEscort()
            && stacks(key, controller->ControllerQueryParams(), slot, 0, activeCampaign) > 0;
    }));
}

}
