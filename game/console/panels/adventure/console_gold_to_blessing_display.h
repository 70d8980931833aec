#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The gold of an adventure, an arrow, and the favor that it becomes.
class ConsoleGoldToBlessingDisplay : public engine::Drawable
{
public:
    ConsoleGoldToBlessingDisplay();
    void Show(Quad gold, const ResetCurrencyDef& favor, Quad gained);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    const Ref<engine::Drawable> goldText;
    const Ref<engine::UniformScaledGraphic> favorIcon;
    const Ref<engine::Drawable> favorText;
    Vector2 size;
};

}
