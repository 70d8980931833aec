/*
 * Plays widgets the way a user would: input is injected, frames run until it is used up, and then
 * the texts, sizes and places of the child nodes are read back. UiWidgets sets up a scene and an
 * empty log for each test; Click builds on PlayInput and that on Play, which runs the parts of a
 * frame in order. Told receives the callbacks and notes a word for each, and Take hands out the
 * log and empties it, so a test compares exactly what was told since it last looked. Several bar
 * tests call Update directly instead and need no frames.
 */
#include "base/text.h"
#include "engine/core/path.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/button_glow_effect.h"
#include "engine/ui/widgets/console_progress_bar.h"
#include "engine/ui/widgets/console_split_progress_bar.h"
#include "engine/ui/widgets/cropped_console_portrait.h"
#include "engine/ui/widgets/drawable_outlined_box.h"
#include "engine/ui/widgets/gamepad_text_field.h"
#include "engine/ui/widgets/graphic_stack_display.h"
#include "engine/ui/widgets/loading_screen_progress_bar.h"
#include "engine/ui/widgets/numeric_text_field.h"
#include "engine/ui/widgets/progress_bar.h"
#include "engine/ui/widgets/star_box_indicator.h"
#include "engine/ui/widgets/tab_bar.h"
#include "engine/ui/widgets/text_field.h"
#include "platform/input/gui.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using platform::InjectedInput;

// A screen of 400 x 300.
class UiWidgets : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(400, 300);
        // Input is shared by the tests, so whatever an earlier one left behind has to go first.
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        AddBox(*root, {0, 0, 400, 300}, Color::Black); // takes the clicks beside them
        told = New<Told>();
    }
    static void Play(float seconds)
    {
        // The margin of 0.01 keeps the rounding of the summed floats from adding a frame: 0.05
        // gives one frame and 0.1 gives two.
        for (float t = 0; t < seconds - 0.01f; t += 0.05f) {
            // The order is that of a frame: input is taken in, the GUI handles it, then the scene
            // moves on.
            platform::Input::BeginFrame();
            platform::Gui::Run([] { GUIManager::Instance().GUIEvent(); });
            Pass(0.05f);
        }
    }
    static void PlayInput()
    {
        // A frame runs before the first question, so input that was just injected gets its chance.
        // The two frames after the loop let its effects arrive.
        do
            Play(0.05f);
        while (!platform::Input::IsIdle());
        Play(0.1f);
    }
    static void Click(float x, float y)
    {
        // Tests count y from the top, the input from the bottom, so a click at 15 is injected at
        // 285. Tests that call InjectedInput themselves have to turn it on their own.
        InjectedInput::MoveTo({x, 300 - y});
        PlayInput(); // new nodes find their place
        InjectedInput::Click({x, 300 - y});
        PlayInput();
    }
    template <class T>
    Ref<T> Add(const Ref<T>& widget)
    {
        root->addChild(widget);
        return widget;
    }

    struct Told : base::Object, IGamepadElementOwner {
        std::string log;
        // Reading empties the log, so each expectation starts from nothing.
        std::string Take() { return std::exchange(log, {}); }
        // The blank follows each word, which is why the expected texts end in one.
        void Add(std::string_view what) { log += base::Concat(what, " "); }
        void Animating(bool to) { Add(to ? "begins" : "ends"); }
        void Changed() { Add("changed"); }
        void Entered() { Add("entered"); }
        void Left() { Add("left"); }
        base::Object& AsObject() override { return *this; }
        // Writes the word first and then answers true, that the button was used.
        bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode) override { return Add("pressed"), true; }
    };
    Ref<Told> told;
};

// --- Bars

TEST_F(UiWidgets, BarsShineGrowAndFade)
{
    const auto bar = Add(New<ProgressBar>());
    bar->OnAnimationChanged.Add(Bind<&Told::Animating>(told));
    bar->Layout(100, 10);
    // Without animation the width is right at once and nothing is told; the test relies on both.
    bar->UpdateBar(0.5, false);
    const Drawable& fill = *bar->getChildAt(0);
    EXPECT_EQ(fill.Width(), 50);
    EXPECT_EQ(told->Take(), "");
    bar->UpdateBar(0.8, true);
    const auto update = [&](float seconds) {
        for (float t = 0; t < seconds - 0.001f; t += 0.01f)
            bar->Update(0.01f);
    };
    update(0.14f); // shines up
    EXPECT_EQ(fill.Width(), 50);
    update(0.2f); // 0.3 in 0.4 seconds
    // 0.14 seconds of shining and 0.2 of growing lie behind it. That is about half of the growth:
    // 50 plus half of 30 is 65.
    EXPECT_NEAR(fill.Width(), 65, 1);
    update(0.21f);
    EXPECT_EQ(fill.Width(), 80);
    EXPECT_EQ(told->Take(), "begins ");
    update(0.2f);
    EXPECT_EQ(told->Take(), "ends ");
    bar->UpdateBar(0.3, true); // falls at once
    EXPECT_EQ(fill.Width(), 30);
    // A falling bar has nothing to grow, so beginning and end are both told in one update.
    bar->Update(0.01f);
    EXPECT_EQ(told->Take(), "begins ends ");
    bar->UpdateBar(0, true);
    bar->Update(0.01f);
    // A value set without animation has to show the fill in full again, whatever the emptying
    // before it had begun.
    bar->UpdateBar(1, false); // for another hero
    EXPECT_EQ(fill.Alpha(), 1);
}

TEST_F(UiWidgets, BarsThatFillBeyondTheirEndBeginAgain)
{
    const auto bar = Add(New<ProgressBar>());
    bar->Init(0.2f, 0.6f, 0.5f, true);
    bar->Layout(100, 10);
    bar->UpdateBar(0.2, false);
    // 1.4 is one full bar and 0.4 of the next, so after two seconds of updates the fill stands at
    // 40 of 100.
    bar->UpdateBar(1.4, true);
    for (int i = 0; i < 200; ++i)
        bar->Update(0.01f);
    EXPECT_NEAR(bar->getChildAt(0)->Width(), 40, 1);
}

TEST_F(UiWidgets, BarsWriteWhatTheyShow)
{
    const auto bar = Add(New<ProgressBar>());
    bar->Layout(100, 10);
    const Drawable& text = *bar->getChildAt(2);
    bar->UpdateBar(3, 5, false);
    EXPECT_EQ(text.Text(), "3 / 5");
    // Zero of zero counts as completed; a share of it could not be worked out.
    bar->UpdateBar(0, 0, false); // nothing to do
    EXPECT_EQ(text.Text(), "Completed");
    // The text set here stays through later updates, which would otherwise write "3 / 5" again.
    bar->OverrideText("own", "Verdana9");
    bar->UpdateBar(3, 5, false);
    EXPECT_EQ(text.Text(), "own");

    MakeGraphics({"LoadingScreenProgressBarBG", "LoadingScreenProgressBarBGInner", "frame", "ground", "a", "b"});
    const auto loading = Add(New<LoadingScreenProgressBar>(200));
    EXPECT_EQ(loading->getChildAt(0)->Width(), 190);
    // More than full is cut off: the fill stays inside the bar of 200.
    loading->UpdateBar(1.5);
    EXPECT_EQ(loading->getChildAt(1)->Width(), 180);

    // Health and shield
    const auto split = Add(New<ConsoleSplitProgressBar>("frame", "ground", "a", "b"));
    split->Layout(100, 40);
    // Health 50 of 100 and a shield of 100 share one bar of 200 points. On a width of 100 the
    // health takes 50 / 200 of it and ends at 25.
    split->Init(50, 100, 100);
    EXPECT_EQ(split->getChildAt(6)->Text(), "50/100 HP +100 Shield");
    EXPECT_EQ(split->getChildAt(2)->X(), 25); // where the health ends
    // With nothing to share out the total is zero, and Init has to get through that too.
    split->Init(0, 0, 0);
}

TEST_F(UiWidgets, FramedBarsAreScaledToTheirHeight)
{
    MakeGraphics({"MainScreen_AreaBorder"}, 60, 34);
    MakeGraphics({"ground", "MainScreen_ProgressBar_Green"}, 52, 26);
    const auto bar = Add(New<ConsoleProgressBar>("ground"));
    // A height of 17 for a frame of 34 gives the scale 0.5. Inside, the bar is therefore 600 wide;
    // the frame takes 4 on each side, half of 60 - 52, which leaves 592, and half of that is 296.
    bar->Layout(300, 17);
    bar->UpdateBar(0.5, false);
    EXPECT_EQ(bar->Scale(), 0.5f);
    EXPECT_EQ(bar->Width(), 300);
    EXPECT_EQ(bar->getChildAt(1)->Position(), Vector2(4, 4));
    EXPECT_EQ(bar->getChildAt(1)->Width(), 296); // half of what is inside the frame
}

TEST_F(UiWidgets, PortraitsAreCutOnce)
{
    MakeGraphics({"portrait"}, 80, 100);
    const auto cut = [&](float scale) {
        const auto portrait = Add(New<CroppedConsolePortrait>());
        portrait->Layout(31, 31, scale); // 51 pixels of the picture
        portrait->SetGraphicByID(lastGraphicID);
        return portrait->getChildAt(0)->CurrentFrame();
    };
    EXPECT_EQ(cut(1), 5); // behind those of the graphic
    EXPECT_EQ(cut(1), 5);
    // The same size and scale find the frame cut before, while another scale adds a new one behind
    // it.
    EXPECT_EQ(cut(0.5f), 6);
    const SpriteSequenceDef& frames = *GraphicFactory::Instance().GetGraphicDefByName("portrait")->Sequences[0];
    // The cut reaches the bottom edge of the picture, 49 + 51 = 100. The other rectangle counts
    // from below as a share of the height, hence 1 - 49 / 100 = 0.51.
    EXPECT_EQ(frames.PixelRects[5], Rect(0, 49, 25, 51));
    EXPECT_FLOAT_EQ(frames.Rects[5].y, 0.51f);
}

// --- Typing

TEST_F(UiWidgets, TextFieldsTakeWhatIsTyped)
{
    MakeGraphics({"UI_TextField", "GameList_PopUpBg", "LoadingCircle"});
    const auto field = Add(New<TextField>(6, "Your name", 3));
    field->Layout(200, 30);
    field->OnTextChanged = Bind<&Told::Changed>(told);
    field->OnEnterPressed = Bind<&Told::Entered>(told);
    field->OnExit = Bind<&Told::Left>(told);
    // Text() also returns the hint while the field is empty and not in use, so callers cannot take
    // it for typed text unseen.
    EXPECT_EQ(field->Text(), "Your name");
    Click(50, 15);
    EXPECT_TRUE(field->InFocus());
    EXPECT_EQ(field->Text(), "");
    // Longer than the limit of 6 given above; the rest is dropped.
    InjectedInput::Type("adalovelace");
    PlayInput();
    EXPECT_EQ(field->Text(), "adalov");
    // Throws away the words noted while typing, so that the next look shows what Return alone
    // does.
    told->Take();
    InjectedInput::Tap(platform::KeyCode::Return);
    PlayInput();
    EXPECT_EQ(told->Take(), "entered left ");
    Click(50, 15);
    // Enter is told only if the text has changed since, unless TellsEachEnter is set; the field is
    // left in both cases.
    InjectedInput::Tap(platform::KeyCode::KeypadEnter); // the same text again
    PlayInput();
    EXPECT_EQ(told->Take(), "left ");
    field->TellsEachEnter = true;
    Click(50, 15);
    InjectedInput::Tap(platform::KeyCode::Return);
    PlayInput();
    EXPECT_EQ(told->Take(), "entered left ");
    // Emptied and left, it shows again what it is for.
    Click(50, 15);
    InjectedInput::Tap(platform::KeyCode::Backspace); // all was selected
    PlayInput();
    Click(300, 200);
    EXPECT_FALSE(field->InFocus());
    EXPECT_EQ(field->Text(), "Your name");
    // The click lands outside the field, but its handler activates the field, and that has to win
    // over losing the focus.
    AddBox(*root, {250, 0, 30, 30}, Color::White)->Events().MouseClick.Add(Bind<&TextField::Activate>(field.Get()));
    Click(260, 15);
    EXPECT_TRUE(field->InFocus()) << "a button beside it";
    DialogManager::Instance().ShowLoadingTextBox("Saving...").Hide();
    EXPECT_TRUE(field->InFocus()) << "the server was asked for something";
    GamepadManager::Instance().EventDispatcher.ChangeFocus(nullptr); // a gamepad goes to another dialog
    EXPECT_FALSE(field->InFocus());
    // The field is still empty from the Backspace above, so with NeedsText set Return must not
    // leave it.
    field->NeedsText = true;
    Click(50, 15);
    InjectedInput::Tap(platform::KeyCode::Return);
    PlayInput();
    EXPECT_TRUE(field->InFocus());
    field->RemoveFromParent();
    PlayInput();
    EXPECT_FALSE(field->InFocus()) << "its dialog has closed";
}

TEST_F(UiWidgets, TextFieldsShowLongTextsOnOneLine)
{
    MakeGraphics({"UI_TextField"});
    const auto field = Add(New<TextField>(0, "", 3));
    field->Layout(200, 30);
    const std::string address = "somebody.with.a.long.name@a-domain-that-nobody-remembers.example.org";
    // A limit of 0 lets any length in. The field keeps the whole text, and just the node that
    // shows it is shortened with dots.
    field->SetText(address);
    EXPECT_EQ(field->Text(), address);
    const std::string shown = field->getChildAt(1)->Text();
    EXPECT_TRUE(shown.starts_with("somebody.with") && shown.ends_with("...")) << shown;

    const auto small = Add(New<TextField>(2, "", 4));
    // A narrow field for two digits: they have to fit without being shortened.
    small->Layout(22, 22);
    small->SetText("20");
    EXPECT_EQ(small->getChildAt(1)->Text(), "20");
}

TEST_F(UiWidgets, TextFieldsTakeWhatIsTypedBesideAGamepad)
{
    MakeGraphics({"UI_TextField", "UI_Gamepad_Buttons_Xbox"});
    const auto field = Add(New<GamepadTextField>("", 0, "Your name"));
    field->Layout(200, 30);
    EXPECT_TRUE(field->OnGamepadButton(GamepadButton::A, GamepadButtonMode::Down));
    PlayInput();
    InjectedInput::Type("ada");
    InjectedInput::Tap(platform::KeyCode::Return);
    PlayInput();
    EXPECT_EQ(field->Text(), "ada");
    EXPECT_FALSE(field->InFocus());

    GamepadManager& gamepad = GamepadManager::Instance();
    // Makes told the owner of the gamepad, so it hears the buttons the field does not use up
    // itself.
    gamepad.PushOwner(*told);
    field->Activate();
    PlayInput();
    for (const char* const used : {"", "pressed "}) { // first B only leaves the field
        gamepad.ButtonPressed(GamepadButton::B, GamepadButtonMode::Down);
        PlayInput();
        EXPECT_FALSE(field->InFocus());
        EXPECT_EQ(told->Take(), used);
    }
    // The manager outlives this test, so told has to be taken out again.
    gamepad.RemoveOwner(*told);
}

TEST_F(UiWidgets, NumbersKeepToTheirType)
{
    MakeGraphics({"UI_TextField", "UI_NumberPlate"});
    const auto field = Add(New<NumericTextField>());
    const auto init = [&](NumericTextFieldType type) {
        // The type is chosen inside the callback given to Init, and the same widget is set up
        // again below for another type.
        field->Init(Bind(told, [type](NumericTextField& made) { made.SetTextFieldType(type); }));
        field->Layout(200, 30);
        field->OnValueChanged = Bind<&Told::Changed>(told);
    };
    init(NumericTextFieldType::Int);
    field->SetInt(12);
    // A value may be read only as the type the field was given; another getter throws instead of
    // converting.
    EXPECT_THROW(field->GetFloat(), std::logic_error);
    Click(100, 15);
    // Replaces the 12 instead of being added to it: the click has selected the old number.
    InjectedInput::Type("7");
    PlayInput();
    Click(300, 200);
    EXPECT_EQ(field->GetInt(), 7);
    // Given in input coordinates: 285 from the bottom is 15 from the top, inside the field.
    // Dragging to the right raises the number.
    InjectedInput::Drag({100, 285}, {350, 285}, 3); // its own size is too little: at least 1
    PlayInput();
    EXPECT_EQ(field->GetInt(), 9);

    init(NumericTextFieldType::Color);
    // Drops what the whole-number part has told, so that the count below belongs to the colour
    // alone.
    told->Take();
    // 1.4 is brought down to 1 when it is set, so the colour and the dictionary both give the
    // limited number.
    field->SetColor({1.4f, 0.5f, 0, 1});
    EXPECT_EQ(field->GetColor(), Color(1, 0.5f, 0, 1));
    EXPECT_EQ(told->Take(), "changed changed changed ");
    EXPECT_EQ(field->GetAsDict().Write(), R"({"r":1.0,"g":0.5,"b":0.0,"a":1.0})");
    field->Clear();
}

// --- Tabs

TEST_F(UiWidgets, TabsTellWhoIsSelected)
{
    MakeGraphics({"UI_Tab"});
    const auto bar = Add(New<TabBar>());
    // The first callback tells the name when a tab is selected, the second a "-" when it is left.
    for (const char* name : {"a", "b", "c"})
        bar->AddTab(name, Bind(told, [told = told.Get(), name] { told->Add(name); }),
            Bind(told, [told = told.Get()] { told->Add("-"); }));
    bar->Layout(60, 40, 5);
    // Tabs of 60 with gaps of 5 put the second one at 65, so x = 70 hits b. The first tab was
    // selected without a word, as the log holds just its "-".
    Click(70, 10);
    EXPECT_EQ(told->Take(), "- b ");
    EXPECT_EQ(bar->getChildAt(1)->Height(), 40);
    Click(70, 10); // the tab is selected already
    EXPECT_EQ(told->Take(), "");
    // Unlike a click on the selected tab, this calls both callbacks again.
    bar->ReselectTab();
    EXPECT_EQ(told->Take(), "- b ");
    // Five further would be past the end; the move stops at the last tab and does not start over.
    bar->ShiftSelectedTab(5);
    EXPECT_EQ(told->Take(), "- c ");
    // A disabled tab is passed over: one back from c leads to a.
    static_cast<DrawableButton&>(*bar->getChildAt(1)).SetEnabled(false);
    bar->ShiftSelectedTab(-1);
    EXPECT_EQ(told->Take(), "- a ");
    bar->ShiftSelectedTab(-1); // the first one
    EXPECT_EQ(told->Take(), "");
    bar->SetSelectedTab(2);
    EXPECT_EQ(told->Take(), "- c ");
    // No tab has the index 3, so the first is selected instead.
    bar->SetSelectedTab(3);
    EXPECT_EQ(told->Take(), "- a ");
    bar->HideTab(1);
    EXPECT_EQ(bar->getChildAt(1)->X(), 65);
    bar->ClearTabs();
    EXPECT_EQ(bar->AddTab("", nullptr).GetText()->Text(), ""); // the button had a name in its last life
    bar->ClearTabs();
}

// --- Small ones

TEST_F(UiWidgets, GlowsPulse)
{
    MakeGraphics({"button"});
    const auto button = Add(New<DrawableButton>("button"));
    const auto glow = New<ButtonGlowEffect>();
    glow->Init(*button);
    glow->StartGlow(1, 0.2f, 0.8f);
    const Drawable& light = *button->getChildAt(button->NumChildren() - 1);
    // The light starts at its strongest. Half of the 1 second later it is at 0.2, and after the
    // whole at 0.8 again.
    Play(0.55f);
    EXPECT_NEAR(light.Alpha(), 0.2f, 0.02f);
    Play(0.5f);
    EXPECT_NEAR(light.Alpha(), 0.8f, 0.02f);
    glow->Clear();
    EXPECT_FALSE(glow->IsActive());
}

TEST_F(UiWidgets, HeapsAreHigherTheMoreLieInThem)
{
    // The widest row comes first and each one after it is shorter; together they make up the
    // count, as 5 + 4 + 1 = 10. Nothing at all gives no rows.
    const std::pair<int, std::vector<std::int32_t>> heaps[]{
        {0, {}}, {1, {1}}, {4, {3, 1}}, {7, {4, 3}}, {10, {5, 4, 1}}, {15, {6, 5, 4}}};
    for (const auto& [count, rows] : heaps)
        EXPECT_EQ(GraphicStackDisplay::GetRowAmounts(count), rows) << count;
    MakeGraphics({"coin"});
    const auto heap = Add(New<GraphicStackDisplay>());
    heap->Init(GraphicFactory::Instance().GetGraphicDefByName("coin")->ID, 0);
    // The heap is empty, so there is nothing to wait for and the callback comes at once.
    heap->DoWhenAllGraphicsReady(Bind<&Told::Changed>(told));
    EXPECT_EQ(told->Take(), "changed ");
    heap->Clear();
}

TEST_F(UiWidgets, OutlinesGoRoundTheirBox)
{
    const auto box = Add(New<DrawableOutlinedBox>());
    const std::int32_t graphics[]{-1, -1, -1};
    // The outline is 300 long, which makes 12 pieces of 25. Four of them cover the top edge, so
    // piece 4 starts at the corner (100, 0).
    box->Init(100, 50, 25, graphics);
    EXPECT_EQ(box->NumChildren(), 12);
    EXPECT_EQ(box->getChildAt(4)->Position(), Vector2(100, 0));
    Path path;
    path.AddNode(0, 0);
    path.AddNode(100, 0);
    // 100 is no multiple of 30, so the pieces are spread to fit: three gaps and four pieces, with
    // one on each end of the open path. The 12 from before are replaced.
    box->Init(path, 30, std::span<const std::int32_t>(graphics));
    EXPECT_EQ(box->NumChildren(), 4);
    EXPECT_EQ(box->getChildAt(3)->X(), 100);
    box->RemoveFromParent();
}

}
