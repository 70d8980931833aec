#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Follows the stacks of an upgrade wherever they are: while its hero is benched, or hasn't bought it, there are none. A
// field of its user or Ref.
class EffectStackWatcher : public base::Object
{
public:
    EffectStackWatcher(OstvarsGameController*, std::int32_t upgradeId, std::optional<std::int32_t> effectIndex = {});
    void Activate(bool fireEventsImmediately);
    void Deactivate();
    bool Active() const { return active; }
    std::int64_t StackCount() const; // 0 when not found
    EffectStacks* EffectStack() const { return stacks; }
    Event<void(bool userAction)> OnStacksUpdated;

private:
    void FindStacks(Tell);
    void Updated(bool userAction) { OnStacksUpdated(userAction); }
    void HeroBenchedChanged(ActiveCampaignData&, Hero&);
    void UpgradePurchased(ActiveCampaignData&, UpgradeDef&);

    OstvarsGameController* controller;
    std::int32_t upgradeId;
    std::optional<std::int32_t> effectIndex;
    Weak<EffectStacks> stacks;
    base::Subscriptions toStacks;
    base::Subscriptions toCampaign; // what may change next
    bool active = false;
};

}
