/*
 * Puts a progress bar inside a border, with the fill of the base class as the mask for the bar's
 * graphic. Layout sizes the parts in unscaled units, where the height is BorderHeight, and scales
 * the whole control to the wanted height. Graphics may load late, so Measure takes their sizes as
 * they come and repeats the last layout.
 */
#include "engine/ui/widgets/console_progress_bar.h"

#include "engine/display/drop_shadow_text.h"

namespace engine
{

namespace
{

constexpr Rect nineRect{0.2f, 0.5f, 0.8f, 0.501f};
constexpr std::int32_t fillMask = 51, glowMaskLayer = 49; // in lists only the last two bits count, and 0 masks nothing
constexpr std::string_view usualBar = "MainScreen_ProgressBar_Green";

}

ConsoleProgressBar::ConsoleProgressBar(
    std::string_view backgroundGraphic, std::string_view barGraphic, std::string_view borderGraphic)
    : ProgressBar(backgroundGraphic),
      progressBar(New<Drawable>(barGraphic.empty() ? usualBar : barGraphic)),
      glowMask(New<Drawable>(usualBar)),
      border(New<Drawable>(borderGraphic.empty() ? "MainScreen_AreaBorder" : borderGraphic))
{
    fill->SetMask(fillMask);
    progressBar->SetMaskedBy(fill, MaskType::Mask);
    glowMask->SetMask(glowMaskLayer);
    glow->SetMaskedBy(glowMask, MaskType::Mask);
    for (Drawable* part : {progressBar.Get(), glowMask.Get(), border.Get()})
        part->SetNineRect(nineRect);
    for (Drawable* part :
        {progressBar.Get(), glowMask.Get(), glow.Get(), static_cast<Drawable*>(text.Get()), border.Get()})
        addChildAt(part, -1);
    for (Drawable* part : {background.Get(), progressBar.Get(), border.Get()})
        part->OnGraphicLoaded.Add(Bind<&ConsoleProgressBar::Measure>(this));
    Measure();
    SetFont("Zhavarr20");
}

// Again whenever one of its graphics has come.
void ConsoleProgressBar::Measure()
{
    if (border->OriginalHeight() > 0)
        BorderHeight = border->OriginalHeight();
    // Half of what the border has more than the background on each axis: 100 x 34 around 92 x 26
    // gives 4 and 4. Both sizes must be known for that.
    if (border->Loaded() && background->Loaded())
        borderThickness = Vector2{border->OriginalWidth() - background->OriginalWidth(),
                              border->OriginalHeight() - background->OriginalHeight()}
            / 2;
    // wanted.x is -1 until the first Layout, so the constructor's call only measures.
    if (wanted.x >= 0)
        Layout(std::int32_t(wanted.x), std::int32_t(wanted.y));
}

void ConsoleProgressBar::Layout(std::int32_t width, std::int32_t height)
{
    wanted = {float(width), float(height)};
    const float scale = wanted.y / BorderHeight;
    if (scale <= 0)
        return;
    SetScale(scale);
    // For 200 x 17 and a BorderHeight of 34 the scale is 0.5, so the parts are sized for 400 x 34;
    // a border of 4 leaves 392 x 26 inside.
    const Vector2 size{wanted.x / scale, BorderHeight}, inside = size - borderThickness * 2;
    SetLastSize(std::int32_t(size.x), std::int32_t(size.y));
    const auto stretch = [](Drawable& part, Vector2 to) {
        part.SetWidth(to.x);
        part.SetHeight(to.y);
    };
    stretch(*border, size);
    stretch(*background, inside);
    stretch(*glowMask, inside);
    // Its ends keep their shape: it is scaled to the height and stretched to the width.
    const float barHeight = progressBar->OriginalHeight(), barScale = barHeight > 0 ? inside.y / barHeight : 1;
    progressBar->SetScale(barScale);
    progressBar->SetWidth(inside.x / barScale);
    for (Drawable* part : {background.Get(), progressBar.Get(), glowMask.Get(), glow.Get()})
        part->SetPosition(borderThickness);
    SetProgressBarMaxSize({borderThickness.x, borderThickness.y, inside.x, inside.y});
    PlaceText();
}

void ConsoleProgressBar::SetProgressDirection(bool right)
{
    fill->SetScaleX(right ? 1 : -1);
    // A scale of -1 mirrors the fill about its own x, which therefore moves to the right inner
    // edge: 4 + 400 - 8 = 396. The width is that of the last layout, so Layout comes first.
    fill->SetX(borderThickness.x + (right ? 0 : float(LastWidth()) - 2 * borderThickness.x));
}

}
