/*
 * Adds one more effect to the shared spirit form, with an upgrade's definition as its source,
 * after the base has set the form up; without a hero neither step does anything.
 */
#include "game/effects/heroes/wizzik/wizzik_spirit_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

void WizzikSpiritHandler::AddEffect()
{
    constexpr std::int32_t ultimateUpgrade = 2260, damageEffect = 343;
    WizzikSpiritForm::AddEffect();
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    if (hero)
        Begin(definitions.GetEffectDefByID(damageEffect), *hero,
            {.Owner = hero, .Source = definitions.GetUpgradeDefByID(ultimateUpgrade)});
}

}
