/*
 * Adds two things to the imp effects: other targets for some of them, and another attack animation
 * while a living fiend is among the active monsters. Monsters that come on or off the screen
 * trigger a new look at the whole area, so no count has to be kept.
 */
#include "game/effects/heroes/tazrani/tazrani_demon_sickness_handler.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"

namespace game
{

namespace
{

constexpr std::int32_t usualAttack = 3, sickAttack = 4; // sequences of her figure

}

void TazraniDemonSicknessHandler::AddEffect()
{
    TazraniImpEffects::AddEffect();
    if (!hero)
        return;
    listen(controller->GetArea().OnMonsterOnscreen, Bind<&TazraniDemonSicknessHandler::MonstersChanged>(this));
    listen(controller->GetArea().OnMonsterOffscreen, Bind<&TazraniDemonSicknessHandler::MonstersChanged>(this));
    // Fiends may be there already, and no event would come for them.
    MonstersChanged();
}

void TazraniDemonSicknessHandler::RemoveEffect()
{
    if (hero)
        hero->AnimationFrames().SetAttack(usualAttack);
}

IEffectOwner& TazraniDemonSicknessHandler::TargetOf(std::int32_t imp) const
{
    // Imps 0 and 3 fall through to the hero, as in the base class.
    if (imp == 1)
        return *activeCampaign;
    if (imp == 2)
        return controller->GetArea();
    return *hero;
}

void TazraniDemonSicknessHandler::MonstersChanged()
{
    const bool isSick = std::ranges::any_of(controller->GetArea().ActiveMonsters(),
        [](const Ref<Monster>& monster) { return monster->IsAlive() && monster->Def().HasTag("fiend"_sym); });
    hero->AnimationFrames().SetAttack(isSick ? sickAttack : usualAttack);
}

}
