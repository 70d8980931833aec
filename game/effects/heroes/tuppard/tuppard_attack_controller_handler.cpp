/*
 * Gives the hero extra effects while at least one ultimate's cloud is up. The definitions are read
 * once in Init; the animation's static start and end events then drive a counter, whose step from
 * 0 to 1 begins the effects and whose return to 0 ends them.
 */
#include "game/effects/heroes/tuppard/tuppard_attack_controller_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/heroes/tuppard_ultimate.h"

namespace game
{

void TuppardAttackControllerHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    defs = EffectDef::GetEffectDefsFromJSONObjectList(Data()["la_vache_mauve_effets"_sym].Items());
}

void TuppardAttackControllerHandler::AddEffect()
{
    using Ultimate = FormationCharacterAnimationTuppardUltimate;
    clouds = 0;
    blessings.clear();
    listen(Ultimate::UltimateStarted(), Bind<&TuppardAttackControllerHandler::CloudCame>(this));
    listen(Ultimate::UltimateEnded(), Bind<&TuppardAttackControllerHandler::CloudGone>(this));
}

void TuppardAttackControllerHandler::CloudCame(std::int32_t partyID)
{
    // The events are shared by all parties, so foreign ones are dropped before the counter is
    // touched. With two overlapping clouds it goes 1, 2, 1, 0: the second begins nothing, and the
    // effects last until the later one has gone.
    if (partyID != gameInstance->GameInstanceId() || clouds++ > 0 || !hero)
        return;
    for (const Ref<EffectDef>& def : defs)
        blessings.push_back(Begin(def, *hero, {.Source = hero}));
}

// Clouds that hung there before the ability began aren't counted, so the count may be 0 already.
void TuppardAttackControllerHandler::CloudGone(std::int32_t partyID)
{
    if (partyID != gameInstance->GameInstanceId() || clouds == 0 || --clouds > 0)
        return;
    for (Ref<Effect>& blessing : blessings)
        End(blessing);
    blessings.clear();
}

}
