/*
 * Checks the widgets of the collection pages: bit lookup, progress texts, ring layout, boxes that
 * tell a click from a drag, and a panel that moves between categories. A small category with fixed
 * stats feeds the widgets and writes the calls it gets from the panel into one shared log. Opening
 * a category fills the panel, sets it up and lays it out, in that order, and the header shows its
 * title and progress. Tests that open a panel read or clear the log before they end, because it
 * outlives them.
 */
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "game/dialogs/collections/circular_progress_bar.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/header_bar.h"
#include "game/dialogs/collections/labelled_progress_bar.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/user/completion/data_summary_handler.h"
#include "platform/input/injected_input.h"
#include "tests/game/dialogs/dialog_screen.h"

namespace game
{

namespace
{

// The player has three of twelve things, and the one that can only be bought.
class Shelf : public DataSummaryHandler
{
public:
    explicit Shelf(std::string name) : name(std::move(name))
    {
        // Free players see 3 of 12, which is 25.0%. The bought stat joins in only for premium, so
        // the switch makes it 4 of 13, or 30.8%.
        AddProgressStat("found"_sym, {}, 3, 12, false);
        AddProgressStat("bought"_sym, {}, 1, 1, true);
    }
    Symbol ReferenceName() const override { return Symbol(name); }
    std::string PanelName() const override { return "All " + name; }
    std::string ShortName() const override { return name; }
    std::string Description() const override { return {}; }
    void PopulateStatPanel(StatPanel& panel) override
    {
        // The plus sign marks a page being filled, which tells it apart from a mere change of the
        // switch or the size. A shelf without inner ones leaves the panel without boxes.
        log += "+" + name;
        for (const Ref<Shelf>& each : inner)
            panel.AddBoxItem(*each);
    }
    void InitStatPanel(StatPanel&, bool premium) override { log += premium ? " premium" : " free"; }
    void LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height) override
    {
        log += base::Concat(" ", width, "x", height, " ");
    }

    // Static, so that calls to different shelves stay in one order.
    static inline std::string log;
    std::string name;
    std::vector<Ref<Shelf>> inner;
};

}

class CollectionPages : public DialogScreen
{
protected:
    void SetUp() override
    {
        DialogScreen::SetUp();
        MakeGraphics({"RoundedContainerBox", "QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar",
            "Collections_BarFull", "CircleProgressBarBorder", "CircleProgressBarInner", "RoundedContainerBoxThin",
            "UI_NumberPlate", "CollectionsArrowLarge", "CollectionsLockedChains", "GuideQuests_GoldenBorderDecoration",
            "Collections_BackButton", "Collections_album", "Collections_Switch", "Collections_SwitchKnob",
            "WeeklyChallenge_Arrow"});
    }
};

TEST_F(CollectionPages, BecomeSmallerOnLowAndNarrowScreens)
{
    using namespace DataSummaryUtils;
    engine::EngineSettings& screen = engine::EngineSettings::Instance();
    screen.ScreenWidth = 3840;
    screen.ScreenHeight = 2160;
    EXPECT_FLOAT_EQ(ElementScale(1), 1);
    for (const char* const font : {"Verdana11", "Verdana14", "Zhavarr24", "Zhavarr48"})
        EXPECT_EQ(ScaledFont(font), font);
    // The width is still 3840, so only the height can have lowered the scale.
    screen.ScreenHeight = 720;
    EXPECT_FLOAT_EQ(ElementScale(1), 2 / 3.f);
    EXPECT_EQ(ScaledFont("Verdana14", 3), "Verdana11");
    EXPECT_EQ(ScaledFont("Zhavarr24", 3), "Zhavarr19");
    // Now it is the width that holds the scale below 1, although the height has grown from 720 to
    // 1800.
    screen.ScreenWidth = 1280;
    screen.ScreenHeight = 1800;
    EXPECT_FLOAT_EQ(ElementScale(1), 0.8f);
}

TEST(CollectionBits, AreFoundByID)
{
    // An ID is a bit's place counted over words of 64 bits. The lowest int64 has only its top bit
    // set, which is ID 63, and 4 is bit 2 of the third word, so 2 * 64 + 2 = 130.
    const std::int64_t bits[]{std::numeric_limits<std::int64_t>::min(), 0, 4};
    // Besides the neighbours of the set bits, these are IDs without a word: -1 lies before the
    // first, and 192 is the first one after three words of 64.
    for (const std::int32_t id : {-1, 0, 62, 64, 129, 131, 192, 2000})
        EXPECT_FALSE(DataSummaryUtils::HasBit(bits, id)) << id;
    EXPECT_TRUE(DataSummaryUtils::HasBit(bits, 63));
    EXPECT_TRUE(DataSummaryUtils::HasBit(bits, 130));
}

TEST_F(CollectionPages, TellHowMuchIsDone)
{
    const auto ring = New<CircularProgressBar>();
    root->addChild(ring);
    // Percentages are rounded down, but whatever has begun shows at least 1%: 1 of 1,000 is 0.1%
    // and shows 1%, 1 of 8 is 12.5% and shows 12%, and 995 of 1,000 stays at 99%. A total of zero
    // has to give 0% and not a division by zero.
    const std::tuple<std::int32_t, std::int32_t, const char*, const char*> rings[]{{0, 0, "0%", "0/0"},
        {1, 1000, "1%", "1/1,000"}, {1, 8, "12%", "1/8"}, {995, 1000, "99%", "995/1,000"}, {3, 3, "100%", "3/3"}};
    for (const auto& [done, total, percent, numbers] : rings) {
        ring->Update({{}, done, total});
        EXPECT_TRUE(FindText(*ring, percent)) << percent;
        EXPECT_TRUE(FindText(*ring, numbers)) << numbers;
    }

    const auto bar = New<LabelledProgressBar>(300.f, 32.f);
    root->addChild(bar);
    const auto shows = [&](std::string_view text) { return FindText(*bar, text) != nullptr; };
    bar->Update(0.456f);
    EXPECT_TRUE(shows("45.6%"));
    // One decimal would round 99.96% up to 100.0%, which is kept for bars that are really full.
    bar->Update(0.9996f);
    EXPECT_TRUE(shows("99.9%"));
    // Fractions above 1 are capped, so 1.7 is not shown as 170.0%.
    bar->Update(1.7f);
    EXPECT_TRUE(shows("100.0%"));
    bar->Update(3, 4);
    EXPECT_TRUE(shows("75.0%"));
    bar->ShowRaw = true;
    bar->Update(3, 4);
    EXPECT_TRUE(shows("3/4 (75.0%)"));
    bar->Init({.Caption = "Wicks", .Fraction = 0.125f});
    EXPECT_TRUE(shows("Wicks (12.5%)"));
    EXPECT_EQ(bar->Height(), 32);
    // Above the bar the caption is a text of its own and needs room, so the height grows from 32
    // to more than 40. Without a place given, it shares one text with the percentage.
    bar->Init({.Caption = "Year 1", .Place = CaptionPlace::Above, .Completed = 1, .Total = 2});
    EXPECT_TRUE(shows("Year 1") && shows("1/2 (50.0%)"));
    EXPECT_GT(bar->Height(), 40);
}

TEST_F(CollectionPages, ShrinkTheirRingsWithTheScreen)
{
    const auto hats = New<Shelf>("Hats");
    const auto rings = New<ProgressRings>();
    root->addChild(rings);
    rings->Add("found"_sym, "Hats Found");
    rings->Add("lost"_sym, "Hats Lost"); // the server didn't tell
    // Each ring counts the one stat it was added for, so the bought stat does not go into 3/12.
    rings->Update(*hats, true);
    EXPECT_TRUE(FindText(*rings, "3/12") && FindText(*rings, "0/0"));
    engine::EngineSettings::Instance().ScreenWidth = 1920;
    // A reference into the settings, so an assignment to it changes the screen that the next
    // Layout works with.
    std::int32_t& height = engine::EngineSettings::Instance().ScreenHeight;
    height = 1080;
    const Rect large = rings->Layout(1800, 900);
    height = 540;
    const Rect small = rings->Layout(1800, 900);
    // Both calls get the same 1800 x 900, so the screen's height alone makes the difference. The
    // rectangle starts higher on the lower screen, while its bottom keeps 12 units from the given
    // height.
    EXPECT_LT(small.y, large.y * 0.7f);
    EXPECT_EQ(small.Bottom(), 900 - 12);
}

TEST_F(CollectionPages, BoxesIgnoreWhatDragsTheirList)
{
    const auto box = New<SimpleSquare>();
    root->addChild(box);
    box->SetSize(200, 100);
    box->OnClick = Bind(box, [this] { listener->Confirmed(); });
    const auto drag = [](float from, float to) {
        // Pointer positions count y from the bottom of the 600 high screen, so 550 lies 50 below
        // the top, in the middle of the box.
        platform::InjectedInput::Drag({from, 550}, {to, 550}, 5);
        do
            Play(0.1f);
        while (!platform::Input::IsIdle());
        Play(0.1f);
    };
    // Both drags start and end inside the box, so only the distance counts: 22 units belong to the
    // list, while 5 still make a click.
    drag(50, 72);
    EXPECT_EQ(listener->Take(), "");
    drag(50, 55);
    EXPECT_EQ(listener->Take(), "confirmed ");
}

TEST_F(CollectionPages, FollowThePathAndTheSwitch)
{
    const auto header = New<HeaderBar>();
    const auto panel = New<StatPanel>(*header);
    const auto hats = New<Shelf>("Hats"), straw = New<Shelf>("Straw");
    hats->inner = {New<Shelf>("Felt"), straw};
    root->addChild(panel);
    root->addChild(header);
    // The sizes are set before Init, which hands the panel's size on to the category. That is the
    // 700x400 in the log.
    header->Layout(700, 60);
    panel->Layout(700, 400);
    const auto log = [] { return std::exchange(Shelf::log, {}); };

    panel->Init(*hats);
    EXPECT_EQ(log(), "+Hats free 700x400 ");
    EXPECT_TRUE(FindText(*header, "ALL HATS") && FindText(*header, "25.0%"));
    // Opening hats has already added boxes for its inner shelves. This further one gets a place
    // and a size here, so that the click below has a known target.
    SummaryBoxItem& box = panel->AddBoxItem(*straw);
    box.SetPosition({0, 200});
    box.Layout(300, 100);
    EXPECT_TRUE(FindText(box, "STRAW") && FindText(box, "25.0%"));
    // The switch sets the page up and lays it out again but does not fill it, so there is no plus
    // sign in the log, and the box has to take over the premium numbers itself.
    header->ToggleSwitch();
    EXPECT_EQ(log(), " premium 700x400 ");
    EXPECT_TRUE(FindText(*header, "30.8%") && FindText(box, "30.8%"));

    // This handler belongs to the page of hats. It has to go when another page opens, or it would
    // take buttons meant for that one.
    panel->OnPageButton = Bind(panel, [](engine::GamepadButton, engine::GamepadButtonMode) { return true; });
    // The panel drops the boxes of the old page here, so box must not be used after this click.
    Click(box, "STRAW");
    EXPECT_EQ(log(), "+Straw premium 700x400 ");
    EXPECT_FALSE(panel->OnPageButton);
    EXPECT_EQ(panel->NumChildren(), 0);
    header->GoBack();
    EXPECT_EQ(panel->Category(), hats);
    // Going back selects the box of the category just left, so a gamepad player continues from
    // there.
    const auto* const selected = dynamic_cast<const SummaryBoxItem*>(panel->GetDefaultGamepadElement());
    EXPECT_TRUE(selected && selected->GetCategory() == straw);
    header->GoBack(); // nowhere
    // Hats is logged once, so the second step back did nothing, and the switch has kept its state
    // from page to page.
    EXPECT_EQ(log(), "+Hats premium 700x400 ");
}

TEST_F(CollectionPages, AreLeftAndSwitchedWithAGamepad)
{
    const auto header = New<HeaderBar>();
    const auto panel = New<StatPanel>(*header);
    const auto hats = New<Shelf>("Hats"), straw = New<Shelf>("Straw");
    const auto press = [&](engine::GamepadButton button) {
        return panel->OnGamepadOwnerButton(button, engine::GamepadButtonMode::Down);
    };
    EXPECT_FALSE(press(engine::GamepadButton::B)); // left to the dialog
    // Two categories in a row make a path, which gives B a page to return to.
    panel->Init(*hats);
    panel->Init(*straw);
    EXPECT_TRUE(press(engine::GamepadButton::B));
    EXPECT_EQ(panel->Category(), hats);
    EXPECT_TRUE(press(engine::GamepadButton::Y));
    EXPECT_TRUE(panel->IsPremium());
    panel->OnPageButton = Bind(panel, [](engine::GamepadButton, engine::GamepadButtonMode) { return true; });
    EXPECT_TRUE(press(engine::GamepadButton::Y)); // the page took it
    EXPECT_TRUE(panel->IsPremium());
    Shelf::log.clear();
}

TEST_F(CollectionPages, OpenFromBoxesThatArentLocked)
{
    const auto hats = New<Shelf>("Hats");
    const auto box = New<SummaryBoxItem>();
    root->addChild(box);
    const auto show = [&](bool isLocked) {
        // The same box is set up anew each time, so whatever the former state showed has to
        // disappear.
        hats->SetDisabled(isLocked);
        box->Init(*hats, false);
        box->Layout(300, 100);
        box->OnClick = Bind(box, [this] { listener->Confirmed(); });
        Click(*box, "HATS");
        return listener->Take();
    };
    EXPECT_EQ(show(false), "confirmed ");
    EXPECT_TRUE(FindText(*box, "25.0%") && !FindText(*box, "LOCKED"));
    EXPECT_EQ(show(true), "");
    EXPECT_TRUE(FindText(*box, "LOCKED") && !FindText(*box, "25.0%"));
    // Changing to premium renews the numbers, which must not push the lock aside.
    box->SetPremiumState(true);
    EXPECT_TRUE(FindText(*box, "LOCKED"));
    hats->LockedDescription = "After lunch";
    show(true);
    EXPECT_TRUE(FindText(*box, "After lunch") && !FindText(*box, "LOCKED"));
}

}
