#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Tells whether an upgrade has an effect now: its hero is in the formation and has bought it.
class UpgradeEffectWatcher : public base::Object
{
public:
    UpgradeEffectWatcher(OstvarsGameController*, std::int32_t upgradeId);
    void Activate(bool fireEventsImmediately);
    void Deactivate();
    bool Active() const { return !listen.IsEmpty(); }
    bool UpgradeActive() const { return upgradeActive; }
    Event<void(bool)> OnUpgradeAvailableChanged;

private:
    bool HasEffect() const;
    void Check();

    OstvarsGameController* const controller;
    const std::int32_t upgradeID;
    bool upgradeActive = false;
    base::Subscriptions listen;
};

}
