#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"

namespace engine
{

class ProgressBar : public Drawable
{
public:
    // Without a fill a plain box.
    explicit ProgressBar(std::string_view background = {}, std::string_view fill = {});
    void Init(float highlightTime, float growthPerSecond, float maxGrowTime, bool fillToEnd);
    void UpdateBar(double fraction, bool animate);
    void UpdateBar(Quad progress, Quad required, bool animate); // also writes "a / b" or "completed_word"
    void Update(float elapsed); // its owner calls it each frame, or nothing grows
    virtual void Layout(std::int32_t width, std::int32_t height);
    virtual void SetProgressBarMaxSize(const Rect& fill);
    virtual void AdjustFillDimensions(std::optional<std::int32_t> offsetX, std::optional<std::int32_t> offsetY,
        std::optional<std::int32_t> growX, std::optional<std::int32_t> growY);
    virtual void OverrideText(std::string_view, std::string_view font);
    virtual void UnoverrideText();
    virtual void SetFont(std::string_view);
    virtual std::int32_t TextOffsetY() const;
    virtual void SetTextOffsetY(std::int32_t to);
    virtual void SetBackground(std::string_view graphic);
    virtual void SetFill(std::string_view graphic);
    virtual std::int32_t LastWidth() const;
    Event<void(bool)> OnAnimationChanged;
    Callback<void()> MouseEnterAction;
    Callback<void()> MouseExitAction;
};

}
