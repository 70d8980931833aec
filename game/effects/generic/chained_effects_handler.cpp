/*
 * Plays the sibling keys of an effect as a timed sequence. AddEffect collects them; ApplyNext
 * unapplies the current step, applies the next and starts the timer that calls it again, until the
 * steps run out.
 */
#include "game/effects/generic/chained_effects_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void ChainedEffectsHandler::AddEffect()
{
    // Its own key is left out, or the sequence would apply itself as a step.
    for (const Ref<EffectKeyHandler>& key : effect->EffectKeyHandlers())
        if (key != parentEffectKeyHandler)
            steps.push_back(key);
    seconds = SafeRead::ListDouble(Data(), "apply_effect_times"_sym);
    // Missing times become 0 and surplus ones are dropped, so `next` is a valid index into both
    // lists.
    seconds.resize(steps.size());
    ApplyNext();
}

void ChainedEffectsHandler::ApplyNext()
{
    Unapply();
    if (next == steps.size())
        return effect->UnApplyDestroy();
    // A step whose key is gone still takes up its time.
    applied = steps[next];
    if (applied)
        applied->ApplyEffect();
    StartTimer(timer, static_cast<float>(seconds[next++]), Bind<&ChainedEffectsHandler::ApplyNext>(this));
}

void ChainedEffectsHandler::Unapply()
{
    if (EffectKeyHandler* const key = std::exchange(applied, nullptr))
        key->UnapplyEffect(UnapplyReason::MayReturn);
}

}
