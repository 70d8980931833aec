/*
 * Swaps a key handler of an active upgrade for one of this effect and swaps them back at the end.
 * Init looks up both sides and AddEffect and RemoveEffect call Exchange in opposite directions, so
 * the references must stay the same in between.
 */
#include "game/effects/generic/replace_upgrade_handler.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

void ReplaceUpgradeHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    if (Active())
        return; // another target: the upgrade has the replacement already
    const std::int32_t upgrade = SafeRead::Int(Data(), "upgrade_id"_sym);
    const std::int32_t index = SafeRead::Int(Data(), "effect_index"_sym);
    if (upgrade > 0)
        replaced = gameInstance->HeroHandler().GetActiveUpgradeEffectHandler(
            upgrade, SafeRead::Int(Data(), "upgrade_index"_sym));
    upgradeEffect = replaced ? &replaced->Parent() : nullptr;
    replacement = index > 0 ? effect->GetEffectKeyAtIndex(index) : nullptr;
}

void ReplaceUpgradeHandler::Exchange(EffectKeyHandler* out, EffectKeyHandler* in)
{
    // If either side wasn't found, both directions do nothing.
    if (!out || !in || !upgradeEffect)
        return;
    out->UnapplyEffect(UnapplyReason::Removed);
    // The new handler takes the old one's place, so the order of the others stays.
    std::ranges::replace(upgradeEffect->EffectKeyHandlers(), Ref<EffectKeyHandler>(out), Ref<EffectKeyHandler>(in));
    in->ApplyEffect();
}

}
