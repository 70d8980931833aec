#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class StackDisplayNotificationBase;

// Notices in a column at the side of the battle screen, from its origin upwards.
class NotificationStackDisplay : public engine::Drawable
{
public:
    explicit NotificationStackDisplay(OstvarsGameController*);
    void AddNotification(StackDisplayNotificationBase&);
    void RemoveNotification(StackDisplayNotificationBase*, bool makeCallback);
    void RemoveNotificationByDef(StackDisplayNotificationDef&);
    void ClearItems(bool makeCallbacks);
    void Restack(); // after a change of their pictures
    void Update(float elapsed);
    Vector2 GetEventTokenPosition(std::int32_t eventID) const; // on the screen, as the next one
    Vector2 GetEmergenceTokenPosition(std::int32_t eventID) const;

private:
    OstvarsGameController* controller;
    std::vector<Ref<StackDisplayNotificationBase>> notifications; // the lowest first
    bool clicksDisabled = false; // while the player clicks monsters
};

}
