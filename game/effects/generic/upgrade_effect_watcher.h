#pragma once

#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class UpgradeEffectWatcher : public base::Object
{
public:
    UpgradeEffectWatcher(OstvarsGameController*, std::int32_t upgradeId);
    void Activate(bool fireEventsImmediately);
    void Deactivate();
    bool Active() const;
    bool UpgradeActive() const;
    Event<void(bool)> OnUpgradeAvailableChanged;
};

}
