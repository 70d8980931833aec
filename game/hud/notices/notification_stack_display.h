#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Notices in a column at the side of the battle screen, above its origin.
class NotificationStackDisplay : public engine::Drawable
{
public:
    explicit NotificationStackDisplay(OstvarsGameController*);
    void Update(float elapsed);
    void ClearItems(bool makeCallbacks);
};

}
