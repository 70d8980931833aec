/*
 * Shows an amount out of a maximum, and a second amount after it, as two bars in one frame with a
 * line of text. Init stores the numbers and writes the text, Layout settles the sizes, and both
 * end in UpdateBars, which divides the inside between the bars. Each graphic is stretched over the
 * whole inside and seen only where its bar, the mask, is filled.
 */
#include "engine/ui/widgets/console_split_progress_bar.h"

#include "base/text.h"
#include "engine/core/text_defines.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/widgets/progress_bar.h"

namespace engine
{

namespace
{

constexpr Rect nineRect{0.2f, 0.5f, 0.8f, 0.501f};
constexpr std::int32_t firstMask = 50;

}

ConsoleSplitProgressBar::ConsoleSplitProgressBar(std::string_view borderGraphic, std::string_view backgroundGraphic,
    std::string_view bar, std::string_view secondBar)
    : background(New<Drawable>(backgroundGraphic)),
      bars{New<ProgressBar>(), New<ProgressBar>()},
      graphics{New<Drawable>(bar), New<Drawable>(secondBar)},
      border(New<Drawable>(borderGraphic)),
      text(New<DropShadowText>())
{
    for (std::int32_t i = 0; i < 2; ++i) {
        bars[i]->Init(0.2f, 0.6f, 0.5f, false);
        // Each bar needs a layer of its own, or a graphic would show through both. The last two
        // bits of 50 and 51 are 2 and 3, so they stay distinct and not 0 even where only those
        // count.
        bars[i]->SetMask(firstMask + i);
        graphics[i]->SetMaskedBy(bars[i], MaskType::Mask);
    }
    for (const Ref<Drawable>& part : {background, graphics[0], graphics[1], border}) {
        part->SetNineRect(nineRect);
        part->OnGraphicLoaded.Add(Bind<&ConsoleSplitProgressBar::Measure>(this));
    }
    for (Drawable* part :
        std::initializer_list<Drawable*>{background, bars[0], bars[1], graphics[0], graphics[1], border, text})
        addChild(part);
    Measure();
}

// Again whenever one of its graphics has come.
void ConsoleSplitProgressBar::Measure()
{
    if (border->OriginalHeight() > 0)
        BorderHeight = border->OriginalHeight();
    if (border->Loaded() && background->Loaded())
        borderThickness = Vector2{border->OriginalWidth() - background->OriginalWidth(),
                              border->OriginalHeight() - background->OriginalHeight()}
            / 2;
    if (wanted.x >= 0)
        Layout(wanted.x, wanted.y);
}

void ConsoleSplitProgressBar::Init(double newAmount, double newMaximum, double newSecond)
{
    amount = newAmount;
    maximum = newMaximum;
    second = newSecond;
    const TextDefines& texts = TextDefines::Instance();
    std::string words = base::Concat(Utils::FormatBigNumber(amount, true), "/", Utils::FormatBigNumber(maximum, true),
        " ", texts.GetTextDefineByKey("hp"_sym, "HP"));
    // The second part is named only when there is one. It is rounded up, so a rest of 0.3 counts
    // as 1 and not as 0.
    if (second > 0)
        words += base::Concat(
            " +", Utils::FormatBigNumber(std::ceil(second)), " ", texts.GetTextDefineByKey("shield"_sym, "Shield"));
    text->SetText(words, "Zhavarr20", "center");
    UpdateBars();
}

void ConsoleSplitProgressBar::Layout(float width, float height)
{
    wanted = {width, height};
    const float scale = height / BorderHeight;
    if (scale <= 0)
        return;
    SetScale(scale);
    const Vector2 size{width / scale, BorderHeight};
    barSize = size - borderThickness * 2;
    border->SetWidth(size.x);
    border->SetHeight(size.y);
    background->SetWidth(barSize.x);
    background->SetHeight(barSize.y);
    background->SetPosition(borderThickness);
    for (const Ref<Drawable>& graphic : graphics) {
        const float own = graphic->OriginalHeight(), barScale = own > 0 ? barSize.y / own : 1;
        graphic->SetScale(barScale);
        graphic->SetWidth(barSize.x / barScale);
        graphic->SetPosition(borderThickness);
    }
    text->SetTextAreaWidth(size.x);
    // Centred by the height the text has now; Init changes the words without placing them again.
    text->SetY((size.y - text->TextHeight()) / 2);
    UpdateBars();
}

void ConsoleSplitProgressBar::UpdateBars()
{
    // The bars share the width in the ratio of maximum to second. For 50 of 100, a second of 25
    // and 250 pixels inside, the first is 200 wide and half full, the second 50 wide. A maximum or
    // total of 0 gives 0 instead of a division by zero.
    const double total = maximum + second;
    const double fraction = maximum > 0 ? amount / maximum : 0;
    const auto show = [&](ProgressBar& bar, double part, double filled) {
        const auto width = std::int32_t(total > 0 ? barSize.x * part / total : 0), height = std::int32_t(barSize.y);
        bar.SetProgressBarMaxSize({0, 0, float(width), float(height)});
        bar.Layout(width, height);
        bar.UpdateBar(filled, false);
        return float(width);
    };
    const float width = show(*bars[0], maximum, fraction);
    show(*bars[1], second, 1);
    bars[0]->SetPosition(borderThickness);
    // In that example it begins 100 pixels in, right after the filled half. At the full amount it
    // begins at 200 and ends at 250, with the inside.
    bars[1]->SetPosition(borderThickness + Vector2{width * float(fraction), 0}); // where the health ends
}

}
