/*
 * Runs the life of an ability and clears up after it. Setup takes from the effect the pointers
 * that the rest relies on, so it comes first; Add and Remove then switch the active flag around
 * the hooks of the derived class. StartTimer and Begin obey that flag, and HandlersOf finds the
 * handlers that a hero's keys have brought up.
 */
#include "game/effects/core/active_effect_key_handler.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"

namespace game
{

using engine::SimpleTimer;

void ActiveEffectKeyHandler::Setup(Effect& of)
{
    effect = &of;
    controller = of.Controller();
    formation = &controller->GetFormation();
    gameInstance = &controller->GameInstance();
    activeCampaign = &controller->ActiveCampaign();
    campaignEvents = &activeCampaign->EventDispatcher();
}

// AddEffect may end the ability, or fail in the middle.
void ActiveEffectKeyHandler::Add()
{
    // The flag is raised before AddEffect because StartTimer and Begin do nothing while it is
    // down.
    if (std::exchange(active, true))
        return;
    AddEffect();
    // If Remove ran inside AddEffect, it has cleared the listeners already, but AddEffect may have
    // added more since; timers and effects are refused by then.
    if (!active)
        listen.Clear();
}

void ActiveEffectKeyHandler::Remove()
{
    // The flag falls first, so callbacks set off by the clearing can't begin anything new.
    if (!std::exchange(active, false))
        return;
    EndWhatItBegan();
    RemoveEffect();
}

void ActiveEffectKeyHandler::RemoveWithLastKey(const EffectKey& removed)
{
    if (std::ranges::none_of(removed.ParentEffectKeyHandler().AllEffectKeys(), &EffectKey::IsEffectKeyAdded))
        Remove();
}

// --- What ends by itself

void ActiveEffectKeyHandler::EndWhatItBegan()
{
    listen.Clear();
    timers.Stop();
    begun.End();
}

void ActiveEffectKeyHandler::StartTimer(SimpleTimer& timer, float seconds, Callback<void()> then, engine::Repeat repeat)
{
    if (active)
        timers.Start(*controller, timer, seconds, std::move(then), repeat);
}

void ActiveEffectKeyHandler::StartTimer(float seconds, Callback<void()> then)
{
    StartTimer(*New<SimpleTimer>(), seconds, std::move(then));
}

Ref<Effect> ActiveEffectKeyHandler::Begin(EffectDef* def, IEffectOwner& on, const EffectStart& start)
{
    return active ? begun.Begin(*controller, def, effect->Source(), on, start) : nullptr;
}

void ActiveEffectKeyHandler::End(Ref<Effect>& begun)
{
    // The field is emptied before the effect ends, so a call that comes back here finds nothing to
    // end twice.
    if (const Ref<Effect> ended = std::exchange(begun, nullptr))
        ended->UnApplyDestroy();
}

// --- Finding one

bool ActiveEffectKeyHandler::IsActiveCampaignDataFromThisGameInstance(const ActiveCampaignData& campaign) const
{
    return campaign.GameInstance().GameInstanceId() == activeCampaign->GameInstance().GameInstanceId();
}

const std::vector<Ref<ActiveEffectKeyHandler>>& ActiveEffectKeyHandler::HandlersOf(
    Hero* hero, Symbol key, ParentMode parents, const EffectKeyQueryParams* query)
{
    // A result by reference needs an empty list that outlives the call.
    static const std::vector<Ref<ActiveEffectKeyHandler>> none;
    OstvarsGameController* const party = hero ? hero->Controller() : nullptr;
    if (!party)
        return none;
    const EffectKey* const found
        = hero->EffectKeys()
              .GetEffectsByKey(key, parents, query ? query : &party->ControllerQueryParamsIncludeDeadHeroes())
              .FirstOrDefault();
    return found ? found->ActiveEffectHandlers(Keeper::Handler) : none;
}

}
