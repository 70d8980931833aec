/*
 * Shows a fraction as a fill that can grow with a glow, with an optional background and a text.
 * UpdateBar sets the target; a lower value, or one without animation, is taken at once, while
 * Update brings a higher one in over several frames: the glow rises, the fill grows, the glow
 * fades. Layout turns the size of the bar into the area of the fill, and ShowFill draws the
 * current value into it. Graphics may arrive later, so GraphicLoaded repeats the layout with the
 * last size.
 */
#include "engine/ui/widgets/progress_bar.h"

#include "base/text.h"
#include "engine/core/text_defines.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/tmp_text.h"
#include "engine/foundation/utils_number.h"

namespace engine
{

namespace
{

constexpr float brightest = 0.7f; // the fill grows once its glow is so strong
constexpr double leastShown = 0.02; // less is an empty bar

// Its round ends keep their shape: it is scaled to the height, and stretched to the width.
void Stretch(Drawable& part, Vector2 size)
{
    // A picture 20 high for a size of 200 by 40 gets scale 2 and width 100, as 100 * 2 = 200.
    // While its height is unknown the scale stays 1.
    const float own = part.OriginalHeight(), scale = own > 0 && size.y > 0 ? size.y / own : 1;
    part.ResetNineSliceSize();
    part.SetScale(scale);
    part.SetWidth(size.x / scale);
    if (own <= 0) // its picture comes later
        part.SetHeight(size.y);
}

}

ProgressBar::ProgressBar(std::string_view backgroundGraphic, std::string_view fillGraphic)
    : background(New<Drawable>()),
      fill(New<Drawable>()),
      glow(New<Drawable>()),
      text(New<DropShadowText>())
{
    background->SetNineRect(DefaultNineRect);
    background->Events().MouseEnter.Add(Bind<&ProgressBar::MouseEntered>(this));
    background->Events().MouseExit.Add(Bind<&ProgressBar::MouseLeft>(this));
    fill->SetMouseEnabled(false);
    glow->SetMouseEnabled(false);
    glow->SetAlpha(0);
    glow->SetAdditive(true);
    for (Drawable* part : {background.Get(), fill.Get()})
        part->OnGraphicLoaded.Add(Bind<&ProgressBar::GraphicLoaded>(this));
    addChild(fill);
    addChild(glow);
    addChild(text);
    text->tmpText().SetOutline(Color::FromHex(0x35203F), 0.3f); // readable on the bar and beside it
    if (!backgroundGraphic.empty())
        SetBackground(backgroundGraphic);
    if (!fillGraphic.empty())
        SetFill(fillGraphic);
}

void ProgressBar::Init(float newHighlightTime, float growthPerSecond, float newMaxGrowTime, bool toEnd)
{
    highlightTime = newHighlightTime;
    growth = normalGrowth = growthPerSecond;
    maxGrowTime = newMaxGrowTime;
    fillToEnd = toEnd;
    areaIsSet = false;
    target = 0;
    // Below 0 means that no value has been shown yet: the first animated Update then jumps to the
    // target instead of growing from empty.
    current = -1;
}

void ProgressBar::SetBackground(std::string_view graphic)
{
    background->LoadFromGraphicName(graphic);
    // At 0, behind the fill, the glow and the text, which the constructor has added.
    addChildAt(background, 0);
}

void ProgressBar::SetFill(std::string_view graphic)
{
    hasGraphic = true;
    for (Drawable* part : {glow.Get(), fill.Get()}) {
        part->LoadFromGraphicName(graphic);
        part->SetNineRect(CenterNineRect);
    }
}

// --- Layout

void ProgressBar::GraphicLoaded()
{
    if (hasGraphic && lastWidth >= 0) // also for bars that draw their fill themselves
        ProgressBar::Layout(-1, -1);
}

void ProgressBar::Layout(std::int32_t width, std::int32_t height)
{
    if (width != -1 && height != -1)
        SetLastSize(width, height);
    const Vector2 size{float(lastWidth), float(lastHeight)};
    Stretch(*background, size);
    if (!areaIsSet) {
        // Without a background there is no rim to keep clear of. With one, a size of 200 by 30 and
        // an offset of 4 each way leave 192 by 22, plus the growth.
        const Vector2 inset = background->HasParent() ? fillOffset : Vector2();
        fill->SetPosition(inset);
        fullSize = size + fillGrowth - inset * 2;
    }
    ShowFill();
    glow->SetPosition(fill->Position());
    PlaceText();
}

void ProgressBar::SetLastSize(std::int32_t width, std::int32_t height)
{
    lastWidth = width;
    lastHeight = height;
}

void ProgressBar::SetProgressBarMaxSize(const Rect& area)
{
    areaIsSet = true;
    fill->SetPosition(area.Position());
    fullSize = {area.width, area.height};
    ShowFill();
}

void ProgressBar::AdjustFillDimensions(std::optional<std::int32_t> offsetX, std::optional<std::int32_t> offsetY,
    std::optional<std::int32_t> growX, std::optional<std::int32_t> growY)
{
    // Only stored here: the next Layout applies them, unless SetProgressBarMaxSize has fixed the
    // area.
    fillOffset
        = {float(offsetX.value_or(std::int32_t(fillOffset.x))), float(offsetY.value_or(std::int32_t(fillOffset.y)))};
    fillGrowth = {float(growX.value_or(std::int32_t(fillGrowth.x))), float(growY.value_or(std::int32_t(fillGrowth.y)))};
}

void ProgressBar::ShowFill()
{
    // At 0.05 of an area of 192 by 22 this is 9. A graphic is then drawn 22 wide, a plain box 9.
    const auto width = std::int32_t(std::clamp(current, 0.0, 1.0) * std::max(fullSize.x, 0.f));
    const auto height = std::int32_t(std::max(fullSize.y, 0.f));
    fill->SetAlpha(target == 0 ? 0 : 1);
    if (hasGraphic) {
        for (Drawable* part : {fill.Get(), glow.Get()}) {
            part->SetVisible(current >= leastShown);
            Stretch(*part, {float(std::max(width, height)), float(height)}); // at least both ends
        }
        return;
    }
    fill->Sprite().SetAsBox(width, height, Color{0, 1, 0, 1});
    glow->Sprite().SetAsBox(width, height, Color::White);
}

// --- Value

void ProgressBar::UpdateBar(double fraction, bool animate)
{
    if (animate)
        SetAnimating(true);
    if (fraction < current || !animate)
        current = fraction; // only growing takes time
    const auto distance = float(fraction - current);
    // A long way is sped up to take maxGrowTime: with 0.2 a second and at most 2 seconds, a way of
    // 0.8 is more than 0.4 and so grows by 0.4 a second.
    growth = distance > normalGrowth * maxGrowTime ? distance / maxGrowTime : normalGrowth;
    target = fraction;
    ShowFill();
}

void ProgressBar::UpdateBar(Quad progress, Quad required, bool animate)
{
    const double fraction = required > 0 ? std::min(1.0, static_cast<double>(progress / required)) : 1;
    UpdateBar(fraction, animate);
    if (textOverridden)
        return;
    Write(fraction >= 1 ? TextDefines::Instance().GetTextDefineByKey("completed_word"_sym, "Completed")
                        : base::Concat(Utils::FormatBigNumber(progress), " / ", Utils::FormatBigNumber(required)));
}

void ProgressBar::SetAnimating(bool to)
{
    if (std::exchange(animating, to) != to)
        OnAnimationChanged(to);
}

void ProgressBar::Update(float elapsed)
{
    if (!animating)
        return;
    bool changed = current < 0;
    if (changed)
        current = target;
    // With a highlightTime of 0.5 and frames of 0.1 the glow goes 0.2, 0.4, 0.6, 0.7, and the fill
    // begins to grow in the frame after. A time of 0 needs a single frame.
    const float step = highlightTime > 0 ? elapsed / highlightTime : 1;
    if (current < target) {
        if (highlight < brightest) {
            highlight = std::min(brightest, highlight + step);
        } else {
            // The minimum lands exactly on the target, which the comparison for equality at the
            // end relies on.
            current = std::min(target, current + growth * elapsed);
            // A target of 1.3 fills the bar, begins again at 0 and ends at 0.3; a target of
            // exactly 1 ends with an empty bar.
            if (fillToEnd && target >= 1 && current >= 1) {
                current = 0;
                target -= 1;
            }
            changed = true;
        }
    }
    if (current >= target)
        highlight = std::max(0.f, highlight - step);
    if (changed)
        ShowFill();
    // The alpha is still that of the last frame, so the frame in which the glow goes out counts as
    // glowing and can end the animation. A bar that does not glow ends it in the first frame that
    // changes nothing.
    const bool wasGlowing = highlight > 0 || glow->Alpha() > 0;
    glow->SetAlpha(highlight);
    if (wasGlowing ? highlight == 0 && current == target : !changed)
        SetAnimating(false);
}

// --- Text

void ProgressBar::OverrideText(std::string_view to, std::string_view newFont)
{
    textOverridden = true;
    font = std::string(newFont);
    Write(to);
}

void ProgressBar::UnoverrideText()
{
    // The text itself stays until the next UpdateBar with two numbers writes over it.
    textOverridden = false;
}

void ProgressBar::SetFont(std::string_view to)
{
    font = std::string(to);
    Write(std::string(text->Text()));
}

void ProgressBar::SetTextOffsetY(std::int32_t to)
{
    textOffsetY = to;
    PlaceText();
}

void ProgressBar::Write(std::string_view to)
{
    text->SetText(to, font);
    PlaceText();
}

void ProgressBar::PlaceText()
{
    // Centred across the whole bar, but vertically on the fill: with the fill at 4 and 22 high, a
    // text 14 high gets y 8 before the offset.
    text->SetPosition({(float(lastWidth) - text->TextWidth()) / 2,
        fill->Y() + (fullSize.y - text->TextHeight()) / 2 + float(textOffsetY)});
}

}
