/*
 * Runs one full-screen test at a time on a screen of its own over the battle. Show puts the screen
 * up and begins the first registered test; the buttons along the bottom swap it for another
 * through Begin, which closes the old test before it takes the new one. Update passes the frame's
 * time on to the running test, and Hide ends that test before the screen goes.
 */
#include "game/debug/test_screen.h"

#include "engine/app/screen_controller.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/debug/screen_test.h"

namespace game
{

void TestScreen::Show(OstvarsGameController& controller)
{
    if (dynamic_cast<TestScreen*>(controller.GetGame().GetScreenController().ActiveScreen()))
        return; // a second one would leave the first one's test running below it
    const auto screen = New<TestScreen>(controller);
    controller.Lingering().Add(screen); // until it is hidden
    // Needs the base's name, since the static Show of this class hides the inherited one.
    screen->GameScreen::Show();
    screen->Begin(ScreenTests().front().Make());
}

TestScreen::TestScreen(OstvarsGameController& controller)
    : GameScreen(controller.GetGame(), controller.GetGame().GetScreenController()),
      controller(controller),
      background(engine::AddBox(*this, {}, {}))
{
    // Each button holds its own copy of the maker, so every press starts a fresh test, even of the
    // kind that is running.
    for (const ScreenTestInfo& test : ScreenTests())
        AddButton("Button_SimpleGreen", test.Label, {110, 34}, Bind(this, [this, make = test.Make] { Begin(make()); }));
    AddButton("Button_SimpleRed", "X", {34, 34}, Bind<&TestScreen::Hide>(this));
}

void TestScreen::AddButton(std::string_view graphic, std::string_view label, Vector2 size, Callback<void()> chosen)
{
    buttons.push_back(engine::AddButton(*this, graphic, label, size));
    buttons.back()->OnClick = std::move(chosen);
}

void TestScreen::Resize(std::int32_t width, std::int32_t height)
{
    GameScreen::Resize(width, height);
    background->Sprite().SetAsBox(width, height, Color::FromHex(0x404858));
    // Leaves 5 below the strip: at a height of 720 the buttons go from 681 to 715.
    engine::Spread({buttons.begin(), buttons.end()}).PlaceIn({0, float(height) - 39, float(width), 34});
}

void TestScreen::Begin(Ref<ScreenTest> test)
{
    if (shown) {
        shown->Close();
        shown->RemoveFromParent();
    }
    shown = std::move(test);
    if (shown)
        addChildAt(shown, 1); // below the buttons
}

void TestScreen::Update(float elapsed)
{
    if (shown)
        shown->Update(elapsed);
}

void TestScreen::Hide()
{
    Begin(nullptr);
    GameScreen::Hide();
    // Comes last, because it may drop the last reference to this screen.
    controller.Lingering().Remove(this);
}

}
