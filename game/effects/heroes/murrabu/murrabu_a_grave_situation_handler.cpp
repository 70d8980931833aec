/*
 * Adds souls to the hero's soul gatherer when a monster attacks him in spirit form, and lets
 * callers read the two percentages through static lookups on the hero. Applying a key while he is
 * a spirit is left to the base class.
 */
#include "game/effects/heroes/murrabu/murrabu_a_grave_situation_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/battle/monster_def.h"
#include "game/effects/heroes/murrabu/murrabu_soul_gatherer_handler.h"
#include "game/effects/heroes/murrabu/murrabu_spirit_carries_on_handler.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void MurrabuAGraveSituationHandler::AddEffect()
{
    // The base class listens for the change of form; without this call the key would never be
    // applied.
    MurrabuSpiritAbility::AddEffect();
    listen(campaignEvents->HeroAttacked, Bind<&MurrabuAGraveSituationHandler::HeroAttacked>(this));
}

void MurrabuAGraveSituationHandler::HeroAttacked(ActiveCampaignData&, Hero& attacked, Monster& monster)
{
    if (&attacked != hero || !MurrabuSpiritCarriesOnHandler::IsInSpiritForm(hero))
        return;
    if (auto* const souls = GetHandler<MurrabuSoulGathererHandler>(hero))
        souls->AddPercent(effectKey->GetDefaultComputedAmount(monster.Def().Boss ? "boss"_sym : "base"_sym));
}

std::optional<Quad> MurrabuAGraveSituationHandler::AmountOf(Hero* of, Symbol name)
{
    const auto* const handler = GetHandler<MurrabuAGraveSituationHandler>(of);
    // An empty result means that the hero lacks the ability, which differs from an amount of 0.
    return handler ? std::optional(handler->effectKey->GetDefaultComputedAmount(name)) : std::nullopt;
}

std::optional<Quad> MurrabuAGraveSituationHandler::GetBaseBonusAmount(Hero* of)
{
    return AmountOf(of, "base"_sym);
}

std::optional<Quad> MurrabuAGraveSituationHandler::GetBossBonusAmount(Hero* of)
{
    return AmountOf(of, "boss"_sym);
}

}
