#pragma once

#include "base/callbacks.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/core/simple_tween.h"
#include "engine/display/drawable_button_hold.h"
#include "engine/display/drawable_button_prompt.h"
#include "engine/display/i_layoutable_drawable.h"
#include "engine/display/scaling_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"

namespace engine
{

using ButtonCallback = base::Callback<void()>;

// Settings shared by all buttons. The game sets them at start-up.
struct ButtonStyle {
    std::int32_t ClickSound = -1; // -1: none
    std::int32_t HoverSound = -1;
    std::vector<std::string> FlatBackgrounds; // backgrounds whose lower border is as thin as the others
};

// A button: a background whose frames show its state, with a label, an icon or both. It can be a toggle, repeat clicks
// while it is held, or require to be held for a second.
//
// Without a size it is as wide as its label.
class DrawableButton : public Drawable, public ILayoutableDrawable, public IGamepadElement
{
public:
    enum class MinClickRegionPosition : std::int32_t { CENTER, LEFT_ALIGN, RIGHT_ALIGN };

    static ButtonStyle& Style();

    explicit DrawableButton(std::string_view graphic = {}, std::string_view text = {});
    void Init(std::string_view bgGraphicName, std::string_view text, std::string_view font = "Zhavarr14");

    // --- Behaviour

    base::Callbacks<void()> OnClick;
    base::Callback<void(std::int32_t)> OnRepeatedClick; // called instead of OnClick, with the number of repeats so far
    ButtonCallback OnMouseUp;
    ButtonCallback OnDisabledClick;
    bool Enabled() const { return enabled; }
    void SetEnabled(bool to);

    bool RepeatOnHold = false; // clicks again and again while the mouse or gamepad button is held
    float RepeatOnHoldTime = 0.5f;
    float RepeatOnHoldRatePerSecond = 10;
    void StopClickAndHold(); // until the next press
    void SetHold(bool to); // a click requires holding it for a second
    bool ManualResetHold = false; // keeps the bar full until ResetHold
    void ResetHold();
    bool ClicksAfterLongPress = true; // false: one of half a second or more only reads the tooltip

    bool IsToggle() const { return isToggle; } // looks disabled while off
    void SetIsToggle(bool to);
    bool IsTwoStateToggle() const { return isTwoStateToggle; } // has separate frames for "on"
    void SetIsTwoStateToggle(bool to);
    bool Toggled() const { return toggled; }
    void SetToggled(bool to);

    // --- Look

    void SetBackgroundGraphic(std::string_view bgGraphicName);
    void SetBackgroundTint(const base::Color& tint) { background->SetTint(tint); }
    const std::string& BackgroundGraphicName() const { return background->GraphicName(); }
    Drawable& Background() const { return *background; }
    void SetNineRect(const base::Rect& cuts); // nine-slice of the background
    // Values of 0 or less keep the current size.
    void SetDimensions(std::int32_t width, std::int32_t height);
    void SetWidth(float width) override { SetDimensions(std::int32_t(width), -1); }
    void SetHeight(float height) override { SetDimensions(0, std::int32_t(height)); }
    void Layout(float width, float height) override { SetDimensions(std::int32_t(width), std::int32_t(height)); }
    std::int32_t FaceHeight() const { return std::int32_t(background->Height()) - BottomBorderThickness; }

    ScalingText* GetText() const { return text; } // null without a label
    void SetButtonText(
        std::string_view label, std::string_view font = {}, std::string_view align = "center", float lineSpacing = 1);
    void SetUseDropShadow(bool use);
    void SetDropShadowTint(const base::Color& tint);
    bool MatchTextSize = true;
    bool DoTextScale = true; // false: a new label resets the text's layout
    std::int32_t MinAutoWidth = 60;
    std::int32_t Padding = 5;
    std::int32_t TextOffsetX = 0;
    std::int32_t TextOffsetY = 0;
    std::int32_t BottomBorderThickness = 0;

    void SetIcon(std::string_view iconName, std::int32_t inset = 3);
    void SetIcon(std::int32_t iconID, std::int32_t inset = 3);
    void RemoveIcon();
    UniformScaledGraphic* Icon() const { return icon; }
    void SetIconOffset(std::int32_t x, std::int32_t y);

    // Frames, or sequences, of the background.
    std::int32_t DisabledFrame = 0;
    std::int32_t NormalFrame = 1;
    std::int32_t HoverFrame = 2;
    std::int32_t ToggledStateNormalFrame = 3;
    std::int32_t ToggledStateHoverFrame = 4;
    // Two-state toggles whose toggled frames aren't sunk have three more: off and held down, on and held down, on and
    // disabled. This is the first of them.
    std::int32_t SwitchFrames = -1;
    void SetBySequence(bool to);

    bool ShowClickHighlight = true; // also needed for repeating and holding
    float FadeTime = 0.5f;
    void ShowHighlight();
    void FadeHighlight();
    void EndHighlightFade(); // ends the fade at once
    void ShowDelight(); // dims the button
    void HideDelight();

    // Enlarges the area that reacts to the pointer to at least this size.
    void SetMinimumClickRegionSize(std::int32_t size);
    void SetClickRegionPosition(MinClickRegionPosition position);

    virtual void Clicked();

    // --- Gamepad

    // The gamepad button that presses it, with its icon; A unless it is set. Any other is handed on by the owner, so
    // the stick passes it by, and A can't mean another button than the selected one. Keeps the size of the button from
    // then on. Size 0 fits the icon to the content.
    void SetConsoleButton(GamepadButton button, float iconSize = 0, bool needsHold = false, bool showBackground = true);
    bool DoHoldOnRepeatedPress = true; // false: only a new press starts a hold
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override;
    bool CanBeSelected() const override { return consoleButton == GamepadButton::A; }

private:
    void MouseClicked();
    void MouseOver();
    void MouseOut();
    void MouseDown();
    void MouseUp();
    void EndPress();
    void StartHold(bool onRepeat);
    void StopHold();
    void StartClickAndHold();
    void UpdateClickAndHold(float timeElapsed);
    void CalculateFrame();
    std::int32_t HeldFrame() const; // -1: there is none, so it gets lighter instead
    void Sink(float to);
    void BackgroundLoaded();
    void ResizeClickRegion();
    void FixHighlight();
    void PositionContent();
    void PositionText();
    void PositionPrompt();
    UniformScaledGraphic& EnsureIcon();
    void ShowIcon(std::int32_t inset);
    void IconLoaded();
    void PositionIcon();

    base::Ref<Drawable> background;
    base::Ref<Drawable> backgroundHighlight;
    base::Ref<Drawable> backgroundDelight;
    base::Ref<ScalingText> text;
    std::string labelAlign = "center";
    base::Ref<UniformScaledGraphic> icon;
    base::Ref<DrawableButtonHold> buttonHold; // while there is no prompt to see
    base::Ref<DrawableButtonPrompt> prompt;
    GamepadButton consoleButton = GamepadButton::A;
    float promptSize = 0;
    SimpleTween highlightFadeTween;
    base::Rect nineRect = DefaultNineRect;
    bool sized = false;
    bool iconIsSet = false;
    bool enabled = true;
    bool isToggle = false;
    bool isTwoStateToggle = false;
    bool toggled = false;
    bool bySequence = false;
    bool mouseOver = false;
    bool held = false; // by the pointer, wherever that is now, or the gamepad
    float sunk = 0; // how far the label and icon have gone down with the face
    bool hold = false;
    bool useDropShadow = false;
    base::Color dropShadowTint = base::Color::Black;
    std::int32_t iconInset = 3;
    std::int32_t iconOffsetX = 0;
    std::int32_t iconOffsetY = 0;
    std::int32_t minimumClickRegionSize = 60;
    MinClickRegionPosition clickRegionPosition = MinClickRegionPosition::CENTER;
    bool repeating = false;
    std::int32_t clickCount = 0;
    float clickAndHoldTimer = 0;
};

}
