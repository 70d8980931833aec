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

// Shows how far a download is, and leaves when it is done. DialogManager::ShowDownloadingBox shows it.
// Nothing in the game makes one yet.
class DownloadingBox : public Dialog
{
public:
    explicit DownloadingBox(Drawable* parentClip);
    // Shows only the last part of a path or address. During the delay only the blocker is there, if it is to be
    // transparent at first.
    void Show(std::string_view name, platform::WebRequest& request, float delay, bool initialTransparent,
        bool alwaysTransparent);
    void Update(float elapsed) override;
    void Hide(bool instant = false) override;

private:
    void Appear();

    Ref<Drawable> contents;
    Ref<Drawable> loadingCircle;
    Ref<Drawable> nameText;
    Ref<DownloadProgress> progress;
    Ref<platform::WebRequest> currentRequest;
    bool transparent = false;
    SimpleTimer delayTimer;
};

}
