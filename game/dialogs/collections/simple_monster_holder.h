#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SimpleSquare;

// A monster with its attacks, adventures and tags. One that the player hasn't met is a riddle.
class SimpleMonsterHolder : public engine::Drawable, public engine::IGamepadElement
{
public:
    SimpleMonsterHolder();
    base::Object& AsObject() override { return *this; }
    void Init(MonsterDef& monster, const AdventureDef* adventure); // with one its adventures aren't told
    void Layout(float width, float height);

    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override; // the glow is larger than the tile

private:
    void Clicked();

    MonsterDef* monster = nullptr;
    Ref<SimpleSquare> background;
    Ref<engine::Drawable> glow;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> banner;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> attacks;
    Ref<engine::Drawable> adventures;
    Ref<engine::Drawable> tags;
};

}
