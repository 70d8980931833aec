/*
 * Checks how screens take each other's place, when a login is announced, and how the boxes for
 * server calls open and close. The screens append what they are told to a log that the fixture
 * owns, so one string shows both the calls and their order. Time stands still between two steps
 * unless a test runs passes, which lets it look at a transition halfway through. The last test
 * sets up a game on a display scene and works with its layers and dialogs.
 */
#include "base/text.h"
#include "engine/app/frame.h"
#include "engine/app/game_base.h"
#include "engine/app/game_screen.h"
#include "engine/app/login_manager.h"
#include "engine/app/screen_controller.h"
#include "engine/app/screen_transition_fade.h"
#include "engine/app/stupid_user.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/network/request_boxes.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "tests/engine/display_scene.h"

#include <gtest/gtest.h>

using namespace engine;

namespace
{

struct Screens : testing::Test {
    struct Screen : GameScreen {
        Screen(Screens& test, std::string_view name)
            : GameScreen(*test.game, test.game->GetScreenController()),
              log(test.log)
        {
            SetName(std::string(name));
        }
        // An entry is the name, a colon, the event and a space, so that a whole history compares
        // as one string.
        void Say(std::string_view what) { log += base::Concat(Name(), ":", what, " "); }
        void BeginHide() override { Say("goes"); }
        void HideTransitionComplete() override { Say("gone"); }
        void TransitionComplete() override { Say("there"); }
        void Resize(std::int32_t width, std::int32_t height) override
        {
            // The entry is made on showing: "a:1000" says that a was sized for a window 1000 wide.
            GameScreen::Resize(width, height);
            Say(base::Concat(width));
        }
        std::string& log;
    };
    // Also the place where an incoming screen starts its slide, hence the X of 1000 below.
    Screens() { EngineSettings::Instance().ScreenWidth = 1000; }

    // The screens' log since the last call; then the shown screens, from back to front.
    std::string Said(float seconds = 0)
    {
        // Rounding may leave a tiny rest after the last subtraction, which costs one more pass.
        for (; seconds > 0; seconds -= 0.1f)
            RunPass({0.1f, 0.1f, false});
        // The bar stands even if no screen is shown, so "a:goes |" means that the clip is empty.
        std::string text = std::exchange(log, {}) + "|";
        for (const Drawable* screen : game->GetScreenController().GetScreenClip().GetAllChildren())
            text += " " + screen->Name();
        return text;
    }

    // Must stay before the game and the screens: members are made in this order, and a screen's
    // constructor uses the game and keeps a reference to this string.
    std::string log;
    Ref<GameBase> game = New<GameBase>();
    Ref<Screen> a = New<Screen>(*this, "a"), b = New<Screen>(*this, "b"), c = New<Screen>(*this, "c");
};

TEST_F(Screens, ComeBackWhenWhatCoveredThemGoes)
{
    ScreenController& screens = game->GetScreenController();
    EXPECT_EQ(screens.ActiveScreen(), nullptr);
    // Showing has to undo what an earlier fade may have left on a screen, so a comes back opaque.
    a->SetAlpha(0.5f);
    a->Show();
    EXPECT_EQ(Said(), "a:1000 | a");
    EXPECT_EQ(a->Alpha(), 1);
    // The covered screen hears "goes" at once but "gone" at the end of the slide; until then both
    // lie in the clip.
    b->Show();
    EXPECT_EQ(Said(), "a:goes b:1000 | a b");
    EXPECT_EQ(b->X(), 1000);
    EXPECT_EQ(Said(0.7f), "b:there a:gone | b");
    EXPECT_EQ(b->X(), 0);
    // The screen beneath is active immediately, although the slide still has to run. It keeps its
    // size, so no second "a:1000" appears.
    b->Hide();
    EXPECT_EQ(screens.ActiveScreen(), a);
    EXPECT_EQ(Said(), "b:goes | a b");
    EXPECT_EQ(Said(0.7f), "a:there b:gone | a");

    // The next change ends the one that still runs; hiding a covered screen changes nothing on the screen.
    b->Show();
    // b is still sliding in. Its change is finished first, with "b:there a:gone", before b itself
    // has to go.
    c->Show();
    EXPECT_EQ(Said(), "a:goes b:there a:gone b:goes c:1000 | b c");
    b->Hide();
    EXPECT_EQ(Said(0.7f), "c:there b:gone b:goes | c");
    EXPECT_EQ(screens.ActiveScreen(), c);
    // b was hidden while c covered it, so it is skipped now and a becomes active.
    c->Hide();
    EXPECT_EQ(screens.ActiveScreen(), a);
    a->Hide();
    EXPECT_EQ(screens.ActiveScreen(), nullptr);
    EXPECT_EQ(Said(0.7f), "c:goes a:there c:gone a:goes |");
}

TEST_F(Screens, FadeIn)
{
    // This transition works on alpha instead of X: 0 at the start, between 0 and 1 after 0.3
    // seconds, 1 before 0.8 are over.
    game->GetScreenController().SetTransition(New<ScreenTransitionFade>());
    a->Show();
    b->Show();
    EXPECT_EQ(b->Alpha(), 0);
    Said(0.3f);
    EXPECT_GT(b->Alpha(), 0);
    EXPECT_LT(b->Alpha(), 1);
    EXPECT_EQ(Said(0.5f), "b:there a:gone | b");
    EXPECT_EQ(b->Alpha(), 1);
}

// The event waits until the user who is logged in has his data, whichever of the two comes first.
TEST(LoginManager, TellsOnceTheUserIsKnown)
{
    struct Listener : base::Object {
        std::string log;
        void Changed(GameUser& user) { log += base::Concat(user.ID, " "); }
    };
    const Ref<Listener> listener = New<Listener>();
    LoginManager& manager = LoginManager::Instance();
    manager.LogginChanged.Add(Bind<&Listener::Changed>(listener));
    // For the second kind of user no data has to be loaded: setting him is enough to have "2"
    // told.
    const Ref<GameUser> slow = New<GameUser>(), fast = New<StupidUser>();
    slow->ID = 1;
    fast->ID = 2;
    manager.SetLoggedInUser(*slow);
    // An empty Json brings no data and tells nobody, whereas the empty dictionary below counts as
    // an answer.
    slow->UserDataLoaded({});
    EXPECT_EQ(listener->log, "");
    slow->UserDataLoaded(Json::Dictionary());
    // Setting the same user again tells again, so listeners have to bear repeats.
    manager.SetLoggedInUser(*slow);
    manager.SetLoggedInUser(*fast);
    EXPECT_EQ(listener->log, "1 1 2 ");
    // The address has a query already, so the language is joined with "&" and not with "?".
    slow->SupportLinkURL = "https://help.test/?a=b";
    EXPECT_EQ(slow->GetSupportUrl(), "https://help.test/?a=b&language_id=1");
}

class GameLayers : public DisplayScene
{
};

TEST_F(GameLayers, ShowWhatServerCallsHaveToSay)
{
    // The using-declaration makes Init public here, so that the test can call it.
    struct TestGame : GameBase {
        using GameBase::Init;
    };
    MakeGraphics({"BGStandard", "Button_Green", "Button_Red", "GameList_PopUpBg", "LoadingCircle"});
    const Ref<TestGame> game = New<TestGame>();
    game->Init(*root);
    // Index 0 is the back: the screens lie beneath the other layers.
    EXPECT_EQ(root->getChildIndex(&game->GetScreenController().GetScreenClip()), 0);
    EXPECT_EQ(root->getChildIndex(&game->OverLayer()), 5);

    std::string log;
    const auto show = [&](bool staysOpen) {
        RequestBoxes::Instance().ShowMessage({.Text = "Away",
            .CloseText = "Ok",
            .Pressed = Bind(game, [&](bool) { log += "pressed "; }),
            .Closed = Bind(game, [&] { log += "closed "; }),
            .StaysOpen = staysOpen});
        auto* box = DialogManager::Instance().GetActiveDialog<MessageBox>(UseLayer::DialogsOver);
        // In a lambda this leaves the lambda alone; the test goes on after it.
        ASSERT_TRUE(box);
        // The button counts as a press on "Ok". The two seconds that follow let the box finish
        // closing, which is when "closed" is told.
        box->OnGamepadOwnerButton(GamepadButton::B, GamepadButtonMode::Down);
        for (int i = 0; i < 20; ++i)
            Pass(0.1f);
    };
    show(false);
    EXPECT_EQ(log, "pressed closed ");
    show(true);
    EXPECT_EQ(log, "pressed closed pressed ");
    // Closing takes time: straight after the call the box still counts as open.
    RequestBoxes::Instance().CloseMessage();
    EXPECT_TRUE(DialogManager::Instance().IsOpen("MessageBox"_sym));

    const RequestBoxes::Waiting waiting = RequestBoxes::Instance().ShowWaiting("Saving!", 0);
    EXPECT_TRUE(DialogManager::Instance().IsOpen("LoadingTextBox"_sym));
    // Showing the box again must not ask for a second Hide: one is enough to be rid of it.
    waiting.ShowAgain("Retrying");
    waiting.Hide();
    for (int i = 0; i < 20; ++i)
        Pass(0.1f);
    EXPECT_FALSE(DialogManager::Instance().IsOpen("LoadingTextBox"_sym));
}

}
