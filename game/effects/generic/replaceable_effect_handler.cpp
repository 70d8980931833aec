/*
 * Lets a key handler of another effect take the place of this effect's first key while the hero
 * holds it. Added and removed keys set what is wanted, and Exchange brings the effect's list into
 * line after the frame. Thus wanted is the goal and replacement what the list holds now; they
 * differ until Exchange has run.
 */
#include "game/effects/generic/replaceable_effect_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void ReplaceableEffectHandler::AddEffect()
{
    if (!hero)
        return;
    EffectKeyCollection& keys = hero->EffectKeys();
    listen(keys.EffectKeyAdded, Bind<&ReplaceableEffectHandler::KeyAdded>(this));
    listen(keys.EffectKeyRemoved, Bind<&ReplaceableEffectHandler::KeyRemoved>(this));
    // A key that came before this effect causes no event, so it is searched for here; the first
    // match is enough.
    for (const EffectKey* key : keys.GetAllEffectKeys(ParentMode::DontIncludeParents))
        if (Replaces(*key))
            return ReplaceBy(&key->ParentEffectKeyHandler());
}

void ReplaceableEffectHandler::RemoveEffect()
{
    ReplaceBy(nullptr);
}

bool ReplaceableEffectHandler::Replaces(const EffectKey& key) const
{
    return key.ParentEffect().Def().ID == SafeRead::Int(Data(), "effect_id"_sym);
}

void ReplaceableEffectHandler::KeyAdded(EffectKeyCollection& holder, EffectKey& key)
{
    // Keys of other collections don't count, just as the search in AddEffect leaves out the
    // parents.
    if (&holder == &hero->EffectKeys() && Replaces(key))
        ReplaceBy(&key.ParentEffectKeyHandler());
}

void ReplaceableEffectHandler::KeyRemoved(EffectKeyCollection& holder, EffectKey& key)
{
    if (&holder == &hero->EffectKeys() && Replaces(key))
        ReplaceBy(nullptr);
}

void ReplaceableEffectHandler::ReplaceBy(EffectKeyHandler* by)
{
    // Nothing is replaced or about to be, so there is nothing to take back.
    if (!by && !wanted && !replacement)
        return;
    wanted = by;
    engine::EnterFrameManager::Instance().AddPostFrame(this, Bind<&ReplaceableEffectHandler::Exchange>(this));
}

void ReplaceableEffectHandler::Exchange()
{
    // Registered for a single run; ReplaceBy asks again when needed.
    engine::EnterFrameManager::Instance().RemovePostFrame(this);
    base::SlabVector<Ref<EffectKeyHandler>>& keys = effect->EffectKeyHandlers();
    if (replacement != wanted) {
        std::erase(keys, replacement);
        if (replacement && !Active())
            replacement->ApplyEffect(); // ended with this effect, but its own may go on
        replacement = wanted;
        if (replacement)
            keys.push_back(replacement);
    }
    if (!replacement) {
        // Exchange also runs after this effect has ended, and then the first key must stay off.
        if (effect->EffectActive())
            effect->BaseEffectKey().ApplyEffect();
        return;
    }
    // The handler still belongs to its own effect, so that effect gets this one's bonuses to
    // reckon with.
    Effect& by = replacement->Parent();
    by.SetEffectBonuses(effect->EffectBonuses());
    by.CalculateBonus(false);
    effect->BaseEffectKey().UnapplyEffect(UnapplyReason::MayReturn);
}

}
