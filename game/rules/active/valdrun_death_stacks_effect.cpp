/*
 * Gives each hero a penalty that grows with its deaths and keeps the counts in the adventure's
 * saved data. ApplyEffects restores the counts, builds the penalties from them and then listens
 * for deaths; HeroKilled raises a count, updates that hero's effect and writes the counts back.
 * RemoveEffects ends the listening and destroys the effects but leaves the saved counts, from
 * which a later ApplyEffects starts again.
 */
#include "game/rules/active/valdrun_death_stacks_effect.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/effect_key_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

Ref<EffectDef> ReadPenalty(const Json& effect)
{
    const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(effect);
    // A data-backed definition keeps its own flags.
    if (def && !def->IsDataBackedEffectDef) {
        def->IsFormationAbility = true;
        def->BuffType = EffectBuffType::Debuff;
        def->UseOutgoingDescriptionAlways = true;
    }
    return def;
}

}

ValdrunDeathStacksEffect::ValdrunDeathStacksEffect(const Json& details)
    : growthAmount(SafeRead::Double(details, "growth_amount"_sym)),
      growsByAdding(SafeRead::GetSymbol(details, "growth"_sym) == "add"_sym),
      effectDef(ReadPenalty(details["effect"_sym])),
      name(SafeRead::GetString(details, "name"_sym)),
      description(SafeRead::GetString(details, "description"_sym))
{
}

void ValdrunDeathStacksEffect::ApplyEffects(OstvarsGameController& party)
{
    controller = &party;
    // The counts come afresh from the saved data, so applying twice doesn't add them up.
    deaths.Clear();
    const Json& saved = party.GameInstance().ObjectiveHandler().AdventureSpecificData();
    // An ID for which the user has no hero is skipped, and the next death then saves the counts
    // without it.
    if (saved.Has("valdrun_deaths"_sym))
        for (const auto& [heroID, count] : SafeRead::DictIntInt(saved, "valdrun_deaths"_sym))
            if (Hero* const hero = party.GetUserData().HeroHandler().GetHeroByID(heroID))
                deaths[hero] = count;
    for (const auto& [hero, count] : deaths)
        UpdateHeroEffect(*hero, count);
    listen(party.ActiveCampaign().EventDispatcher().HeroKilled, Bind<&ValdrunDeathStacksEffect::HeroKilled>(this));
}

void ValdrunDeathStacksEffect::RemoveEffects()
{
    listen.Clear();
    // The exchange empties the member before the effects are destroyed, so no destroyed effect
    // stays in it for UpdateHeroEffect to reuse.
    for (const auto& [hero, penalty] : std::exchange(penalties, {}))
        penalty->UnApplyDestroy();
}

void ValdrunDeathStacksEffect::HeroKilled(ActiveCampaignData& campaign, Hero& hero)
{
    if (hero.IsEscort())
        return; // an escort ends with the area
    UpdateHeroEffect(hero, ++deaths[&hero]);
    // The dictionary is rebuilt from all counts and replaces the saved one. Its keys are hero IDs,
    // since pointers mean nothing in a later session.
    Json::Dictionary saved;
    for (const auto& [dead, count] : deaths)
        saved[base::JsonKey(base::Concat(dead->Def().ID))] = count;
    campaign.GameInstance().ObjectiveHandler().AdventureSpecificData().Set("valdrun_deaths"_sym, std::move(saved));
    campaign.GameInstance().IsDirty = true;
}

void ValdrunDeathStacksEffect::UpdateHeroEffect(Hero& hero, std::int32_t heroDeaths)
{
    // Without a definition the deaths are still counted and saved.
    if (heroDeaths <= 0 || !effectDef)
        return;
    // The first death creates the entry and its effect; later ones change only the amount and the
    // total in the description.
    Ref<Effect>& penalty = penalties[&hero];
    if (!penalty) {
        const AdventureDef* const adventure = controller->ActiveCampaign().GetAdventureDef();
        const auto source = New<SimpleEffectSource>(adventure ? adventure->Name : "");
        penalty = New<Effect>(controller, source, effectDef, &hero);
        if (!description.empty())
            penalty->SetCustomDescriptionString(description);
        penalty->CustomDescriptionData().Set("growth_amount"_sym, growthAmount);
        if (!name.empty())
            penalty->SetName(name);
        penalty->CheckRequirementsAndApply();
    }
    const Quad amount = PenaltyFor(heroDeaths);
    penalty->CustomDescriptionData().Set("total"_sym, static_cast<double>(amount));
    penalty->BaseEffectKey().SetEffectAmount(amount);
}

// Percent. A key that isn't negative gets a negative amount.
Quad ValdrunDeathStacksEffect::PenaltyFor(std::int32_t heroDeaths) const
{
    // With a growth of 10, three deaths give 30.
    if (growsByAdding)
        return growthAmount * heroDeaths;
    const bool negative = effectDef->BaseEffectKeyParams->Def->Negative;
    // With a growth of 10 and three deaths, a negative key has the factor 0.9 and gets (1 - 0.729)
    // * 100 = 27.1; another key has 1.1 and gets (1 - 1.331) * 100 = -33.1.
    const double factor = 1 + (negative ? -growthAmount : growthAmount) / 100;
    return (1 - Quad::Pow(factor, heroDeaths)) * 100;
}

}
