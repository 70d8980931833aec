#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/names.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// Base of all dialogs. DialogManager makes them and keeps them for the whole run: a hidden one is handed out again as
// its last use left it.
//
//     explicit NewsDialog(Drawable* parentClip);  builds the nodes, once
//     void Show(…);                               sets everything anew, lays out, ends with ShowDialog()
//
// Hide or FinishHide gives back what Show took from pools, and removes what it added to EnterFrameManager, before it
// calls the base class.
class Dialog : public Drawable, public IGamepadElementOwner
{
public:
    explicit Dialog(Drawable* parentClip); // the layer that it is shown on
    base::Object& AsObject() override { return *this; }
    Drawable* ParentClip() const { return parentClip; }
    Symbol DialogName() const; // the class, without namespace

    // --- Showing and hiding

    // Does nothing while the dialog is active, even if it is hiding.
    virtual void ShowDialog(bool instant = false, bool underAllSameType = false);
    virtual void Hide(bool instant = false);
    // The player closes it without a choice: by Escape, B or a click beside it. A question takes that for a "no", so
    // that the caller goes on.
    virtual void Leave() { Hide(); }
    virtual void FinishSlide(); // after the dialog has arrived
    virtual void FinishHide(); // after the dialog has left
    virtual void Update(float elapsed); // in each pass while it is active
    virtual void ResolutionChanged(std::int32_t width, std::int32_t height);

    bool Active() const { return active; } // from ShowDialog until it has left
    bool IsHiding() const { return hiding; }
    bool IsTransitioning() const;
    Ref<DialogTransitioner> Transitioner; // a slide unless it is replaced

    Callbacks<void()> OnHide; // OnHide and OnShowFinish are kept from showing to showing
    Callbacks<void()> OnShowFinish;
    Callbacks<void()> OnHideFinish; // for one showing

    // --- Behaviour

    std::int32_t DialogWidth = 0; // what it is centred by; 0: as large as its nodes
    std::int32_t DialogHeight = 0;
    std::optional<DialogBlockerInfo> BlockerInfo = DialogBlockerInfo(); // set it before showing; {}: no blocker
    bool AllowClose = true; // by the keyboard
    bool DismissOnReload = true;
    bool PlayDialogSounds = true;
    bool PlayGoesOn = false; // while it is open; it is never the top dialog, and keeps nothing from the player
    bool ClickBackgroundToClose() const { return clickBackgroundToClose; }
    void SetClickBackgroundToClose(bool to); // from the next showing on

    void DoShake(float strength); // fades
    void DoStaticShake(float strength, float seconds);
    float CurrentShakeOffset = 0;
    void PlaySound(std::string_view name, float volume); // "MouseOver", "MouseOut", "MouseClick", "Purchase"
    void DialogAvailableChanged(); // tells tutorials that its content has come

    // --- Gamepad: all elements in it can be selected, and B leaves it

    // The action of a gamepad button, for dialogs that don't override OnGamepadOwnerButton. It stays for all showings.
    void SetButtonAction(GamepadButton button, Callback<void()> pressed);

    // The background, its overhang and the close text are those of the first call.
    void SetBottomContextMenu(std::span<const ConsoleButtonData> items, bool includeClose,
        std::string_view backgroundGraphic = "ConsoleContextBG", bool hasOverhang = true,
        std::string_view closeText = {});
    GamepadBottomContextMenu* BottomContextMenu() const { return bottomContextMenu; }
    void LayoutBottomContextMenu(); // below its right corner
    ConsoleButtonData GetCMBData(
        GamepadButton button, std::string_view text, std::string_view font, std::int32_t embedHeight) const;

    GamepadElements GetAllGamepadElements() const override;
    IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override;
    // For dialogs with prompts: add them to the events of GamepadManager's dispatcher.
    virtual void ChangeFocusEvent(IGamepadElementOwner* newOwner);
    virtual void WheelShownEvent(bool shown);

protected:
    bool active = false; // for dialogs that show themselves without ShowDialog
    bool hiding = false;
    bool locksControls = true; // consoles ignore the gamepad while it moves
    Vector2 scaleAfterTransition{1, 1};

private:
    void AddBelowSameType();
    void CoverScreen(); // with the region that catches clicks
    void BackgroundClicked() { Leave(); }
    void Shake(float strength, float seconds, SimpleTween::TweenFunction curve, Callback<void()> done);
    void ShakeTo(float offset);
    void StaticShakeEnded();
    bool Locks() const;
    void ReleaseStick();
    void EnablePrompts(bool enable);

    Drawable* parentClip;
    mutable Symbol dialogName;
    SimpleTween shakeTween;
    float restingY = 0;
    Ref<Drawable> clickRegion; // catches clicks beside the dialog
    bool clickBackgroundToClose = false;
    Dictionary<GamepadButton, Callback<void()>> buttonActions;
    Ref<GamepadBottomContextMenu> bottomContextMenu;
    std::string closePrompt;
};

}
