/*
 * Starts a battle party on a console screen with a joystick and gives tests the means to play it:
 * Begin once, then Open, Press and Push, with Play in between to let time pass. Calls to the
 * server end in one function that notes the name in asked and returns answer, so a test sets
 * answer before the step that asks.
 */
#pragma once

#include "engine/core/enter_frame_manager.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/console/menu/console_modal_menu_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/support/server_answers.h"

// A party with the interface for gamepads. The test presses the buttons and answers for the server.
class ConsoleMenuWorld : public BattleParty
{
protected:
    void Begin(const std::string& definitions, const Start& start = {.heroes = {{.id = 1001}}, .watched = true})
    {
        Logs = false;
        engine::EngineSettings& screen = engine::EngineSettings::Instance();
        screen.IsConsole = true;
        screen.ScreenWidth = 1920;
        screen.ScreenHeight = 1080;
        platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        Define(definitions);
        // The definitions, the dialog layers and the gamepad are ready before the party starts on
        // top of them.
        game::MakeDialogLayers(*root);
        engine::GamepadManager::Instance().Initialize();
        BattleParty::Begin(start);
    }
    void TearDown() override { platform::Input::SetJoystickNames({}); }

    static void Play(float seconds)
    {
        // Time passes in whole frames of 0.05 seconds, so Play(0.01f) still runs one.
        for (float t = 0; t < seconds; t += 0.05f) {
            engine::EnterFrameManager::Instance().EnterFrame(0.05f, 0.05f);
            engine::GamepadManager::Instance().Update(0.05f);
            base::Object::Sweep();
        }
    }
    // No frame lies between Down and Up, so this can't hold a button. For that a test sends Down
    // alone and calls Play.
    static void Press(engine::GamepadButton button)
    {
        engine::GamepadManager::Instance().ButtonPressed(button, engine::GamepadButtonMode::Down);
        engine::GamepadManager::Instance().ButtonPressed(button, engine::GamepadButtonMode::Up);
    }
    static void Push(base::Vector2 stick)
    {
        engine::GamepadManager::Instance().AxisEngaged(
            engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick);
    }
    game::ConsoleModalMenuDialog& Open(game::ConsoleMenuMode mode)
    {
        game::ConsoleModalMenuDialog& menu
            = game::GameDialogs::Instance().ShowConsoleModalMenuDialog(Party().Controller(), mode);
        Play(1);
        return menu;
    }
    // Null when nothing is selected and also when the selection has another type.
    template <class T>
    static T* Selected()
    {
        return dynamic_cast<T*>(engine::GamepadManager::Instance().SelectedElement());
    }

    std::string asked; // of the server
    std::string answer = R"({"success": true, "okay": true})";
    // Declared after asked and answer, which it uses, so it is built after them and destroyed
    // before them.
    tests::ServerAnswers server{[this](std::string_view call) {
        asked += std::string(call) + " ";
        return answer;
    }};
};
