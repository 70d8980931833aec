/*
 * Keeps an effect key's stack count at one plus what a second group of keys adds on the hero. Feat
 * changes merely raise a flag, and a post-frame callback does the sum, so several changes before a
 * pass cost one recalculation. RemoveEffect undoes the subscriptions of AddEffect and sets the
 * stacks to 0.
 */
#include "game/effects/core/base_affiliation_stack_active_effect_key_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

using engine::EnterFrameManager;

void BaseAffiliationStackActiveEffectKeyHandler::AddEffect()
{
    // Dirty from the start, so the first pass sets the stacks without waiting for a feat to
    // change.
    isDirty = true;
    UserEvents().HeroFeatAssigned.Add(Bind<&BaseAffiliationStackActiveEffectKeyHandler::HeroFeatChanged>(this));
    UserEvents().HeroFeatUnassigned.Add(Bind<&BaseAffiliationStackActiveEffectKeyHandler::HeroFeatChanged>(this));
    EnterFrameManager::Instance().AddPostFrame(
        this, Bind<&BaseAffiliationStackActiveEffectKeyHandler::UpdateStacks>(this));
}

void BaseAffiliationStackActiveEffectKeyHandler::RemoveEffect()
{
    EnterFrameManager::Instance().RemovePostFrame(this);
    UserEvents().HeroFeatAssigned.Remove(Bind<&BaseAffiliationStackActiveEffectKeyHandler::HeroFeatChanged>(this));
    UserEvents().HeroFeatUnassigned.Remove(Bind<&BaseAffiliationStackActiveEffectKeyHandler::HeroFeatChanged>(this));
    SetStacks(0);
    isDirty = false;
}

void BaseAffiliationStackActiveEffectKeyHandler::HeroFeatChanged(std::int32_t heroID)
{
    if (hero && hero->Def().ID == heroID)
        isDirty = true;
}

void BaseAffiliationStackActiveEffectKeyHandler::UpdateStacks()
{
    if (!std::exchange(isDirty, false) || !hero)
        return;
    const Quad additional = hero->EffectKeys().GetEffectKeyValue(
        AdditionalStacksKey(), {}, 0, EffectKeyCombineMode::Additive, controller->ControllerQueryParams());
    // With nothing added the count is 1; an additional value of 2 gives 3.
    SetStacks(static_cast<std::int32_t>(additional) + 1);
}

void BaseAffiliationStackActiveEffectKeyHandler::SetStacks(std::int32_t count)
{
    if (effectStacks)
        effectStacks->SetStackCount(count);
}

}
