#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"

namespace engine
{

class DropShadowText;

// A bar with a text in its middle. When its value rises it shines up, grows, and fades.
//
// Its owner calls Layout, and Update in each pass while it is shown; without Update nothing grows.
class ProgressBar : public Drawable
{
public:
    // Without a fill it is a plain green box.
    explicit ProgressBar(std::string_view background = {}, std::string_view fill = {});
    // With fillToEnd values above 1 fill it and go on from its start.
    void Init(float highlightTime, float growthPerSecond, float maxGrowTime, bool fillToEnd);

    void UpdateBar(double fraction, bool animate);
    void UpdateBar(Quad progress, Quad required, bool animate); // also writes both, or that it is complete
    void Update(float elapsed);
    Event<void(bool animating)> OnAnimationChanged;

    virtual void Layout(std::int32_t width, std::int32_t height); // -1 for both: as before
    std::int32_t LastWidth() const { return lastWidth; }
    std::int32_t LastHeight() const { return lastHeight; }
    // The full fill. Without it the fill keeps a distance from the background's edges, which can be adjusted.
    void SetProgressBarMaxSize(const Rect& area);
    void AdjustFillDimensions(std::optional<std::int32_t> offsetX, std::optional<std::int32_t> offsetY,
        std::optional<std::int32_t> growX, std::optional<std::int32_t> growY);
    void SetBackground(std::string_view graphic);
    void SetFill(std::string_view graphic);

    void OverrideText(std::string_view to, std::string_view font); // UpdateBar no longer writes
    void UnoverrideText();
    void SetFont(std::string_view to);
    std::int32_t TextOffsetY() const { return textOffsetY; }
    void SetTextOffsetY(std::int32_t to);

    Callback<void()> MouseEnterAction; // only with a background
    Callback<void()> MouseExitAction;

protected:
    void PlaceText();
    void SetLastSize(std::int32_t width, std::int32_t height);

    Ref<Drawable> background;
    Ref<Drawable> fill;
    Ref<Drawable> glow;
    Ref<DropShadowText> text;

private:
    void MouseEntered() { MouseEnterAction(); }
    void MouseLeft() { MouseExitAction(); }
    void GraphicLoaded();
    void ShowFill();
    void Write(std::string_view to);
    void SetAnimating(bool to);

    bool hasGraphic = false;
    bool areaIsSet = false;
    bool textOverridden = false;
    std::string font = "Verdana9";
    std::int32_t textOffsetY = 0;
    std::int32_t lastWidth = -1;
    std::int32_t lastHeight = -1;
    Vector2 fillOffset{2, 2};
    Vector2 fillGrowth;
    Vector2 fullSize{-1, -1}; // of the fill

    double target = 0;
    double current = -1; // below 0: nothing was shown yet
    bool animating = false;
    bool fillToEnd = false;
    float highlight = 0;
    float highlightTime = 0.2f;
    float normalGrowth = 0.6f; // per second
    float growth = 0.6f;
    float maxGrowTime = 0.4f;
};

}
