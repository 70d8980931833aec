/*
 * Exercises the common dialog frame, the holder that swaps panels inside it, and hover tips, by
 * means of a small dialog with two pages. The pages write their showing, hiding and layout to one
 * shared log, so the order of events across both can be compared as a string. A test opens the
 * dialog through the fixture, which clears that log, and then acts by direct calls or injected
 * pointer input.
 */
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/dialogs/dialog_panel.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/panel_holder.h"
#include "game/widgets/hover_tip.h"
#include "game/widgets/tool_tip_data.h"
#include "platform/input/injected_input.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

namespace
{

// Writes "+" and its name when shown, "-" and its name when hidden, and its size when laid out.
// The tip is attached to the lamp button during construction, so the lamp has to stay declared
// before the tip: members are initialised in the order of their declaration.
class LampPage : public DialogPanel
{
public:
    explicit LampPage(std::string name)
        : name(name),
          lamp(engine::AddButton(*this, "Button_SimpleGreen", name, {100, 40})),
          tip(*lamp, ToolTipPosition::Below)
    {
        tip.SetText("The lamp of " + name);
    }
    void Show() override { log += "+" + name + " "; }
    void Hide() override { log += "-" + name + " "; }
    void Layout(std::int32_t width, std::int32_t height) override { log += base::Concat(width, "x", height, " "); }
    std::string Title() const override { return name; }

    static inline std::string log;
    std::string name;
    Ref<engine::DrawableButton> lamp;
    HoverTip tip;
};

class LampDialog : public FramedDialog
{
public:
    explicit LampDialog(engine::Drawable* parentClip) : FramedDialog(parentClip, "Lamps", {400, 300})
    {
        addChild(panels);
        panels->SetPosition({100, 100});
        // Sets the size that a page receives when it is shown, hence the "200x100" in the log. The
        // title callback is bound before any page is shown, so the first page sets the title as
        // well.
        panels->Layout(200, 100);
        panels->OnShown = Bind<&LampDialog::ShowTitle>(this);
    }
    void Show()
    {
        panels->Show(*east);
        ShowDialog();
    }
    void FinishHide() override
    {
        // Closing the holder first makes the current page log its hiding before the base class
        // finishes.
        panels->Close();
        FramedDialog::FinishHide();
    }
    void ShowTitle(DialogPanel& panel) { Frame().SetTitle(panel.Title()); }
    using FramedDialog::Frame;

    Ref<PanelHolder> panels = New<PanelHolder>();
    Ref<LampPage> east = New<LampPage>("East");
    Ref<LampPage> west = New<LampPage>("West");
};

}

class FramedDialogs : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"BorderFlair_4", "ContainerBox1", "ToolTip_AboveArrow"});
    }
    LampDialog& Open()
    {
        // The log is static and outlives a test, so it is emptied before the dialog shows its
        // first page.
        LampPage::log.clear();
        LampDialog& dialog = engine::DialogManager::Instance().GetDialog<LampDialog>();
        dialog.Show();
        Play(1);
        return dialog;
    }
    void PointAt(const engine::Drawable& node)
    {
        // Aims 20 units right of and below the node's top left corner. Injected input measures
        // height from the bottom of a screen 600 high, so the vertical value is turned round: a
        // node at (100, 100) gives (120, 480). The half second afterwards lets a tip appear.
        platform::InjectedInput::MoveTo({float(node.ScreenX()) + 20, 600 - float(node.ScreenY()) - 20});
        Play(0.5f);
    }
};

TEST_F(FramedDialogs, ShowOnePanelAtATime)
{
    LampDialog& dialog = Open();
    dialog.panels->Show(*dialog.west);
    EXPECT_TRUE(FindText(dialog, "West"));
    EXPECT_FALSE(dialog.east->HasParent());
    EXPECT_EQ(dialog.GetAllGamepadElements().size(), 1u); // through the holder
    dialog.panels->Refresh();
    dialog.Hide(true);
    // Opening gives the first two entries, the switch hides East before West is shown, Refresh
    // hides and shows West again, and hiding at once ends with "-West ". No frames are played
    // after Hide(true), so it has to finish immediately.
    EXPECT_EQ(LampPage::log, "+East 200x100 -East +West 200x100 -West +West 200x100 -West ");
}

TEST_F(FramedDialogs, CloseByTheirCrossAndAClickBesideThem)
{
    LampDialog& dialog = Open();
    dialog.Frame().CloseButton().Clicked();
    // The dialog is still on its way out right after the click; playing a second lets it finish
    // before it is opened again.
    EXPECT_TRUE(dialog.IsHiding());
    Play(1);
    Open();
    platform::InjectedInput::Click({20, 20});
    Play(1);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(FramedDialogs, GiveTheGamepadsButtonsTheirActions)
{
    LampDialog& dialog = Open();
    using enum engine::GamepadButton;
    dialog.SetButtonAction(X, Bind<&Listener::Confirmed>(listener));
    // True means that the button was used. A release is ignored even for a button with an action,
    // and so is a press without one, while B closes the dialog though no action was set for it.
    EXPECT_FALSE(dialog.OnGamepadOwnerButton(X, engine::GamepadButtonMode::Up));
    EXPECT_FALSE(dialog.OnGamepadOwnerButton(Y, engine::GamepadButtonMode::Down));
    EXPECT_TRUE(dialog.OnGamepadOwnerButton(X, engine::GamepadButtonMode::Down));
    EXPECT_EQ(listener->Take(), "confirmed ");
    EXPECT_TRUE(dialog.OnGamepadOwnerButton(B, engine::GamepadButtonMode::Down));
    EXPECT_TRUE(dialog.IsHiding());
}

TEST_F(FramedDialogs, HaveRoomForANewTitleOnConsoles)
{
    MakeGraphics({"BGStandard", "UI_TitleBox", "ConsoleDialogBorder"});
    engine::EngineSettings::Instance().IsConsole = true;
    const auto frame = New<GenericDialogBackground>("", 680, 300, nullptr);
    // Measured with an empty title first, so the test compares two states of the same frame and
    // depends on no fixed height.
    const float untitled = frame->BottomOfTitleBar();
    frame->SetTitle("Lamps");
    EXPECT_GT(frame->BottomOfTitleBar(), untitled + 10);
}

TEST_F(FramedDialogs, TellWhatIsUnderThePointer)
{
    LampDialog& dialog = Open();
    PointAt(*dialog.east->lamp);
    EXPECT_TRUE(FindText(*root, "The lamp of East"));
    // The text changes while the tip is open, and the open tip has to follow without any movement
    // of the pointer. It must also outlast Refresh, which hides and shows its page.
    dialog.east->tip.SetText("It is lit");
    EXPECT_TRUE(FindText(*root, "It is lit"));
    dialog.panels->Refresh();
    EXPECT_TRUE(FindText(*root, "It is lit"));
    dialog.panels->Close(); // below a pointer at rest
    EXPECT_FALSE(FindText(*root, "It is lit"));
    // The callback fills the tip at the moment it is shown, so this content replaces "It is lit"
    // at the next showing. The pointer has not moved since, and the lamp returns beneath it.
    dialog.east->tip.OnShow = [](ToolTipData& data) { data.BuildFromDescription("It is out"); };
    dialog.panels->Show(*dialog.east);
    Play(0.5f);
    EXPECT_TRUE(FindText(*root, "It is out"));
    PointAt(dialog.Frame());
    EXPECT_FALSE(FindText(*root, "It is out"));
}

}
