/*
 * Keeps a dialog open for as long as a web request runs. Show takes the request and opens the
 * dialog with its contents hidden, and Appear reveals them, at once or after the delay. Update
 * then passes the progress to the bar and calls Hide when the request is done.
 */
#include "engine/ui/dialogs/downloading_box.h"

#include "base/text.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "platform/web/web_request.h"

namespace engine
{

namespace
{

constexpr Rect box{0, 0, 270, 110};

}

DownloadingBox::DownloadingBox(Drawable* parentClip) : Dialog(parentClip), contents(New<Drawable>())
{
    addChild(contents);
    AddPanel(*contents, "GameList_PopUpBg", box);
    loadingCircle = AddGraphic(*contents, "LoadingCircle");
    nameText = AddLabel(*contents, "", "Zhavarr14", {.at = {0, 10}, .width = box.width, .align = "center"});
    DialogWidth = std::int32_t(box.width);
    DialogHeight = std::int32_t(box.height);
    PlayDialogSounds = false;
    BlockerInfo = {};
}

void DownloadingBox::Show(
    std::string_view name, platform::WebRequest& request, float delay, bool initialTransparent, bool alwaysTransparent)
{
    currentRequest = &request;
    transparent = alwaysTransparent;
    const float circle = loadingCircle->Width();
    loadingCircle->SetPosition({circle, box.height / 2});
    loadingCircle->gotoAndPlay(0);
    // Made at the first Show and kept for later ones. It is centred in the space right of the
    // circle: a circle 40 wide puts it at 40 + (270 - 40 - 160) / 2 = 75.
    if (!progress)
        progress = New<DownloadProgress>(*contents,
            Vector2{circle + (box.width - circle - DownloadProgress::Size.x) / 2,
                (box.height - DownloadProgress::Size.y) / 2});
    ChangeText(*nameText, base::Concat("Downloading: ", base::Split(name, "/").back()));
    contents->SetVisible(false);
    BlockerInfo = initialTransparent ? std::optional(DialogBlockerInfo(DialogBlockerInfo::Invisible)) : std::nullopt;
    if (delay > 0)
        delayTimer.Start(delay, Bind<&DownloadingBox::Appear>(this));
    else
        Appear();
    ShowDialog();
}

void DownloadingBox::Appear()
{
    contents->SetVisible(true);
    BlockerInfo = transparent ? DialogBlockerInfo(DialogBlockerInfo::Invisible) : DialogBlockerInfo();
    // After a delay the dialog is already open, so the manager has to be told of the changed
    // blocker.
    DialogManager::Instance().UpdateBlockers();
}

void DownloadingBox::Update(float)
{
    // Hide has dropped the request; an Update that still follows has nothing to show.
    if (!currentRequest)
        return;
    progress->Show(currentRequest->Progress());
    if (currentRequest->IsDone())
        Hide();
}

void DownloadingBox::Hide(bool instant)
{
    // Otherwise the end of the delay would bring back the contents and the blocker of a dialog
    // that was hidden.
    delayTimer.Stop();
    currentRequest = nullptr;
    Dialog::Hide(instant);
}

}
