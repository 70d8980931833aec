/*
 * Runs the pause between two adventures as a timed sequence. Start stores the party, the results
 * and the closing callback, shows the background's start and arms a timer; after three seconds
 * ShowResults opens the panel and pans the background for six. Skip jumps ahead on the same path,
 * and Closed leaves it, either through the callback or by reloading the game. ShowResults
 * dereferences party and info, so Start has to come before it.
 */
#include "game/resetscreen/soft_reset_screen.h"

#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/campaigns/adventure_reward_data.h"
#include "game/game_text.h"
#include "game/resetscreen/reset_adventure_complete_panel.h"
#include "game/resetscreen/reset_background.h"
#include "game/user/party/reset_info.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr float secondsUntilResults = 3, secondsToPan = 6;
constexpr Vector2 skipSize{150, 60};

}

SoftResetScreen::SoftResetScreen(Game& game, engine::ScreenController& controller)
    : GameScreen(game, controller),
      background(New<ResetBackground>()),
      panel(New<ResetAdventureCompletePanel>())
{
    addChild(background);
    addChild(panel);
    // The panel decides when skipping ends: OnShown hides the button, and B on the gamepad then
    // does nothing, because its handler tests the same visibility.
    panel->OnShown = Bind<&SoftResetScreen::HideSkipButton>(this);
    panel->OnContinue = Bind<&SoftResetScreen::Closed>(this);
    skipButton = engine::AddButton(*this, "Button_SimpleGreen", "", skipSize);
    skipButton->SetButtonText(game::Text("SKIP_TEXT"_sym, "Skip"), "Zhavarr20");
    skipButton->OnClick = Bind<&SoftResetScreen::Skip>(this);
}

void SoftResetScreen::Show()
{
    engine::DialogManager::Instance().HideAllActiveDialogs();
    GameScreen::Show();
    // The screen is used for more than one reset, so what the last run left hidden or visible is
    // put back here.
    skipButton->SetVisible(true);
    panel->SetVisible(false);
    if (!engine::IsConsole())
        return;
    skipButton->SetConsoleButton(engine::GamepadButton::B);
    engine::GamepadManager::Instance().PushOwner(*this);
}

void SoftResetScreen::Hide()
{
    GameScreen::Hide();
    // A timer left running would open the results on a hidden screen.
    untilResults.Stop();
    background->StopFire();
    if (engine::IsConsole())
        engine::GamepadManager::Instance().RemoveOwner(*this);
}

void SoftResetScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    background->Cover(width, height);
    const GameSettings& settings = GameSettings::Instance();
    // With a width of 1920 and an unsafe side of 40, x is 1920 - 40 - 150 = 1730.
    skipButton->SetPosition({float(width - settings.UnsafeSpaceSide()) - skipSize.x,
        float(height - settings.UnsafeSpaceEnd()) - skipSize.y});
    // A hidden panel can wait, as ShowResults lays it out when it opens.
    if (panel->Visible())
        panel->Layout(width, height);
}

// --- From the results to the next adventure

void SoftResetScreen::Start(QuellaneGameInstance& of, ResetInfo& result, Callback<void()> closed)
{
    party = &of;
    info = &result;
    onClosed = std::move(closed);
    background->ShowStart();
    untilResults.Start(secondsUntilResults, Bind<&SoftResetScreen::ShowResults>(this));
}

void SoftResetScreen::ShowResults()
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    panel->SetVisible(true);
    panel->Layout(screen.ScreenWidth, screen.ScreenHeight);
    panel->Show(*party, *info);
    background->PanUp(secondsToPan);
}

void SoftResetScreen::Skip()
{
    // Stopped first, so that the timer can't call ShowResults a second time. FinishPan has to
    // follow ShowResults, which begins the pan.
    untilResults.Stop();
    if (!panel->Visible())
        ShowResults();
    background->FinishPan();
    panel->ShowAll();
}

void SoftResetScreen::HideSkipButton()
{
    skipButton->SetVisible(false);
}

void SoftResetScreen::Closed()
{
    // A new party is made by loading everything anew.
    const bool hasNewParty = std::ranges::any_of(party->ResetHandler().GetLastResetObjectiveRewards(),
        [](const AdventureRewardData* reward) { return reward->Type == RewardType::GameInstance; });
    // The reload replaces the callback: onClosed is not called on this path.
    if (hasNewParty) {
        Hide();
        Game::Instance().ClearAndReload();
        return;
    }
    onClosed.CallOnce();
    Hide();
}

// --- Gamepad

bool SoftResetScreen::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return true;
    if (button == engine::GamepadButton::B && skipButton->Visible())
        Skip();
    else if (button == engine::GamepadButton::A && panel->CanContinue())
        panel->Continue();
    return true;
}

engine::GamepadPriority SoftResetScreen::GetGamepadPriority() const
{
    return engine::GamepadPriority::SoftReset;
}

}
