/*
 * Lets a ScrollWindow, its pane and bar, and a ButtonScrollable run in a small display scene and
 * checks where entries stand, which nodes are borrowed and how far the list has moved. Fill hands
 * numbers to the window, which asks the Numbers object for nodes and gives them back through
 * callbacks. Time passes only in Play and PlayInput, so a move or an injected event has its effect
 * there unless it is made at once. Sizes given to Layout and Fill decide the range of scrolling:
 * the height of all entries less that of the window.
 */
#include "base/memory.h"
#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/dialogs/dialog_blocker.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/button_scrollable.h"
#include "engine/ui/scroll/scroll_bar.h"
#include "engine/ui/scroll/scroll_window.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

#include <numeric>

namespace engine
{

using platform::InjectedInput;

// A list of numbers that remembers which of them it has shown.
struct Numbers : base::Object {
    // Nodes given back, to be handed out again before new ones are made.
    std::vector<Ref<Drawable>> spare;
    std::string log;
    // Returns the log and empties it, so that each check sees just what happened since the one
    // before.
    std::string Take() { return std::exchange(log, {}); }
    Ref<Drawable> Make(const int& number)
    {
        log += base::Concat("+", number, " ");
        Ref<Drawable> node;
        if (spare.empty()) {
            node = New<Drawable>();
        } else {
            node = spare.back();
            spare.pop_back();
        }
        return node;
    }
    void Return(Drawable* node)
    {
        log += "- ";
        spare.emplace_back(node);
    }
    // Lends without writing to the log or making a node, for counting allocations. There must be a
    // spare node, as back() of an empty vector is undefined.
    Ref<Drawable> Lend(const int&)
    {
        const Ref<Drawable> node = spare.back();
        spare.pop_back();
        return node;
    }
    void TakeBack(Drawable* node) { spare.emplace_back(node); }
    void Finished() { log += "finished "; }
    void Changed() { log += "changed "; }
};

class ScrollLists : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(400, 300);
        // Input is shared by all tests, so what an earlier one pressed or queued must be gone.
        platform::Input::Reset();
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        MakeGraphics({"Chat_ScrollButton", "ScrollBG", "Button_TinyDarkGray", "Icon_ScrollBar"}, 20, 20);
        numbers = New<Numbers>();
        window = New<ScrollWindow<int>>();
        window->DisplayItemSource = Bind<&Numbers::Make>(numbers);
        window->DisplayItemReturn = Bind<&Numbers::Return>(numbers);
        root->addChild(window);
    }
    // Numbers the entries from 0 and plays two frames, in which the window borrows its nodes. The
    // log of that is dropped, so that a later Take shows only what changed afterwards.
    void Fill(int count, int itemWidth, int itemHeight)
    {
        std::vector<int> data(std::size_t(count), 0);
        std::iota(data.begin(), data.end(), 0);
        window->SetItems(data, itemWidth, itemHeight);
        Play(0.02f);
        numbers->Take();
    }
    static void Play(float seconds)
    {
        // The small margin keeps rounding errors from adding a frame: 0.02 seconds are exactly two
        // steps.
        for (float t = 0; t < seconds - 0.001f; t += 0.01f) {
            platform::Input::BeginFrame();
            Pass(0.01f);
        }
    }
    // Plays at least one frame and goes on until all injected input is used up. One more frame
    // lets the display answer the last event.
    static void PlayInput()
    {
        do
            Play(0.01f);
        while (!platform::Input::IsIdle());
        Play(0.01f);
    }
    // Lists the places of all entries, also of those that have no node because they are out of
    // view.
    std::string Places() const
    {
        std::string places;
        for (const auto* item : window->ScrollPane().Items())
            places += base::Concat(item->X(), ",", item->Y(), " ");
        return places;
    }
    float Amount() const { return window->ScrollPane().CurrentScrollAmount(); }

    Ref<Numbers> numbers;
    Ref<ScrollWindow<int>> window;
};

TEST_F(ScrollLists, PlaceTheirEntriesInAGrid)
{
    // Without its bar the list can use the full width of 330, which three entries of 100 with gaps
    // of 10 need 320 of.
    window->RemoveScrollBar();
    window->Layout(330, 100, 3, {10, 5});
    Fill(7, 100, 50);
    EXPECT_EQ(Places(), "0,0 110,0 220,0 0,55 110,55 220,55 0,110 ");
    // Three rows of 50 and two gaps of 5 are 160 high; the window shows 100 of them.
    EXPECT_EQ(window->ScrollPane().GetScrollHeight(), 60);

    // Headers have rows of their own.
    window->Clear();
    window->Layout(330, 100, 3);
    // 0 and 3 are headers. 1 and 2 share the row between them although a third would fit, since 3
    // must begin a row.
    for (int i = 0; i < 8; ++i)
        i == 0 || i == 3 ? window->AddHeader(i, 100, 50) : window->AddItem(i, 100, 50);
    window->Refresh();
    EXPECT_EQ(Places(), "0,0 0,50 100,50 0,100 0,150 100,150 200,150 0,200 ");
    // 2 moves to the left into the free place, but the header after it doesn't move up beside it.
    window->RemoveItemByValue(1);
    window->Refresh();
    EXPECT_EQ(Places(), "0,0 0,50 0,100 0,150 100,150 200,150 0,200 ");

    // A line is as thick as its last entry; sizes may come later.
    window->Clear();
    window->Layout(330, 100, 2);
    for (const float height : {40, 60, 10})
        window->AddItem(0).SetHeight(height);
    EXPECT_EQ(window->ScrollPane().Items()[2]->Y(), 60);

    // A horizontal list fills its columns first: the second entry is below the first at 30 + 4,
    // the third beside it at 50 + 10.
    window->SetHorz(true);
    window->Layout(330, 100, 2, {10, 4});
    Fill(5, 50, 30);
    EXPECT_EQ(Places(), "0,0 0,34 60,0 60,34 120,0 ");
}

TEST_F(ScrollLists, BorrowNodesForWhatIsInView)
{
    window->Layout(300, 200);
    Fill(5000, 280, 50);
    // Four entries of 50 fill the window, so only a handful of the 5000 may hold a node.
    EXPECT_LT(std::ranges::count_if(window->ScrollPane().Items(), [](const auto& item) { return item->HasClip(); }), 8);
    auto& pane = window->ScrollPane();
    // The share is worked out so that the list moves by 100 pixels, which is two entries.
    pane.ScrollToPercent(100 / float(pane.GetScrollHeight()), true);
    // Nodes are given back before new ones are asked for, so 4 and 5 can get those of 0 and 1.
    EXPECT_EQ(numbers->Take(), "- - +4 +5 ");
    EXPECT_FALSE(pane.Items()[1]->HasClip());
    EXPECT_EQ(pane.Items()[2]->Clip()->ScreenY(), 0);
    // Once there are nodes enough, nothing is allocated.
    for (int i = 0; i < 3; ++i)
        numbers->spare.push_back(New<Drawable>());
    // The callbacks used so far write to a string, and its growth would be counted as an
    // allocation.
    window->DisplayItemSource = Bind<&Numbers::Lend>(numbers);
    window->DisplayItemReturn = Bind<&Numbers::TakeBack>(numbers);
    // The list is already rolling, and has been for a while, when the count begins.
    pane.AddScrollVelocity(2000);
    Play(0.2f);
    const float from = Amount();
    const auto before = base::Allocations();
    for (int i = 0; i < 20; ++i)
        Pass(0.01f);
    EXPECT_EQ(base::Allocations() - before, 0u);
    // Shows that entries really passed by; a list at rest would allocate nothing either.
    EXPECT_GT(Amount(), from + 200);
    window->DisplayItemSource = nullptr; // nothing to show
    pane.ScrollToPercent(1, true);
    EXPECT_FALSE(pane.Items()[4999]->HasClip());
}

TEST_F(ScrollLists, LendTheirRowsFromAPool)
{
    struct Row : Drawable {
        int number = 0;
    };
    // Fill puts the number into a lent row, and Clear marks it with -1 once it goes back, which is
    // how the test notices the return.
    struct Owner : base::Object {
        void Fill(Row& row, const int& number) { row.number = number; }
        void Clear(Row& row) { row.number = -1; }
    };
    const auto owner = New<Owner>();
    const auto list = New<ScrollWindow<int, Row>>();
    list->LendFromPool(Bind<&Owner::Fill>(owner), Bind<&Owner::Clear>(owner));
    root->addChild(list);
    list->Layout(300, 100);
    const auto shown = [&] {
        std::string numbers;
        for (const Row* const row : list->ShownRows())
            numbers += base::Concat(row->number, " ");
        return numbers;
    };
    list->SetItems(std::vector{1, 2, 3, 4}, 280, 50);
    Play(0.02f);
    EXPECT_EQ(shown(), "1 2 ");
    // Held here so that the row can be looked at after the list has let go of it.
    const Ref<Row> first = list->ShownRows().front();
    list->Clear();
    EXPECT_EQ(first->number, -1);
    list->SetItems(std::vector{7}, 280, 50);
    Play(0.02f);
    EXPECT_EQ(shown(), "7 ");
    // Row is a type of this test, so its pool has no other user. Two rows were in view at first,
    // and the 7 got one of them.
    EXPECT_EQ(SharedPool<Row>::Instance().ObjectsCreated(), 2);
}

TEST_F(ScrollLists, MoveToPlacesAndTellWhenTheyAreThere)
{
    window->Layout(300, 200);
    Fill(20, 280, 50);
    auto& pane = window->ScrollPane();
    pane.OnScrollFinished.Add(Bind<&Numbers::Finished>(numbers));
    // Each call also empties the log, so it tells whether the finish came since the call before.
    const auto ends = [&] { return numbers->Take().ends_with("finished "); };
    // The way is one entry, 50 pixels. About half is done after 0.1 seconds, and the end is
    // reached within 0.25.
    pane.ScrollDownOneItem();
    Play(0.1f);
    EXPECT_NEAR(Amount(), 25, 5);
    EXPECT_FALSE(ends());
    Play(0.15f);
    EXPECT_EQ(Amount(), 50);
    EXPECT_TRUE(ends());
    // A move to where the pane already is must still report its end, or whoever waits for it would
    // wait for ever.
    pane.ScrollToPercent(pane.ScrollPercent); // the pane is there already
    Play(0.05f);
    EXPECT_TRUE(ends());
    // Entry 10 begins at 500 and its middle is at 525; less half the window that is 425.
    window->CenterItem(10, true);
    EXPECT_EQ(Amount(), 425);
    pane.ScrollToItemIndex(10); // in view
    EXPECT_EQ(Amount(), 425);
    // Entry 3 lies above the view, so the pane moves just far enough to have it at the top, 3 *
    // 50.
    pane.ScrollToItemIndex(3);
    EXPECT_EQ(Amount(), 150);
    // An index past the last entry leads to the end, 20 * 50 - 200.
    pane.ScrollToIndex(100, true);
    EXPECT_EQ(Amount(), 800);
    window->ScrollPixelAmount(-60, true);
    EXPECT_EQ(Amount(), 740);
    // Nothing to scroll
    Fill(2, 280, 50);
    pane.EnsureScrollPositionValid();
    pane.ScrollDownOneItem();
    window->ScrollPixelAmount(10, false);
    Play(0.3f);
    EXPECT_EQ(Amount(), 0);
    // With nothing to scroll the share would be a division by zero; it must come out as 0.
    EXPECT_EQ(pane.ScrollPercent, 0);
}

TEST_F(ScrollLists, KeepTheirPlaceWhenTheyChange)
{
    window->Layout(300, 200);
    Fill(20, 280, 50);
    auto& pane = window->ScrollPane();
    pane.ScrollToPercent(0.5f, true);
    // The distance in pixels is kept, not the share: half of 800 is 400, and it stays 400 when the
    // range grows to 1800.
    Fill(40, 280, 50);
    EXPECT_EQ(Amount(), 400);
    EXPECT_FLOAT_EQ(pane.ScrollPercent, 400 / 1800.f); // where the wheel goes on
    pane.ScrollToPercent(1, true);
    // 39 entries leave 1750 to scroll, so the pane is drawn back from 1800.
    window->RemoveItemByValue(3);
    EXPECT_EQ(Amount(), 1750);
    pane.ScrollToPercent(0, true);
    // This move is still under way when the list gets shorter, and it must end at the new end, 10
    // * 50 - 200.
    pane.ScrollToPercent(1);
    Fill(10, 280, 50); // on the way to its end
    Play(1);
    EXPECT_EQ(Amount(), 300);
    for (auto* const item : pane.Items())
        item->SetHeight(40);
    window->Refresh();
    Play(0.02f);
    EXPECT_EQ(Amount(), 200);
    // The list stood at 200. It returns there although it was empty for some frames, as six
    // entries of 100 give it 400 to scroll.
    window->Clear();
    window->Layout(300, 200);
    Play(0.02f);
    for (int i = 0; i < 6; ++i) // later
        window->AddItem(i, 280, 100);
    EXPECT_EQ(Amount(), 200);
}

TEST_F(ScrollLists, RollOnAndSpringBack)
{
    window->Layout(300, 200);
    Fill(200, 280, 50);
    auto& pane = window->ScrollPane();
    pane.AddScrollVelocity(1500);
    pane.AddScrollVelocity(1500); // 2000 at most
    Play(2.6f);
    EXPECT_NEAR(Amount(), 2500, 30);
    // At rest the list stands on a whole pixel.
    EXPECT_EQ(Amount(), std::trunc(Amount()));
    pane.ScrollToPercent(0, true);
    pane.ScrollDown();
    Play(0.6f);
    EXPECT_NEAR(Amount(), 100, 3);
    // A thousandth of 9800 is about 10 pixels from the start, so the push carries the list past
    // it, and it has to come back to exactly 0.
    pane.ScrollToPercent(0.001f, true);
    pane.AddScrollVelocity(-2000);
    Play(0.02f);
    EXPECT_LT(Amount(), 0);
    Play(0.4f);
    EXPECT_EQ(Amount(), 0);
}

TEST_F(ScrollLists, FollowPointerAndWheel)
{
    window->Layout(300, 200);
    Fill(200, 280, 50);
    // The wheel acts on what is under the pointer. Pointer heights count from the bottom of the
    // 300 high screen, so the window, 200 high at the top, reaches from 100 to 300.
    InjectedInput::MoveTo({100, 200});
    PlayInput();
    InjectedInput::Wheel(-1);
    PlayInput();
    const float turned = Amount();
    EXPECT_GT(turned, 0);
    InjectedInput::Drag({100, 150}, {100, 250}, 60); // slowly upwards
    PlayInput();
    EXPECT_NEAR(Amount(), turned + 100, 3);
    InjectedInput::Drag({100, 50}, {100, 90}, 60); // begins below the window
    PlayInput();
    EXPECT_NEAR(Amount(), turned + 100, 3);
    const auto dialog = New<Dialog>(root);
    AddBox(*dialog, {0, 0, 300, 200}, Color::White);
    const auto ground = New<DialogBlocker>();
    ground->DrawFullScreen();
    // A dialog and a blocker over the list must both keep the drag from it, so the amount stays
    // the same.
    for (const Ref<Drawable>& over : {Ref<Drawable>(dialog), Ref<Drawable>(ground)}) {
        root->addChild(over);
        InjectedInput::Drag({100, 150}, {100, 250}, 60);
        PlayInput();
        EXPECT_NEAR(Amount(), turned + 100, 3);
        over->RemoveFromParent();
    }
    // The blocker holds back the wheel as well as the drag.
    root->addChild(ground);
    InjectedInput::Wheel(-1);
    PlayInput();
    EXPECT_NEAR(Amount(), turned + 100, 3);
    ground->RemoveFromParent();
    root->SetScale(0.5f); // as a dialog on a small screen
    Play(0.02f);
    // At half size the window covers pointer heights 200 to 300, and 50 pixels on the screen are
    // 100 in the list.
    InjectedInput::Drag({100, 210}, {100, 260}, 60);
    PlayInput();
    EXPECT_NEAR(Amount(), turned + 200, 6);
    root->SetScale(1);
    Play(0.02f);
    window->SetVisible(false);
    EXPECT_FALSE(window->Enabled());
    EXPECT_FALSE(window->ScrollByGamepad({0, -1}));
    window->SetVisible(true);
    EXPECT_TRUE(window->ScrollByGamepad({0, -1}));
    EXPECT_FALSE(window->ScrollByGamepad({1, -0.5f})) << "the stick is pushed sideways";
}

// Its bar has no room for a thumb.
TEST_F(ScrollLists, FollowThePointerWhenTheyAreLow)
{
    window->SetHorz(true);
    window->RemoveScrollBar();
    window->Layout(300, 36);
    Fill(50, 50, 36);
    // The pointer is 20 below the top, inside the 36 high list. Dragging to the left moves a
    // horizontal list forward.
    InjectedInput::Drag({200, 280}, {100, 280}, 60);
    PlayInput();
    EXPECT_NEAR(Amount(), 100, 3);
}

// Something is dragged out of the list.
TEST_F(ScrollLists, StandStillOnceDisabled)
{
    window->Layout(300, 200);
    Fill(200, 280, 50);
    InjectedInput::MoveTo({100, 150});
    InjectedInput::Press();
    PlayInput();
    // The button is still held here. The drag must end with this, and enabling the list again must
    // not take it up.
    window->SetEnabled(false);
    InjectedInput::MoveTo({100, 250});
    PlayInput();
    window->SetEnabled(true);
    InjectedInput::Release();
    PlayInput();
    // Time for any speed left over from the drag to show.
    Play(0.3f);
    EXPECT_EQ(Amount(), 0);
    // Being switched off and on must not harm the next drag.
    window->SetEnabled(false);
    window->SetEnabled(true);
    InjectedInput::Drag({100, 150}, {100, 250}, 60);
    PlayInput();
    EXPECT_NEAR(Amount(), 100, 3);
}

TEST_F(ScrollLists, ThumbsAnswerThePointer)
{
    window->Layout(300, 200);
    Fill(200, 280, 50);
    const ScrollBar& bar = window->GetScrollBar();
    // The thumb is the last child of the bar, so a child added after it would break this test.
    const Drawable& thumb = *bar.getChildAt(bar.NumChildren() - 1);
    const Vector2 middle = thumb.ScreenBounds().Center();
    // Display heights count from the top and pointer heights from the bottom, hence the turn
    // around 300.
    const Vector2 at{middle.x, 300 - middle.y}, away{350, 20};
    // Plays the input first, then reads the thumb's frame: 1 at rest, 2 under the pointer, 3 while
    // pressed.
    const auto state = [&] {
        PlayInput();
        return thumb.CurrentFrame();
    };
    EXPECT_EQ(state(), 1);
    InjectedInput::MoveTo(at);
    EXPECT_EQ(state(), 2);
    InjectedInput::Press();
    EXPECT_EQ(state(), 3);
    InjectedInput::MoveTo(at - Vector2{0, 50}); // down, and no longer over it
    EXPECT_EQ(state(), 3);
    // The 9800 pixels of the list are spread over a bar of at most 200, so 50 pixels of the thumb
    // are worth at least 2450.
    EXPECT_GT(Amount(), 2000);
    InjectedInput::MoveTo(away);
    InjectedInput::Release();
    EXPECT_EQ(state(), 1);
}

TEST_F(ScrollLists, MakeRoomForTheirBar)
{
    const float bar = 20;
    window->Layout(300, 200);
    EXPECT_EQ(window->Mask().Width(), 300 - bar);
    EXPECT_EQ(window->GetScrollBar().X(), 280);
    // The last argument puts the bar outside: the entries keep the full 300 and the whole becomes
    // 320 wide.
    window->Layout(300, 200, 1, {}, false);
    EXPECT_EQ(window->GetScrollWidth(), 320);
    EXPECT_EQ(window->Mask().Width(), 300);
    // The mask grows by 4 on the left and on the right, 280 + 8, and begins at -4 and -6.
    window->MaskExpand = {4, 6, 0, 0};
    window->Layout(300, 200);
    EXPECT_EQ(window->Mask().Position(), Vector2(-4, -6));
    EXPECT_EQ(window->Mask().Width(), 288);
    window->SetScrollBarRect({.y = 8, .height = 100});
    window->Layout(300, 200);
    EXPECT_EQ(window->GetScrollBar().Y(), 8);
    window->RemoveScrollBar();
    window->Layout(300, 200);
    EXPECT_EQ(window->ScrollBarWidth(), 0);
    EXPECT_EQ(window->Mask().Width(), 308);
}

TEST_F(ScrollLists, HaveABarWhileSomethingIsOutOfView)
{
    const Drawable& bar = window->GetScrollBar();
    window->Layout(300, 200);
    EXPECT_FALSE(bar.Visible());
    Fill(5, 280, 50);
    EXPECT_TRUE(bar.Visible());
    window->Layout(300, 300);
    EXPECT_FALSE(bar.Visible());
    window->Layout(300, 200);
    // Four entries of 50 fit exactly, and the bar goes without a Refresh.
    window->RemoveItem(*window->ScrollPane().Items().front());
    EXPECT_FALSE(bar.Visible());
}

TEST_F(ScrollLists, ChooseByButtons)
{
    MakeGraphics({"Button_SimpleYellow", "circle_16", "Icon_ScrollArrow"});
    const auto chooser = New<ButtonScrollable<int>>();
    root->addChild(chooser);
    window->RemoveFromParent();
    // The buttons are at the two ends: a click at 115 goes to the next value, one at 10 to the
    // previous.
    chooser->Layout(130, 30);
    // The 1 is an index, so 6 is chosen at first. The bool after it says whether the choice goes
    // round at the ends; without that, the second click changes nothing and calls nobody.
    chooser->Init({5, 6, 7}, 1, false, "Verdana12", Bind<&Numbers::Changed>(numbers));
    Play(0.02f);
    const auto click = [](float x) {
        InjectedInput::Click({x, 285});
        PlayInput();
    };
    click(115);
    click(115); // no next one
    EXPECT_EQ(chooser->CurrentlySelectedValue, 7);
    EXPECT_EQ(numbers->Take(), "changed ");
    chooser->Init({5, 6}, 1, true, "Verdana12");
    click(115);
    EXPECT_EQ(chooser->CurrentlySelectedValue, 5);
    click(10);
    EXPECT_EQ(chooser->CurrentlySelectedValue, 6);
}

}
