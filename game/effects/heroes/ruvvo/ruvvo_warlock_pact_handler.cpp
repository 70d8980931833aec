/*
 * Turns the ability scores of the heroes around him into stacks on the effect's
 * reduce_attack_cooldown key. A change of slots, a change of a listed score and the applying of
 * the effects each lead to Recount, which adds everything up anew and hands the sum to SetStacks.
 * That sets the stacks, reads back the resulting amount, keeps the highest one as a statistic and
 * draws it on his slot.
 */
#include "game/effects/heroes/ruvvo/ruvvo_warlock_pact_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/number_overlay.h"
#include "game/battle/heroes/overlay.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void RuvvoWarlockPactHandler::AddEffect()
{
    listen(campaignEvents->HeroSlotChanged, Bind<&RuvvoWarlockPactHandler::Recount>(this));
    listen(UserEvents().HeroAbilityScoreChanged, Bind<&RuvvoWarlockPactHandler::ScoreChanged>(this));
    // The check of Active keeps a callback that comes after the end from setting stacks again.
    effect->CallbackOnApplyEffects(Bind(this, [this] { // needs the reduction on him
        if (Active())
            Recount();
    }));
}

// Going through SetStacks also brings the number in the picture up to date, if he still has a
// slot.
void RuvvoWarlockPactHandler::RemoveEffect()
{
    SetStacks(0);
}

Set<Symbol> RuvvoWarlockPactHandler::Scores() const
{
    Set<Symbol> scores;
    for (const Symbol score : SafeRead::ListSymbol(Data(), "stats"_sym, "stat"_sym))
        scores.Add(score);
    return scores;
}

// The hero's ID is ignored: a listed score that changes on anybody causes a recount, even if that
// hero isn't counted.
void RuvvoWarlockPactHandler::ScoreChanged(std::int32_t, Symbol score)
{
    if (Scores().Contains(score))
        Recount();
}

void RuvvoWarlockPactHandler::Recount()
{
    // Each score counts only above the threshold, and lower ones take nothing away: with a
    // threshold of 10, scores of 16 and 8 add 6 and 0. Without a hero or a slot the sum stays 0,
    // which clears the stacks.
    std::int32_t sum = 0;
    const std::int32_t threshold = SafeRead::Int(Data(), "subtract_from_stat"_sym, 10);
    if (FormationSlot* const slot = hero ? hero->Slot() : nullptr)
        for (const FormationSlot* const counted :
            formation->ProcessTargetsFromKey(nullptr, SafeRead::GetSymbol(Data(), "count_on"_sym, "adj"_sym), slot))
            if (const Hero* const other = counted->GetHero())
                for (const Symbol score : Scores())
                    sum += std::max(0, other->StatFromString(score) - threshold);
    SetStacks(sum);
}

void RuvvoWarlockPactHandler::SetStacks(std::int32_t count)
{
    EffectKeyHandler* const faster = effect->GetEffectKeyByKey("reduce_attack_cooldown"_sym);
    if (!faster)
        return;
    if (EffectStacks* const stacks = faster->Stacks())
        stacks->SetStackCount(count);
    FormationSlot* const slot = hero ? hero->Slot() : nullptr;
    if (!slot)
        return;
    // Read after the stacks are set, so that the statistic and the picture show the new amount.
    const auto seconds = static_cast<double>(faster->GetSampleEffectAmount());
    // The statistic is a maximum, so a smaller amount leaves it alone and reports no change.
    if (UserStatHandler& stats = StatHandler(); seconds > stats.RuvvoPackItUp) {
        stats.RuvvoPackItUp = seconds;
        stats.StatChanged("RuvvoPackItUp"_sym);
    }
    OverlayDef place; // the effect has put it there
    place.ManualGraphic = "ruvvo_warlock_pack";
    Overlay* const shown = slot->GetOverlay(place);
    if (!shown)
        return;
    const auto picture = New<NumberOverlay>(17452);
    picture->SetColors({0.6862745f, 0.15686275f, 0.6862745f, 1}, Color::White);
    picture->SetNumber(seconds, 1);
    picture->PutNumberAbove();
    shown->SetManualGraphic(*picture);
}

}
