#pragma once

#include "base/singleton.h"
#include "engine/display/forward.h"
#include "engine/names.h"
#include "engine/ui/dialogs/message_box.h"
#include "engine/ui/dialogs/use_layer.h"
#include "engine/ui/forward.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

// A class's name is the one without namespace, "NewsDialog"_sym; no two dialogs share one. Classes match exactly,
// derived ones don't.
class DialogManager : public base::Object, public base::Singleton<DialogManager>
{
public:
    // A free pooled one as its last use left it, or a new one. Two at a time are two objects.
    template <class T>
    T& GetDialog(UseLayer = UseLayer::Dialogs);
    template <class T>
    T* GetActiveDialog(UseLayer = UseLayer::Dialogs);
    // The shown one; the second needs no header.
    Dialog* GetActiveDialog(Symbol className, UseLayer = UseLayer::Dialogs) const;
    // Shown and not hiding, on any layer. For every static IsOpen of a dialog but MainMenuDialog,
    // ConsoleModalMenuDialog, LoadFormationRecallMessageBox, whose ends after the transition: GetActiveDialog(name).
    bool IsOpen(Symbol className) const;
    std::vector<Dialog*> GetAllActiveDialogs(Symbol className) const;
    std::vector<Dialog*> ActiveDialogs() const;
    std::int32_t ActiveDialogCount() const;
    Dialog* GetTopDialog() const; // of DialogsOver, else of Dialogs
    std::int32_t ActiveBlockers() const;
    Drawable* UILayer() const;
    Drawable* TooltipLayer() const;
    Drawable* MidLayer() const;
    Drawable* GetDialogLayer() const; // in the one before; a tooltip over a dialog goes here
    Drawable* TutorialLayer() const;
    Drawable* OverLayer() const;
    Drawable* DialogOverLayer() const; // in the one before
    void SetUILayer(Drawable&);
    void SetTooltipLayer(Drawable&);
    void SetMidLayer(Drawable&);
    void SetTutorialLayer(Drawable&);
    void SetOverLayer(Drawable&);
    void Enable();
    void ResolutionChanged(std::int32_t width, std::int32_t height); // start-up
    void HideAllActiveDialogs(); // at once
    void DismissReloadDialogs(); // those that allow it
    void AddDialogToUpdate(Dialog&); // only for dialogs shown without ShowDialog
    void Center(Drawable&);
    void CenterBottom(Drawable&, std::int32_t fromBottom);
    void UpdateBlockers();
    Event<void()> ActiveDialogsChanged;
    Event<void()> LastDialogWasClosed;
    Event<void(Dialog&, TransitionType)> DialogOpenOrClosed; // when a transition begins
    Event<void(Symbol className, TransitionType)> DialogTransitioned; // when it has ended
    Event<void(Symbol className)> DialogAvailableChanged;
    MessageBox& ShowMessageBox(std::string_view message, std::string_view okText, std::string_view closeText = {},
        Callback<void(bool ok)> = {}, const MessageBox::Options& = {});
    // Hide it with Hide().
    LoadingTextBox& ShowLoadingTextBox(std::string_view message, float delay = 0, bool initialTransparent = false,
        bool alwaysTransparent = false, Vector2 offset = {});
    void ShowDownloadingBox(
        std::string_view name, platform::WebRequest&, float delay, bool initialTransparent, bool alwaysTransparent);
    void ShowDownloadingBoxSubtle(
        std::string_view name, platform::WebRequest&, float delay, bool initialTransparent, bool alwaysTransparent);
    void ShowNotification(std::string_view, float seconds);
    void ShowErrorBox(std::string_view, float seconds);
    void ShowExceptionLog(std::string_view);
    void ShowCorvelGameEngineStatsDialog();
};

}
