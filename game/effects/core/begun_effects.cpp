/*
 * Creates effects from a definition and optional overrides, and remembers them weakly so that End
 * can finish those still alive.
 */
#include "game/effects/core/begun_effects.h"

#include "game/defs/effects/effect_def.h"
#include "game/defs/effects/i_effect_owner.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

Ref<Effect> BegunEffects::Begin(
    OstvarsGameController& party, EffectDef* def, IEffectSource* source, IEffectOwner& on, const EffectStart& start)
{
    if (!def)
        return nullptr;
    std::erase(effects, nullptr);
    const auto effect = New<Effect>(&party, start.Source ? start.Source : source, def, &on, start.IsUserAction);
    if (!start.Strengthened)
        effect->SetEffectBonuses(nullptr);
    if (start.Owner)
        effect->SetOwner(start.Owner);
    if (start.Amount)
        effect->BaseEffectKey().BeginWithAmount(*start.Amount);
    if (start.Seconds > 0)
        effect->SetEffectTime(start.Seconds);
    // The effect isn't active yet, so this just marks it; it then ends with its last live key.
    if (on.AsMonster() || effect->HasTimer())
        effect->RemoveOnFinish();
    effects.push_back(effect);
    // Comes last, because the options above must be in place when the keys first act.
    effect->CheckRequirementsAndApply();
    return effect;
}

void BegunEffects::End()
{
    for (const Weak<Effect>& effect : std::exchange(effects, {}))
        if (effect)
            effect->UnApplyDestroy();
}

}
