/*
 * Collects stacks on a key until a number from the data is reached, then schedules the removal of
 * the key and starts another effect in its place. AddStack leads to Trigger, which ends the
 * counting.
 */
#include "game/effects/generic/stack_to_apply_other_effect_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void StackToApplyOtherEffectHandler::Init(EffectKey& effectKey)
{
    StackingKeyHandler::Init(effectKey);
    needed = SafeRead::Int(effectKey.Data(), "trigger_effect_on_stacks"_sym, 4);
    triggered = EffectDef::GetEffectDefFromJSONObject(effectKey.Data()["triggered_effect"_sym]);
}

void StackToApplyOtherEffectHandler::StartCounting()
{
    // The mere presence of the entry counts, whatever its value.
    if (key->Data().Has("area_change_resets_stacks"_sym))
        listen(campaignEvents->AreaChanged, Bind<&StackToApplyOtherEffectHandler::EndKey>(this));
    key->AmountUpdated();
}

void StackToApplyOtherEffectHandler::AddStack(std::int32_t more)
{
    // Stacks that arrive while the key waits for its removal are dropped, so they can't trigger
    // the effect again.
    if (WillBeRemoved())
        return;
    // With 4 needed and 3 counted, one more triggers at once; the count isn't raised to 4 first.
    if (count + more >= needed)
        return Trigger();
    count += more;
    key->AmountUpdated();
}

void StackToApplyOtherEffectHandler::Trigger()
{
    RemoveKeySoon();
    // Without an effect in the data the key goes all the same.
    if (!triggered)
        return;
    const auto effect = New<Effect>(controller, key->Source(), triggered, key->FirstCollection());
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
}

}
