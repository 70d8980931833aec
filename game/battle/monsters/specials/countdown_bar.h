#pragma once

#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// A red bar over a monster or a hero, with what is left of a time or of health. Does nothing for a party that isn't
// drawn.
class CountdownBar : public base::Object
{
public:
    void Show(OstvarsGameController&, engine::Drawable& parent, Quad max, float width);
    void Update(Quad value, Vector2 topCenter, float z);
    void SetValue(Quad value, bool tween);
    void Hide();

private:
    Ref<MonsterHealthBar> bar;
    bool shown = false;
};

}
