/*
 * Drives the list widgets with injected mouse, wheel, key and gamepad input and checks what they
 * report and where their nodes end up. The fixture builds a 600 x 400 scene; Told gathers the
 * callbacks as text, and Take hands that text over and empties it, so an expectation covers what
 * came since the last one. Input takes effect only while frames are played, so the helpers queue
 * it and then run passes until it is used up. The console fixture adds a gamepad owner and sends
 * buttons straight to the gamepad manager.
 */
#include "base/text.h"
#include "engine/display/gui_manager.h"
#include "engine/display/mouse_updater.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/carousel.h"
#include "engine/ui/lists/carousel_scroll.h"
#include "engine/ui/lists/comparison_filter.h"
#include "engine/ui/lists/filter_box.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/lists/single_filter.h"
#include "engine/ui/lists/single_sort.h"
#include "engine/ui/lists/titled_filter_sort_item.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "engine/ui/widgets/left_right_buttons.h"
#include "platform/input/gui.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

#include <numeric>

namespace engine
{

using platform::InjectedInput;
using platform::KeyCode;

// A screen of 600 x 400, y from the top.
class Lists : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(600, 400);
        platform::Input::Reset();
        // Clicks are given in screen places, so the mouse needs the camera that shows the 2D
        // scene.
        MouseUpdater::Instance().SetCamera(EngineSettings::Instance().Default2DCamera);
        MakeGraphics({"UI_TextField", "UI_NumberPlate", "UI_PickerArrow", "UI_DropDownArrow", "circle_16", "CheckIcon",
                         "BGStandard", "LineFade", "Icon_Refresh", "ContainerBox2", "Shop2PageButton", "ShopPagePip",
                         "Icon_ScrollUp", "Icon_ScrollDown", "Icon_ScrollArrow", "ShopFilterArrow", "Chat_ScrollButton",
                         "ScrollBG", "Button_TinyDarkGray", "Button_TinyBlue", "Button_SimpleYellow", "Icon_ScrollBar"},
            26, 26);
        AddBox(*root, {0, 0, 600, 400}, Color::Black); // takes the clicks beside them
        told = New<Told>();
    }
    static void Play(float seconds)
    {
        // The summed floats of 0.02 can end just below the wanted time. The margin of 0.001 keeps
        // that from adding a pass: 0.3 seconds are 15 passes.
        for (float t = 0; t < seconds - 0.001f; t += 0.02f) {
            // Input is advanced first, so that the GUI event and the scene's pass see the same new
            // state.
            platform::Input::BeginFrame();
            platform::Gui::Run([] { GUIManager::Instance().GUIEvent(); });
            Pass(0.02f);
        }
    }
    static void PlayInput()
    {
        // At least one frame is played even if nothing is queued. The two frames after the loop
        // let widgets react to the last event.
        do
            Play(0.02f);
        while (!platform::Input::IsIdle());
        Play(0.04f);
    }
    static void PointAt(Vector2 place)
    {
        // Injected input counts y from the bottom, the tests count it from the top, hence 400 - y.
        InjectedInput::MoveTo({place.x, 400 - place.y});
        PlayInput();
    }
    static void Click(Vector2 place)
    {
        PointAt(place); // new nodes find their place
        InjectedInput::Click({place.x, 400 - place.y});
        PlayInput();
    }
    static void Tap(KeyCode key)
    {
        InjectedInput::Tap(key);
        PlayInput();
    }
    template <class T>
    Ref<T> Show(const Ref<T>& widget, Vector2 at = {})
    {
        // The widget goes on top of the children that are there, so it gets its clicks before the
        // black box from SetUp.
        root->addChild(widget);
        widget->SetPosition(at);
        return widget;
    }

    struct Told : base::Object {
        std::string log;
        // The exchange empties the log in the same step, so a callback that comes unasked shows up
        // in the next expectation.
        std::string Take() { return std::exchange(log, {}); }
        // A null item means that the filters were reset, which is written as "all".
        void Filter(TitledFilterItem* item) { log += item ? base::Concat(item->Value().Text(), " ") : "all "; }
        void Sort(TitledFilterSortItem* item)
        {
            // The sign tells the direction, + for a selected item. A null item stands for a reset
            // sort.
            log += item ? base::Concat(item->Value().Text(), item->Selected() ? "+ " : "- ") : "sort ";
        }
        void Page(std::int32_t page) { log += base::Concat("page", page, " "); }
        void Scrolls(bool to) { log += to ? "begins " : "ends "; }
        void Chosen(const std::string& item) { log += item + " "; }
        void Compared(const std::string& item, std::string_view sign, std::int32_t number)
        {
            log += base::Concat(item, sign, number, " ");
        }
    };
    Ref<Told> told;
};

// --- Filters

static FilterGroups Groups()
{
    // The first value of a group is the one it starts with and returns to on a reset.
    return {
        {"role"_sym, {"all_roles"_sym, "speed"_sym, "gold"_sym}}, {"gender"_sym, {"all_genders"_sym, "female"_sym}}};
}

TEST_F(Lists, PickersStepThroughValues)
{
    const auto box = Show(
        New<FilterBox>(Groups(), SortKeys{"name"_sym, "age"_sym}, Bind<&Told::Filter>(told), Bind<&Told::Sort>(told)));
    box->Layout(600);
    Play(0.02f);
    const auto pickers = box->GetAllGamepadElements();
    // The sort comes first, then role and gender, so index 1 below is the role.
    ASSERT_EQ(pickers.size(), 3u);
    const auto placeOf = [&](std::size_t i, float part) {
        // The place is read anew at each call, as a fraction of the picker's width and 8 above its
        // lower edge. The cast to a reference throws if an element isn't a Drawable.
        const Rect area = dynamic_cast<Drawable&>(*pickers[i]).ScreenBounds();
        return Vector2{area.x + area.width * part, area.Bottom() - 8};
    };
    Click(placeOf(1, 0.95f));
    Click(placeOf(1, 0.05f));
    Click(placeOf(1, 0.05f)); // the last one comes before the first
    EXPECT_EQ(told->Take(), "speed all_roles gold ");
    // The mouse still rests on the role picker, so the key and the wheel go there: Left steps from
    // gold back to speed, and the wheel steps forward to gold again.
    Tap(KeyCode::Left);
    InjectedInput::Wheel(-1);
    PlayInput();
    EXPECT_EQ(told->Take(), "speed gold ");
    EXPECT_EQ(box->GetFilterStateByName("role"_sym), "gold"_sym);
    // A click on the body of the sort picker turns its direction on, and one near its right edge
    // goes to the next key and keeps that direction.
    Click(placeOf(0, 0.3f));
    Click(placeOf(0, 0.95f));
    EXPECT_EQ(told->Take(), "name+ age+ ");
    EXPECT_TRUE(box->IsAscendingSort());
    EXPECT_EQ(box->SelectedSort(), "age"_sym);

    box->AddSort("name"_sym); // is there
    EXPECT_EQ(box->SelectedFilters().Get("role"_sym), "gold"_sym);
    // A new group puts the others back to their first value, so role leaves gold, while the
    // direction of the sort stays. None of this is told: the log holds nothing but the later
    // reset.
    box->AddFilters({{"owned"_sym, {"all_heroes"_sym}}});
    EXPECT_EQ(box->SelectedFilters().Get("role"_sym), "all_roles"_sym);
    EXPECT_EQ(box->SelectedFilters().Count(), 3u);
    EXPECT_TRUE(box->IsAscendingSort());
    box->ResetFilterStates();
    EXPECT_EQ(told->Take(), "all ");
}

TEST_F(Lists, PanelsOpenOnTheScreen)
{
    const auto panel
        = Show(New<FilterPanel>(Groups(), SortKeys{"name"_sym}, Bind<&Told::Filter>(told), Bind<&Told::Sort>(told)),
            {450, 360});
    panel->Layout(300);
    // The button spans 450 to 578, which leaves 22 to its right. The opened part is 300 wide and
    // has to go to the left and grow upwards.
    Click({500, 376});
    ASSERT_TRUE(panel->Expanded());
    // The panel's own width stays that of the button, so opening it doesn't disturb a layout
    // around it.
    EXPECT_EQ(panel->Width(), 128);
    const auto* picker = dynamic_cast<Drawable*>(panel->GetAllGamepadElements().back());
    const Rect area = picker->ScreenBounds();
    EXPECT_GE(area.x, 0);
    EXPECT_LE(area.Right(), 450); // beside its button
    EXPECT_LE(area.Bottom(), 400);
    // The last picker is the gender, and its right end steps from all_genders to female.
    Click({area.Right() - 10, area.Bottom() - 10});
    panel->SortItem().SortClicked();
    EXPECT_EQ(told->Take(), "female name+ ");
    // The opened part ends 8 before the button, so its left edge is at 450 - 8 - 300 = 142, and
    // the click goes 24 further in.
    Click({450 - 8 - 300 + 24, panel->ScreenBounds().y + 26}); // its reset button
    EXPECT_EQ(told->Take(), "sort all ");
    EXPECT_FALSE(panel->IsAscendingSort());
    Click({500, 376});
    EXPECT_FALSE(panel->Expanded());
    panel->SetScale(1.25f); // like some dialogs
    panel->Expand();
    // The scaled button ends at 450 + 128 * 1.25 = 610. If the opened part left the screen as
    // well, the joined rectangle would be larger than 610 x 400.
    EXPECT_EQ(Rect(0, 0, 600, 400).Around(panel->ScreenBounds()).Size(), Vector2(610, 400)); // its button stands out
}

TEST_F(Lists, SinglesHaveOnePicker)
{
    const auto sort = New<SingleSort>(SortKeys{"name"_sym, "age"_sym}, Bind<&Told::Sort>(told));
    sort->Layout(300);
    // The widget was never added to the scene, so the button is handed to it directly.
    EXPECT_TRUE(sort->OnGamepadButton(GamepadButton::X, GamepadButtonMode::Down));
    EXPECT_EQ(told->Take(), "name+ ");
    const auto filter = New<SingleFilter>(std::vector{"all"_sym, "mine"_sym}, Bind<&Told::Filter>(told));
    filter->Layout(300);
    // The single group has no name, so its value is found under a default Symbol.
    EXPECT_EQ(filter->SelectedFilters().Get(Symbol()), "all"_sym);
    EXPECT_TRUE(filter->IsAscendingSort());
}

// --- Pages

// Cells that remember which numbers they show.
struct Cells : base::Object {
    // Numbers stand in the order their cells were made, not in the order of their places.
    std::vector<std::int32_t> shown;
    Ref<Drawable> Make(const std::int32_t& number, float, float)
    {
        shown.push_back(number);
        const auto cell = New<Drawable>();
        cell->SetName(base::Concat(number));
        return cell;
    }
    // The number is read back from the name that Make gave. Equal numbers leave together, so one
    // returned filler cell with 0 removes the other zeros too.
    void Return(Drawable* cell) { std::erase(shown, std::stoi(cell->Name())); }
    std::string Now() const
    {
        std::string all;
        for (const std::int32_t number : shown)
            all += base::Concat(number, " ");
        return all;
    }
};

TEST_F(Lists, CarouselsTurnTheirPages)
{
    const auto cells = New<Cells>();
    const auto carousel = Show(New<Carousel<std::int32_t, Drawable>>(1));
    auto& pane = *carousel->Pane;
    carousel->AddButtons();
    carousel->AddDots("Shop2PageButton");
    pane.DisplayItemSource = Bind<&Cells::Make>(cells);
    pane.DisplayItemReturn = Bind<&Cells::Return>(cells);
    // Without a layout there are no pages to turn to, so the call is refused.
    EXPECT_FALSE(pane.SetPage(1, true, false)); // not laid out
    std::vector<std::int32_t> numbers(12);
    std::iota(numbers.begin(), numbers.end(), 1);
    pane.SetItems(numbers, 100, 100);
    // Five cells and four gaps take 540 of the 550, and a sixth would need 650. Twelve numbers
    // thus make three pages, the last with two.
    pane.Layout(550, 100, {10, 0});
    carousel->Dots->SetSize(24);
    carousel->Layout(600, 130, 0);
    EXPECT_EQ(pane.PageCount(), 3);
    EXPECT_EQ(cells->Now(), "1 2 3 4 5 ");
    // Three dots of 24 take 72, which leaves 15 for the two gaps.
    EXPECT_EQ(carousel->Dots->Width(), 87);

    pane.OnScrollChanged.Add(Bind<&Told::Scrolls>(told));
    pane.OnCurrentPageChangeEnd.Add(Bind<&Told::Page>(told));
    Click({580, 50}); // the right button
    // During the turn the cells of both pages exist. Those of the old page are returned when it
    // ends.
    EXPECT_EQ(cells->Now(), "1 2 3 4 5 6 7 8 9 10 ");
    // A running turn isn't replaced: the call returns false, and page 1 is still what gets
    // reported below.
    EXPECT_FALSE(pane.SetPage(2, false, false)); // while they turn
    Play(0.3f);
    EXPECT_EQ(cells->Now(), "6 7 8 9 10 ");
    EXPECT_EQ(told->Take(), "begins ends page1 ");
    const auto swipe = [&](float from, float to) {
        // These places go to the input as they are, so y 350 from the bottom is 50 from the top,
        // in the middle of the pane.
        InjectedInput::Drag({from, 350}, {to, 350}, 4);
        PlayInput();
        Play(0.3f);
    };
    swipe(300, 350); // too short
    EXPECT_EQ(pane.GetPage(), 1);
    // A way of 50 is not enough, 51 is. Moving to the right brings back the page before.
    swipe(300, 351);
    EXPECT_EQ(pane.GetPage(), 0);
    InjectedInput::Wheel(-1);
    PlayInput();
    Play(0.3f);
    EXPECT_EQ(pane.GetPage(), 1);
    Tap(KeyCode::End);
    Play(0.3f);
    EXPECT_EQ(pane.GetPage(), 2);
    // The row of dots is centred at 300 and 87 wide, so it starts about 43 to the left. 12 is half
    // a dot, and 118 is 12 above the lower edge at 130.
    Click({300 - 43 + 12, 118}); // the first dot
    Play(0.3f);
    EXPECT_EQ(pane.GetPage(), 0);
    // Item 12 has index 11, and 11 / 5 gives page 2. It has no node while page 0 is shown, so
    // FindItem returns null.
    EXPECT_EQ(pane.FindPage(12), 2);
    EXPECT_EQ(pane.FindItem(12), nullptr);
    EXPECT_NE(pane.FindItem(2), nullptr);
    pane.RemoveItem(2);
    // The gap isn't filled from the next page by the removal alone: 6 is not made.
    EXPECT_EQ(cells->Now(), "1 3 4 5 ");

    pane.SetPage(2, false, false);
    // New items end the running turn, and the cells of both pages have to come back. Even without
    // items one page is counted.
    pane.SetItems({}, 1, 1); // in the middle of it
    pane.Layout(550, 100, {});
    EXPECT_EQ(pane.PageCount(), 1);
    EXPECT_EQ(cells->Now(), "");
}

TEST_F(Lists, CarouselsCompleteTheirLastPage)
{
    const auto cells = New<Cells>();
    const auto pane = Show(New<CarouselPane<std::int32_t, Drawable>>());
    pane->DisplayItemSource = Bind<&Cells::Make>(cells);
    pane->DisplayItemReturn = Bind<&Cells::Return>(cells);
    pane->SetItems(std::vector{1, 2, 3, 4, 5, 6, 7}, 100, 50);
    // Three columns (3 * 100 + 2 * 10 = 320) and two rows (50 + 10 + 50 = 110) make six places.
    pane->Layout(320, 110, {10, 10}, true, 100, 50);
    pane->SetToLastPage(true, false);
    // The second page holds just the 7. Its five free places are filled with cells for default
    // values, here 0.
    EXPECT_EQ(cells->Now(), "7 0 0 0 0 0 ");
    // With the end of the page before, whose nodes go along.
    pane->SetItems(std::vector{1, 2, 3, 4, 5, 6}, 70, 50);
    // Four columns fit exactly: 4 * 70 + 3 * 10 = 310. The last flag fills the second page from
    // the front, so it shows 3 to 6 rather than 5 and 6.
    pane->Layout(310, 50, {10, 10}, false, 70, 50, true);
    EXPECT_EQ(cells->Now(), "1 2 3 4 ");
    Drawable* third = pane->FindItem(3);
    pane->SetToLastPage(false, false);
    // Item 3 is the third in its row, at 2 * (70 + 10) = 160. It starts the turn from there and
    // glides to 0 as the same node, without being returned and made again.
    EXPECT_EQ(third->ScreenX(), 160);
    Play(0.4f);
    EXPECT_EQ(pane->FindItem(3), third);
    EXPECT_EQ(third->ScreenX(), 0);
    EXPECT_EQ(cells->Now(), "3 4 5 6 ");
    pane->SetPage(0, true, false);
    // 3 and 4 were kept and so come first in the log; 1 and 2 were made anew.
    EXPECT_EQ(cells->Now(), "3 4 1 2 ");
    EXPECT_EQ(pane->FindItem(3)->ScreenX(), 160);
}

struct Offers : base::Object {
    std::string log;
    Ref<DrawableButton> Make(const std::int32_t& number)
    {
        const auto offer = New<DrawableButton>();
        offer->SetName(base::Concat(number));
        return offer;
    }
    void Place(DrawableButton& offer, Vector2 cell)
    {
        // The cell is column and row on the page, so "5:0,1" is the first offer of the second row.
        log += base::Concat(offer.Name(), ":", cell.x, ",", cell.y, " ");
    }
    void Pause(DrawableButton& offer) { log += base::Concat("pause", offer.Name(), " "); }
    void Return(DrawableButton* offer) { log += base::Concat("-", offer->Name(), " "); }
    std::string Take() { return std::exchange(log, {}); }
};

TEST_F(Lists, OffersOfAllSizesArePacked)
{
    const auto offers = New<Offers>();
    const auto scroll = Show(New<CarouselScroll<std::int32_t, DrawableButton>>());
    scroll->GetItem = Bind<&Offers::Make>(offers);
    scroll->SetItemIndexPosition = Bind<&Offers::Place>(offers);
    scroll->PauseItem = Bind<&Offers::Pause>(offers);
    scroll->ReturnItem = Bind<&Offers::Return>(offers);
    scroll->OnPageChanged = Bind<&Told::Page>(told);
    // At a scale of 0.25 an offer of 384 is 96 wide. Four with gaps of 2 take 390 of 394, and two
    // rows take 194 of 198.
    const auto layout = [&] { scroll->Layout(394 * 0.25f * 4, 198, {2, 2}, 0.25f); };
    scroll->Init();
    for (int i = 1; i <= 10; ++i)
        scroll->AddItem(i, {384, 384}, i == 10, false);
    layout();
    EXPECT_EQ(offers->Take(), "1:0,0 2:1,0 3:2,0 4:3,0 5:0,1 6:1,1 7:2,1 8:3,1 ");
    EXPECT_EQ(scroll->PageCount(), 3);
    EXPECT_EQ(told->Take(), "page0 ");
    InjectedInput::Wheel(-1);
    PlayInput();
    // The offers of the new page are made and placed before those of the old page are paused. They
    // are returned once the turn is over.
    EXPECT_TRUE(offers->Take().starts_with("9:0,0 pause1 "));
    // The call has no effect during the turn: page1 is told, and page 2 is never reached here.
    scroll->ScrollTo(2); // while they turn
    Play(0.3f);
    EXPECT_EQ(told->Take(), "page1 ");
    EXPECT_TRUE(offers->Take().ends_with("-8 "));
    const auto drag = [](float way) {
        // The way is in input coordinates, so a positive one drags upwards and brings the next
        // page. 15 is too short, 16 is enough.
        InjectedInput::Drag({550, 200}, {550, 200 + way}, 2);
        PlayInput();
        Play(0.3f);
    };
    drag(15);
    EXPECT_EQ(scroll->GetPage(), 1);
    drag(16);
    EXPECT_EQ(scroll->GetPage(), 2);

    scroll->Clear();
    scroll->Init();
    scroll->AddItem(1, {480, 384}, false, false);
    for (int i = 2; i <= 4; ++i)
        scroll->AddItem(i, {384, 384}, false, false);
    layout();
    // Places start at 1, half a gap. The first offer is 480 * 0.25 = 120 wide, so the second is at
    // 1 + 120 + 2 = 123 and the third at 123 + 96 + 2 = 221.
    EXPECT_EQ(scroll->Items()[2].Position, Vector2(221, 1));
    // A fourth would end at 319 + 96 = 415, beyond 394, so it starts the next row at 1 + 96 + 2 =
    // 99.
    EXPECT_EQ(scroll->Items()[3].Position, Vector2(1, 99));
    EXPECT_EQ(scroll->PageCount(), 1);
    scroll->AddItem(5, {5000, 10}, false, false); // too large for any page
    scroll->AddItem(6, {384, 384}, false, false);
    layout();
    // The oversized offer gets a page of its own, and the one after it begins another. The mask
    // still keeps to the 394 of the layout.
    EXPECT_EQ(scroll->PageCount(), 3);
    EXPECT_EQ(scroll->childByName("Mask")->Width(), 394);

    // The widest page fits into the mask, even if it isn't the first.
    scroll->Clear();
    for (int i = 1; i <= 5; ++i)
        scroll->AddItem(i, {384, 384}, i == 2, false);
    layout();
    EXPECT_EQ(scroll->PageCount(), 2);
    // The first page holds one offer and the second four. A mask measured on the first page would
    // cut off three of them.
    EXPECT_EQ(scroll->childByName("Mask")->Width(), 4 * 98);

    // Different sizes close up without overlapping.
    const auto placeOfLast = [&](std::initializer_list<Vector2> sizes) {
        scroll->Clear();
        for (const Vector2 size : sizes)
            scroll->AddItem(1, size, false, false);
        layout();
        return scroll->Items().back().Position;
    };
    constexpr Vector2 low{480, 288}, square{384, 384}, large{480, 480};
    // Scaled, low is 120 x 72, so the last one moves up beneath the second: x 1 + 120 + 2 = 123, y
    // 1 + 72 + 2 = 75. It doesn't wait for the end of the large one beside it.
    EXPECT_EQ(placeOfLast({low, low, large, low, low}), Vector2(123, 75));
    // Here the last one ends up beneath the large one, at x 221 and y 1 + 120 + 2 = 123, and ends
    // at 195, still within 198.
    EXPECT_EQ(placeOfLast({low, square, large, low}), Vector2(221, 123));
    scroll->Clear();
}

// --- Drop-downs

TEST_F(Lists, DropdownsOpenAList)
{
    const auto box = Show(New<DropdownBox<std::string>>(), {50, 50});
    box->OnItemSelected.Add(Bind<&Told::Chosen>(told));
    const DropdownDataSource<std::string> source{{"ada", "greta", "pelle"}, [](const std::string& s) { return s; }};
    box->Init(source, 200, 30);
    Click({100, 65});
    // The box ends at 80, the list begins 4 below it, and rows are 30 high, so the middle of the
    // second is at 45.
    Click({100, 80 + 4 + 45}); // the second row
    EXPECT_EQ(told->Take(), "greta ");
    EXPECT_EQ(box->SelectedItem(), "greta");
    Click({100, 80 + 4 + 45}); // the list is closed
    EXPECT_EQ(told->Take(), "");
    PointAt({100, 65});
    Tap(KeyCode::Down);
    // The first key goes from greta to pelle. The second finds no further item and tells nothing,
    // so pelle is logged once.
    Tap(KeyCode::Down);
    EXPECT_EQ(told->Take(), "pelle ");
    box->SetScale(0.5f); // like some dialogs
    Click({75, 57});
    const std::int32_t children = root->NumChildren();
    // The list is a child of the root, not of the box, so it has to take over the box's scale: 200
    // * 0.5 = 100. It is the last child and lies on top.
    EXPECT_EQ(root->getChildAt(children - 1)->ScreenBounds().width, 100);
    box->SetPosition({70, 50});
    // The open list follows its box while frames are played, not within SetPosition.
    Play(0.04f);
    EXPECT_EQ(root->getChildAt(children - 1)->ScreenBounds().x, 70);
    box->RemoveFromParent(); // takes the list along
    // The box and its list are gone, two children fewer. A list left behind would hang over the
    // scene without an owner.
    EXPECT_EQ(root->NumChildren(), children - 2);
    box->Clear();
    // Clearing the items leaves the last choice readable.
    EXPECT_EQ(box->SelectedItem(), "pelle");
}

TEST_F(Lists, MenusCloseAtAClickElsewhere)
{
    MakeGraphics({"GameList_PopUpBg"});
    const auto box = Show(New<DropdownBox<std::string>>(), {50, 50});
    box->MakeMenu();
    box->Init({{"a name that ends far beyond the arrow of its box", "2", "3", "4", "5", "6", "7"},
                  [](const std::string& s) { return s; }},
        200, 30);
    Drawable& face = *box->getChildAt(0);
    for (std::int32_t i = 0; i < face.NumChildren(); ++i)
        EXPECT_LT(face.getChildAt(i)->TextWidth(), 170);
    const std::int32_t children = root->NumChildren();
    Click({100, 65});
    // The list reaches to x 250. A click on its scroll bar counts as inside and must not close the
    // menu.
    Click({242, 200}); // its scroll bar
    EXPECT_EQ(root->NumChildren(), children + 1);
    DialogManager::Instance().ShowNotification("Saved", 0.1f);
    Play(0.2f); // it leaves by itself
    // The extra child is the menu. The notification came and went on the same root without closing
    // it.
    EXPECT_EQ(root->NumChildren(), children + 1);
    Click({400, 65});
    EXPECT_EQ(root->NumChildren(), children);
}

TEST_F(Lists, ComparisonsTellAllThree)
{
    const auto filter = Show(New<ComparisonFilter<std::string>>());
    filter->Init("Ability Score", {{"str", "dex"}, [](const std::string& s) { return s; }}, 200, 40,
        Bind<&Told::Compared>(told));
    // Setting up the filter reports nothing; the first report comes with a choice by the user.
    EXPECT_EQ(told->Take(), "");
    Click({100, 25});
    Click({100, 35 + 4 + 50}); // ">"
    // Just the sign was picked, yet the item and the number come along with their present values.
    EXPECT_EQ(told->Take(), "str>10 ");
    filter->Clear();
}

// --- Gamepad

// Its elements are the list widgets below the root.
struct Screen : Drawable, IGamepadElementOwner {
    base::Object& AsObject() override { return *this; }
    GamepadElements GetAllGamepadElements() const override
    {
        return GamepadManager::Instance().GetAllChildrenElements(*Root());
    }
    bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override
    {
        // The stick reaches the offers only once a test has set them. Until then false leaves it
        // to the gamepad manager.
        return offers && offers->OnGamepadOwnerAxis(axis, mode, stick);
    }
    Ref<CarouselScrollBase> offers;
};

class ListsOnAConsole : public Lists
{
protected:
    void SetUp() override
    {
        Lists::SetUp();
        MakeGraphics({"ConsoleScroller", "ScrollButtonUp", "UI_Gamepad_Buttons_Xbox"});
        // This is set before a test makes its widgets, so that they are built for a console.
        EngineSettings::Instance().IsConsole = true;
        platform::Input::SetJoystickNames({"Controller (XBOX 360 For Windows)"});
        screen = New<Screen>();
    }
    void Begin(IGamepadElement& first)
    {
        // A frame is played first so that the elements have their places. The owner has to be
        // pushed before one of its elements is selected.
        Play(0.02f);
        GamepadManager::Instance().Initialize();
        GamepadManager::Instance().PushOwner(*screen);
        GamepadManager::Instance().SelectElement(&first);
    }
    static void Press(GamepadButton button)
    {
        GamepadManager::Instance().ButtonPressed(button, GamepadButtonMode::Down);
        Play(0.02f);
    }
    static void Push(Vector2 stick)
    {
        // An impulse is a single push of the stick, so one call moves the selection by one step.
        GamepadManager::Instance().AxisEngaged(GamepadAxis::LeftStick, GamepadAxisMode::Impulse, stick);
        Play(0.02f);
    }
    // The stick counts y upwards, against the y from the top used for places.
    static constexpr Vector2 left{-1, 0}, right{1, 0}, up{0, 1}, down{0, -1};
    Ref<Screen> screen;
};

TEST_F(ListsOnAConsole, FiltersAreSetWithAStick)
{
    const auto panel = Show(
        New<FilterPanel>(Groups(), SortKeys{"name"_sym}, Bind<&Told::Filter>(told), Bind<&Told::Sort>(told)), {200, 0});
    panel->Layout(300);
    // While closed, the panel is a single element, and its pickers stay out of reach.
    EXPECT_EQ(screen->GetAllGamepadElements(), GamepadElements{panel});
    Begin(*panel);
    Press(GamepadButton::A);
    ASSERT_TRUE(panel->Expanded());
    Press(GamepadButton::X); // the direction
    // Down leads from the sort to the role, where the stick sideways steps through the values. Two
    // steps up lead back over the sort to the reset button.
    Push(down);
    Push(right);
    Push(left);
    EXPECT_EQ(told->Take(), "name+ speed all_roles ");
    Push(up);
    Push(up);
    Press(GamepadButton::A); // the reset button
    EXPECT_EQ(told->Take(), "sort all ");
    Push(down);
    IGamepadElement* const selected = GamepadManager::Instance().SelectedElement();
    Press(GamepadButton::B);
    EXPECT_FALSE(panel->Expanded());
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), panel.Get());
    Press(GamepadButton::A);
    // The panel remembers the element it was left at, so opening it again doesn't start from the
    // top.
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), selected);
    panel->RemoveFromParent(); // its dialog closes
    // The open panel is the active owner. If it left without giving that up, the input would go to
    // a widget that is no longer shown.
    EXPECT_EQ(GamepadManager::Instance().ActiveOwner(), screen.Get());
}

TEST_F(ListsOnAConsole, DropdownsOpenAndClose)
{
    const auto box = Show(New<DropdownBox<std::string>>(), {50, 50});
    box->OnItemSelected.Add(Bind<&Told::Chosen>(told));
    box->Init({{"ada", "greta", "pelle"}, [](const std::string& s) { return s; }}, 200, 30);
    const GamepadElements all = screen->GetAllGamepadElements();
    ASSERT_EQ(all.size(), 1u);
    Begin(*all[0]);
    Press(GamepadButton::A);
    Push(down);
    Push(down);
    Push(right); // stays
    Press(GamepadButton::A);
    EXPECT_EQ(told->Take(), "greta ");
    Press(GamepadButton::A);
    // B drops this step down, so the list opens again at greta. The A after that tells the same
    // item once more.
    Push(down);
    Press(GamepadButton::B);
    Press(GamepadButton::A);
    Press(GamepadButton::A);
    EXPECT_EQ(told->Take(), "greta ");
}

TEST_F(ListsOnAConsole, PagesTurnAtTheirEdge)
{
    const auto carousel = Show(New<Carousel<std::int32_t, DrawableButton>>(1));
    carousel->Pane->DisplayItemSource = Bind(carousel, [](const std::int32_t& number, float width, float height) {
        const auto button = New<DrawableButton>("Button_TinyBlue");
        button->SetDimensions(std::int32_t(width), std::int32_t(height));
        button->SetName(base::Concat(number));
        return button;
    });
    carousel->Pane->SetItems(std::vector{1, 2, 3, 4, 5, 6}, 100, 100);
    // Three buttons and two gaps take exactly 320, which makes the pages 1 to 3 and 4 to 6.
    carousel->Pane->Layout(320, 100, {10, 0});
    Begin(*carousel->Pane->FindItem(2));
    const auto push = [&](Vector2 stick) {
        carousel->OnGamepadOwnerAxis(GamepadAxis::LeftStick, GamepadAxisMode::Impulse, stick);
        Play(0.3f);
        return carousel->Pane->GetPage();
    };
    EXPECT_EQ(push(right), 0);
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), carousel->Pane->FindItem(3));
    // 3 is at the right edge, so the push turns the page and selects the nearest button there, 4.
    // Going back selects 3, not the first of the page.
    EXPECT_EQ(push(right), 1);
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), carousel->Pane->FindItem(4));
    EXPECT_EQ(push(left), 0);
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), carousel->Pane->FindItem(3));
}

TEST_F(ListsOnAConsole, OffersTurnTheirPagesUpAndDown)
{
    const auto scroll = Show(New<CarouselScroll<std::int32_t, DrawableButton>>());
    scroll->GetItem = Bind(scroll, [](const std::int32_t& number) {
        const auto offer = New<DrawableButton>("Button_TinyBlue");
        offer->SetDimensions(100, 100);
        offer->SetName(base::Concat(number));
        return offer;
    });
    scroll->SetItemIndexPosition = [](DrawableButton&, Vector2) { };
    scroll->PauseItem = [](DrawableButton&) { };
    scroll->ReturnItem = [](DrawableButton*) { };
    for (int i = 1; i <= 6; ++i)
        scroll->AddItem(i, {100, 100}, false, false);
    // Two offers take 208 of 230, and a second row would need 208 of 120, so six offers make three
    // pages of one row.
    scroll->Layout(230, 120, {8, 8}, 1);
    Begin(*scroll->GetDefaultGamepadElement());
    const auto push = [&](Vector2 stick) {
        scroll->OnGamepadOwnerAxis(GamepadAxis::LeftStick, GamepadAxisMode::Impulse, stick);
        Play(0.3f);
        const auto* node = dynamic_cast<Drawable*>(GamepadManager::Instance().SelectedElement());
        return node ? node->Name() : "";
    };
    EXPECT_EQ(push(right), "2");
    // Turning the page keeps the column: 2 is on the right, and so is 4. On the last page a
    // further push down leaves 5 selected.
    EXPECT_EQ(push(down), "4");
    EXPECT_EQ(push(left), "3");
    EXPECT_EQ(push(down), "5");
    EXPECT_EQ(push(down), "5");
    EXPECT_EQ(push(up), "3");

    // The last row may be shorter.
    scroll->AddItem(7, {100, 100}, false, false);
    scroll->Layout(340, 340, {8, 8}, 1);
    // Now three rows of three fit on a page. 6 is in the third column, but the last row holds only
    // 7, so the step down goes there.
    GamepadManager::Instance().SelectElement(scroll->Items()[5].Display);
    EXPECT_EQ(push(down), "7");

    // While the stick is held, the player sees where he is.
    for (int i = 8; i <= 40; ++i)
        scroll->AddItem(i, {100, 100}, false, false);
    // Two by two offers make ten pages of 40.
    scroll->Layout(230, 220, {8, 8}, 1);
    screen->offers = scroll;
    GamepadManager::Instance().SelectElement(scroll->GetDefaultGamepadElement());
    platform::InjectedInput::Axis(platform::PadAxis::DPadY, -1);
    // The passes are written out because the manager has to be updated in each one for the held
    // stick to repeat. 200 passes of 0.01 make two seconds.
    for (int pass = 0; pass < 200; ++pass) {
        platform::Input::BeginFrame();
        Pass(0.01f);
        GamepadManager::Instance().Update(0.01f);
        const auto* node = dynamic_cast<Drawable*>(GamepadManager::Instance().SelectedElement());
        // The selected offer has to lie in the visible 230 x 220 even in the middle of a turn. The
        // number of the pass is printed on failure.
        EXPECT_TRUE(node && Rect(0, 0, 230, 220).Contains(node->ScreenBounds().Center())) << pass;
    }
    EXPECT_GT(scroll->GetPage(), 5);
    // The axis is let go, as its value is held outside the fixture.
    platform::InjectedInput::Axis(platform::PadAxis::DPadY, 0);
}

TEST_F(ListsOnAConsole, ListsAreEntered)
{
    const auto list = Show(New<ConsoleScrollWindow<std::int32_t, DrawableButton>>());
    list->DisplayItemSource = Bind(list, [](const std::int32_t& number) {
        const auto button = New<DrawableButton>("Button_TinyBlue");
        button->SetDimensions(200, 50);
        button->SetName(base::Concat(number));
        return button;
    });
    list->Layout(220, 200);
    std::vector<std::int32_t> numbers(30);
    std::iota(numbers.begin(), numbers.end(), 0);
    list->SetItems(numbers, 200, 50);
    Begin(*list);
    // The list is one element from outside. A goes into it and selects the first row.
    Press(GamepadButton::A);
    const auto selected = [] {
        const auto* node = dynamic_cast<Drawable*>(GamepadManager::Instance().SelectedElement());
        return node ? node->Name() : "";
    };
    EXPECT_EQ(selected(), "0");
    for (int i = 0; i < 6; ++i)
        Push(down);
    EXPECT_EQ(selected(), "6");
    // The middle of row 6 is at 6 * 50 + 25 = 325. Half the window of 200 is taken off, which
    // leaves 225.
    EXPECT_EQ(list->ScrollPane().CurrentScrollAmount(), 225); // in the middle
    Press(GamepadButton::B);
    // The cast gives the address of the element part of the list, the pointer type that the
    // manager returns.
    EXPECT_EQ(GamepadManager::Instance().SelectedElement(), static_cast<IGamepadElement*>(list.Get()));
    Press(GamepadButton::A);
    // The list is left while it is entered, and the screen has to become the active owner again.
    list->RemoveFromParent(); // its dialog closes
    EXPECT_EQ(GamepadManager::Instance().ActiveOwner(), screen.Get());
}

}
