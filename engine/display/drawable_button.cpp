/*
 * Turns pointer and gamepad input into clicks and shows the resulting state through the frames of
 * a background. Both kinds of input end in Clicked, directly, through repeats while held, or
 * through a ring that has to fill first. The state lives in a few flags, from which CalculateFrame
 * derives the frame, the label's brightness and how far the content sinks. PositionContent places
 * label, icon and prompt from the background's current size, so it runs again when the graphic
 * loads or the size changes. The highlight is a second copy of the background that is laid over it
 * during a press and then fades.
 */
#include "engine/display/drawable_button.h"

#include "base/scoped.h"
#include "engine/core/sound_player.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"

namespace engine
{

namespace
{

const base::Color Ink = base::Color::FromHex(0x35203F); // round labels
constexpr float PressedLight
    = 0.1f; // share of the background's colour that is added to it; more would turn the face white
constexpr float inCorner = -1; // size of a prompt that nobody asked for: the background may show a sign
constexpr float DimLabel = 0.75f; // on a button that is off
constexpr float SunkBy = 3; // a face that is drawn as held down
constexpr float LongPress = 0.5f; // in seconds

// A label is readable on every background.
void ApplyLabelLook(ScalingText* label, bool shadow, const base::Color& shadowTint)
{
    // The label is null until the first text is set. SetButtonText applies the stored look when it
    // creates the label, so the shadow settings may be changed before that.
    if (label && shadow)
        label->SetShadow(shadowTint);
    else if (label)
        label->SetOutline(Ink);
}

}

ButtonStyle& DrawableButton::Style()
{
    static ButtonStyle style;
    return style;
}

DrawableButton::DrawableButton(std::string_view graphic, std::string_view label)
    : background(base::New<Drawable>()),
      backgroundHighlight(base::New<Drawable>()),
      backgroundDelight(base::New<Drawable>())
{
    DrawableEventDispatcher& events = background->Events();
    events.MouseClick.Add(base::Bind<&DrawableButton::MouseClicked>(this));
    events.MouseEnter.Add(base::Bind<&DrawableButton::MouseOver>(this));
    events.MouseExit.Add(base::Bind<&DrawableButton::MouseOut>(this));
    events.MouseDown.Add(base::Bind<&DrawableButton::MouseDown>(this));
    events.MouseUp.Add(base::Bind<&DrawableButton::MouseUp>(this));
    // The two overlays lie above the background, whose events drive the button, so they must not
    // catch the pointer themselves.
    backgroundHighlight->SetMouseEnabled(false);
    backgroundHighlight->SetAdditive(true);
    backgroundDelight->SetMouseEnabled(false);
    backgroundDelight->SetX(2);
    backgroundDelight->SetAlpha(0.4f);
    // Without a graphic the background isn't even a child yet. Init has to be called later to add
    // it.
    if (!graphic.empty())
        Init(graphic, label);
}

void DrawableButton::Init(std::string_view bgGraphicName, std::string_view label, std::string_view font)
{
    SetName("Button_" + std::string(label));
    SetBackgroundGraphic(bgGraphicName);
    addChild(background);
    if (!label.empty())
        SetButtonText(label, font);
}

// --- Clicks

void DrawableButton::MouseClicked()
{
    // It was released at some time in this frame, which may be a slow one.
    const float leastTime
        = MouseUpdater::Instance().PressTime() - EnterFrameManager::Instance().CurrentFrameRealTimeElapsed;
    // PressTime may include up to a whole frame after the release, so the frame's length is taken
    // off. With a press time of 0.52 and a frame of 0.05 seconds, only 0.47 are certain, and the
    // press still counts as short.
    const bool isLong = leastTime >= LongPress;
    // With hold set, the release of the mouse never clicks. The click then comes from the callback
    // that StartHold passes to the ring.
    if (!hold && (ClicksAfterLongPress || !isLong))
        Clicked();
}

void DrawableButton::Clicked()
{
    if (enabled) {
        if (isToggle || isTwoStateToggle) {
            // Forgets the pointer so that the new state shows at once. A plain toggle would
            // otherwise stay on HoverFrame whether it is on or off. The state changes before the
            // callbacks, which therefore read the new value from Toggled.
            mouseOver = false;
            SetToggled(!toggled);
        }
        if (OnRepeatedClick)
            OnRepeatedClick(clickCount);
        else
            OnClick();
        SoundPlayer::Instance().PlaySound(Style().ClickSound);
    } else {
        OnDisabledClick();
    }
    if (hold && !ManualResetHold)
        ResetHold();
}

void DrawableButton::MouseOver()
{
    // Selection by gamepad also comes through here, so the sound depends on the flag having been
    // off before, not on the call itself.
    const bool enters = !std::exchange(mouseOver, true);
    CalculateFrame();
    if (enabled && enters)
        SoundPlayer::Instance().PlaySound(Style().HoverSound);
}

void DrawableButton::MouseOut()
{
    mouseOver = false;
    CalculateFrame();
    if (repeating)
        EndPress(); // no repeats after the pointer has left
}

void DrawableButton::MouseDown()
{
    if (!enabled || !ShowClickHighlight)
        return;
    // The release is awaited at the MouseUpdater and not at the background, because the pointer
    // may have left the button by then. EndPress removes this listener again, and also stops the
    // frame updates that are added below.
    MouseUpdater::Instance().MouseUp.Add(base::Bind<&DrawableButton::EndPress>(this));
    held = true;
    ShowHighlight();
    CalculateFrame();
    if (RepeatOnHold) {
        StartClickAndHold();
        const auto update = [this](float timeElapsed) {
            if (MouseUpdater::Instance().IsMouseDown()) // else it was just released, and a click would count twice
                UpdateClickAndHold(timeElapsed);
        };
        EnterFrameManager::Instance().Add(this, base::Bind(this, update), FrameTime::Real);
    }
    StartHold(true);
}

// The button was released, wherever the pointer is.
void DrawableButton::EndPress()
{
    MouseUpdater::Instance().MouseUp.Remove(base::Bind<&DrawableButton::EndPress>(this));
    held = false;
    CalculateFrame();
    FadeHighlight();
    StopClickAndHold();
    StopHold();
}

void DrawableButton::MouseUp()
{
    OnMouseUp();
}

void DrawableButton::StartClickAndHold()
{
    repeating = true;
    clickCount = 0;
    // Starts one interval ahead, because UpdateClickAndHold waits for RepeatOnHoldTime plus one
    // interval. With 0.5 seconds and a rate of 10, the timer starts at 0.1 and must pass 0.6, so
    // the first repeat comes after about 0.5 seconds.
    clickAndHoldTimer = 1 / RepeatOnHoldRatePerSecond;
}

void DrawableButton::UpdateClickAndHold(float timeElapsed)
{
    clickAndHoldTimer += timeElapsed;
    if (clickAndHoldTimer <= RepeatOnHoldTime + 1 / RepeatOnHoldRatePerSecond)
        return;
    Clicked();
    // Raised after the click, so the first repeat still passes 0 to OnRepeatedClick.
    ++clickCount;
    // From 0.5 the timer needs one more interval of 0.1 seconds to pass 0.6 again. Time beyond the
    // limit is dropped, so a slow frame causes one click and not several.
    clickAndHoldTimer = RepeatOnHoldTime;
    if (!RepeatOnHold) // the last click of a held button. One that is off goes on once it can be clicked again.
        StopClickAndHold();
}

void DrawableButton::StopClickAndHold()
{
    // Only mouse presses are registered for frame updates. Repeats by gamepad are driven from
    // OnGamepadButton, but both end here through the same flag.
    if (std::exchange(repeating, false))
        EnterFrameManager::Instance().Remove(this);
}

void DrawableButton::SetHold(bool to)
{
    // Empties the rings before the mode changes, so that no progress made under the old mode
    // remains. The content moves only on a real change, as the gap beside the prompt depends on
    // hold.
    ResetHold();
    const bool changes = std::exchange(hold, to) != to;
    if (prompt) {
        prompt->SetNeedsHold(hold);
        if (changes)
            PositionContent();
    }
    if (!hold && buttonHold)
        buttonHold->RemoveFromParent();
}

void DrawableButton::StartHold(bool onRepeat)
{
    if (!hold)
        return;
    const auto full = base::Bind(this, [this] {
        if (AttachedToRoot())
            Clicked();
        else
            ResetHold(); // its dialog has closed meanwhile, and may open again
    });
    if (prompt && prompt->Visible())
        return prompt->StartHold(full, onRepeat);
    if (!buttonHold) {
        buttonHold = base::New<DrawableButtonHold>();
        // The ring sticks out by 2 on each side: for a background of 100 x 40 it measures 104 x 44
        // and starts at -2. Index 0 puts it beneath the background, so only this rim shows around
        // an opaque one.
        buttonHold->SetPosition({-2, -2});
    }
    addChildAt(buttonHold, 0);
    buttonHold->Start(background->Width() + 4, background->Height() + 4, full);
}

// Addresses both rings, since the prompt may have been shown or hidden after the hold began.
// ResetHold does the same.
void DrawableButton::StopHold()
{
    if (prompt)
        prompt->StopHold();
    if (buttonHold)
        buttonHold->Stop();
}

void DrawableButton::ResetHold()
{
    if (prompt)
        prompt->ResetHold();
    if (buttonHold)
        buttonHold->Reset();
}

// --- Gamepad

void DrawableButton::SetConsoleButton(GamepadButton button, float iconSize, bool needsHold, bool showBackground)
{
    MatchTextSize = false;
    background->SetVisible(showBackground);
    consoleButton = button;
    promptSize = iconSize;
    if (!prompt)
        prompt = DrawableButtonPrompt::Make();
    prompt->SetVisible(true);
    prompt->SetEnabled(enabled);
    addChild(prompt);
    SetHold(needsHold);
    PositionContent();
}

bool DrawableButton::OnGamepadSelectionChanged(bool selected)
{
    if (selected && !prompt) {
        const base::Scoped keeps(MatchTextSize, false); // later labels still count
        SetConsoleButton(consoleButton, inCorner, hold);
    }
    if (prompt) {
        prompt->SetVisible(selected);
        PositionContent();
    }
    held = false;
    StopClickAndHold(); // the focus may have been elsewhere when the gamepad button was released
    if (selected) {
        MouseOver();
    } else {
        MouseOut();
        StopHold();
    }
    return true;
}

bool DrawableButton::OnGamepadButton(GamepadButton button, GamepadButtonMode mode)
{
    if (button != consoleButton)
        return false;
    if (mode != GamepadButtonMode::Hold) {
        // Acts at the press and not at the release, unlike the mouse. The frame is updated before
        // Clicked, which may change the toggle state and update it again.
        held = mode == GamepadButtonMode::Down && mouseOver; // only a selected one is told of the release for sure
        CalculateFrame();
    }
    if (mode == GamepadButtonMode::Up) {
        StopHold();
        StopClickAndHold();
    } else if (mode == GamepadButtonMode::Down && hold) {
        if (enabled || OnDisabledClick) // else the ring would fill in vain
            StartHold(DoHoldOnRepeatedPress);
    } else if (mode == GamepadButtonMode::Down) {
        if (RepeatOnHold && enabled)
            StartClickAndHold();
        Clicked();
    } else if (repeating) { // told in each frame, unless the focus is elsewhere
        UpdateClickAndHold(EnterFrameManager::Instance().CurrentFrameRealTimeElapsed);
    }
    return true;
}

// --- State

void DrawableButton::SetEnabled(bool to)
{
    if (std::exchange(enabled, to) == to)
        return;
    if (icon)
        icon->SetGreyscale(!enabled);
    if (prompt)
        prompt->SetEnabled(enabled);
    CalculateFrame();
}

void DrawableButton::SetIsToggle(bool to)
{
    isToggle = to;
    // The two kinds of toggle exclude each other: switching one on switches the other off, while
    // switching one off leaves the other alone. In both cases the button ends up not toggled.
    isTwoStateToggle = isTwoStateToggle && !to;
    SetToggled(false);
}

void DrawableButton::SetIsTwoStateToggle(bool to)
{
    isTwoStateToggle = to;
    isToggle = isToggle && !to;
    SetToggled(false);
}

void DrawableButton::SetToggled(bool to)
{
    toggled = to;
    CalculateFrame();
}

void DrawableButton::SetBySequence(bool to)
{
    bySequence = to;
    CalculateFrame();
}

std::int32_t DrawableButton::HeldFrame() const
{
    // A plain button borrows the toggled frame, 3 by default, as its pressed look; a background
    // with only 3 frames (0 to 2) has none, so the result is -1. With SwitchFrames 5, a two-state
    // toggle uses 5 while off and 6 while on.
    const std::int32_t frame = !isTwoStateToggle ? ToggledStateNormalFrame
        : SwitchFrames >= 0                      ? SwitchFrames + (toggled ? 1 : 0)
                                                 : -1;
    return bySequence || frame >= background->TotalFrames() ? -1 : frame;
}

void DrawableButton::CalculateFrame()
{
    const std::int32_t heldFrame = enabled && held ? HeldFrame() : -1;
    // All three extra frames must exist. With SwitchFrames 5 the last one is 7, so the background
    // needs at least 8 frames.
    const bool hasSwitchFrames = SwitchFrames >= 0 && SwitchFrames + 2 < background->TotalFrames();
    // The first case that fits wins: disabled, held under the pointer, two-state toggle that is
    // on, hover, plain toggle that is off, normal. A plain toggle that is off already looks
    // disabled, so one that is on and disabled keeps NormalFrame to remain distinguishable.
    std::int32_t frame = NormalFrame;
    if (!enabled)
        frame = isToggle && toggled                          ? NormalFrame
            : isTwoStateToggle && toggled && hasSwitchFrames ? SwitchFrames + 2
                                                             : DisabledFrame;
    else if (mouseOver && heldFrame >= 0)
        frame = heldFrame;
    else if (isTwoStateToggle && toggled)
        frame = mouseOver ? ToggledStateHoverFrame : ToggledStateNormalFrame;
    else if (mouseOver)
        frame = HoverFrame;
    else if (isToggle && !toggled)
        frame = DisabledFrame;
    if (text)
        text->SetAlpha(frame == 0 ? DimLabel : 1); // frame 0: disabled, switched off, or a tab that isn't selected

    backgroundHighlight->SetVisible(heldFrame < 0);
    const bool isDown = enabled && (frame == ToggledStateNormalFrame || frame == ToggledStateHoverFrame);
    Sink(isDown && !bySequence && BottomBorderThickness > 1 ? SunkBy : 0);

    if (bySequence)
        background->SetSequence(frame);
    else if (background->CurrentFrame() != frame || background->isPlaying())
        background->gotoAndStop(frame);
}

// --- Background

void DrawableButton::SetBackgroundGraphic(std::string_view bgGraphicName)
{
    // Removing first keeps a single listener, however often the graphic is changed.
    background->OnGraphicLoaded.Remove(base::Bind<&DrawableButton::BackgroundLoaded>(this));
    background->OnGraphicLoaded.Add(base::Bind<&DrawableButton::BackgroundLoaded>(this));
    background->LoadFromGraphicName(bgGraphicName);
    const std::vector<std::string>& flat = Style().FlatBackgrounds;
    // Has to be set before BackgroundLoaded, since FaceHeight and the sinking depend on it. A
    // background 40 high has a face of 39 if it is flat, else of 36.
    BottomBorderThickness = std::find(flat.begin(), flat.end(), bgGraphicName) != flat.end() ? 1 : 4;
    BackgroundLoaded();
}

// Applies the state again, since there were no frames before.
void DrawableButton::BackgroundLoaded()
{
    CalculateFrame();
    ResizeClickRegion();
    PositionContent();
}

void DrawableButton::SetNineRect(const base::Rect& cuts)
{
    nineRect = cuts;
    background->SetNineRect(cuts);
    backgroundHighlight->SetNineRect(cuts);
}

void DrawableButton::SetDimensions(std::int32_t width, std::int32_t height)
{
    // From now on FixHighlight also copies the size to the overlays. Until then the highlight
    // keeps the size that its graphic gives it.
    sized = true;
    background->SetNineRect(nineRect);
    if (width > 0)
        background->SetWidth(float(width));
    if (height > 0)
        background->SetHeight(float(height));
    ResizeClickRegion();
    PositionContent();
}

void DrawableButton::SetMinimumClickRegionSize(std::int32_t size)
{
    minimumClickRegionSize = size;
    ResizeClickRegion();
}

void DrawableButton::SetClickRegionPosition(MinClickRegionPosition position)
{
    clickRegionPosition = position;
    ResizeClickRegion();
}

void DrawableButton::ResizeClickRegion()
{
    base::Rect area = background->GetScaledBounds();
    const auto least = float(minimumClickRegionSize);
    // Enlarges the region around its middle, which may differ from the graphic's middle.
    const auto grow = [least](float& from, float& size, float side) {
        if (size >= least)
            return;
        // The side is the share of the missing size that goes before the region. For a width of 40
        // at 0 and a minimum of 60, the centre setting gives -0.5 and a region from -10 to 50.
        // RIGHT_ALIGN gives -20 to 40 and keeps the right edge, LEFT_ALIGN gives 0 to 60 and keeps
        // the left one.
        from += std::trunc(side * (least - std::trunc(size)));
        size = least;
    };
    // An origin within 5 of the edge counts as lying on it, and growth is then equal on both
    // sides. Otherwise growth is divided as the origin divides the graphic. The test for size 0
    // prevents a division by zero while nothing is loaded.
    const auto middle = [](float from, float size) { return std::abs(from) < 5 || size == 0 ? -0.5f : from / size; };
    grow(area.x, area.width,
        clickRegionPosition == MinClickRegionPosition::RIGHT_ALIGN      ? -1
            : clickRegionPosition == MinClickRegionPosition::LEFT_ALIGN ? 0
                                                                        : middle(area.x, area.width));
    grow(area.y, area.height, middle(area.y, area.height));
    background->SetAdditionalMouseRect(area);
    FixHighlight();
}

// --- Highlight

void DrawableButton::FixHighlight()
{
    if (backgroundHighlight->Graphic() != background->Graphic())
        backgroundHighlight->SetGraphicDef(background->Graphic());
    if (!sized)
        return;
    backgroundHighlight->SetNineRect(nineRect);
    backgroundHighlight->SetWidth(background->Width());
    backgroundHighlight->SetHeight(background->Height());
    const base::Color grey{0.5f, 0.5f, 0.5f, 1};
    // For a background of 100 x 40 the box is 97 x 37. With the X of 2 from the constructor it
    // spans 2 to 99 and stays inside the border.
    backgroundDelight->Sprite().SetAsBox(
        std::int32_t(background->Width()) - 3, std::int32_t(background->Height()) - 3, grey, grey);
}

void DrawableButton::ShowHighlight()
{
    // Counted once for each stay among the children: a second press during the fade finds the
    // parent set and doesn't count again. EndHighlightFade takes the count back only if it really
    // removed the highlight, so the two must stay paired.
    if (!backgroundHighlight->Parent())
        IncrementUnbakeableComponents();
    highlightFadeTween.Stop();
    backgroundHighlight->gotoAndStop(background->CurrentFrame());
    backgroundHighlight->SetAlpha(1);
    const base::Color tint = background->Tint();
    backgroundHighlight->SetTint({tint.r * PressedLight, tint.g * PressedLight, tint.b * PressedLight, tint.a});
    addChildAt(backgroundHighlight, getChildIndex(background) + 1);
}

void DrawableButton::FadeHighlight()
{
    // The state may have changed since ShowHighlight copied the frame, for instance through a
    // toggle.
    if (backgroundHighlight->CurrentFrame() != background->CurrentFrame())
        backgroundHighlight->gotoAndStop(background->CurrentFrame());
    highlightFadeTween.Init(base::Bind(this, [this](float alpha) { backgroundHighlight->SetAlpha(alpha); }),
        SimpleTween::EaseLinear, 1, 0, FadeTime);
    highlightFadeTween.OnFinish = base::Bind<&DrawableButton::EndHighlightFade>(this);
}

void DrawableButton::EndHighlightFade()
{
    // Runs both when the tween finishes and when a caller cuts the fade short, in which case the
    // tween is still active.
    if (highlightFadeTween.Active())
        highlightFadeTween.Stop();
    if (backgroundHighlight->RemoveFromParent())
        DecrementUnbakeableComponents();
}

void DrawableButton::ShowDelight()
{
    if (backgroundDelight->Parent())
        return;
    // The count is raised only while the children change and is back at its old value afterwards.
    // The highlight, in contrast, keeps it raised until its fade has ended.
    IncrementUnbakeableComponents();
    const Drawable* below = backgroundHighlight->Parent() ? backgroundHighlight : background;
    addChildAt(backgroundDelight, getChildIndex(below) + 1);
    DecrementUnbakeableComponents();
}

void DrawableButton::HideDelight()
{
    if (!backgroundDelight->Parent())
        return;
    IncrementUnbakeableComponents();
    backgroundDelight->RemoveFromParent();
    DecrementUnbakeableComponents();
}

// --- Label and icon

void DrawableButton::SetButtonText(
    std::string_view label, std::string_view font, std::string_view align, float lineSpacing)
{
    if (!text) {
        text = base::New<ScalingText>();
        text->SetMouseEnabled(false);
        text->SetMouseChildren(false);
        ApplyLabelLook(text, useDropShadow, dropShadowTint);
        addChild(text);
        // CalculateFrame dims only a label that exists, so a new one needs it to match the present
        // state.
        CalculateFrame();
    }
    if (!align.empty())
        labelAlign = align;
    if (MatchTextSize || !DoTextScale)
        text->ClearLayout();
    text->SetText(label, font, align, lineSpacing, true);
    if (!MatchTextSize)
        return PositionContent();
    text->Layout();
    // A text 80.3 wide gives 81 + 2 * 5 = 91, while one 30 wide gives 40 and is raised to
    // MinAutoWidth, 60. The height stays, and SetDimensions positions the content itself.
    SetDimensions(std::max(MinAutoWidth, std::int32_t(std::ceil(text->TextWidth())) + 2 * Padding), -1);
}

void DrawableButton::SetUseDropShadow(bool use)
{
    useDropShadow = use;
    ApplyLabelLook(text, useDropShadow, dropShadowTint);
}

void DrawableButton::SetDropShadowTint(const base::Color& tint)
{
    dropShadowTint = tint;
    ApplyLabelLook(text, useDropShadow, dropShadowTint);
}

void DrawableButton::SetIcon(std::string_view iconName, std::int32_t inset)
{
    EnsureIcon().SetGraphicByName(iconName, 0);
    ShowIcon(inset);
}

// The icon's name may still be unknown.
void DrawableButton::SetIcon(std::int32_t iconID, std::int32_t inset)
{
    EnsureIcon().SetGraphicByID(iconID, 0);
    ShowIcon(inset);
}

UniformScaledGraphic& DrawableButton::EnsureIcon()
{
    if (!icon) {
        icon = base::New<UniformScaledGraphic>();
        icon->SetMouseEnabled(false);
    }
    if (icon->Parent() != this)
        addChildAt(icon, prompt ? getChildIndex(prompt) : -1); // the prompt may lie over it
    return *icon;
}

void DrawableButton::ShowIcon(std::int32_t inset)
{
    const auto whenLoaded = base::Bind<&DrawableButton::IconLoaded>(this);
    icon->Contents().OnGraphicLoaded.Remove(whenLoaded);
    icon->Contents().OnGraphicLoaded.Add(whenLoaded); // last: the icon itself must hear of it first
    icon->SetGreyscale(!enabled);
    iconInset = inset;
    // While iconIsSet is still false and the prompt is hidden, this pass lays out the label on its
    // own, over the full width. Once the flag is set, PositionContent places the icon instead and
    // would leave the label narrowed and shifted for the prompt.
    if (!iconIsSet && prompt && prompt->Visible()) {
        prompt->SetVisible(false); // it stood before the label, and now makes way for the icon
        PositionContent();
        prompt->SetVisible(true);
    }
    iconIsSet = true;
    PositionContent();
}

// The prompt is as high as the picture, and both stand in the middle.
void DrawableButton::IconLoaded()
{
    if (prompt && prompt->Visible())
        PositionContent();
}

void DrawableButton::RemoveIcon()
{
    // The node is only detached, and EnsureIcon adds it again for the next icon.
    if (icon)
        icon->RemoveFromParent();
    iconIsSet = false;
}

void DrawableButton::SetIconOffset(std::int32_t x, std::int32_t y)
{
    iconOffsetX = x;
    iconOffsetY = y;
    if (iconIsSet)
        PositionContent();
}

// The label and icon lie on the face.
void DrawableButton::Sink(float to)
{
    // Moves the parts by the difference to the present depth, so repeating the same depth changes
    // nothing.
    const float by = to - std::exchange(sunk, to);
    if (by == 0)
        return;
    for (Drawable* part : {static_cast<Drawable*>(text), static_cast<Drawable*>(icon), static_cast<Drawable*>(prompt)})
        if (part)
            part->SetY(part->Y() + by);
}

void DrawableButton::PositionContent()
{
    const float before = sunk;
    // The methods below set positions for a raised face. The content is therefore lifted first and
    // sunk again at the end, or the depth would be lost and the next Sink would move it too far
    // up. The prompt comes last because it measures the label or icon and then shifts it.
    Sink(0);
    if (iconIsSet)
        PositionIcon();
    else if (text)
        PositionText();
    if (prompt && prompt->Visible())
        PositionPrompt();
    Sink(before);
}

// Puts the prompt before the label or icon, and both into the middle. Where there is no room, or only if a word of the
// label were split, it lies over the lower right corner.
void DrawableButton::PositionPrompt()
{
    const float gap = hold ? 10 : 4; // then a ring surrounds the prompt
    const float width = background->Width(), height = float(FaceHeight());
    if (background->Visible() && width <= 0)
        return; // its graphic is still to come
    const bool hasText = text && !text->Text().empty();
    const bool hasBoth = hasText && iconIsSet && background->Visible(); // no room between them
    Drawable* const content = hasText ? static_cast<Drawable*>(text) : iconIsSet ? icon.Get() : nullptr;
    float size = promptSize > 0 ? promptSize
        : hasText               ? text->TextLineHeight()
        : content               ? icon->Height() * 1.4f
                                : height - float(Padding);
    // With a width of 200, a prompt of 20, a gap of 4 and a padding of 5, the label gets 200 - 20
    // - 4 - 10 = 166.
    if (hasText && !hasBoth && width > 0)
        text->LayoutSize(width - size - gap - float(2 * Padding), height, "left");
    const bool splitsWord = hasText && !hasBoth && width > 0 && text->LastSetTextHadToSplitWord;
    // Gives the label the full width back, since the prompt moves to the corner.
    if (splitsWord)
        PositionText();
    // With no content, the negative width cancels the gap, so that the prompt alone is centred.
    const Vector2 room = hasText ? Vector2{text->TextWidth(), text->TextHeight()}
        : content                ? content->Size()
                                 : Vector2{-gap, size};
    const bool isOver = hasBoth || splitsWord
        || (background->Visible() && (content ? size + gap + room.x > width : promptSize == inCorner));
    if (isOver)
        size = height / 2;
    size = std::trunc(size);
    prompt->Init(consoleButton, std::int32_t(size));

    Vector2 at;
    if (isOver)
        at = {width - size, background->Height() - size};
    else if (background->Visible())
        at = {(width - (size + gap + room.x)) / 2, (height - size) / 2};
    else
        at.y = (std::max(size, room.y) - size) / 2;
    const float letters = hasText ? 0.08f * size : 0; // stand below the middle of their line
    prompt->SetPosition(at + Vector2{0, letters});
    if (content && !hasText && !isOver && background->Visible() && room.x > 0)
        icon->SetSize(room.x, room.y, 10); // else its picture stays in the middle of an area as wide as the button
    if (content && !isOver)
        content->SetPosition(at + Vector2{size + gap, (size - room.y) / 2});
}

void DrawableButton::PositionText()
{
    const float width = background->Width(), height = float(FaceHeight());
    // The graphic may not be loaded yet. BackgroundLoaded positions the content again when it is.
    if (width <= 0 || height <= 0)
        return;
    const bool isBare = !background->Visible(); // without a background the label takes the prompt's place
    text->LayoutSize(width - float(2 * Padding), height - float(Padding), isBare ? "left" : labelAlign);
    if (isBare)
        return text->SetPosition({});
    text->SetPosition({(width - text->TextAreaWidth()) / 2 + float(TextOffsetX),
        (height - text->TextHeight()) / 2 + float(TextOffsetY)});
}

void DrawableButton::PositionIcon()
{
    const auto inset = float(iconInset);
    // Measures the whole background, including the lower border, unlike the label. With an inset
    // of 3, a background of 100 x 40 leaves 94 x 34 for the icon. The offset moves the icon
    // without changing its size.
    icon->SetSize(background->Width() - 2 * inset, background->Height() - 2 * inset, 10);
    icon->SetPosition({inset + float(iconOffsetX), inset + float(iconOffsetY)});
}

}
