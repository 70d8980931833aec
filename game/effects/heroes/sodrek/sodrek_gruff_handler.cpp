/*
 * Passes the amount of its own key on to a buff in another effect on the hero, the one with
 * sodrek_grumpy, and applies it. Update does so at the start and when either key reports a change;
 * without that effect it does nothing.
 */
#include "game/effects/heroes/sodrek/sodrek_gruff_handler.h"

#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void SodrekGruffHandler::AddEffect()
{
    if (!hero)
        return;
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&SodrekGruffHandler::AmountChanged>(this));
    // The other effect may come later than this one, so its key is watched too.
    listen(hero->EffectKeys(), "sodrek_grumpy"_sym, Bind<&SodrekGruffHandler::Update>(this));
    Update();
}

void SodrekGruffHandler::RemoveEffect()
{
    // The buff belongs to the other effect, so it is unapplied here and not destroyed.
    if (EffectKeyHandler* const buff = FindBuff())
        buff->UnapplyEffect(UnapplyReason::MayReturn);
}

EffectKeyHandler* SodrekGruffHandler::FindBuff() const
{
    const EffectKey* const grumpy = hero
        ? hero->EffectKeys().GetEffectsByKey("sodrek_grumpy"_sym, ParentMode::DontIncludeParents).FirstOrDefault()
        : nullptr; // also while he is dead or benched
    return grumpy ? grumpy->ParentEffect().GetEffectKeyByKey("hero_dps_mult_per_col_ahead"_sym) : nullptr;
}

void SodrekGruffHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    if (&key == effectKey)
        Update();
}

void SodrekGruffHandler::Update()
{
    EffectKeyHandler* const buff = FindBuff();
    if (!buff)
        return;
    // The amount goes in first, so the buff is applied with the new one.
    buff->SetAmount(effectKey->GetDefaultComputedAmount());
    buff->ApplyEffect();
}

}
