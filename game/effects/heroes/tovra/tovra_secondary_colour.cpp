/*
 * Reads a colour's paint effects from its data, split into those for all monsters and those for
 * bosses only, and turns key amounts in percent into the factors that painters use.
 */
#include "game/effects/heroes/tovra/tovra_secondary_colour.h"

#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

void TovraSecondaryColour::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    ReadPaintEffects(Data(), effects, bossEffects);
}

void TovraSecondaryColour::ReadPaintEffects(
    const Json& data, std::vector<Ref<EffectDef>>& forAll, std::vector<Ref<EffectDef>>& forBosses)
{
    // Emptied first, since the lists may be filled already when data are read again.
    forAll.clear();
    forBosses.clear();
    for (const Json& one : data["paint_effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(one))
            (SafeRead::Bool(one, "apply_to_bosses_only"_sym) ? forBosses : forAll).push_back(def);
}

std::optional<double> TovraSecondaryColour::ShareOfKey(std::int32_t index) const
{
    const EffectKeyHandler* const handler = effect->GetEffectKeyAtIndex(index);
    const EffectKey* const key = handler && hero ? handler->GetEffectKeyByOwner(hero) : nullptr;
    // An amount of 25 gives 0.25. Without a key or hero there is no value, and callers choose
    // their own: no odds, but an unchanged stun time.
    return key ? std::optional(static_cast<double>(key->GetDefaultComputedAmount() / 100)) : std::nullopt;
}

double TovraSecondaryColour::PaintOdds() const
{
    return ShareOfKey(0).value_or(0);
}

Quad TovraSecondaryColour::Multiplier() const
{
    // Uses this handler's own key, unlike ShareOfKey, which looks one up by index.
    return effectKey->GetDefaultComputedAmount() / 100;
}

}
