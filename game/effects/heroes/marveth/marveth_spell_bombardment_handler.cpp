/*
 * Keeps the stack count of the effect's hero_dps_multiplier_mult key equal to a count of heroes in
 * the formation. The count is taken when the effect is added and again after any slot change, each
 * time from nothing, so no running total has to be kept right. Removal sets the stacks to 0.
 */
#include "game/effects/heroes/marveth/marveth_spell_bombardment_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void MarvethSpellBombardmentHandler::AddEffect()
{
    listen(campaignEvents->HeroSlotChanged, Bind<&MarvethSpellBombardmentHandler::CountHeroes>(this));
    CountHeroes();
}

void MarvethSpellBombardmentHandler::RemoveEffect()
{
    if (EffectStacks* const stacks = FindStacks())
        stacks->SetStackCount(0);
}

EffectStacks* MarvethSpellBombardmentHandler::FindStacks() const
{
    const EffectKeyHandler* const buff = effect->GetEffectKeyByKey("hero_dps_multiplier_mult"_sym);
    return buff ? buff->Stacks() : nullptr;
}

void MarvethSpellBombardmentHandler::CountHeroes()
{
    EffectStacks* const stacks = FindStacks();
    // With no slot to measure the places from, the stacks stay as they were.
    if (!stacks || !hero || !hero->Slot())
        return;
    std::size_t count = 0;
    if (const Symbol places = SafeRead::GetSymbol(Data(), "count_valdruns_in_slots"_sym); !places.IsEmpty())
        count += formation->ProcessTargetsFromKey(nullptr, places, hero->Slot()).size();
    // Adds to the count by place: two heroes in the places, one of them tagged, and one more
    // tagged elsewhere give 2 + 2 = 4.
    if (const std::string tags = SafeRead::GetString(Data(), "count_valdruns_with_tag"_sym); !tags.empty())
        for (const Hero* const other : formation->GetNonEscortHeroes())
            count += other->ParseTagExpression(tags, false, false);
    stacks->SetStackCount(static_cast<double>(count));
}

}
