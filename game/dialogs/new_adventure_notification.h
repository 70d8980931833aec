#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/defs/forward.h"
#include "game/dialogs/forward.h"
#include "game/names.h"

namespace game
{

// Tells of an adventure that can be played from now on. A click anywhere closes it.
class NewAdventureNotification : public engine::Dialog
{
public:
    explicit NewAdventureNotification(engine::Drawable* parentClip);
    void Show(const AdventureDef& adventure, Callback<void()> closed);
    void Hide(bool instant = false) override;

private:
    void Close() { Hide(); }

    Ref<FancyIconDisplay> card;
    engine::SimpleTimer dismissTimer; // only when a chat plays
    Callback<void()> callback;
};

}
