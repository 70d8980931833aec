/*
 * Draws a black box with a green bar inside its rim and a centred percentage over it; Show resizes
 * the bar and changes the text.
 */
#include "engine/ui/dialogs/download_progress.h"

#include "base/text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr std::int32_t rim = 1;

}

DownloadProgress::DownloadProgress(Drawable& box, Vector2 at)
{
    AddBox(box, {at.x, at.y, Size.x, Size.y}, Color::Black);
    bar = AddBox(box, {at.x + rim, at.y + rim, 0, 0}, Color::Clear);
    percent = AddLabel(box, "", "Zhavarr14", {.at = {at.x, at.y + 3}, .width = Size.x, .align = "center"});
}

void DownloadProgress::Show(float fraction)
{
    const auto width = std::int32_t(fraction * (Size.x - 2 * rim));
    bar->Sprite().SetAsBox(width, std::int32_t(Size.y) - 2 * rim, Color{0, 1, 0, 1});
    // Rounded up, while the bar's width is cut off: 0.001 already reads 1%, but its bar is
    // int(0.158) = 0 wide.
    ChangeText(*percent, base::Concat(std::int32_t(std::ceil(fraction * 100)), "%"));
}

}
