#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class TopNotificationStackDisplay : public engine::Drawable
{
public:
    void AddNotification(TopNotificationBase&); // not before the first reset
    void RemoveNotification(TopNotificationBase*, bool makeCallback);
    void CloseNotification(TopNotificationBase*);
    void RemoveNotificationByDef(StackDisplayNotificationDef&);
    void ClearItems(bool makeCallbacks);
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
    Vector2 GetEmergenceTokenPosition(std::int32_t eventID) const; // on the screen
};

}
