/*
 * Drives one TutorialDialog in a battle with a single hero and checks when its close button
 * appears, what it announces and how it words button names. The fixture ties two tutorial events
 * and the dialog's own close callback to one text log, so a check of the log covers both what
 * fired and in which order. Run lets time pass, and the pop-up and the button's delay progress
 * with it.
 */
#include "game/dialogs/features/tutorial_dialog.h"

#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/tutorial/tutorial_events.h"
#include "platform/input/input.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class TutorialBox : public BattleParty
{
protected:
    // Handlers append a word and a space. Take returns the log and empties it, so a check sees
    // just what came since the last one.
    struct Tutorial : base::Object {
        void Available(std::string_view clip) { log += std::string(clip) + " "; }
        void Closed() { log += "closed "; }
        void Clicked() { log += "clicked "; }
        std::string Take() { return std::exchange(log, {}); }
        std::string log;
    };

    TutorialBox()
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        TutorialEvents& events = Party().Controller()->GetTutorialEvents();
        events.OnTutorialClipAvailable.Add(Bind<&Tutorial::Available>(tutorial.Get()));
        events.TutorialDialogClosed.Add(Bind<&Tutorial::Closed>(tutorial.Get()));
        box = New<TutorialDialog>(Party().Controller());
        box->OnClose = Bind<&Tutorial::Clicked>(tutorial.Get());
    }

    bool CanClose() { return box->CloseButton().Parent() != nullptr; }

    const Ref<Tutorial> tutorial = New<Tutorial>();
    Ref<TutorialDialog> box;
};

TEST_F(TutorialBox, OffersItsCloseButtonOnceItHasPoppedUp)
{
    box->Init(0, "Hedda", "Good morning.");
    box->Show(false);
    box->Hide();
    // Hiding the box from code reports it closed, but not clicked.
    EXPECT_EQ(tutorial->Take(), "closed ");

    box->Init(0, "Hedda", "{Level Up} is the green button.");
    box->ShowCloseButton();
    box->Show(true);
    EXPECT_EQ(box->ScaleX(), 0);
    // The button was asked for before the box was shown, yet it has to wait until the box has
    // grown from scale 0 to 1.
    Run(0.1, 0.05);
    EXPECT_FALSE(CanClose());
    EXPECT_FALSE(box->MouseChildren()) << "nobody can have meant it with a click";
    Run(0.5, 0.05);
    EXPECT_TRUE(CanClose());
    EXPECT_TRUE(box->MouseChildren());
    EXPECT_EQ(box->ScaleX(), 1);
    box->CloseButton().Clicked();
    EXPECT_EQ(tutorial->Take(), "tutorial_close_button closed clicked ");
    EXPECT_EQ(box->Parent(), nullptr);
}

TEST_F(TutorialBox, ForgetsTheDelayOfItsLastText)
{
    box->Init(0, "Hedda", "Wait.");
    box->Show(false);
    // Two of these 3 seconds pass before the new text. The 4 that follow would use up the rest if
    // Init kept the delay.
    box->ShowCloseButton(3);
    Run(2);
    box->Init(0, "Hedda", "Wait again.");
    Run(4);
    EXPECT_FALSE(box->CloseButtonShown());
    EXPECT_FALSE(CanClose());
    box->ShowCloseButton(1);
    Run(1.2);
    EXPECT_TRUE(CanClose());
}

TEST_F(TutorialBox, NamesButtonsAsTheirGamepadDoes)
{
    // The text is written with Xbox names: the first pad turns {X} into {Square} and {LB} into
    // {L1}, the second leaves both as they are.
    for (const auto& [gamepad, text] : {std::pair("Wireless Controller", "{Square}, then {L1}."),
             {"Controller (XBOX 360 For Windows)", "{X}, then {LB}."}}) {
        platform::Input::SetJoystickNames({gamepad});
        engine::GamepadManager::Instance().Initialize();
        box->Init(0, "Hedda", "{X}, then {LB}.");
        box->Show(false);
        EXPECT_TRUE(Shows(*box, text)) << text;
    }
}

}
