/*
 * Keeps upgradeActive in step with whether the upgrade works now, and reports each change.
 * Activate subscribes to purchases, benching and unbenching, which all run Check; HasEffect works
 * the state out anew rather than deriving it from the event.
 */
#include "game/effects/generic/upgrade_effect_watcher.h"

#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/upgrade_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

UpgradeEffectWatcher::UpgradeEffectWatcher(OstvarsGameController* controller, std::int32_t upgradeId)
    : controller(controller),
      upgradeID(upgradeId)
{
}

void UpgradeEffectWatcher::Activate(bool fireEventsImmediately)
{
    if (Active())
        return;
    ActiveCampaignEventDispatcher& events = controller->ActiveCampaign().EventDispatcher();
    listen(events.UpgradePurchased, Bind<&UpgradeEffectWatcher::Check>(this));
    listen(events.HeroBenched, Bind<&UpgradeEffectWatcher::Check>(this));
    listen(events.HeroUnbenched, Bind<&UpgradeEffectWatcher::Check>(this));
    // Since upgradeActive is false here, Check fires only if the upgrade already works. The other
    // branch records the state without an event.
    if (fireEventsImmediately)
        Check();
    else
        upgradeActive = HasEffect();
}

void UpgradeEffectWatcher::Deactivate()
{
    listen.Clear();
    upgradeActive = false;
}

bool UpgradeEffectWatcher::HasEffect() const
{
    const UpgradeDef* const upgrade = OstvarsGameDataSet::Instance().GetUpgradeDefByID(upgradeID);
    const Hero* const hero = upgrade ? UserData::Instance().HeroHandler().GetHeroByID(upgrade->HeroID) : nullptr;
    return hero && !hero->Benched() && !hero->GetEffectsForUpgradeId(upgradeID).empty();
}

void UpgradeEffectWatcher::Check()
{
    const bool active = HasEffect();
    // The new state is stored first, so a listener that asks UpgradeActive gets it, and repeated
    // events without a change stay silent.
    if (std::exchange(upgradeActive, active) != active)
        OnUpgradeAvailableChanged(active);
}

}
