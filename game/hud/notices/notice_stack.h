#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class Notice;

// Notices beside the battle. They can't be clicked while the player clicks monsters.
class NoticeStack : public engine::Drawable
{
public:
    virtual void AddNotification(Notice&); // one that is there already stays where it is
    void RemoveNotification(Notice*, bool makeCallback); // also one that waits
    void CloseNotification(Notice* notice) { RemoveNotification(notice, true); }
    void RemoveNotificationByDef(StackDisplayNotificationDef&);
    void ClearItems(bool makeCallbacks);
    void Restack(); // after a change of their definitions or pictures
    void Update(float elapsed);

    // Points on the screen to which drops fly. All tokens have the same one.
    Vector2 GetEventTokenPosition(std::int32_t eventID) const;
    Vector2 GetEmergenceTokenPosition(std::int32_t eventID) const;

protected:
    explicit NoticeStack(OstvarsGameController& controller) : controller(controller) { }

    OstvarsGameController& controller;
    std::vector<Ref<Notice>> notices;

private:
    virtual void Place() = 0; // gives each its parent and position

    bool clicksDisabled = false;
};

}
