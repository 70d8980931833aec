#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The row of tiles below the top bar, from its origin to the left. Those that can't be closed come first, by priority;
// the others share the rest of the room by chance. Who finds none waits.
class TopNotificationStackDisplay : public engine::Drawable
{
public:
    explicit TopNotificationStackDisplay(OstvarsGameController&);
    void Layout(std::int32_t width); // as many as fit are shown
    void Update(float elapsed);

    void AddNotification(TopNotificationBase&); // not before the first reset
    void RemoveNotification(TopNotificationBase*, bool makeCallback); // also one that waits
    void CloseNotification(TopNotificationBase*);
    void RemoveNotificationByDef(StackDisplayNotificationDef&);
    void ClearItems(bool makeCallbacks);

    // On the screen
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
    Vector2 GetEmergenceTokenPosition(std::int32_t eventID) const;

private:
    void Restack();

    OstvarsGameController& controller;
    std::vector<Ref<TopNotificationBase>> notifications; // the first ones are shown
    std::size_t room = 4;
    bool clicksDisabled = false; // while the player clicks monsters
};

}
