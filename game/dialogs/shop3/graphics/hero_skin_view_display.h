#pragma once

#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// A skin that walks, and other pictures of it that the player may leaf through.
class HeroSkinViewDisplay : public engine::Drawable
{
public:
    HeroSkinViewDisplay();
    void Init(HeroSkinDef& skin);
    void Layout(float width, float scale);
    void Clear();
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);

private:
    class Selector;

    void ShowPicture(std::int32_t index); // 0: the walking one
    void Flicked(Drawable& node, Vector2 velocity);
    void PlacePicture();

    Ref<engine::Drawable> picture;
    Ref<engine::Drawable> flickArea;
    Ref<Selector> selector;
    Ref<engine::ConsoleButton> prompt; // on consoles
    HeroSkinDef* skin = nullptr;
    std::int32_t shown = 0;
    float width = 0;
    float scale = 1;
};

}
