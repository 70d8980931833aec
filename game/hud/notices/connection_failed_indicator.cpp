/*
 * Shows a panel that counts up the time since saving began to fail and lets the player force a
 * save. Show starts a count that runs on every frame in real time, and Hide ends it; neither puts
 * the panel on the screen or takes it off. A click on the button goes to the party's save if Show
 * was given a party, otherwise to the account's, and the result comes back through Saved. When the
 * save handler retries by itself, the button stays disabled and Show starts no count.
 */
#include "game/hud/notices/connection_failed_indicator.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_time.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"

namespace game
{

namespace
{

constexpr Vector2 size{200, 100};
constexpr float retryPause = 60; // seconds
constexpr std::string_view source = "ConnectionFailedIndicator";

// The save handler retries by itself.
bool SavesRetryAlone()
{
    return GameSettings::Instance().UseNewSaveHandler;
}

}

ConnectionFailedIndicator::ConnectionFailedIndicator()
    : background(engine::AddPanel(*this, "BGThin", {0, 0, size.x, size.y}))
{
    const engine::LabelLook look{.width = size.x, .align = "center", .color = Color::White};
    message = engine::AddLabel(*this,
        game::Text("CONNECTIONFAILEDINDICATOR_UNABLE_TO_TEXT"_sym, "Unable to save progress"), "Zhavarr14", look);
    message->SetY(10);
    time = engine::AddLabel(*this, engine::Utils::FormatFixedSizeCountdown(0), "Zhavarr14", look);
    time->SetY(message->Y() + message->TextHeight() + 5);
    retry = engine::AddButton(*this, "Button_SimpleBlue", "Retry");
    retry->OnClick = Bind<&ConnectionFailedIndicator::RetryClicked>(this);
    retry->SetPosition({(size.x - retry->Width()) / 2, time->Y() + time->TextHeight() + 5});
}

float ConnectionFailedIndicator::Width() const
{
    return size.x;
}

float ConnectionFailedIndicator::Height() const
{
    return size.y;
}

void ConnectionFailedIndicator::Show(QuellaneGameInstance* whose)
{
    party = whose;
    retry->SetEnabled(!SavesRetryAlone());
    // Leaves before the frame callback is added, so the line for the time is cleared and Show
    // starts no count.
    if (SavesRetryAlone())
        return engine::ChangeText(*time, "");
    secondsShown = 0;
    // Writes the zero at once, so that the time of an earlier showing isn't seen until the next
    // frame.
    Update(0);
    engine::EnterFrameManager::Instance().Add(
        this, Bind<&ConnectionFailedIndicator::Update>(this), engine::FrameTime::Real);
}

void ConnectionFailedIndicator::Hide()
{
    engine::EnterFrameManager::Instance().Remove(this);
}

void ConnectionFailedIndicator::Update(float elapsed)
{
    secondsShown += elapsed;
    engine::ChangeText(*time, engine::Utils::FormatFixedSizeCountdown(secondsShown));
}

void ConnectionFailedIndicator::RetryClicked()
{
    // Disabled before the save is asked for, so that a second click can't send another. Only the
    // timer or a new Show enables it again; the save's result doesn't.
    retry->SetEnabled(false);
    retryTimer.Start(
        retryPause, Bind<&ConnectionFailedIndicator::AllowRetry>(this), engine::Repeat::Once, engine::FrameTime::Real);
    const auto saved = Bind<&ConnectionFailedIndicator::Saved>(this);
    if (party)
        party->ForceSave(saved, false, {}, source);
    else
        UserData::Instance().ForceSave(saved, false, {}, false, source);
}

void ConnectionFailedIndicator::AllowRetry()
{
    retry->SetEnabled(!SavesRetryAlone());
}

// Any successful save hides the indicator.
void ConnectionFailedIndicator::Saved(bool success)
{
    // After a failure nothing changes here: the count goes on and the button waits for its timer.
    if (success)
        GameDialogs::Instance().ShowPrettyMessageBox(game::Text("RECONNECTED_TEXT"_sym, "Reconnected!"), "Ok!");
}

}
