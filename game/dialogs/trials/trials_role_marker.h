#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// Shows on the map where a player fights. His own one begins the adventure of his trial. Its place is the pin's tip.
class TrialsRoleMarker : public engine::Drawable
{
public:
    TrialsRoleMarker();
    void Init(TrialsPlayerDef& shown);
    void Clear() { damage.Clear(); } // keeps the picture
    engine::DrawableButton& StartButton() const { return *startButton; }

private:
    void ShowDPS();

    Ref<engine::Drawable> pin;
    Ref<engine::Drawable> mask;
    Ref<engine::Drawable> figure;
    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> role;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> dps;
    Ref<engine::DrawableButton> startButton;
    TrialsPlayerDef* player = nullptr;
    base::Subscriptions damage;
};

}
