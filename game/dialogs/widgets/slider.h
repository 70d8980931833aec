#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/names.h"

namespace game
{

struct ChunkedSliderConfig {
    explicit ChunkedSliderConfig(const Json& = {});
    std::int32_t Spacing = 50;
    std::int32_t BaseAmount = 50;
    float EndBaseWeight = 10;
    float ChunkedWeight = 2.3f;
};

class Slider : public engine::Drawable, public engine::IGamepadElement
{
public:
    void Init(std::int32_t value, std::int32_t min, std::int32_t max, std::string_view unit = {},
        bool includeTextInWidth = false);
    void Init(std::int32_t index, std::vector<std::string> values, std::string_view unit = {},
        bool includeTextInWidth = false);
    // All call OnChange.
    void Init(std::int32_t value, std::int32_t max, const ChunkedSliderConfig&, std::string_view unit = {},
        bool includeTextInWidth = false);
    void Init(std::int32_t index, Callback<std::int32_t(std::int32_t)> value, std::int32_t count,
        std::string_view unit = {}, bool includeTextInWidth = false);
    void Init(std::int32_t index, Callback<std::string(std::int32_t)> valueText, std::int32_t count,
        std::string_view unit = {}, bool includeTextInWidth = false);
    std::int32_t Value() const; // as reported
    std::int32_t RawValue() const;
    void SetValue(std::int32_t raw); // clamped; always tells
    void FireOnChange();
    std::int32_t MinValue() const;
    void SetMinValue(std::int32_t to);
    std::int32_t MaxValue() const;
    void SetMaxValue(std::int32_t to);
    Callback<void(std::int32_t value)> OnChange;
    Callback<void(std::int32_t value)> OnRelease;
    Callback<void()> OnSliderClicked;
    bool ShowValue() const;
    void SetShowValue(bool to);
    bool ShowButtons() const;
    void SetShowButtons(bool to);
    std::int32_t StopAtValue = -1;
    std::int32_t ValueAreaWidth = 0;
    float TextOffsetX = 0;
    void SetValueFont(std::string_view);
    void SetInnerText(std::string_view, std::int32_t marker, bool lightBackground, bool alignLeft);
    void Layout(std::int32_t width, std::int32_t height, float scale = 1);
    float BarWidth() const;
};

}
