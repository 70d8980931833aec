/*
 * Passes its own computed amount on to the effect's buff_upgrade key and sets that key's stacks to
 * the number of certain heroes in the formation. Both are worked out from scratch in Update, which
 * runs at the start, on slot changes and when its own key's amount changes.
 */
#include "game/effects/heroes/sodrek/sodrek_velkhassian_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

void SodrekVelkhassianHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->HeroSlotChanged, Bind<&SodrekVelkhassianHandler::Update>(this));
    listen(hero->EffectKeys().EffectKeyAmountChanged, Bind<&SodrekVelkhassianHandler::AmountChanged>(this));
    Update();
}

void SodrekVelkhassianHandler::AmountChanged(EffectKeyCollection&, EffectKey& key)
{
    // Changes of the hero's other keys are ignored, among them the one Update itself causes.
    if (&key == effectKey)
        Update();
}

void SodrekVelkhassianHandler::Update()
{
    EffectKeyHandler* const buff = effect->GetEffectKeyByKey("buff_upgrade"_sym);
    if (!buff)
        return;
    buff->SetAmount(effectKey->GetDefaultComputedAmount());
    std::int32_t friends = 0;
    // Gives 0, 1 or 2. A buff without stacks still gets its amount.
    for (const std::int32_t id : {33, 56})
        friends += formation->GetSlotByHeroID(id) != nullptr;
    if (EffectStacks* const stacks = buff->Stacks())
        stacks->SetStackCount(friends);
}

}
