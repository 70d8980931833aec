/*
 * Draws a progress bar with a text on it and a caption inside, above or on the left. Both Update
 * overloads and ShowFull go through Show, which composes the text and picks the fill, and then
 * through Layout, which places caption and bar and hands the text to the bar. Init stores place,
 * font and caption before it updates, because Show and Layout read them.
 */
#include "game/dialogs/collections/labelled_progress_bar.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/dialogs/collections/data_summary_utils.h"

namespace game
{

namespace
{

constexpr float captionGap = 4, captionBesideGap = 8;
constexpr float captionShare = 0.4f; // of the width, if it stands on the left
constexpr float letterShare = 0.5f; // of the bar's height

}

LabelledProgressBar::LabelledProgressBar(float width, float height)
    : caption(engine::AddLabel(*this, "", "Verdana16")),
      bar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar"))
{
    bar->SetMouseEnabled(false);
    bar->SetMouseChildren(false);
    addChild(bar);
    size = {width, height};
    // Comes after size is set, since it ends in Layout.
    Update(0);
}

void LabelledProgressBar::SetSize(float width, float height)
{
    size = {std::floor(width), std::floor(height)};
    Layout();
}

float LabelledProgressBar::Height() const
{
    // The bar's Y is 0 unless a caption stands above it, so this adds the caption and its gap only
    // then.
    return bar->Y() + size.y;
}

void LabelledProgressBar::Init(const ProgressBarData& data)
{
    place = data.Place;
    captionFont = data.Font;
    caption->SetText(data.Caption, captionFont, place == CaptionPlace::Above ? "center" : "left");
    if (data.Total > 0)
        Update(data.Completed, data.Total);
    else
        Update(data.Fraction.value_or(0));
}

void LabelledProgressBar::Update(float fraction)
{
    Show(fraction, {});
}

void LabelledProgressBar::Update(Quad completed, Quad required)
{
    // A required amount of 0 or less gives an empty bar instead of a division by it.
    const float fraction = required > 0 ? static_cast<float>(completed / required) : 0;
    Show(fraction,
        ShowRaw ? base::Concat(engine::Utils::FormatBigNumber(completed), "/", engine::Utils::FormatBigNumber(required))
                : "");
}

void LabelledProgressBar::ShowFull(std::string_view text)
{
    Show(1, {});
    // Show has just written 100.0% here, so the text is replaced and laid out again. The next
    // Update overwrites it.
    written = text;
    Layout();
}

void LabelledProgressBar::Show(float fraction, std::string_view amounts)
{
    const float shown = std::clamp(fraction, 0.f, 1.f);
    // 0.9996 would be rounded to 100.0; the cap makes it 99.9.
    const double inPercent = shown < 1 ? std::min(double(shown) * 100, 99.9) : 100; // only what is complete says 100.0%
    const std::string percent = base::Concat(engine::Utils::FormatNumber(inPercent, "0.0"), "%");
    written = amounts.empty() ? percent : base::Concat(amounts, " (", percent, ")");
    // A caption of Rings at three quarters reads "Rings (75.0%)".
    if (place == CaptionPlace::Inside && !caption->Text().empty())
        written = base::Concat(caption->Text(), " (", written, ")");
    // The fill is changed only when the bar becomes full or stops being so. isFull starts as
    // false, which matches the fill given in the constructor.
    if (const bool wasFull = std::exchange(isFull, shown >= 1); wasFull != isFull)
        bar->SetFill(isFull ? "Collections_BarFull" : "QuestBar_QuestProgressBar");
    bar->UpdateBar(shown, false);
    Layout();
}

void LabelledProgressBar::Layout()
{
    const bool isAbove = place == CaptionPlace::Above && !caption->Text().empty();
    // At a width of 200, a caption on the left takes 80, the bar starts at 88 and is 112 wide.
    const float beside = place == CaptionPlace::Left ? std::floor(size.x * captionShare) : 0;
    caption->SetVisible(place != CaptionPlace::Inside);
    if (!caption->Text().empty())
        DataSummaryUtils::ScaleFont(*caption, captionFont);
    caption->SetTextAreaWidth(std::max(beside > 0 ? beside : size.x, 1.f));
    caption->SetPosition({0, beside > 0 ? std::floor((size.y - caption->TextHeight()) / 2) : 0});
    const float left = beside > 0 ? beside + captionBesideGap : 0;
    bar->SetPosition({left, isAbove ? std::ceil(caption->TextHeight()) + captionGap : 0});
    bar->Layout(std::max(std::int32_t(size.x - left), 0), std::int32_t(size.y));
    // The letters are half as high as the bar but at least 10: a height of 32 gives size 16, a
    // height of 12 gives 10.
    bar->OverrideText(written, base::Concat("Zhavarr", std::max(std::int32_t(size.y * letterShare), 10)));
}

}
