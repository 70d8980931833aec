/*
 * Shows a download in a box that fades in and out by itself instead of going through ShowDialog.
 * Show therefore marks the box as active and registers it for updates, and FadeIn puts it into its
 * parent. Update watches the request and calls Hide when it is done or stands still; the request
 * is kept until FinishHide.
 */
#include "engine/ui/dialogs/downloading_box_subtle.h"

#include "base/text.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "platform/web/web_request.h"

namespace engine
{

namespace
{

constexpr Rect box{0, 0, 300, 80};
constexpr std::size_t longestName = 40;
constexpr float longestStandstill = 5; // seconds

}

DownloadingBoxSubtle::DownloadingBoxSubtle(Drawable* parentClip) : Dialog(parentClip), nameText(New<DropShadowText>())
{
    AddPanel(*this, "GameList_PopUpBg", box);
    // The bar lies at (300 - 160) / 2 = 70 across and 80 - 48 = 32 down.
    progress = New<DownloadProgress>(*this, Vector2{(box.width - DownloadProgress::Size.x) / 2, box.height - 48});
    nameText->SetTextAreaWidth(box.width);
    nameText->SetY(15);
    addChild(nameText);
    DialogWidth = std::int32_t(box.width);
    DialogHeight = std::int32_t(box.height);
    PlayDialogSounds = locksControls = false;
    PlayGoesOn = true;
    BlockerInfo = {};
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void DownloadingBoxSubtle::Show(std::string_view name, platform::WebRequest& request, float delay)
{
    currentRequest = &request;
    active = true;
    // The box is used again for later downloads, so whatever the last one left behind is reset
    // here.
    fadingOut = false;
    received = 0;
    standstill = 0;
    SetY(float(EngineSettings::Instance().ScreenHeight) - box.height);
    nameText->SetText(base::Concat(DownloadingText, " ", base::FirstUnits(base::Split(name, "/").back(), longestName)),
        "Zhavarr12", "center");
    // Registered before the delay is over, so that a download that finishes during it is noticed
    // and the box never appears.
    DialogManager::Instance().AddDialogToUpdate(*this);
    if (delay > 0)
        delayTimer.Start(delay, Bind<&DownloadingBoxSubtle::FadeIn>(this));
    else
        FadeIn();
}

void DownloadingBoxSubtle::FadeIn()
{
    ParentClip()->addChildAt(this, -1);
    SetAlpha(0);
    fadeTween.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::QuadEaseIn, 0, 1, 0.3f);
    // The tween may still hold the handler of an earlier FadeOut, which would hide the box as soon
    // as it had faded in.
    fadeTween.OnFinish = nullptr;
}

void DownloadingBoxSubtle::FadeOut()
{
    fadingOut = true;
    fadeTween.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::QuadEaseOut, 1, 0, 0.3f);
    fadeTween.OnFinish = Bind<&DownloadingBoxSubtle::HideAtOnce>(this);
}

void DownloadingBoxSubtle::Update(float elapsed)
{
    if (!currentRequest)
        return;
    progress->Show(currentRequest->Progress());
    // A single new byte sets the time back to 0. With updates every 0.5 seconds and nothing
    // received, the tenth reaches 5, which isn't yet too long, and the eleventh hides the box.
    standstill = currentRequest->Received() == received ? standstill + elapsed : 0;
    received = currentRequest->Received();
    if (currentRequest->IsDone() || standstill > longestStandstill)
        Hide();
}

// During the delay there is nothing to fade. Later, Update calls this again while the box fades,
// as the request is still there; without the check of fadingOut each call would start the fade
// anew.
void DownloadingBoxSubtle::Hide(bool)
{
    if (delayTimer.Active()) {
        delayTimer.Stop();
        HideAtOnce();
    } else if (active && !fadingOut) {
        FadeOut();
    }
}

void DownloadingBoxSubtle::FinishHide()
{
    currentRequest = nullptr;
    Dialog::FinishHide();
}

}
