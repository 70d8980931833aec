/*
 * Draws random heroes from the slots around the hero, puts effects on them, and draws again when
 * the timer runs out. Each draw first ends the effects of the last one, so the map of given
 * effects holds a single round, sorted by the hero who carries them. Leaving the formation pauses
 * the timer and ends the round; coming back resumes it.
 */
#include "game/effects/heroes/velmira/velmira_portent_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void VelmiraPortentHandler::AddEffect()
{
    using H = VelmiraPortentHandler;
    // The callbacks use the hero without a test, so none is registered when there is none.
    if (!hero)
        return;
    portent
        = OstvarsGameDataSet::Instance().GetEffectDefByID(SafeRead::Int(Data(), "applied_effect_id_to_portented"_sym));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::HeroSlotChanged>(this));
    listen(effect->OnBonusesChanged, Bind<&H::AmountChanged>(this));
    timer.OnSecondsChanged = Bind<&H::ShownTimeChanged>(this);
    // The first draw goes through the timer too, so that the pause below can hold it back for a
    // benched hero until a slot change resumes it.
    StartTimer(timer, 0, Bind<&H::GivePortents>(this));
    if (hero->Benched())
        timer.Pause();
}

void VelmiraPortentHandler::GivePortents()
{
    RemovePortents();
    std::vector<Hero*> neighbours;
    for (const FormationSlot* const slot : formation->ProcessTargetsFromKey(effect, "adj"_sym, hero->Slot()))
        if (slot->GetHero())
            neighbours.push_back(slot->GetHero());
    // A chosen hero leaves the list, so nobody is drawn twice in a round. With portent_number at 3
    // and two neighbours, the loop ends after two.
    for (std::int32_t left = SafeRead::Int(Data(), "portent_number"_sym); left > 0 && !neighbours.empty(); --left) {
        Hero* const chosen = *engine::Utils::GetRandom(neighbours);
        std::erase(neighbours, chosen);
        GivePortentTo(*chosen);
    }
    AmountChanged();
    // Without a positive time this round stays and no other is scheduled.
    if (const std::int32_t seconds = SafeRead::Int(Data(), "portent_time"_sym); seconds > 0)
        StartTimer(timer, static_cast<float>(seconds), Bind<&VelmiraPortentHandler::GivePortents>(this));
}

void VelmiraPortentHandler::GivePortentTo(Hero& chosen)
{
    // Owner, source and name come from the effect that asks for it, so an additional effect is
    // credited to its own parent and not to this one.
    const auto give = [&](EffectDef* def, const Effect& by) {
        const Ref<Effect> one = Begin(def, chosen, {.Owner = by.Owner(), .Source = by.Source()});
        if (!one)
            return;
        one->SetName(by.Name());
        given[&chosen].push_back(one);
    };
    give(portent, *effect);
    for (const EffectKey* const more : hero->EffectKeys().GetEffectsByKey(
             "velmira_portent_additional_applied_effect"_sym, ParentMode::DontIncludeParents)) {
        const Ref<EffectDef> named
            = EffectDef::GetEffectDefFromJSONObject(more->Data()["additional_applied_effect_to_portented"_sym]);
        if (!named)
            continue;
        // The flag is set on a copy, which leaves the definition that was read unchanged.
        const Ref<EffectDef> def = named->Copy();
        def->IsFormationAbility = true;
        give(def, more->ParentEffect());
    }
}

void VelmiraPortentHandler::RemovePortents()
{
    // The map is emptied before the first effect ends, so code that runs meanwhile finds nothing
    // to sum up or to end twice.
    for (auto& [one, portents] : std::exchange(given, {}))
        for (Ref<Effect>& ended : portents)
            End(ended);
}

// Moved heroes keep their portent until the next draw.
void VelmiraPortentHandler::HeroSlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot* from, FormationSlot* to)
{
    if (&moved == hero) {
        // No old slot means that she comes from the bench; no new one means that she goes there.
        if (!from)
            timer.Resume();
        if (!to) {
            timer.Pause();
            RemovePortents();
        }
    } else if (!to) {
        // Taken out of the map before ending, for the same reason as in RemovePortents.
        std::vector<Ref<Effect>> lost = given.Get(&moved);
        given.Remove(&moved);
        for (Ref<Effect>& ended : lost)
            End(ended);
    }
}

void VelmiraPortentHandler::ShownTimeChanged()
{
    effect->FireDescriptionUpdated();
}

void VelmiraPortentHandler::AmountChanged()
{
    campaignEvents->FireVelmiraTotalGivenPortentAmountChanged();
}

float VelmiraPortentHandler::GetPortentTimeLeft() const
{
    return timer.Active() ? timer.TimeLeft() : 0;
}

Quad VelmiraPortentHandler::GetTotalGivenPortentAmount() const
{
    Quad sum;
    // The sum leaves out additional effects: they are made from copies, so their definition is
    // never the portent itself.
    for (const auto& [one, portents] : given)
        for (const Ref<Effect>& each : portents)
            if (&each->Def() == portent)
                sum += each->GetSampleEffectAmount();
    return sum;
}

}
