/*
 * Draws a sheet of one colour in a given size, or slightly larger than the screen; Info has to be
 * set before drawing.
 */
#include "engine/ui/dialogs/dialog_blocker.h"

#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"

namespace engine
{

DialogBlockerInfo::DialogBlockerInfo() : BlockerColor{0, 0, 0, IsConsole() ? 0.85f : 0.5f} { }

DialogBlocker::DialogBlocker()
{
    SetName("DialogBlocker");
    SetMouseWheel(true);
}

void DialogBlocker::Draw(std::int32_t width, std::int32_t height)
{
    const Color& color = Info.BlockerColor;
    // Opacity is applied through the node alone; the box is drawn opaque, or 0.5 would be applied
    // twice.
    SetAlpha(color.a);
    Sprite().SetAsBox(width, height, Color{color.r, color.g, color.b, 1});
}

void DialogBlocker::DrawFullScreen()
{
    const EngineSettings& settings = EngineSettings::Instance();
    Draw(settings.ScreenWidth + 1, settings.ScreenHeight + 1); // the screen's size is rounded down
}

}
