#pragma once

#include "engine/display/forward.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
class UniformScaledGraphic;
struct ConsoleButtonData;
struct DialogBlockerInfo;
}

namespace game
{

// The look of the menus on consoles. They are measured for 1920 x 1080 and scaled as a whole, so fonts are always the
// same.
namespace ConsoleLook
{

constexpr float UnsafeSide = 96, UnsafeEnd = 54; // a television may cut this off
constexpr Color Ground = Color::FromHex(0x3d3059),
                GroundBelow = Color::FromHex(0x2a2142); // of panels, from the top down
constexpr float FrameRim = 5; // drawn width of ConsoleDialogBorder
constexpr Color Arrow = Color::FromHex(0xffd765);
constexpr Color Title = Color::FromHex(0xffff9b);
constexpr Color Pale = Color::FromHex(0xcdbfe0); // what isn't selected, or matters less
constexpr Color Value = Color::FromHex(0xffeb04);
constexpr Color Favor = Color::FromHex(0x00d6ff);
constexpr Color Growth = Color::FromHex(0x5fd35f); // of what one has, in percent

float Scale(); // of 1920 x 1080 on this screen
Vector2 ScreenSize(); // by this scale, so at least 1920 x 1080

// Behind a menu that is about to open: the battle shines through by 1 - alpha, texts of an open dialog don't.
engine::DialogBlockerInfo Backdrop(float alpha);

// Yellow, behind the arrow of sections; as high as both.
Ref<engine::Drawable> AddSectionTitle(engine::Drawable& to, std::string_view title, Vector2 at = {});

Ref<engine::ConsoleButton> AddPrompt(engine::Drawable& to, const engine::ConsoleButtonData& shown);

// Makes `ground` the ground of a ConsoleDialogBorder of this size.
void FillFrame(engine::Drawable& ground, Vector2 size, const Color& bottom = GroundBelow, const Color& top = Ground);

// In a brass frame, which is as large as the area.
Ref<engine::UniformScaledGraphic> AddPicture(engine::Drawable& to, const Rect& area);

}

}
