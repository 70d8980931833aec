#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

// For large numbers: 1, 2, 3 … up to the base amount, then in steps of `Spacing`. The weights are the room that the
// base amount and each step after it take on the bar; the others take 1.
struct ChunkedSliderConfig {
    explicit ChunkedSliderConfig(const Json& settings = {});
    std::int32_t Spacing = 50;
    std::int32_t BaseAmount = 50;
    float EndBaseWeight = 10;
    float ChunkedWeight = 2.3f;

    std::int32_t Positions(std::int32_t max) const;
    std::int32_t ValueAt(std::int32_t position, std::int32_t max) const;
};

// Chooses a whole number with a knob on a bar, the wheel, two step buttons or a stick. Its raw values are places on the
// bar; they may stand for other numbers, or for texts.
//
// Set OnChange first: Init, SetValue and every movement call it, also with the same value.
class Slider : public engine::Drawable, public engine::IGamepadElement
{
public:
    Slider();
    base::Object& AsObject() override { return *this; }

    // With `includeTextInWidth` the value's text takes its room from the layout's width; else it stands behind.
    void Init(std::int32_t value, std::int32_t min, std::int32_t max, std::string_view unit = {},
        bool includeTextInWidth = false);
    void Init(std::int32_t index, std::vector<std::string> values, std::string_view unit = {},
        bool includeTextInWidth = false);
    void Init(std::int32_t value, std::int32_t max, const ChunkedSliderConfig& config, std::string_view unit = {},
        bool includeTextInWidth = false);
    void Init(std::int32_t index, Callback<std::int32_t(std::int32_t)> value, std::int32_t count,
        std::string_view unit = {}, bool includeTextInWidth = false);
    void Init(std::int32_t index, Callback<std::string(std::int32_t)> valueText, std::int32_t count,
        std::string_view unit = {}, bool includeTextInWidth = false);

    std::int32_t Value() const; // the value reported last
    std::int32_t RawValue() const { return position; }
    void SetValue(std::int32_t raw); // clamped
    void FireOnChange() { OnChange(Value()); }
    std::int32_t MinValue() const { return min; }
    void SetMinValue(std::int32_t to);
    std::int32_t MaxValue() const { return max; }
    void SetMaxValue(std::int32_t to);
    std::int32_t StopAtValue = -1; // above 0: the highest raw value that can be chosen
    Callback<void(std::int32_t value)> OnChange;
    Callback<void(std::int32_t value)> OnRelease; // of the knob
    Callback<void()> OnSliderClicked; // a drag begins

    bool ShowValue() const { return showValue; }
    void SetShowValue(bool to);
    bool ShowButtons() const { return showButtons; }
    void SetShowButtons(bool to);
    std::int32_t ValueAreaWidth = 0; // 0: that of the widest text
    float TextOffsetX = 0;
    void SetValueFont(std::string_view to);
    // A line on the bar at this raw value, and a text behind it, or before it. Until the next Init.
    void SetInnerText(std::string_view text, std::int32_t marker, bool lightBackground, bool alignLeft);

    void Layout(std::int32_t width, std::int32_t height);
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }
    float BarWidth() const;

    bool TakesFocus = true; // of a gamepad; else its owner passes the stick on
    bool CanBeSelected() const override { return TakesFocus; }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick) override;
    const engine::Drawable* RingedPart() const override { return knob; }

private:
    // Raw values that take the same room each. The first and the last one of all take half of it.
    struct Run {
        std::int32_t first;
        std::int32_t end;
        float unit;
        float weight;
    };

    void Forget();
    void Start(
        std::int32_t from, std::int32_t lowest, std::int32_t highest, std::string_view itsUnit, bool textInWidth);
    void MeasureRuns();
    float WeightAt(std::int32_t raw) const;
    std::int32_t FindByWeight(float weight) const;
    float KnobX(std::int32_t raw) const;
    std::string TextOf(std::int32_t raw) const;

    void ShowPosition();
    void PlaceInnerText();
    void StepDown() { SetValue(position - 1); }
    void StepUp() { SetValue(position + 1); }
    void WheelTurned();
    void BarPressed();
    void KnobPressed();
    void Dragged(Vector2 pointer);
    void Released();

    Ref<engine::Drawable> bar;
    Ref<engine::Drawable> filled;
    Ref<engine::Drawable> innerBand;
    Ref<engine::Drawable> innerLine;
    Ref<engine::Drawable> innerText;
    Ref<engine::Drawable> knob;
    Ref<engine::Drawable> valueText;
    Ref<engine::DrawableButton> downButton;
    Ref<engine::DrawableButton> upButton;

    std::int32_t position = 1;
    std::int32_t min = 0;
    std::int32_t max = 100;
    std::vector<std::pair<std::int32_t, float>> weights; // from which raw value on, ascending
    std::vector<Run> runs;
    float totalWeight = 0;
    Callback<std::int32_t(std::int32_t)> valueOf;
    Callback<std::string(std::int32_t)> textOf;
    std::string unit;
    std::string valueFont;
    bool includeTextInWidth = false;
    float widestText = 0;
    bool showValue = true;
    bool showButtons = false;

    std::int32_t markedValue = 0;
    bool bandShown = false;
    bool innerTextBefore = false;
    Vector2 size;
    std::int32_t stickStep = 0; // the last one, 0 after a release
    bool stickWentRight = false;
};

}
