/*
 * Shows loading as a panel that is scaled sideways, where the UpdateBar with two numbers hands
 * their fraction to the other one and adds a centred text.
 */
#include "engine/ui/widgets/loading_screen_progress_bar.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"

namespace engine
{

namespace
{

constexpr float rim = 5, height = 40;

}

// A barWidth of 400 gives a fill of 360 and, with both rims, a background of 370.
LoadingScreenProgressBar::LoadingScreenProgressBar(std::int32_t barWidth) : fullWidth(0.9f * float(barWidth))
{
    AddPanel(*this, "LoadingScreenProgressBarBG", {0, 0, fullWidth + 2 * rim, height});
    fill = AddPanel(*this, "LoadingScreenProgressBarBGInner", {rim, rim, fullWidth, height - 2 * rim - 1});
    text = AddLabel(*this, "", "Verdana9");
    UpdateBar(0);
}

void LoadingScreenProgressBar::UpdateBar(double fraction)
{
    fill->SetScaleX(float(std::clamp(fraction, 0.0, 1.0)));
}

void LoadingScreenProgressBar::UpdateBar(double progress, double required)
{
    // Nothing required counts as complete, which also avoids a division by zero.
    const double fraction = required > 0 ? progress / required : 1;
    UpdateBar(fraction);
    ChangeText(*text,
        fraction >= 1 ? "Completed"
                      : base::Concat(Utils::FormatBigNumber(progress), " / ", Utils::FormatBigNumber(required)));
    // Placed anew each time, since the width of the text changes with the numbers.
    Arrangement(text).PlaceInMiddleOf({0, -1, fullWidth + 2 * rim, height});
}

}
