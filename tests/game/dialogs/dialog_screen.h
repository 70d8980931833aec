/*
 * Gives dialog tests a small screen with layers for dialogs, a simulated pointer and a listener
 * that writes the answers down as words. Play moves everything on in steps of a tenth of a second:
 * input first, then the results of workers, then the scene. Clicks look for a node by its text,
 * press at its place on the screen and play on until the input is used up.
 */
#pragma once

#include "engine/display/mouse_updater.h"
#include "game/dialogs/game_dialogs.h"
#include "platform/app/worker.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"
#include "tests/game/dialogs/dialog_layers.h"

namespace game
{

// A screen of 800 x 600 on which dialogs open, and somebody who hears what they answer.
class DialogScreen : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(800, 600);
        MakeGraphics({"BGStandard", "UI_TitleBox", "Button_SimpleGreen", "Button_SimpleRed", "Button_SimpleBlue",
            "ResolutionCheckbox", "Chat_ScrollButton", "ScrollBG", "Button_TinyDarkGray", "Icon_ScrollBar"});
        // The frame of a FramedDialog.
        MakeGraphics({"BGThick", "BorderFlair_1", "BorderFlair_2", "UI_BorderChain_BottomLeft",
            "UI_BorderChain_BottomRight", "UI_BorderChain_TopLeft", "UI_BorderChain_TopRight", "UI_CloseButton"});
        // Input is shared by all tests, so whatever an earlier one left behind must not reach this
        // one.
        platform::Input::Reset();
        engine::MouseUpdater::Instance().SetCamera(engine::EngineSettings::Instance().Default2DCamera);
        MakeDialogLayers(*root);
        listener = New<Listener>();
    }

    static void Play(float seconds)
    {
        // Time passes in whole steps, so 0.05 seconds take a full tenth.
        for (float t = 0; t < seconds; t += 0.1f) {
            platform::Input::BeginFrame();
            platform::Worker::Deliver();
            Pass(0.1f);
        }
    }

    static void Click(engine::Drawable& in, std::string_view text) { ClickAt(in, text, {10, 10}); }
    // The box right of a title.
    static void ClickBeside(engine::Drawable& in, std::string_view title)
    {
        const engine::Drawable* const node = FindText(in, title);
        // 15 units past the end of the title. If the title isn't there, the width counts as 0 and
        // ClickAt does nothing.
        ClickAt(in, title, {(node ? node->TextWidth() : 0) + 15, 10});
    }

    struct Listener : base::Object {
        std::string log;
        std::string Take() { return std::exchange(log, {}); }
        void Answered(bool yes) { log += yes ? "yes " : "no "; }
        void Ticked(bool on) { log += on ? "ticked " : "unticked "; }
        void Confirmed() { log += "confirmed "; }
        void Cancelled() { log += "cancelled "; }
    };
    Ref<Listener> listener;
    GameDialogs& dialogs = GameDialogs::Instance();

private:
    static void ClickAt(engine::Drawable& in, std::string_view text, Vector2 offset)
    {
        Play(1); // until it has arrived
        const engine::Drawable* const node = FindText(in, text);
        // A missing text does not fail here. The test notices it by the answer that doesn't come.
        if (!node)
            return;
        // Nodes count y downwards from the top and the pointer upwards from the bottom: a node at
        // 40 with an offset of 10 is pressed at 600 - 40 - 10 = 550.
        platform::InjectedInput::Click({float(node->ScreenX()) + offset.x, 600 - float(node->ScreenY()) - offset.y});
        do
            Play(0.1f);
        while (!platform::Input::IsIdle());
        Play(0.1f);
    }
};

}
