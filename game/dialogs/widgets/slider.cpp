/*
 * Lets the player choose one of a range of positions by dragging, wheel, arrow buttons or stick.
 * The input ends in SetValue, which limits the position, shows it and reports the change. The Init
 * overloads decide how a position becomes a value or a text, and may give positions unequal room
 * on the bar. MeasureRuns turns those weights into runs, which WeightAt uses to place the knob and
 * FindByWeight to read the pointer. The runs have to be measured again whenever the limits or
 * weights change.
 */
#include "game/dialogs/widgets/slider.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "platform/input/input.h"

namespace game
{

using engine::MouseUpdater;

namespace
{

constexpr float buttonPicture = 26, knobPicture = 28;
constexpr float buttonGap = 5, textGap = 8, innerTextGap = 6;
constexpr std::int32_t longestStickStep = 5;
enum Knob { Still, Hovered }; // frames

}

// The spacing is at least 1, because Positions divides by it.
ChunkedSliderConfig::ChunkedSliderConfig(const Json& settings)
    : Spacing(std::max(SafeRead::Int(settings, "spacing"_sym, 50), 1)),
      BaseAmount(SafeRead::Int(settings, "base_amount"_sym, 50)),
      EndBaseWeight(SafeRead::Float(settings, "end_base_weight"_sym, 10)),
      ChunkedWeight(SafeRead::Float(settings, "chunked_weight"_sym, 2.3f))
{
}

// Counts single steps up to the base amount and then chunks, rounded up so that the maximum can be
// reached. With base 50, spacing 50 and a maximum of 120 this is 50 + (70 + 49) / 50 = 52.
std::int32_t ChunkedSliderConfig::Positions(std::int32_t max) const
{
    return max <= BaseAmount ? max : BaseAmount + (max - BaseAmount + Spacing - 1) / Spacing;
}

// Position 0 stands for 1. With the same numbers position 49 gives 50, position 50 gives 100, and
// position 51 would give 150 but is cut to 120.
std::int32_t ChunkedSliderConfig::ValueAt(std::int32_t position, std::int32_t max) const
{
    const std::int32_t step = position + 1;
    return step <= BaseAmount ? step : std::min(max, BaseAmount + (step - BaseAmount) * Spacing);
}

Slider::Slider()
    : bar(engine::AddPanel(*this, "SliderTrack")),
      filled(engine::AddPanel(*this, "SliderBarFilled")),
      innerBand(engine::AddBox(*this, {}, Color::White)),
      innerLine(engine::AddBox(*this, {}, Color::White)),
      innerText(engine::AddLabel(*this, "", "Zhavarr12")),
      knob(engine::AddGraphic(*this, "SliderButton")),
      valueText(engine::AddLabel(*this, "", "Zhavarr12")),
      downButton(engine::AddButton(*this, "UI_PickerArrow", "", {buttonPicture, buttonPicture})),
      upButton(engine::AddButton(*this, "UI_PickerArrow", "", {buttonPicture, buttonPicture})),
      valueFont(engine::IsConsole() ? "Zhavarr16" : "Zhavarr12")
{
    // These lie over the bar, so they must not take the mouse from it. They stay hidden until
    // SetInnerText.
    for (const Ref<Drawable>& part : {innerBand, innerLine, innerText}) {
        part->SetMouseEnabled(false);
        part->SetVisible(false);
    }
    for (const Ref<Drawable>& part : {bar, filled, knob}) {
        part->SetMouseWheel(true);
        part->Events().MouseWheel.Add(Bind<&Slider::WheelTurned>(this));
    }
    for (const Ref<Drawable>& part : {bar, filled})
        part->Events().MouseDown.Add(Bind<&Slider::BarPressed>(this));
    knob->Events().MouseDown.Add(Bind<&Slider::KnobPressed>(this));
    downButton->OnClick = Bind<&Slider::StepDown>(this);
    upButton->OnClick = Bind<&Slider::StepUp>(this);
    for (const Ref<engine::DrawableButton>& button : {downButton, upButton}) {
        button->SetVisible(false);
        button->SetMinimumClickRegionSize(std::int32_t(buttonPicture));
    }
    MeasureRuns();
}

// --- What can be chosen

void Slider::Init(
    std::int32_t value, std::int32_t lowest, std::int32_t highest, std::string_view itsUnit, bool textInWidth)
{
    Forget();
    Start(value, lowest, highest, itsUnit, textInWidth);
}

void Slider::Init(std::int32_t index, std::vector<std::string> values, std::string_view itsUnit, bool textInWidth)
{
    // Counted before the list is moved into the callback below.
    const auto count = std::int32_t(values.size());
    const auto text = [values = std::move(values)](
                          std::int32_t at) { return at < std::ssize(values) ? values[std::size_t(at)] : ""; };
    // The callback owns the list, since it is asked for texts long after this call.
    Init(index, Callback<std::string(std::int32_t)>(Bind(this, text)), count, itsUnit, textInWidth);
}

void Slider::Init(std::int32_t index, Callback<std::int32_t(std::int32_t)> value, std::int32_t count,
    std::string_view itsUnit, bool textInWidth)
{
    Forget();
    valueOf = std::move(value);
    Start(index, 0, count - 1, itsUnit, textInWidth);
}

void Slider::Init(std::int32_t index, Callback<std::string(std::int32_t)> valueText, std::int32_t count,
    std::string_view itsUnit, bool textInWidth)
{
    Forget();
    textOf = std::move(valueText);
    Start(index, 0, count - 1, itsUnit, textInWidth);
}

void Slider::Init(std::int32_t value, std::int32_t highest, const ChunkedSliderConfig& config, std::string_view itsUnit,
    bool textInWidth)
{
    // Drops the weights and conversions of an earlier Init, which would otherwise apply to the new
    // range.
    Forget();
    valueOf = Bind(this, [config, highest](std::int32_t at) { return config.ValueAt(at, highest); });
    // Pairs of a first position and the weight from there on, in rising order as MeasureRuns needs
    // them. With base 50, positions 0 to 48 weigh 1, position 49 gets the end weight, so that the
    // base amount is easy to hit, and the chunks from 50 on get theirs.
    weights = {{config.BaseAmount - 1, config.EndBaseWeight}, {config.BaseAmount, config.ChunkedWeight}};
    Start(value - 1, 0, config.Positions(highest) - 1, itsUnit, textInWidth);
}

void Slider::Forget()
{
    weights.clear();
    valueOf = nullptr;
    textOf = nullptr;
}

void Slider::Start(
    std::int32_t from, std::int32_t lowest, std::int32_t highest, std::string_view itsUnit, bool textInWidth)
{
    min = lowest;
    max = highest;
    unit = itsUnit;
    includeTextInWidth = textInWidth;
    for (const Ref<Drawable>& part : {innerBand, innerLine, innerText})
        part->SetVisible(false);
    MeasureRuns();
    widestText = 0;
    // A fixed ValueAreaWidth makes measuring needless.
    if (includeTextInWidth && ValueAreaWidth <= 0) {
        // Plain numbers are taken to be longest at the maximum. With own texts the others are
        // compared too, by their count of characters and not by their drawn width.
        std::string longest = TextOf(max);
        for (std::int32_t each = min; textOf && each < max; ++each)
            if (std::string text = TextOf(each); text.size() > longest.size())
                longest = std::move(text);
        // Borrows the visible label for measuring. SetValue below writes the real text again.
        valueText->SetText(longest + unit, valueFont);
        widestText = valueText->TextWidth();
    }
    SetValue(from);
}

// Own texts come first, then converted values, then the position itself.
std::string Slider::TextOf(std::int32_t raw) const
{
    return textOf ? textOf(raw) : base::Concat(valueOf ? valueOf(raw) : raw);
}

std::int32_t Slider::Value() const
{
    return valueOf ? valueOf(position) : position;
}

// Takes a position, not what Value returns when there is a conversion. StopAtValue limits it only
// if above 0, and the minimum still holds if the stop lies below it. The change is reported even
// if the position stays the same.
void Slider::SetValue(std::int32_t raw)
{
    if (StopAtValue > 0)
        raw = std::min(raw, StopAtValue);
    position = std::min(std::max(raw, min), max);
    ShowPosition();
    FireOnChange();
}

void Slider::SetMinValue(std::int32_t to)
{
    // The position is left as it is until the next SetValue brings it into the new range.
    min = to;
    MeasureRuns();
}

void Slider::SetMaxValue(std::int32_t to)
{
    max = to;
    MeasureRuns();
}

// --- Places on the bar

void Slider::MeasureRuns()
{
    // Splits the range into runs of positions with equal weight. A weight applies from its first
    // position until the next one starts.
    runs.clear();
    totalWeight = 0;
    auto next = weights.begin();
    float each = 1;
    for (std::int32_t first = min; first <= max;) {
        // Takes the last weight that starts at or before this position, which also passes over
        // those below the minimum.
        for (; next != weights.end() && next->first <= first; ++next)
            each = next->second;
        const std::int32_t end = next == weights.end() ? max + 1 : std::min(next->first, max + 1);
        // The first and the last position count half, because the knob rests on their middles at
        // the ends of the bar. Positions 0 to 4 without weights give 5 - 1 = 4, the number of
        // steps between them. In the example with 52 positions and the weights 10 and 2.3, the
        // runs weigh 48.5, 10 and 3.45.
        const float halves = (first == min ? 0.5f : 0) + (end > max ? 0.5f : 0);
        const float weight = each * (float(end - first) - halves);
        runs.push_back({first, end, each, weight});
        totalWeight += weight;
        first = end;
    }
}

float Slider::WeightAt(std::int32_t raw) const
{
    float before = 0;
    for (const Run& run : runs) {
        // Gives the weight up to the middle of a position. In later runs half a unit is added for
        // that, while the first run starts at a middle already. Position 49 of the example is at
        // 48.5 + 10 * 0.5 = 53.5.
        if (raw < run.end)
            return before + run.unit * (float(raw - run.first) + (run.first == min ? 0 : 0.5f));
        before += run.weight;
    }
    return totalWeight;
}

std::int32_t Slider::FindByWeight(float weight) const
{
    if (weight <= 0)
        return min;
    for (const Run& run : runs) {
        // Finds the run that holds the weight and spreads its positions evenly over it. For 53.5
        // the first run leaves 5, which falls into the run of position 49 alone. The weight is
        // above 0 here, so a run of weight 0 is passed over and not divided by.
        if (weight <= run.weight)
            return run.first
                + std::int32_t(std::nearbyint(weight / run.weight * float(run.end - run.first - 1))); // halves to even
        weight -= run.weight;
    }
    return max;
}

float Slider::KnobX(std::int32_t raw) const
{
    // The knob is as wide as the slider is high, so its way is the bar less that width. On a bar
    // of 200 with height 20, position 2 of 0 to 4 is at 0.5 * 180 = 90. With a single position the
    // total is 0 and the knob stays on the left.
    const float part = totalWeight > 0 ? WeightAt(raw) / totalWeight : 0;
    return bar->X() + part * (bar->Width() - size.y);
}

void Slider::ShowPosition()
{
    knob->SetX(KnobX(position));
    // The filled part ends below the middle of the knob.
    filled->SetWidth(knob->X() + size.y / 2 - bar->X());
    valueText->SetText(TextOf(position) + unit, valueFont);
    // Inside the width the text ends at the right edge, otherwise it follows after the slider.
    const float x = includeTextInWidth ? size.x - valueText->TextWidth() : size.x + textGap;
    valueText->SetPosition({x + TextOffsetX, std::round((size.y - valueText->TextHeight()) / 2)});
}

// --- Look

void Slider::SetShowValue(bool to)
{
    showValue = to;
    valueText->SetVisible(to);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void Slider::SetShowButtons(bool to)
{
    showButtons = to;
    downButton->SetVisible(to);
    upButton->SetVisible(to);
    Layout(std::int32_t(size.x), std::int32_t(size.y));
}

void Slider::SetValueFont(std::string_view to)
{
    valueFont = to;
    ShowPosition();
}

void Slider::SetInnerText(std::string_view text, std::int32_t marker, bool lightBackground, bool alignLeft)
{
    // Kept so that each layout can place the mark again. The marker is a position, as for the
    // knob.
    markedValue = marker;
    bandShown = lightBackground;
    innerTextBefore = alignLeft;
    engine::ChangeText(*innerText, text);
    innerText->SetVisible(true);
    innerLine->SetVisible(true);
    PlaceInnerText();
}

void Slider::PlaceInnerText()
{
    // The line stands where the middle of the knob would be at the marked position.
    const float at = KnobX(markedValue) + size.y / 2, right = bar->X() + bar->Width();
    const auto height = std::int32_t(bar->Height()) - 4;
    innerLine->Sprite().SetAsBox(2, height, Color{1, 1, 1, 0.3f});
    innerLine->SetPosition({at, bar->Y() + 2});
    innerBand->SetVisible(bandShown);
    // Close to the right end no room is left, and the width must not become negative.
    innerBand->Sprite().SetAsBox(std::int32_t(std::max(right - at - 4, 0.f)), height, Color{1, 1, 1, 0.2f});
    innerBand->SetPosition({at, bar->Y() + 2});
    const float width = innerText->TextWidth();
    innerText->SetPosition({innerTextBefore ? at - width - innerTextGap : (right + at - width) / 2,
        std::round((size.y - innerText->TextHeight()) / 2)});
}

void Slider::Layout(std::int32_t width, std::int32_t height)
{
    // SetShowValue and SetShowButtons lay out again with the stored size, which may not be set
    // yet.
    if (width < 1)
        return;
    size = {float(width), float(height)};
    // `room` is what buttons and bar share after the value text, and `x` is where the bar starts.
    float room = size.x, x = 0;
    if (showValue && includeTextInWidth)
        room -= (ValueAreaWidth > 0 ? float(ValueAreaWidth) : std::ceil(widestText)) + textGap;
    if (showButtons) {
        const float scale = size.y / buttonPicture;
        downButton->SetScale(scale);
        upButton->SetScaleY(scale);
        upButton->SetScaleX(-scale); // points to the right
        // Mirrored, the picture reaches to the left of its origin, so it is placed by its right
        // edge.
        upButton->SetX(room);
        x = size.y + buttonGap;
    }
    const float thickness = std::round(size.y / 2);
    for (const Ref<Drawable>& part : {bar, filled}) {
        part->SetHeight(thickness);
        part->SetPosition({x, std::floor((size.y - thickness) / 2)});
    }
    // Leaves the same space on both sides. With width 300, height 26 and buttons, `x` is 31 and
    // the bar 238 wide.
    bar->SetWidth(room - 2 * x);
    knob->SetScale(size.y / knobPicture);
    // The knob, the filled part and the text depend on the bar, so they follow once it has its
    // place.
    ShowPosition();
    if (innerText->Visible())
        PlaceInnerText();
}

float Slider::BarWidth() const
{
    return bar->Width();
}

// --- Pointer and stick

void Slider::WheelTurned()
{
    // A positive count lowers the position.
    if (const int notches = platform::Input::WheelNotches())
        SetValue(position - notches);
}

void Slider::BarPressed()
{
    // The knob first jumps to the pointer and is then dragged on as if it had been pressed itself.
    Dragged(MouseUpdater::Instance().MousePos);
    KnobPressed();
}

void Slider::KnobPressed()
{
    // Listens to the mouse as a whole, so the drag goes on when the pointer leaves the slider.
    MouseUpdater::Instance().MouseMove.Add(Bind<&Slider::Dragged>(this));
    MouseUpdater::Instance().MouseUp.Add(Bind<&Slider::Released>(this));
    // A key may close the dialog: while it slides away below the pointer, the value would change.
    engine::DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&Slider::Released>(this));
    OnSliderClicked();
}

void Slider::Dragged(Vector2 pointer)
{
    const float way = bar->Width() - size.y;
    // Reverses KnobX, with the pointer at the middle of the knob. On a bar of 200 at 0 with height
    // 20, a pointer at 100 gives (100 - 10) / 180, half of the total weight. FindByWeight takes
    // care of pointers beyond the ends.
    if (way > 0)
        SetValue(FindByWeight(totalWeight * (GlobalToLocal(pointer).x - bar->X() - size.y / 2) / way));
}

void Slider::Released()
{
    // Whichever event ended the drag, the three listeners go together, or the slider would still
    // follow the pointer.
    MouseUpdater::Instance().MouseMove.Remove(Bind<&Slider::Dragged>(this));
    MouseUpdater::Instance().MouseUp.Remove(Bind<&Slider::Released>(this));
    engine::DialogManager::Instance().DialogOpenOrClosed.Remove(Bind<&Slider::Released>(this));
    // Reports the converted value, not the position.
    OnRelease(Value());
}

bool Slider::OnGamepadSelectionChanged(bool selected)
{
    knob->gotoAndStop(selected ? Hovered : Still);
    return true;
}

// Pushed again and again to the same side, the stick takes longer steps.
bool Slider::OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    // After a release the next push starts with a step of 1 again.
    if (mode == engine::GamepadAxisMode::Release)
        stickStep = 0;
    const bool right = direction == engine::AxisDirection::Right;
    if (mode != engine::GamepadAxisMode::Impulse || (!right && direction != engine::AxisDirection::Left))
        return false;
    // Pushes to one side move by 1, 2, 3, 4, 5 and then 5 again. A push to the other side starts
    // at 1.
    stickStep = right == stickWentRight ? std::min(stickStep + 1, longestStickStep) : 1;
    stickWentRight = right;
    SetValue(position + (right ? stickStep : -stickStep));
    return true;
}

}
