/*
 * Rolls for each non-escort hero as soon as the effect begins and then again at a fixed interval,
 * and gives those who fail an effect with the monster as its source. Init reads the data into
 * fields beforehand, and the attacks work from those alone.
 */
#include "game/effects/heroes/vespith/vespith_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void VespithHandler::Init(EffectKey& key)
{
    monster = OstvarsObjects::GetThisAs<Monster>(key.Target());
    given = EffectDef::GetEffectDefFromJSONObject(key.Data()["apply_effect"_sym]);
    seconds = SafeRead::Int(key.Data(), "timer_time"_sym);
    constitutions = SafeRead::ListInt(key.Data(), "constitutions"_sym);
    chances = SafeRead::ListInt(key.Data(), "chances"_sym);
}

void VespithHandler::AddEffect()
{
    Attack();
    StartTimer(timer, static_cast<float>(seconds), Bind<&VespithHandler::Attack>(this), engine::Repeat::Loop);
}

void VespithHandler::Attack()
{
    // Each hero has a separate roll, so one attack may strike none or all.
    for (Hero* const hero : formation->GetNonEscortHeroes())
        if (engine::Utils::RandomDouble() * 100 < ChanceFor(*hero))
            Begin(given, *hero, {.Source = monster});
}

double VespithHandler::ChanceFor(const Hero& hero) const
{
    const std::int32_t constitution = hero.StatFromString("con"_sym);
    // Finds the first threshold above the hero's value; the one before it decides. With thresholds
    // 10, 14 and 16, a constitution of 15 stops at index 2 and takes chances[1]. Below 10, or
    // where the list of chances is too short, the chance is 0. The thresholds must rise for this
    // to work.
    const auto next = std::ranges::find_if(constitutions, [=](std::int32_t least) { return least > constitution; });
    const auto reached = static_cast<std::size_t>(next - constitutions.begin());
    return reached > 0 && reached <= chances.size() ? chances[reached - 1] : 0;
}

}
