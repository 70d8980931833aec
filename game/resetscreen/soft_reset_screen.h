#pragma once

#include "engine/app/game_screen.h"
#include "engine/core/simple_timer.h"
#include "engine/display/forward.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/app/forward.h"
#include "game/names.h"
#include "game/resetscreen/forward.h"
#include "game/user/forward.h"

namespace game
{

// Between two adventures of a party: a view that pans upwards, and the results of the one that ended. The game makes it
// for the first reset and keeps it.
class SoftResetScreen : public engine::GameScreen, public engine::IGamepadElementOwner
{
public:
    SoftResetScreen(Game& game, engine::ScreenController& controller);
    base::Object& AsObject() override { return *this; }
    void Start(QuellaneGameInstance& party, ResetInfo& info, Callback<void()> closed); // after Show

    void Show() override;
    void Hide() override;
    void Resize(std::int32_t width, std::int32_t height) override;

    engine::GamepadElements GetAllGamepadElements() const override { return {}; }
    engine::IGamepadElement* GetDefaultGamepadElement() const override { return nullptr; }
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    engine::GamepadPriority GetGamepadPriority() const override;

private:
    void ShowResults();
    void Skip();
    void HideSkipButton();
    void Closed();

    Ref<ResetBackground> background;
    Ref<ResetAdventureCompletePanel> panel;
    Ref<engine::DrawableButton> skipButton;
    engine::SimpleTimer untilResults;
    QuellaneGameInstance* party = nullptr;
    Ref<ResetInfo> info;
    Callback<void()> onClosed;
};

}
