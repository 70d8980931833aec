/*
 * Keeps hold of the stacks of one upgrade and passes their updates on to its own listeners.
 * FindStacks does the work: it runs on activation and again after benching, unbenching or a
 * purchase that concerns the upgrade. Each run renews the campaign subscriptions, and moves the
 * subscription to the stacks only if a different object was found.
 */
#include "game/effects/keys/effect_stack_watcher.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

EffectStackWatcher::EffectStackWatcher(
    OstvarsGameController* controller, std::int32_t upgradeId, std::optional<std::int32_t> effectIndex)
    : controller(controller),
      upgradeId(upgradeId),
      effectIndex(effectIndex)
{
}

void EffectStackWatcher::Activate(bool fireEventsImmediately)
{
    // A second call while active does nothing, so the search and its event aren't repeated.
    if (!std::exchange(active, true))
        FindStacks(fireEventsImmediately ? Tell::Listeners : Tell::Nobody);
}

void EffectStackWatcher::Deactivate()
{
    active = false;
    toCampaign.Clear();
    toStacks.Clear();
    stacks = nullptr;
}

std::int64_t EffectStackWatcher::StackCount() const
{
    return stacks ? stacks->StackCount() : 0;
}

void EffectStackWatcher::FindStacks(Tell tell)
{
    // An upgrade without a hero, or whose hero the user doesn't have, leaves `hero` null; then
    // nothing is subscribed to.
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeId);
    const Hero* const hero
        = upgrade && upgrade->HeroID != 0 ? UserData::Instance().HeroHandler().GetHeroByID(upgrade->HeroID) : nullptr;
    EffectStacks* const found = hero
        ? controller->GameInstance().HeroHandler().GetActiveUpgradeEffectStacks(upgradeId, effectIndex)
        : nullptr;

    // Renewed even if the stacks turn out the same, because the events to wait for depend on
    // whether the hero is benched now.
    toCampaign.Clear();
    if (hero) {
        ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
        if (hero->Benched())
            toCampaign(events.HeroUnbenched, Bind<&EffectStackWatcher::HeroBenchedChanged>(this));
        else {
            if (found)
                toCampaign(events.HeroBenched, Bind<&EffectStackWatcher::HeroBenchedChanged>(this));
            // Also if there are stacks: a hero who chooses his specializations anew gets others.
            toCampaign(events.UpgradePurchased, Bind<&EffectStackWatcher::UpgradePurchased>(this));
        }
    }

    // The old subscription still fits the same object, and listeners have nothing new to hear.
    if (found == stacks)
        return;
    toStacks.Clear();
    stacks = found;
    if (!found)
        return;
    toStacks(found->OnStacksUpdated, Bind<&EffectStackWatcher::Updated>(this));
    if (tell == Tell::Listeners)
        OnStacksUpdated(true);
}

void EffectStackWatcher::HeroBenchedChanged(ActiveCampaignData&, Hero& hero)
{
    // The event comes for other heroes too, so the hero is compared with the upgrade's.
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeId);
    if (upgrade && upgrade->HeroID == hero.Def().ID)
        FindStacks(Tell::Listeners);
}

void EffectStackWatcher::UpgradePurchased(ActiveCampaignData&, UpgradeDef& upgrade)
{
    if (upgrade.ID == upgradeId)
        FindStacks(Tell::Listeners);
}

}
