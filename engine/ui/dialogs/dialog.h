#pragma once

#include "engine/display/node/display_tree.h"
#include "engine/names.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"

namespace engine
{

enum class GamepadButton : std::int32_t;

// The manager owns all dialogs for ever. A new one: explicit NewsDialog(Drawable parentClip) : Dialog(parentClip)
// builds the nodes, once. Show(…) sets everything anew, since the dialog is as its last use left it, lays out, sets
// DialogWidth and DialogHeight, ends with ShowDialog(). Hide or FinishHide gives pooled rows back and removes what was
// added to EnterFrameManager, then calls the base. Only GameDialogs opens it.
class Dialog : public Drawable, public IGamepadElementOwner
{
public:
    explicit Dialog(Drawable* parentClip);
    Drawable* ParentClip() const; // the layer it is shown on
    // Nothing while Active. Adds it to its layer, plays the transition, registers it for Update.
    virtual void ShowDialog(bool instant = false, bool underAllSameType = false);
    // Nothing while it is hiding; calls OnHide, plays the transition, then FinishHide.
    virtual void Hide(bool instant = false);
    virtual void FinishSlide();
    virtual void FinishHide(); // ends of both transitions; overriding ones call the base
    virtual void Update(float elapsed); // each frame while shown
    virtual void ResolutionChanged(std::int32_t width, std::int32_t height); // the base puts it back in place
    bool Active() const; // from ShowDialog until hidden
    bool IsHiding() const;
    bool IsTransitioning() const;
    std::int32_t DialogWidth = 0;
    std::int32_t DialogHeight = 0; // what it is centred by; 0: the node's size
    // A click outside hides it, from the next showing on.
    bool ClickBackgroundToClose() const;
    void SetClickBackgroundToClose(bool to);
    bool AllowClose = true; // Escape
    bool DismissOnReload = true;
    bool PlayDialogSounds = true;
    std::optional<DialogBlockerInfo> BlockerInfo; // the sheet behind it; {}: none. Set it before ShowDialog
    Callbacks<void()> OnHide;
    Callbacks<void()> OnShowFinish; // kept from showing to showing
    Callbacks<void()> OnHideFinish; // once, then emptied
    Ref<DialogTransitioner> Transitioner; // a slide at first
    // Graphic, overhang and close text count the first time only.
    void SetBottomContextMenu(std::span<const ConsoleButtonData> items, bool includeClose,
        std::string_view backgroundGraphic = "ConsoleContextBG", bool hasOverhang = true,
        std::string_view closeText = {});
    GamepadBottomContextMenu* BottomContextMenu() const;
    void LayoutBottomContextMenu(); // under its right corner
    ConsoleButtonData GetCMBData(
        GamepadButton, std::string_view, std::string_view font, std::int32_t embedHeight) const;
    void DoShake(float strength);
    void DoStaticShake(float strength, float seconds);
    float CurrentShakeOffset = 0;
    void PlaySound(std::string_view name, float volume); // "MouseOver", "MouseOut", "MouseClick", "Purchase"
    void DialogAvailableChanged(); // tells tutorials that its content has come
    virtual void ChangeFocusEvent(IGamepadElementOwner* newOwner);
    // Update the prompts; whoever wants them adds them to the dispatcher's events.
    virtual void WheelShownEvent(bool);

    // As owner: all elements below it, the first as default, B hides it.
};

}
