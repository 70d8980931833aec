#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// A table for administrators: what each hero's attacks should do in a second, and what they were measured to do. Owned
// by the party's controller.
class DebugDPSDisplay : public engine::Drawable
{
public:
    explicit DebugDPSDisplay(OstvarsGameController* controller);
    bool Shown() const { return shown; }
    void SetShown(bool to);
    void Show() { SetShown(true); }
    void Hide() { SetShown(false); }

private:
    void Update();
    void AddRow(std::span<const std::string>, std::string_view font);
    void BeginDrag();
    void Drag(Vector2 pointer);
    void EndDrag();

    OstvarsGameController& controller;
    bool shown = false;
    engine::SimpleTimer timer;
    float bottom = 0; // of the last row
    Vector2 grabbedAt;
};

}
