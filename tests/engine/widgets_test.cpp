/*
 * Plays pointer, wheel and gamepad input to buttons, labels, switches, scroll lists and maps, and
 * checks their look and the calls they make. Input is queued through InjectedInput and reaches a
 * widget when Frame begins an input frame and runs a pass; Play repeats that until the queue is
 * empty. Tests that depend on time count frames of a given length instead. Sizes follow from a
 * screen of 256 x 256 and the picture "background" of 40 x 20, which stands in for button, icon,
 * arrow and track.
 */
#include "base/log.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drawable_toggle_switch.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/ui/kit.h"
#include "engine/ui/layout_utils.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_pane.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using base::New;
using platform::InjectedInput;

class Widgets : public DisplayScene
{
protected:
    // The base class sets up the scene first, since root is moved afterwards. Input is reset so
    // that a press left by the test before can't reach this one.
    void SetUp() override
    {
        DisplayScene::SetUp();
        EngineSettings::Instance().ScreenWidth = EngineSettings::Instance().ScreenHeight = 256;
        root->SetY(-256);
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        MakeGraphics({"background"}, 40, 20);
    }
    // One frame of the game.
    static void Frame(float seconds = 0.05f)
    {
        platform::Input::BeginFrame();
        Pass(seconds);
    }
    // Runs at least one frame, so that queued input is picked up, and one more after the queue is
    // empty, so that widgets can answer the last event. A test that needs an exact number of
    // frames has to call Frame.
    static void Play(float seconds = 0.05f)
    {
        do
            Frame(seconds);
        while (!platform::Input::IsIdle());
        Frame(seconds);
    }
    // Turns a point measured from the top of the screen into a pointer position, whose y runs
    // upwards: 60 becomes 196.
    static base::Vector2 Pixel(float x, float y) { return {x, 256 - y}; }
};

// Counts the calls of a button; Repeat also keeps the numbers it is given, so a test can see their
// order.
struct Count : base::Object {
    int clicks = 0;
    std::vector<int> repeats;
    void Click() { ++clicks; }
    void Repeat(std::int32_t number) { repeats.push_back(number); }
};

TEST_F(Widgets, ButtonsAnswerClicks)
{
    const auto button = New<DrawableButton>("background");
    const auto count = New<Count>();
    root->addChild(button);
    button->SetPosition({50, 50});
    button->SetDimensions(80, 30);
    button->OnClick = base::Bind<&Count::Click>(count);
    // The pointer starts away from the button, or the first look could already be the hovered one.
    InjectedInput::MoveTo({0, 0});
    Play();
    EXPECT_EQ(button->Background().CurrentFrame(), button->NormalFrame);
    InjectedInput::MoveTo(Pixel(70, 60));
    Play();
    EXPECT_EQ(button->Background().CurrentFrame(), button->HoverFrame);
    InjectedInput::Click(Pixel(70, 60));
    Play();
    EXPECT_EQ(count->clicks, 1);
    EXPECT_EQ(button->Background().CurrentFrame(), button->HoverFrame);
    // The area for clicks is at least 60 high, so a button of 30 gets 15 more above and below: it
    // ends at 80 and takes clicks down to 95.
    InjectedInput::Click(Pixel(70, 95)); // small buttons can be hit beside
    Play();
    EXPECT_EQ(count->clicks, 2);

    button->SetEnabled(false);
    InjectedInput::Click(Pixel(70, 60));
    Play();
    EXPECT_EQ(count->clicks, 2);
    EXPECT_EQ(button->Background().CurrentFrame(), button->DisabledFrame);

    button->SetEnabled(true);
    button->SetIsTwoStateToggle(true);
    InjectedInput::Click(Pixel(70, 60));
    Play();
    EXPECT_TRUE(button->Toggled());
    EXPECT_EQ(button->Background().CurrentFrame(), button->ToggledStateNormalFrame);
}

TEST_F(Widgets, ButtonsRepeatAndHold)
{
    const auto button = New<DrawableButton>("background");
    const auto count = New<Count>();
    root->addChild(button);
    button->SetDimensions(80, 30);
    button->OnClick = base::Bind<&Count::Click>(count);
    button->OnRepeatedClick = base::Bind<&Count::Repeat>(count);
    button->RepeatOnHold = true;
    Frame();
    // Presses for an exact number of frames of 1/60 s and leaves the queue empty, so holds can
    // follow one another. 49 frames are about 0.8 s.
    const auto hold = [&](int frames) {
        InjectedInput::MoveTo(Pixel(20, 10));
        InjectedInput::Press();
        for (int i = 0; i < frames; ++i)
            Frame(1.f / 60);
        InjectedInput::Release();
        Play(1.f / 60);
    };
    hold(49);
    EXPECT_EQ(count->repeats, (std::vector{0, 1, 2, 3})); // the last is the click
    count->repeats.clear();
    InjectedInput::Click(Pixel(20, 10));
    // Press and release fall into frames of 0.7 s, long enough for repeats if the whole frame
    // counted as holding.
    Play(0.7f);
    EXPECT_EQ(count->repeats, std::vector{0}) << "a click on a slow machine counts once";

    // The pointer leaves and comes back while the mouse button is held.
    count->repeats.clear();
    InjectedInput::MoveTo(Pixel(20, 10));
    InjectedInput::Press();
    Play(1.f / 60);
    InjectedInput::MoveTo(Pixel(200, 200));
    for (int i = 0; i < 60; ++i)
        Frame(1.f / 60);
    InjectedInput::MoveTo(Pixel(20, 10));
    for (int i = 0; i < 60; ++i)
        Frame(1.f / 60);
    // Leaving ends the repeats for this press; coming back with the button still down doesn't
    // start them again, and the release outside gives no click.
    EXPECT_TRUE(count->repeats.empty());
    InjectedInput::MoveTo(Pixel(200, 200));
    InjectedInput::Release();
    Play(1.f / 60);
    EXPECT_TRUE(count->repeats.empty());

    button->RepeatOnHold = false;
    button->OnRepeatedClick = {};
    // Now the click comes after a long hold: 30 frames, half a second, are too short, and 70 are
    // enough for exactly one.
    button->SetHold(true);
    hold(30);
    EXPECT_EQ(count->clicks, 0);
    hold(70);
    EXPECT_EQ(count->clicks, 1);
    InjectedInput::Press();
    Play(1.f / 60);
    Play(1.f / 60);
    InjectedInput::Release();
    // The hold lasted a few short frames before the release, so the 1.5 s of this frame must not
    // be added to it.
    Play(1.5f);
    EXPECT_EQ(count->clicks, 1) << "released in a slow frame";

    button->SetHold(false);
    hold(40);
    EXPECT_EQ(count->clicks, 2);
    // From here a long press gives no click: 40 frames are long and 10 are short.
    button->ClicksAfterLongPress = false;
    hold(40); // to read the tooltip
    EXPECT_EQ(count->clicks, 2);
    hold(10);
    EXPECT_EQ(count->clicks, 3);
    InjectedInput::Click(Pixel(20, 10));
    Play(0.7f);
    EXPECT_EQ(count->clicks, 4) << "a click on a slow machine isn't a long press";
}

TEST_F(Widgets, HeldButtonsSinkWithTheirLabel)
{
    const auto button = New<DrawableButton>("background", "OK");
    root->addChild(button);
    button->SetDimensions(80, 30);
    Frame();
    const float resting = button->GetText()->Y();
    // The frame shown and how far the label has sunk from its place at rest.
    const auto look = [&] { return std::pair(button->Background().CurrentFrame(), button->GetText()->Y() - resting); };
    using Look = std::pair<std::int32_t, float>;
    InjectedInput::MoveTo(Pixel(20, 10));
    InjectedInput::Press();
    Play();
    EXPECT_EQ(look(), Look(3, 3));
    button->SetButtonText("Go"); // placed anew
    EXPECT_EQ(look(), Look(3, 3));
    // Leaving while pressed lifts the label and shows the normal frame, and coming back presses it
    // again, as the mouse button is still down.
    InjectedInput::MoveTo(Pixel(200, 200));
    Play();
    EXPECT_EQ(look(), Look(1, 0));
    InjectedInput::MoveTo(Pixel(20, 10));
    Play();
    EXPECT_EQ(look(), Look(3, 3));
    InjectedInput::Release();
    Play();
    EXPECT_EQ(look(), Look(2, 0));

    // Selected with a gamepad; the focus may leave before the button is released.
    button->OnGamepadSelectionChanged(true);
    button->OnGamepadButton(GamepadButton::A, GamepadButtonMode::Down);
    EXPECT_EQ(look().first, 3);
    button->OnGamepadSelectionChanged(false);
    // The press was forgotten when the focus left, so the button is shown as selected and not as
    // held.
    button->OnGamepadSelectionChanged(true);
    EXPECT_EQ(look().first, 2);

    // A toggled button doesn't look held down, and shows its state when it is disabled.
    button->OnGamepadSelectionChanged(false);
    button->SetIsTwoStateToggle(true);
    button->SetToggled(true);
    button->SetEnabled(false);
    EXPECT_EQ(look().first, 0);
    button->SwitchFrames = 1;
    // The state is the same as before, but setting it again picks the frame anew, now with
    // SwitchFrames at 1.
    button->SetToggled(true);
    EXPECT_EQ(look().first, 3);
    base::Log::TakeWarnings({"Graphic Failed to Load"});
}

struct BuysTheLast : base::Object {
    // A plain pointer, so the button must live as long as clicks can come; the test holds both.
    DrawableButton* button = nullptr;
    int clicks = 0;
    void Click()
    {
        ++clicks;
        // Changes the button in the middle of its own click, while it is still being held down.
        button->RepeatOnHold = false;
    }
};

TEST_F(Widgets, ButtonsStopRepeatingWhenTheirClickEndsIt)
{
    const auto button = New<DrawableButton>("background");
    const auto buyer = New<BuysTheLast>();
    buyer->button = button;
    root->addChild(button);
    button->SetDimensions(80, 30);
    button->OnClick = base::Bind<&BuysTheLast::Click>(buyer);
    button->RepeatOnHold = true;
    Frame();
    InjectedInput::MoveTo(Pixel(20, 10));
    InjectedInput::Press();
    for (int i = 0; i < 60; ++i)
        Frame();
    // Three seconds of holding give the single click that switched the repeating off. The release
    // beside the button adds none.
    EXPECT_EQ(buyer->clicks, 1);
    InjectedInput::MoveTo(Pixel(200, 200));
    InjectedInput::Release();
    for (int i = 0; i < 60; ++i)
        Frame();
    EXPECT_EQ(buyer->clicks, 1);
}

// While a button is held its gold may run out and come back.
TEST_F(Widgets, HeldButtonsGoOnAfterTheyWereOff)
{
    const auto button = New<DrawableButton>("background");
    const auto count = New<Count>();
    root->addChild(button);
    button->SetDimensions(80, 30);
    button->OnClick = base::Bind<&Count::Click>(count);
    button->RepeatOnHold = true;
    Frame();
    // Returns the clicks since the last call and starts again at 0, so each stretch of time is
    // checked by itself.
    const auto wait = [&](int frames) {
        for (int i = 0; i < frames; ++i)
            Frame(1.f / 60);
        return std::exchange(count->clicks, 0);
    };
    InjectedInput::MoveTo(Pixel(20, 10));
    InjectedInput::Press();
    EXPECT_GT(wait(60), 0);
    button->SetEnabled(false);
    EXPECT_EQ(wait(30), 0);
    // The same press goes on: no new one is needed for the repeats to return.
    button->SetEnabled(true);
    EXPECT_GT(wait(30), 0);
    InjectedInput::Release();
    Play(1.f / 60);

    button->RepeatOnHold = false;
    button->SetHold(true);
    // Also throws away clicks that the release before may have added.
    wait(1);
    InjectedInput::Press();
    wait(30);
    button->SetEnabled(false);
    EXPECT_EQ(wait(60), 0);
    button->SetEnabled(true);
    InjectedInput::Release();
    Play(1.f / 60);
    InjectedInput::Press();
    // The count was last cleared while the button was off, so this 1 also shows that the release
    // after it came back on gave no click. The new press needs its full time again.
    EXPECT_EQ(wait(70), 1);
    InjectedInput::Release();
    Play(1.f / 60);
}

TEST_F(Widgets, ButtonsAreAsWideAsTheirLabel)
{
    const auto button = New<DrawableButton>("background", "OK");
    EXPECT_EQ(button->Background().Width(), 60);
    // A negative width means that the label decides: its width rounded up, plus 10. With "OK" the
    // button had its default of 60.
    button->SetDimensions(-1, 40);
    button->SetButtonText("A much longer label than that");
    EXPECT_EQ(button->Background().Width(), std::ceil(button->GetText()->TextWidth()) + 10);
    const auto narrow = New<ScalingText>();
    narrow->LayoutSize(60, 20);
    narrow->SetText("Several words to fit", "Verdana18", "left");
    EXPECT_LE(narrow->TextHeight(), 20.5f);
    EXPECT_LE(narrow->TextWidth(), 60.5f);
    // The same text in the same style changes nothing, which the caller learns from the result.
    EXPECT_FALSE(narrow->SetText("Several words to fit", "Verdana18", "left"));
    narrow->ClearLayout();
    narrow->LayoutLine(200, 0.7f, 1);
    const float height = narrow->TextHeight();
    // The size has to be worked out from the full font for each text. Starting from the last size
    // would shrink a countdown a little with every change.
    for (const char* const time : {"2 s", "1 s", "over"})
        ChangeText(*narrow, time);
    EXPECT_EQ(narrow->TextHeight(), height) << "each change makes it smaller";
    narrow->LayoutSize(60, 4); // lower than its smallest font
    narrow->ClearLayout();
    narrow->Layout();
    EXPECT_GT(narrow->TextHeight(), 15) << "stays as small as in its box";
}

TEST_F(Widgets, ButtonsShowTheirStateAndIcon)
{
    const auto count = New<Count>();
    const auto button = New<DrawableButton>("background");
    root->addChild(button);
    button->SetDimensions(80, 60);
    button->SetIcon("background");
    button->SetIconOffset(2, 1);
    button->OnClick = base::Bind<&Count::Click>(count);
    // The icon keeps a margin of 3, to which the offset 2, 1 is added. That leaves 80 - 6 = 74 by
    // 60 - 6 = 54, and of 74 / 40 = 1.85 and 54 / 20 = 2.7 the smaller fits.
    EXPECT_EQ(button->Icon()->Position(), base::Vector2(5, 4));
    EXPECT_EQ(button->Icon()->Contents().ScaleX(), 1.85f); // into 74 x 54
    Frame();
    InjectedInput::Click(Pixel(40, 30)); // on the icon
    Play();
    EXPECT_EQ(count->clicks, 1);

    const Drawable& background = button->Background();
    InjectedInput::MoveTo({0, 0});
    Play();
    button->SetIsToggle(true); // looks disabled while it is off
    EXPECT_EQ(background.CurrentFrame(), 0);
    button->SetToggled(true);
    EXPECT_EQ(background.CurrentFrame(), 1);
    button->SetEnabled(false);
    // A toggle that is on keeps its frame when it is disabled; the grey icon shows the difference.
    EXPECT_EQ(background.CurrentFrame(), 1);
    EXPECT_TRUE(button->Icon()->Greyscale());
    // With two states of its own the button shows frame 0 when disabled.
    button->SetIsTwoStateToggle(true);
    EXPECT_EQ(background.CurrentFrame(), 0);
    button->SetEnabled(true);
    EXPECT_TRUE(button->OnGamepadSelectionChanged(true));
    EXPECT_EQ(background.CurrentFrame(), 2);
    // An unused gamepad button returns false. A is used and counts as a click, which also toggles;
    // the selection then shows frame 4 where it showed 2 before.
    EXPECT_FALSE(button->OnGamepadButton(GamepadButton::B, GamepadButtonMode::Down));
    EXPECT_TRUE(button->OnGamepadButton(GamepadButton::A, GamepadButtonMode::Down));
    EXPECT_EQ(count->clicks, 2);
    EXPECT_TRUE(button->Toggled());
    button->OnGamepadSelectionChanged(true);
    EXPECT_EQ(background.CurrentFrame(), 4);
    button->RemoveIcon();
    button->SetIcon(987654); // nobody knows it
    button->AddUIBakeHandler();
    button->AllowUIBake(true);
    // Both calls change the look, so both must drop the baked frame, which would go on showing the
    // old one. The comparison of two conditions checks that the alpha of 0.4 comes with
    // ShowDelight and is gone after HideDelight.
    for (const auto change : {&DrawableButton::ShowDelight, &DrawableButton::HideDelight}) {
        button->BakeLiveEffects();
        EXPECT_TRUE(button->HasTempFrame());
        ((*button).*change)();
        EXPECT_FALSE(button->HasTempFrame());
        EXPECT_EQ(button->getChildAt(2)->Alpha() == 0.4f, change == &DrawableButton::ShowDelight);
    }
    Frame();
    base::Log::TakeWarnings({"Graphic Failed to Load"});
}

TEST_F(Widgets, SmallButtonsTakeClicksBesideThem)
{
    const auto button = New<DrawableButton>("background");
    const auto areaFrom = [&](DrawableButton::MinClickRegionPosition position) {
        button->SetClickRegionPosition(position);
        return *button->Background().AdditionalMouseRect();
    };
    // The picture of 40 x 20 is widened to 60 x 60: centred it starts at (40 - 60) / 2 = -10, with
    // right edges aligned at 40 - 60 = -20. Up and down it stays centred at (20 - 60) / 2 = -20.
    EXPECT_EQ(areaFrom(DrawableButton::MinClickRegionPosition::CENTER), base::Rect(-10, -20, 60, 60));
    EXPECT_EQ(areaFrom(DrawableButton::MinClickRegionPosition::RIGHT_ALIGN), base::Rect(-20, -20, 60, 60));
    EXPECT_EQ(areaFrom(DrawableButton::MinClickRegionPosition::LEFT_ALIGN), base::Rect(0, -20, 60, 60));
}

TEST_F(Widgets, LabelsAreOnlyCutWithAnEffectOrWhenAsked)
{
    const auto label = New<ScalingText>(ScalingText::Effect::Outline);
    const std::string words = "Seven lamps burn along the road until the morning comes";
    label->SetText(words, "Verdana9");
    label->LayoutSize(60, 30);
    // Reads the child that is drawn, since the label itself keeps the full text.
    const auto shown = [&] { return label->getChildAt(0)->Text(); };
    EXPECT_TRUE(shown().ends_with("..."));
    // Taking the effect away lays the text out at once, while SetChopWords needs the call of
    // Layout.
    label->RemoveOutline();
    EXPECT_EQ(shown(), words);
    label->SetChopWords(true);
    label->Layout();
    EXPECT_TRUE(shown().ends_with("..."));
    // Clear also forgets that words may be cut, so the same text in the same box is whole again.
    label->Clear();
    label->SetText(words, "Verdana9");
    label->LayoutSize(60, 30);
    EXPECT_EQ(shown(), words);
}

TEST_F(Widgets, SwitchesTurn)
{
    const auto toggle = New<DrawableToggleSwitch>();
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    static bool told;
    // A static keeps its value if the test is run again, so it is set here and not just where it
    // is declared. The callback has no captures and can reach it.
    told = false;
    toggle->OnClick = [](bool on) { told = on; };
    // SetState changes the switch without a call to OnClick. Two toggles go off and on again, so
    // the last call tells true.
    toggle->SetState(true);
    EXPECT_FALSE(told);
    toggle->ToggleState();
    toggle->ToggleState();
    EXPECT_TRUE(told);
}

TEST_F(Widgets, ListsScroll)
{
    const auto pane = New<ScrollPane>(100, 30, 1, 3);
    const auto bar = New<ScrollBar>();
    root->addChild(pane);
    root->addChild(bar);
    std::vector<base::Ref<Drawable>> items;
    for (int i = 0; i < 13; ++i) {
        items.push_back(New<Drawable>());
        pane->AddItem(items.back());
    }
    bar->SetScrollPane(pane);
    bar->Init({.arrow = "background", .track = "background", .scroller = "background", .height = 240});
    const auto shown = [&] {
        // The pane attaches the rows near its window and takes the others off the scene, so being
        // attached is what counts as shown.
        std::vector<int> numbers;
        for (int i = 0; i < 13; ++i)
            if (items[std::size_t(i)]->AttachedToRoot())
                numbers.push_back(i);
        return numbers;
    };
    // 13 rows of 30 are 390, less the window of 3 rows, 90. One row more than fits is attached, as
    // a window between two rows shows parts of four.
    EXPECT_EQ(pane->GetScrollHeight(), 300);
    EXPECT_EQ(shown(), (std::vector{0, 1, 2, 3}));
    pane->SetScrollPercent(0.5f);
    // Half of 300 is 150, which is five rows of 30.
    EXPECT_EQ(shown(), (std::vector{5, 6, 7, 8}));
    EXPECT_EQ(items[5]->ScreenY(), 0);

    EXPECT_TRUE(bar->MouseWheel(-0.1f));
    EXPECT_NEAR(pane->ScrollPercent, 0.72f, 0.01f);
    EXPECT_TRUE(bar->MouseWheel(-1));
    // At the end the wheel moves nothing, and false tells the caller so.
    EXPECT_FALSE(bar->MouseWheel(-1));
    // This one glides, unlike SetScrollPercent, and needs frames to arrive; 40 of them are two
    // seconds.
    pane->ScrollToPercent(0);
    for (int i = 0; i < 40; ++i)
        Frame();
    EXPECT_EQ(pane->ScrollPercent, 0);
    pane->ScrollDown();
    for (int i = 0; i < 40; ++i)
        Frame();
    EXPECT_GT(pane->ScrollPercent, 0);

    // Pulled beyond its end it comes back.
    InjectedInput::MoveTo(Pixel(50, 200));
    InjectedInput::Press();
    Play();
    // Called once the press has been played, so the pull is measured from 200. Going down by 50
    // then moves the list above its start.
    bar->BeginTouchScroll();
    InjectedInput::MoveTo(Pixel(50, 250));
    Play();
    EXPECT_LT(pane->ScrollPercent, 0);
    InjectedInput::Release();
    for (int i = 0; i < 20; ++i)
        Frame();
    EXPECT_EQ(pane->ScrollPercent, 0);
}

TEST_F(Widgets, ScrollBarsGetTheirArrowsBack)
{
    const auto bar = New<ScrollBar>();
    bar->Init({.arrow = "background", .track = "background", .scroller = "background", .height = 240});
    // The scroller is the last child. Its highest place is below the arrow picture, which is 20
    // high.
    const auto top = [&] { return bar->getChildAt(bar->NumChildren() - 1)->Y(); };
    EXPECT_EQ(top(), 20); // below the arrow
    bar->SetScrollerOnly(true);
    // The height is the same as before; setting it places the parts again after the switch.
    bar->SetHeight(240);
    EXPECT_EQ(top(), 0);
    bar->SetScrollerOnly(false);
    bar->SetHeight(240);
    EXPECT_EQ(top(), 20);
}

TEST_F(Widgets, ListsCoastToTheirEnd)
{
    const auto pane = New<ScrollPane>(100, 30, 1, 3);
    root->addChild(pane);
    for (int i = 0; i < 13; ++i)
        pane->AddItem(New<Drawable>());
    pane->SetScrollVelocity(200);
    for (int i = 0; i < 3; ++i)
        Frame();
    EXPECT_GT(pane->ScrollPercent, 0);
    // Added to the speed that is left, this would run far past the 300 there are to scroll. The
    // list must stop at exactly 1.
    pane->AddScrollVelocity(1600);
    for (int i = 0; i < 20; ++i)
        Frame();
    EXPECT_EQ(pane->ScrollPercent, 1);
}

TEST_F(Widgets, MapsShowThePointThatIsAskedFor)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(100, 100);
    const auto land = Box(0, 0, 300, 300, green);
    map->SetContents(land, nullptr, {});
    map->SetZoom(0.5f);
    map->ScaleToFit(); // narrower than the screen: it is shown larger
    map->CenterCameraOnPosition(160, 140);
    EXPECT_NEAR(land->GlobalToLocal({50, 50}).x, 160, 1);
    EXPECT_NEAR(land->GlobalToLocal({50, 50}).y, 140, 1);
    map->MoveByDistance({20, -10});
    // The map fills the screen at a zoom of 256 / 300, so 20 pixels on screen are 20 * 300 / 256 =
    // 23.4 on the land.
    EXPECT_NEAR(land->GlobalToLocal({50, 50}).x, 160 + 20 * 300.f / 256, 1);
}

TEST_F(Widgets, MapsFillAWindowThatGrows)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(100, 100);
    const auto land = Box(0, 0, 300, 300, green);
    map->SetContents(land, nullptr, {.useOriginalScale = true});
    map->CenterCameraOnPosition(300, 300); // its lower right corner
    // The window stood at the lower right corner, showing 200 to 300. Twice as wide, it would
    // reach beyond the land, so the view has to move back.
    map->SetSize(200, 150);
    EXPECT_GE(land->GlobalToLocal({0, 0}).x, 0);
    EXPECT_LE(land->GlobalToLocal({200, 150}).x, 300);
    EXPECT_LE(land->GlobalToLocal({200, 150}).y, 300);
}

TEST_F(Widgets, MapsTakeNoClicksBesideTheirWindow)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(100, 100);
    const auto land = Box(0, 0, 600, 600, green);
    map->SetContents(land, nullptr, {.useOriginalScale = true});
    Frame();
    EXPECT_EQ(root->GetTopDrawableUnderCoord(50, 256 - 50), land);
    // The land is 600 wide and lies under this point too, but the window ends at 100.
    EXPECT_EQ(root->GetTopDrawableUnderCoord(150, 256 - 50), nullptr);
}

TEST_F(Widgets, MapsThatShowAllStillDoInAWindowOfOldSize)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(200, 100);
    // A zoom of 0 is raised to the least that fills the window: 200 / 600, which here is also 100
    // / 300. A height of 300 needs more, and the old size must bring back exactly the first value
    // and not keep the larger one.
    map->SetZoom(0);
    map->SetContents(Box(0, 0, 600, 300, green), nullptr, {.useOriginalScale = true});
    const float whole = map->Zoom();
    map->SetSize(200, 300);
    EXPECT_GT(map->Zoom(), whole);
    map->SetSize(200, 100);
    EXPECT_EQ(map->Zoom(), whole);
}

// A frame with many passes has one turn of the wheel.
TEST_F(Widgets, MapsZoomOnceAFrame)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(200, 200);
    map->SetContents(Box(0, 0, 1000, 800, green), nullptr, {.useOriginalScale = true});
    InjectedInput::MoveTo(Pixel(50, 50));
    Play();
    InjectedInput::Wheel(1);
    platform::Input::BeginFrame();
    // The second number is the real time of a pass. It is 0 for further passes of the same frame,
    // in which the wheel turn must not be used again: one turn gives 1.1.
    for (const float real : {0.05f, 0.f, 0.f}) {
        if (real == 0)
            platform::Input::EndPresses(); // as before each further pass
        RunPass({0.05f, real});
        map->Update();
    }
    EXPECT_NEAR(map->Zoom(), 1.1f, 0.001f);
}

TEST_F(Widgets, MapsStayWhereTheWheelPutThemDuringADrag)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(200, 200);
    const auto land = Box(0, 0, 1000, 800, green);
    map->SetContents(land, nullptr, {.useOriginalScale = true});
    InjectedInput::MoveTo(Pixel(50, 50));
    Play();
    InjectedInput::Press();
    Play();
    InjectedInput::MoveTo(Pixel(10, 50));
    Play();
    InjectedInput::Wheel(5);
    // One frame by hand instead of Play, whose extra frame would come after the turn of the wheel,
    // before Update could see it.
    platform::Input::BeginFrame();
    Pass(0.05f);
    map->Update();
    const base::Vector2 shown = land->GlobalToLocal({100, 100});
    // The drag goes on by one pixel. Measured from where it began, it would throw away the shift
    // made by the zoom; it has to continue from the place shown now.
    InjectedInput::MoveTo(Pixel(11, 50));
    Play();
    map->Update();
    EXPECT_NEAR(land->GlobalToLocal({100, 100}).x, shown.x, 2);
    InjectedInput::Release();
    Play();
}

TEST_F(Widgets, MapsAreDraggedAndZoomed)
{
    const auto map = New<PanZoomContainer>();
    root->addChild(map);
    map->SetSize(200, 200);
    const auto land = Box(0, 0, 1000, 800, green);
    map->SetContents(land, nullptr, {.useOriginalScale = true});
    map->CenterCameraOnPosition(500, 400);
    Frame();
    EXPECT_EQ(land->GlobalToLocal({100, 100}), (base::Vector2{500, 400}));
    const auto panel = Box(0, 0, 200, 200, red);
    root->addChild(panel);
    panel->SetVisible(false);
    // A hidden panel in this list blocks nothing, so the drag and the wheel below still work.
    map->MouseBlockers.emplace_back(panel);

    InjectedInput::Drag(Pixel(100, 100), Pixel(60, 130), 20);
    Play();
    map->Update();
    // The land follows the pointer, which went 40 left and 30 down, so the point in the middle
    // moves the other way: 500 + 40 and 400 - 30.
    EXPECT_EQ(land->GlobalToLocal({100, 100}), (base::Vector2{540, 370}));

    InjectedInput::Drag(Pixel(20, 20), Pixel(190, 20), 3);
    // A drag in three steps is fast. The frames let the map come to rest before its place is
    // noted.
    for (int i = 0; i < 30; ++i) {
        Frame();
        map->Update();
    }
    InjectedInput::MoveTo(Pixel(50, 50));
    Play();
    const base::Vector2 before = land->GlobalToLocal({50, 50});
    InjectedInput::Wheel(2);
    platform::Input::BeginFrame();
    Pass(0.05f);
    map->Update();
    EXPECT_NEAR(map->Zoom(), 1.2f, 0.01f);
    // Zooming keeps the point under the pointer where it is, not the middle of the window.
    EXPECT_NEAR(land->GlobalToLocal({50, 50}).x, before.x, 1);

    // The panel now covers the window. The wheel turn of this frame is still there, so without the
    // block this Update would zoom further.
    panel->SetVisible(true);
    map->Update(); // the wheel still turns
    EXPECT_NEAR(map->Zoom(), 1.2f, 0.01f);
}

TEST_F(Widgets, RowsStandInTheMiddle)
{
    std::vector<base::Ref<Drawable>> row;
    for (int i = 0; i < 3; ++i)
        row.push_back(Box(0, 0, 30, 10, red));
    LayoutUtils::RepeatObjectsHorizontally(row, {.spacing = 14, .centerWidth = 200});
    // Three boxes of 30 and two gaps of 14 make 118, so (200 - 118) / 2 = 41 is left on each side.
    // The third starts two steps of 44 later, at 129.
    EXPECT_EQ(row[0]->X(), 41);
    EXPECT_EQ(row[2]->X(), 129);
    LayoutUtils::RepeatObjectsHorizontally(row, {.spacing = 10, .boxWidth = 40, .y = 100, .maxPerRow = 2});
    // The third box begins a second row. It lies 50 lower, the box of 40 plus the gap of 10,
    // although the boxes are 10 high.
    EXPECT_EQ(row[2]->Position(), (base::Vector2{0, 150}));
}

}
