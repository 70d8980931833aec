#pragma once

#include "base/singleton.h"
#include "engine/names.h"
#include "engine/ui/dialogs/message_box.h"
#include "engine/ui/dialogs/transition_type.h"
#include "engine/ui/dialogs/use_layer.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

// Owns all dialogs and the layers of the interface. A dialog that has left waits for its next use; two that are open
// at a time are two objects.
//
// A class is named without its namespace, "NewsDialog"_sym; no two dialogs share a name. Derived classes don't count.
class DialogManager : public base::Object, public base::Singleton<DialogManager>
{
public:
    DialogManager();

    // --- Dialogs

    // A closed dialog in the state of its last use, or a new one.
    template <class T>
    T& GetDialog(UseLayer layer = UseLayer::Dialogs)
    {
        if (Dialog* free = Find(typeid(T), false, layer))
            return static_cast<T&>(*free);
        const Ref<T> made = New<T>(LayerNode(layer));
        Keep(*made);
        return *made;
    }
    template <class T>
    T* GetActiveDialog(UseLayer layer = UseLayer::Dialogs) const
    {
        return static_cast<T*>(Find(typeid(T), true, layer));
    }
    Dialog* GetActiveDialog(Symbol className, UseLayer layer = UseLayer::Dialogs) const;
    bool IsOpen(Symbol className) const; // on any layer, and not hiding
    std::vector<Dialog*> GetAllActiveDialogs(Symbol className) const; // the oldest first
    std::vector<Dialog*> ActiveDialogs() const;
    std::int32_t ActiveDialogCount() const; // without dialogs with PlayGoesOn
    Dialog* GetTopDialog() const; // not on the tutorial layer, nor one with PlayGoesOn
    void HideAllActiveDialogs(); // at once
    void ForgetClosedDialogs(); // dialogs opened later are made anew, for the desktop or consoles
    void DismissReloadDialogs(); // closes dialogs with DismissOnReload

    Event<void()> ActiveDialogsChanged;
    Event<void()> LastDialogWasClosed;
    Event<void(Dialog&, TransitionType)> DialogOpenOrClosed; // the dialog begins to move
    Event<void(Symbol className, TransitionType)> DialogTransitioned; // the dialog has arrived or left
    Event<void(Symbol className)> DialogAvailableChanged;

    // --- Layers, from back to front. A tooltip over a dialog goes into the dialog layer.

    Drawable* UILayer() const { return uiLayer; }
    Drawable* TooltipLayer() const { return tooltipLayer; }
    Drawable* MidLayer() const { return midLayer; }
    Drawable* GetDialogLayer() const; // in the mid layer
    Drawable* TutorialLayer() const { return tutorialLayer; }
    Drawable* OverLayer() const { return overLayer; }
    Drawable* DialogOverLayer() const; // in the over layer
    std::int32_t ActiveBlockers() const;
    void UpdateBlockers(); // after changing the BlockerInfo of an open dialog

    void Center(Drawable& node); // on the screen, by the node's size
    void CenterBottom(Drawable& node, std::int32_t fromBottom);

    // --- Boxes for every use

    MessageBox& ShowMessageBox(std::string_view message, std::string_view okText, std::string_view closeText = {},
        Callback<void(bool ok)> answered = {}, const MessageBox::Options& options = {});
    // Close it with Hide. One that is hidden before the delay is over is never seen.
    LoadingTextBox& ShowLoadingTextBox(std::string_view message, float delay = 0, bool initialTransparent = false,
        bool alwaysTransparent = false, Vector2 offset = {});
    void ShowDownloadingBox(std::string_view name, platform::WebRequest& request, float delay, bool initialTransparent,
        bool alwaysTransparent);
    void ShowDownloadingBoxSubtle(std::string_view name, platform::WebRequest& request, float delay,
        bool initialTransparent, bool alwaysTransparent);
    void ShowNotification(std::string_view message, float seconds);
    void ShowErrorBox(std::string_view message, float seconds);
    void ShowExceptionLog(std::string_view exception);
    void ShowCorvelGameEngineStatsDialog();

    // --- For start-up

    void SetUILayer(Drawable& layer);
    void SetTooltipLayer(Drawable& layer);
    void SetMidLayer(Drawable& layer);
    void SetTutorialLayer(Drawable& layer);
    void SetOverLayer(Drawable& layer);
    void Enable();
    void ResolutionChanged(std::int32_t width, std::int32_t height);
    void AddDialogToUpdate(Dialog& dialog); // ShowDialog does it

private:
    Dialog* Find(const std::type_info& type, bool active, UseLayer layer) const;
    Drawable* LayerNode(UseLayer layer) const;
    void Keep(Dialog& made);
    void Update(float elapsed);

    std::vector<Ref<Dialog>> dialogs; // all that were ever made
    std::vector<Dialog*> dialogsToUpdate;
    Ref<DialogLayer> dialogLayer;
    Ref<DialogLayer> dialogOverLayer;
    Ref<Drawable> uiLayer;
    Ref<Drawable> tooltipLayer;
    Ref<Drawable> midLayer;
    Ref<Drawable> tutorialLayer;
    Ref<Drawable> overLayer;
};

}
