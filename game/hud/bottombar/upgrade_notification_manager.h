#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/bottombar/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The cards that rise above a hero's box when an upgrade is unlocked. A new one sends those away that it would cover.
// UIController owns one.
class UpgradeNotificationManager : public base::Object
{
public:
    UpgradeNotificationManager();
    void Init(OstvarsGameController& controller);
    // `nextSize` is that of the box's tooltip, which the card leaves room for. `origin` is a point on the screen.
    void ShowUpgradeNotification(
        UpgradeDef&, std::int32_t width, std::int32_t height, Vector2 nextSize, Vector2 origin);
    void ClearAll();

private:
    void NoticeFinished(NewUpgradeNotification&);

    OstvarsGameController* controller = nullptr;
    std::vector<Ref<NewUpgradeNotification>> notices;
    std::vector<Ref<NewUpgradeNotification>> spare;
};

}
