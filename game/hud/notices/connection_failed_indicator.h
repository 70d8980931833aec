#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/names.h"

namespace game
{

// Says that progress can't be saved, for how long, and lets the player try again. The owner adds and removes it.
class ConnectionFailedIndicator : public engine::Drawable
{
public:
    ConnectionFailedIndicator();
    void Show(QuellaneGameInstance*); // the party whose save failed; none: the account's did
    void Hide();
    float Width() const override;
    float Height() const override;

private:
    void RetryClicked();
    void AllowRetry();
    void Saved(bool success);
    void Update(float elapsed);

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> message;
    Ref<engine::Drawable> time;
    Ref<engine::DrawableButton> retry;
    QuellaneGameInstance* party = nullptr;
    float secondsShown = 0;
    engine::SimpleTimer retryTimer;
};

}
