#pragma once

#include "engine/core/simple_timer.h"
#include "engine/ui/forward.h"
#include "game/dialogs/message_dialog.h"

namespace game
{

// Waits for a known time and leaves by itself. Time counts from its arrival, whatever the game's speed, also when the
// player has closed the box.
// Nothing in the game makes one yet.
class KnownWaitMessageBox : public MessageDialog
{
public:
    explicit KnownWaitMessageBox(engine::Drawable* parentClip);
    void Show(
        std::string_view message, float seconds, Callback<void()> waited, const std::optional<ScrollingParams>& scroll);
    void FinishSlide() override;

private:
    void ShowProgress(float passed);
    void WaitFinished();

    Ref<engine::ProgressBar> progress;
    engine::SimpleTimer timer;
    float duration = 0;
    Callback<void()> callback;
};

}
