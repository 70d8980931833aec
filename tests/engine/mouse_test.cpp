/*
 * Plays posted mouse and touch input through the MouseUpdater and checks which node hears which
 * event, and in what order. Two boxes side by side are the usual targets; each has a listener that
 * writes one letter per event, so a whole gesture reads as a short string such as deucC. Play runs
 * frames until the posted input is used up, while Pass moves the scene on with the pointer at
 * rest. Input and updater are shared by the tests, so SetUp resets the one and gives the other its
 * camera again.
 */
#include "base/log.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/mouse_click_indicator.h"
#include "engine/display/mouse_updater.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

namespace engine
{

using platform::InjectedInput;

// Appends one letter per event, so order and repeats both show: d down, u up, c click, C container
// click, f flick, e enter, x exit.
struct Listener : base::Object {
    std::string heard;
    void Down() { heard += 'd'; }
    void Up() { heard += 'u'; }
    void Click() { heard += 'c'; }
    void Container() { heard += 'C'; }
    void Flick() { heard += 'f'; }
    void Enter() { heard += 'e'; }
    void Exit() { heard += 'x'; }

    void ListenTo(Drawable& node)
    {
        DrawableEventDispatcher& events = node.Events();
        events.MouseDown.Add(base::Bind<&Listener::Down>(this));
        events.MouseUp.Add(base::Bind<&Listener::Up>(this));
        events.MouseClick.Add(base::Bind<&Listener::Click>(this));
        events.ContainerMouseClick.Add(base::Bind<&Listener::Container>(this));
        events.MouseFlick.Add(base::Bind<&Listener::Flick>(this));
        events.MouseEnter.Add(base::Bind<&Listener::Enter>(this));
        events.MouseExit.Add(base::Bind<&Listener::Exit>(this));
    }
};

class Mouse : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        left = Box(0, 0, 128, 256, red);
        right = Box(128, 0, 128, 256, green);
        root->SetY(-256);
        root->addChild(left);
        root->addChild(right);
        Pass(0);
        // The listeners come after the first pass, so nothing that pass does is on their record.
        onLeft = base::New<Listener>();
        onRight = base::New<Listener>();
        onLeft->ListenTo(*left);
        onRight->ListenTo(*right);
    }
    // Until all that was posted has happened, in frames of this length.
    void Play(float seconds = 0.05f)
    {
        // Runs at least one frame, so it also lets time go by when nothing was posted.
        do {
            platform::Input::BeginFrame();
            MouseUpdater::Instance().Update(seconds);
        } while (!platform::Input::IsIdle());
        MouseUpdater::Instance().Update(0); // another pass of the same frame changes nothing
    }
    void Drag(base::Vector2 from, base::Vector2 to, int frames, float seconds)
    {
        InjectedInput::Drag(from, to, frames);
        Play(seconds);
    }

    base::Ref<Drawable> left, right;
    base::Ref<Listener> onLeft, onRight;
};

TEST_F(Mouse, ClicksStayOnTheirNode)
{
    // The press comes without a move before it, so d is heard ahead of e.
    InjectedInput::Click({20, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "deucC");
    EXPECT_EQ(MouseUpdater::Instance().MousePos, (base::Vector2{20, 156}));

    onLeft->heard.clear();
    // The drag crosses the border at x 128. The left box gets no new e, as the pointer was on it
    // since the click. The release goes to the right box, and neither of them counts a click.
    Drag({120, 100}, {140, 100}, 30, 0.1f); // released over the other one
    EXPECT_EQ(onLeft->heard, "dx");
    EXPECT_EQ(onRight->heard, "eu");

    onLeft->heard.clear();
    Drag({20, 100}, {60, 100}, 30, 0.1f); // too far for a click, too slow for a flick
    EXPECT_EQ(onLeft->heard, "deu");
}

TEST_F(Mouse, HoversWithoutAPress)
{
    InjectedInput::MoveTo({20, 100});
    Play();
    InjectedInput::MoveTo({200, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "ex");
    EXPECT_EQ(onRight->heard, "e");
}

TEST_F(Mouse, FindsWhatComesUnderItAtRest)
{
    InjectedInput::MoveTo({20, 100});
    Play();
    const base::Ref<Drawable> box = Box(0, 0, 128, 256, blue);
    const auto onBox = base::New<Listener>();
    onBox->ListenTo(*box);
    root->addChild(box);
    Pass(0.1f);
    // The two strings are joined, not merged in time: ex from the left box, which is now covered,
    // and e from the new one. The pointer itself hasn't moved.
    EXPECT_EQ(onLeft->heard + onBox->heard, "exe");
    box->SetX(200); // a list scrolls on
    Pass(0.1f);
    Pass(0.1f);
    EXPECT_EQ(onLeft->heard + onBox->heard, "exeex");
    left->SetVisible(false);
    Pass(0.1f);
    EXPECT_FALSE(MouseUpdater::Instance().MousedOverObject());
}

TEST_F(Mouse, PointsAtNothingWhileAGamepadIsUsed)
{
    InjectedInput::MoveTo({20, 100});
    Play();
    // The box hears an exit, and later frames without input don't bring the pointer back, though
    // its position is still over the box. The next press does.
    MouseUpdater::Instance().LayAside();
    Play();
    Play();
    EXPECT_EQ(onLeft->heard, "ex");
    InjectedInput::Click({20, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "exdeucC");
}

// A tap may show a tooltip, which is read when the finger is gone.
TEST_F(Mouse, ALiftedFingerPointsAtNothingNew)
{
    // Posted next to the mouse events, this tells the updater of a finger: 1 while it is down, 0
    // when it lifts.
    const auto touch = [](float pressure) {
        platform::Input::Post({.kind = platform::InputEvent::Kind::Touch, .amount = pressure});
    };
    const auto heardAfterTouch = [&](base::Vector2 from, base::Vector2 to) {
        onLeft->heard.clear();
        InjectedInput::MoveTo(from);
        InjectedInput::Press();
        touch(1);
        Play();
        InjectedInput::MoveTo(to);
        Play(1);
        InjectedInput::Release();
        touch(0);
        Play();
        Play();
        return onLeft->heard;
    };
    EXPECT_EQ(heardAfterTouch({20, 100}, {20, 100}), "deucC");
    Play(9);
    EXPECT_EQ(onLeft->heard, "deucCx") << "nobody reads for so long";
    EXPECT_EQ(heardAfterTouch({20, 100}, {60, 100}), "deux") << "it has moved something";

    heardAfterTouch({20, 100}, {20, 100});
    const base::Ref<Drawable> dialog = Box(0, 0, 128, 256, blue);
    const auto onDialog = base::New<Listener>();
    onDialog->ListenTo(*dialog);
    root->addChild(dialog);
    Pass(0.1f);
    Pass(0.1f);
    // Covering the box ends its hover, but the dialog hears no e, since no finger is there to
    // point at it.
    EXPECT_EQ(onLeft->heard + onDialog->heard, "deucCx");

    InjectedInput::MoveTo({200, 100}); // the mouse
    Play();
    EXPECT_TRUE(onRight->heard.ends_with('e'));
}

// MouseOverTarget has to be set before the updater raises its own MouseDown, even when the press
// is the first it hears of the pointer.
struct Grip : base::Object {
    Drawable* pressed = nullptr;
    void Press() { pressed = MouseUpdater::Instance().MouseOverTarget(); }
};

TEST_F(Mouse, ListenersToTheWholeScreenKnowWhatIsPressed)
{
    const auto grip = base::New<Grip>();
    MouseUpdater::Instance().MouseDown.Add(base::Bind<&Grip::Press>(grip));
    InjectedInput::Click({20, 100});
    Play();
    EXPECT_EQ(grip->pressed, left.Get()) << "a finger comes from nowhere";
}

// Lets the pointer through to a node in one place only.
struct Blocker : base::Object {
    base::Ref<Drawable> node;
    void Look(base::Vector2 at) { node->SetMouseEnabled(at.x < 50); }
};

TEST_F(Mouse, TellsWhereItIsBeforeNodesHearOfIt)
{
    const base::Ref<Blocker> blocker = base::New<Blocker>();
    blocker->node = left;
    // This is raised before the target is picked: at x 100 the node is switched off in time and
    // hears nothing, at x 20 it is on again in time for the whole click.
    MouseUpdater::Instance().MousePreUpdate.Add(base::Bind<&Blocker::Look>(blocker));
    InjectedInput::Click({100, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "");
    InjectedInput::Click({20, 100});
    Play();
    EXPECT_EQ(onLeft->heard, "deucC");
}

// A dialog that closes at a press doesn't hand that press to what lies below it.
struct ClosesAtPress : base::Object {
    base::Ref<Drawable> dialog;
    void Down()
    {
        // The node leaves the scene and is let go while its own event is still running.
        dialog->RemoveFromParent();
        dialog = nullptr;
    }
};

TEST_F(Mouse, APressBelongsToOneNode)
{
    const auto closes = base::New<ClosesAtPress>();
    closes->dialog = Box(0, 0, 128, 256, blue);
    closes->dialog->Events().MouseDown.Add(base::Bind<&ClosesAtPress::Down>(closes));
    root->addChild(closes->dialog);
    Pass(0);
    InjectedInput::MoveTo({20, 100});
    InjectedInput::Press();
    Play();
    EXPECT_FALSE(closes->dialog);
    // The button is still down here. The updater has to get through the sweep and the release
    // without the node that was pressed.
    base::Object::Sweep();
    Play();
    InjectedInput::Release();
    Play();
    EXPECT_EQ(onLeft->heard.find_first_of("dc"), std::string::npos) << onLeft->heard;

    onLeft->heard.clear();
    InjectedInput::Click({20, 100}); // the next one is its own again
    Play();
    EXPECT_EQ(onLeft->heard, "ducC");
}

// Lessons and notices pop up at any time, and dialogs slide: the click belongs to what the player pressed.
TEST_F(Mouse, AClickReachesWhatWasPressed)
{
    const base::Ref<Drawable> notice = Box(0, 0, 128, 256, blue);
    const auto onNotice = base::New<Listener>();
    onNotice->ListenTo(*notice);
    // Puts the scene back before each case, except for the scale, which the case that changes it
    // restores itself.
    const auto press = [&] {
        notice->RemoveFromParent();
        left->SetPosition({});
        left->SetVisible(true);
        onLeft->heard.clear();
        InjectedInput::MoveTo({20, 100});
        InjectedInput::Press();
        Play();
    };
    const auto heardAfterRelease = [&] {
        InjectedInput::Release();
        Play();
        return onLeft->heard.find('c') != std::string::npos;
    };
    press();
    root->addChild(notice);
    EXPECT_TRUE(heardAfterRelease()) << "covered";
    press();
    // The box now spans x -100 to 28, so the pointer at 20 is still on it.
    left->SetX(-100);
    EXPECT_TRUE(heardAfterRelease()) << "moved on";
    press();
    root->addChild(notice);
    left->SetVisible(false);
    EXPECT_FALSE(heardAfterRelease()) << "gone";
    press();
    root->addChild(notice);
    InjectedInput::MoveTo({130, 100});
    EXPECT_FALSE(heardAfterRelease()) << "too far away";
    press();
    root->addChild(notice);
    // The box has slid to -100 to 28 and the pointer goes to 50: outside it now, but within 0 to
    // 128, where the box was when it was pressed.
    left->SetX(-100);
    InjectedInput::MoveTo({50, 100}); // where the box was
    EXPECT_TRUE(heardAfterRelease());
    press();
    root->addChild(notice);
    // The box is now 128 * 0.2 = 25.6 wide, so 50 lies outside, and its former size doesn't count.
    left->SetScaleX(0.2f);
    InjectedInput::MoveTo({50, 100});
    EXPECT_FALSE(heardAfterRelease()) << "beside it";
    left->SetScale(1);
    press();
    root->addChild(notice);
    // Together 0.6 s with the notice in view, long enough for the press to be given up.
    Play(0.3f);
    Play(0.3f);
    EXPECT_FALSE(heardAfterRelease()) << "he has seen the notice";
    press();
    root->addChild(notice);
    // Called on the parent, it also ends a press on a node below it.
    root->BeginNextLife();
    EXPECT_FALSE(heardAfterRelease()) << "it is part of a row that shows something else by now";
    press();
    root->addChild(notice);
    MouseUpdater::Instance().ForgetPressIn(*left);
    EXPECT_FALSE(heardAfterRelease()) << "its dialog closes";
    EXPECT_EQ(onNotice->heard.find('c'), std::string::npos);
}

// A click on a card opens the page that sells it. Cards listen to the whole screen.
struct Card : base::Object {
    void Open()
    {
        // Asks only when the node was really taken out; the releases that come after must not have
        // another click ignored.
        if (shown->RemoveFromParent())
            MouseUpdater::Instance().IgnoreSecondClick();
    }
    base::Ref<Drawable> shown;
};

TEST_F(Mouse, TheSecondHalfOfADoubleClickBuysNothing)
{
    const auto card = base::New<Card>();
    const auto page = base::New<Listener>();
    card->shown = left;
    MouseUpdater::Instance().MouseUp.Add(base::Bind<&Card::Open>(card));
    // The page lies at the bottom, so it can be clicked only when the card above it is gone.
    root->addChildAt(Box(0, 0, 128, 256, blue), 0);
    page->ListenTo(*root->getChildAt(0));
    const auto click = [this](base::Vector2 at) {
        InjectedInput::Click(at);
        Play();
    };
    click({20, 100});
    // Two units away and without a wait, this is the second half of a double click, and the page
    // must not hear it.
    click({22, 100});
    EXPECT_EQ(page->heard.find_first_of("dcC"), std::string::npos) << page->heard;
    Play(0.3f);
    click({22, 100});
    EXPECT_NE(page->heard.find('c'), std::string::npos) << page->heard;
    root->addChild(left);
    click({20, 100});
    page->heard.clear();
    click({100, 100});
    EXPECT_NE(page->heard.find('c'), std::string::npos) << "elsewhere it's a click of its own";
    MouseUpdater::Instance().IgnoreSecondClick(); // what closes by itself
    page->heard.clear();
    click({100, 100});
    EXPECT_NE(page->heard.find('c'), std::string::npos);
}

// Small buttons are larger for the pointer than for the eye.
TEST_F(Mouse, MeansTheButtonThatIsSeen)
{
    const auto upper = Box(10, 40, 60, 20, blue), lower = Box(10, 65, 60, 20, blue);
    for (const base::Ref<Drawable>& button : {upper, lower}) {
        root->addChild(button);
        // The upper box is seen at y 40 to 60 and reaches from 20 to 80, the lower is seen at 65
        // to 85 and reaches from 45 to 105. Where both reach, the one seen there wins: 50 is the
        // upper's and 75 the lower's.
        button->SetAdditionalMouseRect(base::Rect{0, -20, 60, 60});
    }
    Pass(0);
    // The query counts y from the other end, so 256 - y lets the numbers below be read as the
    // boxes' own y.
    const auto at = [&](std::int32_t y) { return root->GetTopDrawableUnderCoord(30, 256 - y); };
    EXPECT_EQ(at(30), upper.Get());
    EXPECT_EQ(at(50), upper.Get()) << "though the lower one reaches as far";
    EXPECT_EQ(at(75), lower.Get());
    EXPECT_EQ(at(100), lower.Get());
    EXPECT_EQ(at(120), left.Get());
    lower->SetScale(0); // it begins to pop up
    // Scaled to nothing, the lower one reaches nowhere, which leaves the gap between the two to
    // the upper.
    EXPECT_EQ(at(63), upper.Get());
}

TEST_F(Mouse, HitsNothingThatAMaskHides)
{
    const auto mask = Box(0, 50, 100, 100, blue), row = Box(10, 20, 60, 60, blue);
    mask->SetMouseEnabled(false);
    mask->SetMask(2);
    row->SetMaskedBy(mask);
    root->addChild(mask);
    root->addChild(row);
    Pass(0);
    const auto at = [&](std::int32_t y) { return root->GetTopDrawableUnderCoord(30, 256 - y); };
    // The row spans y 20 to 80 and the mask 50 to 150, so 70 is shown and 40 is cut off.
    EXPECT_EQ(at(70), row.Get());
    EXPECT_EQ(at(40), left.Get());
    mask->ClearMask();
    EXPECT_EQ(at(40), row.Get());
    const auto own = Box(0, 50, 100, 100, blue); // a node may be masked by one of its children
    own->SetMask(2);
    // As a child of the row at y 20 it spans 70 to 170, so 75 is within both.
    row->addChild(own);
    row->SetMaskedBy(own);
    Pass(0);
    EXPECT_EQ(at(75), own.Get());
}

TEST_F(Mouse, PressesCanBeShown)
{
    const auto indicator = base::New<MouseClickIndicator>();
    indicator->Init(root, "circle_16_centered", 5, -5);
    const std::int32_t before = root->NumChildren();
    InjectedInput::Click({20, 100});
    Play();
    base::Log::TakeWarnings({"Graphic Failed to Load"});
    EXPECT_EQ(onLeft->heard, "deucC"); // the indicator doesn't take the clicks
    ASSERT_EQ(root->NumChildren(), before + 1);
    // The click at (20, 156) plus the offset (5, -5) given to Init.
    EXPECT_EQ(root->getChildAt(before)->Position(), (base::Vector2{25, 151}));
    for (int i = 0; i < 4; ++i)
        Pass(0.05f);
    EXPECT_EQ(root->NumChildren(), before);
}

TEST_F(Mouse, SwipesAreFlicks)
{
    // 100 units in 3 frames of 0.02 s. The flick follows the release and takes the place of the
    // click.
    Drag({10, 10}, {110, 10}, 3, 0.02f);
    EXPECT_TRUE(onLeft->heard.ends_with("uf")) << onLeft->heard;
    EXPECT_GT(MouseUpdater::Instance().MouseVelocityVec().x, 0);
}

}
