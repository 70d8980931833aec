/*
 * Takes a dialog through one showing: ShowDialog puts it on its layer and starts the transition
 * in, FinishSlide settles it, Hide starts the transition out, and FinishHide takes it off the
 * layer and calls the listeners. The flags active and hiding guard that path, so repeated calls to
 * ShowDialog or Hide do nothing. On consoles the controls can be locked while the dialog moves.
 * Shakes move it around restingY, which is set when it arrives or the screen changes size. The
 * rest handles gamepad buttons, prompts and clicks beside the dialog.
 */
#include "engine/ui/dialogs/dialog.h"

#include "base/text.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/sound_player.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/i_gamepad_element.h"

#include <numbers>

namespace engine
{

namespace
{

constexpr std::int32_t openSound = 66, closeSound = 65;
constexpr float wave = 13 * std::numbers::pi_v<float>;

void Cover(Drawable& dialog, Drawable& region, const Rect& area)
{
    region.Sprite().SetAsBox(std::int32_t(area.width), std::int32_t(area.height), Color::White);
    region.SetAlpha(0);
    // CoverScreen may have left an inverse scale on the region, which would make it miss the area.
    region.SetScale(1);
    region.SetPosition(area.Position());
    dialog.addChild(&region);
}

}

Dialog::Dialog(Drawable* parentClip) : Transitioner(New<DialogTransitionerSlide>(*this)), parentClip(parentClip) { }

Symbol Dialog::DialogName() const
{
    if (dialogName.IsEmpty()) {
        const std::string name = ClassName();
        // For "engine::NewsDialog" the part after the last colon is "NewsDialog". Without a colon
        // rfind gives npos, and npos + 1 wraps to 0, which keeps the whole name.
        dialogName = Symbol(std::string_view(name).substr(name.rfind(':') + 1));
    }
    return dialogName;
}

// --- Showing

void Dialog::ShowDialog(bool instant, bool underAllSameType)
{
    if (active)
        return;
    active = true;
    if (underAllSameType)
        AddBelowSameType();
    else
        parentClip->addChild(this);
    if (Locks())
        GamepadManager::Instance().AddControlsLock();
    // Both settings are written at every showing, since the transitioner is kept and Dismisses may
    // still be true from DialogManager::DismissReloadDialogs.
    Transitioner->OverrideTime = instant ? std::optional(0.f) : std::nullopt;
    Transitioner->Dismisses = false;
    Transitioner->TransitionIn(Bind<&Dialog::FinishSlide>(this));
    DialogManager& manager = DialogManager::Instance();
    manager.AddDialogToUpdate(*this);
    manager.ActiveDialogsChanged();
    manager.DialogOpenOrClosed(*this, TransitionType::Shown);
    if (PlayDialogSounds)
        SoundPlayer::Instance().PlaySound(openSound);
}

void Dialog::AddBelowSameType()
{
    // Takes the lowest index among dialogs of this name on the same layer: with others at 2 and 4
    // this one goes in at 2, beneath both.
    std::int32_t lowest = -1;
    for (const Dialog* other : DialogManager::Instance().GetAllActiveDialogs(DialogName()))
        if (other->Parent() == parentClip && (lowest < 0 || parentClip->getChildIndex(other) < lowest))
            lowest = parentClip->getChildIndex(other);
    parentClip->addChildAt(this, lowest);
}

void Dialog::FinishSlide()
{
    // Scale and position come before CoverScreen, which works out the region from both.
    SetScaleX(scaleAfterTransition.x);
    SetScaleY(scaleAfterTransition.y);
    SetPosition(Transitioner->GetTargetPosition()); // the screen's size may have changed meanwhile
    if (clickBackgroundToClose) {
        // At index 0 the region lies behind the dialog's own nodes, so their clicks don't count as
        // clicks beside it.
        addChildAt(clickRegion, 0);
        CoverScreen();
    }
    restingY = Y();
    DialogManager::Instance().DialogTransitioned(DialogName(), TransitionType::Shown);
    if (Locks()) {
        GamepadManager::Instance().RemoveControlsLock();
        ReleaseStick();
    }
    OnShowFinish();
}

void Dialog::CoverScreen()
{
    const EngineSettings& screen = EngineSettings::Instance();
    clickRegion->Sprite().SetAsBox(screen.ScreenWidth, screen.ScreenHeight, Color::White);
    clickRegion->SetAlpha(0);
    // The region is a child, so it has to undo the dialog's scale and position. At X 100 and scale
    // 2 it gets scale 0.5 and X -50, and 100 + 2 * -50 puts its edge at 0 again.
    clickRegion->SetScaleX(1 / ScaleX());
    clickRegion->SetScaleY(1 / ScaleY());
    clickRegion->SetPosition({-X() / ScaleX(), -Y() / ScaleY()});
}

void Dialog::Update(float) { }

// --- Hiding

void Dialog::Hide(bool instant)
{
    if (!active || hiding)
        return;
    // Taken out before GetBounds is called, so that the bounds aren't those of a region as large
    // as the screen.
    if (clickRegion)
        removeChild(clickRegion);
    hiding = true;
    // A running shake would go on setting Y while the dialog moves out.
    shakeTween.Stop();
    OnHide();
    if (Locks()) {
        GamepadManager& gamepad = GamepadManager::Instance();
        if (IGamepadElement* selected = gamepad.SelectedElement())
            selected->OnGamepadButton(GamepadButton::B, GamepadButtonMode::Down);
        gamepad.AddControlsLock();
    }
    if (instant) {
        MouseUpdater::Instance().IgnoreSecondClick();
        FinishHide();
    } else {
        // A second click shouldn't buy twice: the region now lies over the buttons.
        if (!clickRegion)
            clickRegion = New<Drawable>();
        Cover(*this, *clickRegion, GetBounds());
        MouseUpdater::Instance().ForgetPressIn(*this);
        Transitioner->TransitionOut(Bind<&Dialog::FinishHide>(this));
    }
    if (!active || hiding) // OnHideFinish may have shown it again
        DialogManager::Instance().DialogOpenOrClosed(*this, TransitionType::Hidden);
    if (PlayDialogSounds)
        SoundPlayer::Instance().PlaySound(closeSound);
}

void Dialog::FinishHide()
{
    EnterFrameManager::Instance().Remove(this);
    Transitioner->Stop(); // hidden at once while it slid in
    parentClip->removeChild(this);
    if (clickRegion)
        removeChild(clickRegion);
    // Cleared before the listeners run, since ShowDialog returns at once while active is set and a
    // listener may show this dialog again.
    active = hiding = false;
    if (Locks()) // before the listeners are called: a dialog that they show locks the controls while it moves in
        GamepadManager::Instance().RemoveControlsLock();
    // The list is emptied before it is called, so listeners added during the calls wait for the
    // next showing.
    std::exchange(OnHideFinish, {})();
    DialogManager& manager = DialogManager::Instance();
    manager.ActiveDialogsChanged();
    manager.DialogTransitioned(DialogName(), TransitionType::Hidden);
}

bool Dialog::IsTransitioning() const
{
    return Transitioner && Transitioner->Active();
}

void Dialog::ResolutionChanged(std::int32_t, std::int32_t)
{
    SetPosition(Transitioner->GetTargetPosition());
    restingY = Y();
    if (clickRegion && clickRegion->HasParent())
        CoverScreen();
}

void Dialog::SetClickBackgroundToClose(bool to)
{
    // An unchanged value returns here, so BackgroundClicked isn't added twice.
    if (std::exchange(clickBackgroundToClose, to) == to)
        return;
    if (!clickRegion)
        clickRegion = New<Drawable>();
    if (to)
        clickRegion->Events().MouseClick.Add(Bind<&Dialog::BackgroundClicked>(this));
    else
        clickRegion->Events().MouseClick.Remove(Bind<&Dialog::BackgroundClicked>(this));
}

// --- Shakes and sounds

void Dialog::DoShake(float strength)
{
    // The sine runs through 13 half waves in the whole time, so it ends at 0 and needs no callback
    // to put the dialog back. The factor shrinks the swing from full strength to 0.4 of it.
    constexpr auto fading
        = [](float t, float b, float c, float d) { return b + c * std::sin(wave * t / d) * (1 - 0.6f * t / d); };
    Shake(strength, 0.7f, fading, nullptr);
}

void Dialog::DoStaticShake(float strength, float seconds)
{
    // Here the 13 half waves are spread over one second whatever the length, so the swing can stop
    // anywhere: after 0.5 seconds it is at full strength. StaticShakeEnded therefore sets Y back.
    constexpr auto steady = [](float t, float b, float c, float) { return b + c * std::sin(wave * t); };
    Shake(strength, seconds, steady, Bind<&Dialog::StaticShakeEnded>(this));
}

void Dialog::Shake(float strength, float seconds, SimpleTween::TweenFunction curve, Callback<void()> done)
{
    shakeTween.Init(Bind<&Dialog::ShakeTo>(this), curve, 0, strength, seconds);
    shakeTween.OnFinish = std::move(done);
}

void Dialog::ShakeTo(float offset)
{
    SetY(restingY + offset);
    CurrentShakeOffset = offset;
}

void Dialog::StaticShakeEnded()
{
    SetY(restingY);
}

void Dialog::PlaySound(std::string_view name, float volume)
{
    constexpr std::pair<std::string_view, std::int32_t> sounds[]{
        {"MouseOver", 15}, {"MouseOut", 14}, {"MouseClick", 11}, {"Purchase", 3}};
    for (const auto& [known, id] : sounds)
        if (known == name)
            SoundPlayer::Instance().PlaySound(id, volume);
}

void Dialog::DialogAvailableChanged()
{
    DialogManager::Instance().DialogAvailableChanged(DialogName());
}

// --- Gamepad

bool Dialog::Locks() const
{
    // Asked both when a lock is added and when it is removed, so locksControls mustn't change
    // during a movement, or the two no longer match.
    return locksControls && IsConsole();
}

// Ends a movement that began before the controls were locked.
void Dialog::ReleaseStick()
{
    GamepadManager& gamepad = GamepadManager::Instance();
    IGamepadElement* selected = gamepad.SelectedElement();
    const Vector2 stick = gamepad.Input().AnalogStickEngaged(GamepadAxis::LeftStick, GamepadAxisMode::Sustain);
    if (selected && stick == Vector2())
        selected->OnGamepadAxis(GamepadAxis::LeftStick, GamepadAxisMode::Release, {});
}

void Dialog::SetBottomContextMenu(std::span<const ConsoleButtonData> items, bool includeClose,
    std::string_view backgroundGraphic, bool hasOverhang, std::string_view closeText)
{
    if (!bottomContextMenu) {
        bottomContextMenu = New<GamepadBottomContextMenu>(backgroundGraphic, hasOverhang);
        closePrompt = base::Concat("$", closeText);
    }
    if (items.empty() && !includeClose)
        return;
    std::vector<ConsoleButtonData> shown(items.begin(), items.end());
    if (includeClose)
        shown.emplace_back(GamepadButton::B, closePrompt);
    bottomContextMenu->Init(shown);
    addChild(bottomContextMenu);
    setChildIndex(bottomContextMenu, -1);
}

void Dialog::LayoutBottomContextMenu()
{
    constexpr std::int32_t fromRight = 18, overlap = 2, spacing = 12;
    bottomContextMenu->Layout(0, spacing);
    // With a DialogWidth of 800 and a menu 300 wide, X is 800 - 18 - 300 = 482.
    bottomContextMenu->SetPosition(
        {float(DialogWidth - fromRight) - bottomContextMenu->Width(), float(DialogHeight + overlap)});
}

ConsoleButtonData Dialog::GetCMBData(
    GamepadButton button, std::string_view text, std::string_view font, std::int32_t embedHeight) const
{
    return ConsoleButtonData(button, text, font, embedHeight);
}

GamepadElements Dialog::GetAllGamepadElements() const
{
    return GamepadManager::Instance().GetAllChildrenElements(const_cast<Dialog&>(*this));
}

IGamepadElement* Dialog::GetDefaultGamepadElement() const
{
    const GamepadElements elements = GetAllGamepadElements();
    return elements.empty() ? nullptr : elements.front();
}

void Dialog::SetButtonAction(GamepadButton button, Callback<void()> pressed)
{
    buttonActions[button] = std::move(pressed);
}

bool Dialog::OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode)
{
    if (mode != GamepadButtonMode::Down)
        return false;
    // An action set for B takes the place of Leave. The result tells the caller whether the press
    // was used.
    if (const Callback<void()>* const action = buttonActions.Find(button))
        (*action)();
    else if (button == GamepadButton::B)
        Leave();
    else
        return false;
    return true;
}

void Dialog::ChangeFocusEvent(IGamepadElementOwner* newOwner)
{
    const bool isThis = newOwner == this;
    EnablePrompts(isThis);
    // While the controls are locked this is left to FinishSlide, which calls ReleaseStick after
    // removing its lock.
    if (isThis && !GamepadManager::Instance().IsLocked())
        ReleaseStick();
}

void Dialog::WheelShownEvent(bool shown)
{
    EnablePrompts(!shown);
}

void Dialog::EnablePrompts(bool enable)
{
    if (bottomContextMenu)
        for (const Ref<ConsoleButton>& prompt : bottomContextMenu->ActiveDisplays())
            prompt->SetEnabled(enable);
}

}
