#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/download_progress.h"

namespace platform
{
class WebRequest;
}

namespace engine
{

// Like DownloadingBox, but small, at the lower edge of the screen, and clicks go through it: play goes on. It lies over
// other buttons, so it leaves when the download stands still.
class DownloadingBoxSubtle : public Dialog
{
public:
    explicit DownloadingBoxSubtle(Drawable* parentClip);
    void Show(std::string_view name, platform::WebRequest& request, float delay);
    void Update(float elapsed) override;
    void Hide(bool instant = false) override; // at once during the delay, else it fades
    void FinishHide() override;

    static inline std::string DownloadingText = "Downloading:"; // set in the player's language

private:
    void FadeIn();
    void FadeOut();
    void HideAtOnce() { Dialog::Hide(true); }

    Ref<Drawable> nameText;
    Ref<DownloadProgress> progress;
    Ref<platform::WebRequest> currentRequest;
    SimpleTimer delayTimer;
    SimpleTween fadeTween;
    bool fadingOut = false;
    std::int64_t received = 0; // bytes
    float standstill = 0; // seconds since the last of them
};

}
