/*
 * Keeps one effect running for each imp that is out, following the summoned and unsummoned events.
 * The effect id is firstEffect plus the number of the imp, which is also its place in the array,
 * so 551 and imp 2 give 553. Subclasses choose the first id and may redirect the effects through
 * TargetOf.
 */
#include "game/effects/heroes/tazrani/tazrani_imp_effects.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"

namespace game
{

TazraniImpEffects::TazraniImpEffects(std::int32_t firstEffect) : firstEffect(firstEffect) { }

void TazraniImpEffects::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->TazraniImpSummoned, Bind<&TazraniImpEffects::ImpSummoned>(this));
    listen(campaignEvents->TazraniImpUnsummoned, Bind<&TazraniImpEffects::ImpUnsummoned>(this));
    // Imps that came before this handler was added fire no further event, so they are caught up on
    // here.
    if (const auto* const imps = GetHandler<TazraniImpHandler>(hero))
        for (const std::int32_t imp : Set(imps->ActiveImps()))
            ImpSummoned(*activeCampaign, imp);
}

IEffectOwner& TazraniImpEffects::TargetOf(std::int32_t) const
{
    return *hero;
}

void TazraniImpEffects::ImpSummoned(ActiveCampaignData&, std::int32_t imp)
{
    Ref<Effect>& effect = effects.at(static_cast<std::size_t>(imp));
    // A repeated summoning replaces the effect and does not stack it.
    End(effect);
    effect = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(firstEffect + imp), TargetOf(imp),
        {.Source = hero, .IsUserAction = true});
}

void TazraniImpEffects::ImpUnsummoned(ActiveCampaignData&, std::int32_t imp)
{
    End(effects.at(static_cast<std::size_t>(imp)));
}

std::string TazraniImpEffects::GetEffectDescription(bool shortForm) const
{
    std::string all;
    if (!shortForm)
        for (const Ref<Effect>& effect : effects)
            if (effect && effect->EffectActive())
                all += "\n" + effect->GetDescription() + "\n";
    return all;
}

}
