#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class TopNotificationStackDisplay : public engine::Drawable
{
public:
    explicit TopNotificationStackDisplay(OstvarsGameController&);
    void Layout(std::int32_t width); // as many as fit are shown
    void Update(float elapsed);
    void AddNotification(TopNotificationBase&); // not before the first reset
    void RemoveNotification(TopNotificationBase*, bool makeCallback);
    void CloseNotification(TopNotificationBase*);
    void RemoveNotificationByDef(StackDisplayNotificationDef&);
    void ClearItems(bool makeCallbacks);
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
    Vector2 GetEmergenceTokenPosition(std::int32_t eventID) const; // on the screen
};

}
