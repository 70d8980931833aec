/*
 * Builds effects from a list in the data and puts them on monsters on behalf of the derived
 * handlers. Init() has to fill the collection before its event handlers are connected;
 * ApplyEffects() then adds what is absent, renews what was there and raises the stacks.
 */
#include "game/effects/heroes/gaskol/gaskol_tattoo_handler.h"

#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void GaskolTattooHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    std::vector<Ref<EffectDef>> defs = EffectDef::GetEffectDefsFromJSONObjectList(Data()[list].Items());
    // Entries that gave no definition must go, since the loop below dereferences each one.
    std::erase(defs, nullptr);
    for (const Ref<EffectDef>& def : defs)
        def->UseCollectionSource = true;
    effects.Init(*controller, EffectSource(), hero, defs);
}

void GaskolTattooHandler::AddEffect()
{
    effects.AddEventHandlers();
}

void GaskolTattooHandler::RemoveEffect()
{
    effects.RemoveEventHandlers();
}

void GaskolTattooHandler::ApplyEffects(Monster& monster)
{
    if (!monster.IsAlive())
        return;
    // Noted before anything is added, so that only effects already on the monster have their
    // timers renewed.
    const std::vector<Effect*> before = effects.GetEffectsOnTarget(monster);
    effects.AddEffectsToTarget(monster, {});
    for (const Effect* const effect : before)
        effect->BaseEffectKey().UpdateEffectKeyTimer();
    // Asked again to include the new effects: the first application also adds a stack to those
    // with manual stacking.
    for (const Effect* const effect : effects.GetEffectsOnTarget(monster)) {
        const EffectKeyHandler& key = effect->BaseEffectKey();
        if (key.EffectData().Has("manual_stacking"_sym) && key.Stacks())
            key.Stacks()->AddStackCount(1);
    }
}

}
