#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// The special events that strengthen the party's heroes, side by side. Nothing in the game makes one yet.
class EventBuffNotificationStack : public engine::Drawable
{
public:
    explicit EventBuffNotificationStack(OstvarsGameController&);
    void Init(); // whenever the account was read
    float ActualWidth() const;

private:
    void EffectsAdded(ActiveCampaignData&, SpecialEventHandler&);
    void EffectsRemoved(ActiveCampaignData&, SpecialEventHandler&);
    void ShowEvents();

    OstvarsGameController& controller;
    std::vector<SpecialEventHandler*> events;
    std::vector<Ref<ActiveBuffBox>> boxes;
    bool listens = false;
};

}
