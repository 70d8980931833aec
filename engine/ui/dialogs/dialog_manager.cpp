/*
 * Keeps the dialogs it is given and finds them again by type or name, state and layer. Two dialog
 * layers are made here and hung into nodes that other code supplies; a dialog on the over layer
 * counts as the top one before those on the other. After Enable, Update runs as an
 * EnterFrameManager callback, drops closed dialogs from its list and updates the rest. The box
 * methods at the end get a dialog from GetDialog, set its position or offset where needed, and
 * call its Show.
 */
#include "engine/ui/dialogs/dialog_manager.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/corvel_game_engine_stats_dialog.h"
#include "engine/ui/dialogs/dialog_layer.h"
#include "engine/ui/dialogs/dialog_transitioner_slide.h"
#include "engine/ui/dialogs/downloading_box.h"
#include "engine/ui/dialogs/downloading_box_subtle.h"
#include "engine/ui/dialogs/error_box.h"
#include "engine/ui/dialogs/exception_log_dialog.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/dialogs/notification.h"

namespace engine
{

DialogManager::DialogManager()
    : dialogLayer(New<DialogLayer>("DialogLayer")),
      dialogOverLayer(New<DialogLayer>("DialogOverLayer"))
{
}

// --- Dialogs

Dialog* DialogManager::Find(const std::type_info& type, bool active, UseLayer layer) const
{
    const Drawable* node = LayerNode(layer);
    // The type must match exactly, so a subclass isn't returned for its base. The layer is
    // compared too, because a dialog keeps the parentClip from its constructor.
    for (Dialog* dialog : dialogs)
        if (dialog->Active() == active && dialog->ParentClip() == node && typeid(*dialog) == type)
            return dialog;
    return nullptr;
}

void DialogManager::Keep(Dialog& made)
{
    made.SetName(std::string(made.DialogName().Text()));
    dialogs.push_back(&made);
}

Dialog* DialogManager::GetActiveDialog(Symbol className, UseLayer layer) const
{
    // Active stays true until a dialog has left, so one that is still moving out can be returned
    // here, though IsOpen leaves it out.
    for (Dialog* dialog : GetAllActiveDialogs(className))
        if (dialog->ParentClip() == LayerNode(layer))
            return dialog;
    return nullptr;
}

bool DialogManager::IsOpen(Symbol className) const
{
    return std::ranges::any_of(
        dialogs, [&](const Dialog* d) { return d->Active() && !d->IsHiding() && d->DialogName() == className; });
}

std::vector<Dialog*> DialogManager::GetAllActiveDialogs(Symbol className) const
{
    std::vector<Dialog*> named = ActiveDialogs();
    std::erase_if(named, [&](const Dialog* dialog) { return dialog->DialogName() != className; });
    return named;
}

std::vector<Dialog*> DialogManager::ActiveDialogs() const
{
    // A list of its own, so that callers can loop over it while Hide and its listeners change
    // dialogs.
    std::vector<Dialog*> active;
    std::ranges::copy_if(dialogs, std::back_inserter(active), &Dialog::Active, &Ref<Dialog>::Get);
    return active;
}

std::int32_t DialogManager::ActiveDialogCount() const
{
    return std::int32_t(
        std::ranges::count_if(dialogs, [](const Dialog* dialog) { return dialog->Active() && !dialog->PlayGoesOn; }));
}

Dialog* DialogManager::GetTopDialog() const
{
    Dialog* over = dialogOverLayer->GetTopDialog();
    return over ? over : dialogLayer->GetTopDialog();
}

void DialogManager::HideAllActiveDialogs()
{
    for (Dialog* dialog : ActiveDialogs())
        dialog->Hide(true);
}

void DialogManager::ForgetClosedDialogs()
{
    std::erase_if(dialogs, [](const Dialog* dialog) { return !dialog->Active(); });
}

void DialogManager::DismissReloadDialogs()
{
    for (Dialog* dialog : ActiveDialogs())
        if (dialog->DismissOnReload && !dialog->IsHiding()) {
            // Set before Hide, which starts the transition out; ShowDialog clears it again.
            dialog->Transitioner->Dismisses = true;
            dialog->Hide();
            if (dialog->Active() && !dialog->IsHiding()) // Hide only went back a page
                dialog->Hide(true);
        }
}

void DialogManager::AddDialogToUpdate(Dialog& dialog)
{
    // A dialog closed and shown again between two passes is still in the list, and a second entry
    // would update it twice per pass.
    if (std::ranges::find(dialogsToUpdate, &dialog) == dialogsToUpdate.end())
        dialogsToUpdate.push_back(&dialog);
}

void DialogManager::Update(float elapsed)
{
    // Closed dialogs leave the list here and not when they hide. LastDialogWasClosed is called
    // just in the pass that removes the final entry: later passes erase 0 and stop at the first
    // condition.
    if (std::erase_if(dialogsToUpdate, [](const Dialog* dialog) { return !dialog->Active(); })
        && dialogsToUpdate.empty())
        LastDialogWasClosed();
    // Loops over a copy, since an Update may show a dialog and so add to the list. Active is asked
    // again because an earlier Update may have closed this one.
    for (Dialog* dialog : std::vector(dialogsToUpdate))
        if (dialog->Active())
            dialog->Update(elapsed);
}

// --- Layers

Drawable* DialogManager::LayerNode(UseLayer layer) const
{
    switch (layer) {
    case UseLayer::Tutorial:
        // This node comes straight from SetTutorialLayer, so that call must come before a dialog
        // is made for it. GetTopDialog, ActiveBlockers and UpdateBlockers don't look at it.
        return tutorialLayer;
    case UseLayer::DialogsOver:
        return dialogOverLayer;
    case UseLayer::Dialogs:
        break;
    }
    return dialogLayer;
}

Drawable* DialogManager::GetDialogLayer() const
{
    return dialogLayer;
}

Drawable* DialogManager::DialogOverLayer() const
{
    return dialogOverLayer;
}

void DialogManager::SetUILayer(Drawable& layer)
{
    uiLayer = &layer;
    layer.SetName("UI Layer");
}

void DialogManager::SetTooltipLayer(Drawable& layer)
{
    tooltipLayer = &layer;
    layer.SetName("Tooltip Layer");
}

void DialogManager::SetMidLayer(Drawable& layer)
{
    midLayer = &layer;
    layer.SetName("Mid Layer");
    layer.addChild(dialogLayer);
}

void DialogManager::SetTutorialLayer(Drawable& layer)
{
    tutorialLayer = &layer;
    layer.SetName("Tutorial Layer");
}

void DialogManager::SetOverLayer(Drawable& layer)
{
    overLayer = &layer;
    layer.SetName("Over Layer");
    layer.addChild(dialogOverLayer);
}

void DialogManager::Enable()
{
    EnterFrameManager::Instance().Add(this, Bind<&DialogManager::Update>(this));
}

std::int32_t DialogManager::ActiveBlockers() const
{
    return dialogLayer->ActiveBlockers() + dialogOverLayer->ActiveBlockers();
}

void DialogManager::UpdateBlockers()
{
    dialogLayer->UpdateBlockers();
    dialogOverLayer->UpdateBlockers();
}

void DialogManager::ResolutionChanged(std::int32_t width, std::int32_t height)
{
    dialogLayer->ResolutionChanged();
    dialogOverLayer->ResolutionChanged();
    // Only active dialogs are told; a hidden one has to lay itself out when it is shown again.
    for (Dialog* dialog : ActiveDialogs())
        dialog->ResolutionChanged(width, height);
}

void DialogManager::Center(Drawable& node)
{
    const EngineSettings& screen = EngineSettings::Instance();
    Vector2 offset;
    // Offsets such as those set by ShowLoadingTextBox count only for a dialog that uses the slide.
    if (const auto* dialog = dynamic_cast<const Dialog*>(&node))
        if (const auto* slide = dynamic_cast<const DialogTransitionerSlide*>(dialog->Transitioner.Get()))
            offset = {slide->TargetOffsetX, slide->TargetOffsetY};
    // The size is cut to whole pixels and the result rounded down: 1280 and 601.7 give 679 * 0.5 =
    // 339.5, so 339. A node larger than the screen gets a negative position.
    const auto middle
        = [](std::int32_t room, float size) { return std::floor(float(room - std::int32_t(size)) * 0.5f); };
    node.SetPosition(
        offset + Vector2{middle(screen.ScreenWidth, node.Width()), middle(screen.ScreenHeight, node.Height())});
}

void DialogManager::CenterBottom(Drawable& node, std::int32_t fromBottom)
{
    const EngineSettings& screen = EngineSettings::Instance();
    // Y places the node's origin fromBottom above the lower edge: 720 and 40 give 680. X is
    // divided as an integer, so 1280 and 601.5 give 678 / 2 + 1 = 340.
    node.SetPosition({float(std::int32_t(float(screen.ScreenWidth) - node.Width()) / 2 + 1),
        float(screen.ScreenHeight - fromBottom)});
}

// --- Boxes

MessageBox& DialogManager::ShowMessageBox(std::string_view message, std::string_view okText, std::string_view closeText,
    Callback<void(bool ok)> answered, const MessageBox::Options& options)
{
    auto& box = GetDialog<MessageBox>(options.overLayer ? UseLayer::DialogsOver : UseLayer::Dialogs);
    box.Show(message, okText, closeText, std::move(answered), options);
    return box;
}

LoadingTextBox& DialogManager::ShowLoadingTextBox(
    std::string_view message, float delay, bool initialTransparent, bool alwaysTransparent, Vector2 offset)
{
    auto& box = GetDialog<LoadingTextBox>(UseLayer::DialogsOver);
    // The cast isn't checked, so LoadingTextBox must keep the slide as its Transitioner. Both
    // offsets are written at each call, because a reused box still has the last ones.
    auto& slide = static_cast<DialogTransitionerSlide&>(*box.Transitioner);
    slide.TargetOffsetX = offset.x;
    slide.TargetOffsetY = offset.y;
    box.Show(message, delay, initialTransparent, alwaysTransparent);
    return box;
}

void DialogManager::ShowDownloadingBox(
    std::string_view name, platform::WebRequest& request, float delay, bool initialTransparent, bool alwaysTransparent)
{
    GetDialog<DownloadingBox>().Show(name, request, delay, initialTransparent, alwaysTransparent);
}

void DialogManager::ShowDownloadingBoxSubtle(
    std::string_view name, platform::WebRequest& request, float delay, bool, bool)
{
    auto& box = GetDialog<DownloadingBoxSubtle>();
    Center(box);
    box.Show(name, request, delay);
}

void DialogManager::ShowNotification(std::string_view message, float seconds)
{
    GetDialog<Notification>().Show(message, seconds);
}

void DialogManager::ShowErrorBox(std::string_view message, float seconds)
{
    GetDialog<ErrorBox>().Show(message, seconds);
}

void DialogManager::ShowExceptionLog(std::string_view exception)
{
    if (!GetActiveDialog<ExceptionLogDialog>()) // the first exception matters most
        GetDialog<ExceptionLogDialog>().Show(exception);
}

void DialogManager::ShowCorvelGameEngineStatsDialog()
{
    GetDialog<CorvelGameEngineStatsDialog>().Show();
}

}
