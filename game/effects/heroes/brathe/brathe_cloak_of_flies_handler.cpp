/*
 * Each hit of the hero is repeated as area damage, scaled by the highest number of hexes there
 * were at once in this area. That number belongs to the hex ability and is read anew on each hit,
 * so it falls back to 0 when that ability resets it. The same formula gives the percentage in the
 * description.
 */
#include "game/effects/heroes/brathe/brathe_cloak_of_flies_handler.h"

#include "base/text.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/brathe/brathe_hex_handler.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// Stands in when the hero has no base key of this effect to give the percentage, and is what the
// description uses.
constexpr float usualPercent = 25; // for each hex

}

void BratheCloakOfFliesHandler::AddEffect()
{
    listen(campaignEvents->HeroAttackSingleHit, Bind<&BratheCloakOfFliesHandler::Hit>(this));
}

std::int32_t BratheCloakOfFliesHandler::MostHexes() const
{
    const auto* const hexes = GetHandler<BratheHexHandler>(hero);
    // Without the hex ability the count is 0, and Hit then does nothing.
    return hexes ? hexes->MostHexes() : 0;
}

Quad BratheCloakOfFliesHandler::Percent(Quad base) const
{
    // The key's amount is itself a percentage: a base of 25, 4 hexes and an amount of 150 give 25
    // * 4 * 1.5 = 150.
    return base * MostHexes() * effectKey->GetDefaultComputedAmount() / 100;
}

void BratheCloakOfFliesHandler::Hit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& struck, Quad damage)
{
    constexpr float radius = 200;
    if (!hero || attack.GetHero() != hero || MostHexes() == 0)
        return;
    const EffectKey* const base = effect->BaseEffectKey().GetEffectKeyByOwner(hero);
    // At 150 percent a hit of 200 deals 300 to each monster in range.
    const Quad extra = damage * Percent(base ? base->GetDefaultComputedAmount() : usualPercent) / 100;
    // The target still has a position when its monster is gone, so a killing hit spreads too.
    const Monster* const middle = struck.GetMonster(); // none if the hit has ended it
    for (Monster* const monster :
        controller->GetArea().GetMonstersInRange(middle ? middle->Position() : struck.Position(), radius))
        monster->DamageMonster(extra, MonsterDamageCategory::Other, hero, {.PopDamage = true, .IgnoreDebuffs = true});
}

std::string BratheCloakOfFliesHandler::GetDescription(Hero* of)
{
    const auto* const cloak = GetHandler<BratheCloakOfFliesHandler>(of);
    if (!cloak)
        return "";
    return base::Concat("\n",
        Text("highest_hexes_this_area"_sym, "Highest number of Active Hexes this area: $hexCount",
            {{"$hexCount", cloak->MostHexes()}}),
        "\n",
        Text("brathe_attack_aoe_damage"_sym, "Attacks deal an extra $percent% of attack damage in a small AOE",
            {{"$percent", static_cast<float>(cloak->Percent(usualPercent))}}));
}

}
