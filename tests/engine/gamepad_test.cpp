/*
 * Checks what a player can do with a gamepad: which owner has the focus, which element is
 * selected, where presses, pushes and repeats go, and how dialogs, lists and maps behave
 * meanwhile. Panels and items stand for the game's windows and write what they are told to a
 * shared log. Input is injected, then Play steps through input, display and gamepad manager in
 * hundredths of a second. Many tests empty the log, act, play on and compare the text, so the
 * order of its entries counts too.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/i_gamepad_element.h"
#include "engine/display/pan_zoom_container.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/dialogs/request_dialogs.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "platform/input/injected_input.h"
#include "platform/input/input.h"
#include "tests/engine/display_scene.h"

#include <deque>
#include <numeric>

namespace engine::GamepadTests
{

using platform::InjectedInput;
using platform::Input;
using platform::KeyCode;
using platform::PadAxis;

// A log of what elements are told: "a+" selected, "a-" no longer, "a:1.0" button 1 down, "a>" an impulse of a stick to
// the right.
struct Log : base::Object {
    std::string text;
    std::string Take() { return std::exchange(text, {}); }
    void Add(std::string_view who, auto... what) { text += base::Concat(who, what..., " "); }
    void Focus(IGamepadElementOwner* owner);
    void Selected(IGamepadElementOwner*, IGamepadElement*, IGamepadElement* to) { Add(to ? "some" : "none"); }
    static std::string Describe(GamepadAxisMode mode, Vector2 v)
    {
        // In the order of the axis modes: the tests see '!' for a step of the focus, '~' while the
        // stick is held and '.' when it is let go.
        const char* const modes[]{"!", "~", "."};
        // The array turns the direction's number into a place in the string: 2 gives 4, which is
        // '>', and 3 gives 1, which is '^'.
        return base::Concat(" ^v<>"[std::array{0, 3, 4, 1, 2}[std::size_t(GamepadUtils::GetDirectionFromVector(v))]],
            modes[std::size_t(mode)]);
    }
};

// A box that can be selected and pressed, and logs both. It answers to the one button in uses and
// leaves the others to its owner.
struct Item : Drawable, IGamepadElement {
    Item(Log& log, std::string_view name, Rect area) : log(log)
    {
        SetName(std::string(name));
        AddBox(*this, {0, 0, area.width, area.height}, Color::White);
        SetPosition(area.Position());
    }
    bool OnGamepadSelectionChanged(bool selected) override
    {
        log.Add(Name(), selected ? "+" : "-");
        // Kept at the moment of the call, so tests can see whether a list had already scrolled
        // when its row was told.
        toldAt = ScreenBounds();
        return false;
    }
    bool OnGamepadButton(GamepadButton button, GamepadButtonMode mode) override
    {
        if (button != uses)
            return false;
        // The letter is the mode, d for pressed and f for released. After the button's number this
        // gives "a:1d" when A goes down on a.
        log.Add(Name(), ":", int(button), "def"[std::size_t(mode)]);
        if (repeats)
            GamepadManager::Instance().RepeatWhileHeld();
        // Without actsOnRelease this runs for the press and again for the release, if that arrives
        // here; with it, for the release alone.
        if (OnUse && (!actsOnRelease || mode == GamepadButtonMode::Up))
            OnUse();
        return true;
    }
    Log& log;
    Rect toldAt; // where a tool tip would stand
    GamepadButton uses = GamepadButton::None;
    bool repeats = false, actsOnRelease = false;
    Callback<void()> OnUse;
};

struct Panel : Drawable, IGamepadElementOwner {
    Panel(Log& log, std::string_view name, GamepadPriority priority = GamepadPriority::Dialog)
        : log(log),
          priority(priority)
    {
        SetName(std::string(name));
    }
    Item& Add(std::string_view name, float x, float y, float w = 20, float h = 10)
    {
        const auto item = New<Item>(log, name, Rect{x, y, w, h});
        addChild(item);
        return *item;
    }
    GamepadElements GetAllGamepadElements() const override
    {
        // A choice made by the test replaces the search, so that a list can be offered as one
        // element without its rows.
        if (!chosen.empty())
            return chosen;
        return GamepadManager::Instance().GetAllChildrenElements(const_cast<Panel&>(*this));
    }
    IGamepadElement* GetDefaultGamepadElement() const override
    {
        const GamepadElements all = GetAllGamepadElements();
        return all.empty() ? nullptr : all.front();
    }
    bool OnGamepadOwnerButton(GamepadButton button, GamepadButtonMode mode) override
    {
        log.Add(Name(), ":", int(button), "def"[std::size_t(mode)]);
        // The comma belongs to the middle branch: the button is passed on and then reported as
        // taken.
        return passes ? GamepadManager::Instance().PassButtonToNextOwner(button, mode), true : takesButtons;
    }
    bool OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode mode, Vector2 vector) override
    {
        if (logsAxes)
            log.Add(Name(), Log::Describe(mode, vector));
        return false;
    }
    GamepadPriority GetGamepadPriority() const override { return priority; }
    Log& log;
    GamepadPriority priority;
    GamepadElements chosen;
    bool takesButtons = false, logsAxes = false, passes = false;
};

void Log::Focus(IGamepadElementOwner* owner)
{
    // An owner that isn't a drawable, such as the lock of the controls, is logged as lock. A null
    // pointer would be too, since the cast keeps it null.
    const auto* node = dynamic_cast<Drawable*>(owner);
    Add("focus:", node ? node->Name() : std::string("lock"));
}

struct NewsDialog : Dialog {
    explicit NewsDialog(Drawable* parentClip) : Dialog(parentClip)
    {
        AddBox(*this, {0, 0, 100, 60}, Color::White);
        PlayDialogSounds = false;
    }
};

class Gamepads : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(400, 300);
        MakeGraphics({"UI_GamepadFocus"});
        EngineSettings::Instance().IsConsole = true;
        Input::Reset();
        Input::SetJoystickNames({"", "Controller (XBOX 360 For Windows)"});
        for (auto set : {&DialogManager::SetMidLayer, &DialogManager::SetOverLayer}) {
            const auto layer = New<Drawable>();
            root->addChild(layer);
            (DialogManager::Instance().*set)(*layer);
        }
        gamepads.Initialize();
        log = New<Log>();
        gamepads.EventDispatcher.ChangeFocus.Add(Bind<&Log::Focus>(log));
    }
    Ref<Panel> Open(std::string_view name, GamepadPriority priority = GamepadPriority::Dialog)
    {
        auto panel = New<Panel>(*log, name, priority);
        root->addChildAt(panel, 0);
        return panel;
    }
    void Play(float seconds)
    {
        // The thousandth keeps rounding from adding a step: 0.03 s are three steps, even if the
        // sum of the hundredths falls a little short.
        for (float t = 0; t < seconds - 0.001f; t += 0.01f) {
            // Input comes first, and the gamepads are updated after the display, so they find
            // things where this pass has put them.
            Input::BeginFrame();
            Pass(0.01f);
            gamepads.Update(0.01f);
        }
    }
    std::string Selected() const
    {
        const auto* node = dynamic_cast<Drawable*>(gamepads.SelectedElement());
        return node ? node->Name() : std::string();
    }
    Ref<Log> log;
    GamepadManager& gamepads = GamepadManager::Instance();
};

TEST_F(Gamepads, OwnersWaitForTheirTurn)
{
    const Ref<Panel> first = Open("first"), second = Open("second"), hud = Open("hud", GamepadPriority::Default),
                     tutorial = Open("tutorial", GamepadPriority::TutorialController),
                     catchUp = Open("catchUp", GamepadPriority::OfflineProgressDialog);
    Item& a = first->Add("a", 0, 0);
    Item& b = first->Add("b", 0, 20);
    second->Add("c", 0, 0);

    gamepads.PushOwner(*first);
    EXPECT_TRUE(gamepads.SelectElement(&b));
    // An owner that gets the focus first tells b that it isn't selected, then selects its default,
    // then the focus is announced. The last two entries come from the call for b.
    EXPECT_EQ(log->Take(), "b- a+ focus:first a- b+ ");
    EXPECT_TRUE(b.Highlight());
    gamepads.PushOwner(*second);
    gamepads.PushOwner(*hud); // waits
    EXPECT_FALSE(gamepads.SelectElement(&b));
    EXPECT_EQ(log->Take(), "c+ focus:second ");
    // For an owner that waits this changes what it will select later. The old element is told now,
    // the new one when the owner has its turn.
    gamepads.SetOwnerSelectedElement(*first, &a);
    EXPECT_EQ(log->Take(), "b- "); // its tooltip goes
    gamepads.SetOwnerSelectedElement(*first, &b);
    log->Take();
    gamepads.RemoveOwner(*second);
    EXPECT_EQ(Selected(), "b"); // remembered
    EXPECT_EQ(log->Take(), "c- a- b+ focus:first ");

    gamepads.AddControlsLock();
    // Locks aren't counted: after two calls one removal opens the controls.
    gamepads.AddControlsLock();
    EXPECT_TRUE(gamepads.IsLocked());
    gamepads.RemoveControlsLock();
    EXPECT_FALSE(gamepads.IsLocked());
    log->Take();
    gamepads.PushOwner(*tutorial);
    EXPECT_EQ(log->Take(), "focus:first "); // what it explains
    gamepads.PushOwner(*catchUp);
    // The catch-up stands above the lock, so the lock has to wait as well. It takes hold once the
    // owners above it are gone, and then keeps hud waiting.
    gamepads.AddControlsLock();
    EXPECT_FALSE(gamepads.IsLocked());
    for (const Ref<Panel>& owner : {catchUp, tutorial, first})
        gamepads.RemoveOwner(*owner);
    EXPECT_TRUE(gamepads.IsLocked());
    gamepads.RemoveControlsLock();
    EXPECT_EQ(gamepads.ActiveOwner(), hud.Get());
    gamepads.Initialize();
    EXPECT_EQ(gamepads.ActiveOwner(), nullptr);
}

TEST_F(Gamepads, WhatATutorialExplainsHasASelection)
{
    const Ref<Panel> dialog = Open("dialog"), tutorial = Open("tutorial", GamepadPriority::TutorialController);
    // The tutorial stays active, while the dialog below is what it explains. That one has a
    // selection although it isn't the active owner.
    gamepads.PushOwner(*tutorial);
    gamepads.PushOwner(*dialog);
    Play(0.02f);
    log->Take();
    dialog->Add("late", 0, 0); // its list had to be fetched
    Play(0.05f);
    EXPECT_EQ(log->Take(), "late+ "); // once
    EXPECT_EQ(gamepads.ActiveOwner(), tutorial.Get());

    Item& next = dialog->Add("next", 0, 20);
    gamepads.SetOwnerSelectedElement(*dialog, &next); // a list was filled anew
    EXPECT_EQ(log->Take(), "late- next+ ");
    next.SetVisible(false);
    Play(0.05f);
    EXPECT_EQ(log->Take(), "next- late+ ");
    next.SetVisible(true);
    const Ref<Panel> question = Open("question");
    gamepads.PushOwner(*question);
    // Now the question lies between the two, so the dialog just remembers the choice until it is
    // gone.
    gamepads.SetOwnerSelectedElement(*dialog, &next);
    Play(0.05f);
    EXPECT_EQ(log->Take(), "late- ");
    gamepads.RemoveOwner(*question);
    Play(0.05f);
    EXPECT_EQ(log->Take(), "late- next+ ");

    gamepads.EventDispatcher.OnSelectedElementChanged.Add(Bind<&Log::Selected>(log));
    // Neither the release of a stick that is handed down nor a refresh may clear the selection,
    // not even for a moment: the log would show it, though the end looked the same.
    gamepads.PassAxisToNextOwner(GamepadAxis::LeftStick, GamepadAxisMode::Release, {0, 1});
    gamepads.RefreshOwner(); // the window's size has changed
    EXPECT_THAT(log->Take(), testing::Not(testing::HasSubstr("none"))) << "the dialog's prompts would go";
}

TEST_F(Gamepads, DialogsTakeTheFocusWhenTheyHaveArrived)
{
    const Ref<Panel> hud = Open("hud", GamepadPriority::Default);
    gamepads.PushOwner(*hud);
    auto& dialog = DialogManager::Instance().GetDialog<NewsDialog>();
    dialog.addChild(New<Item>(*log, "a", Rect{0, 0, 20, 10}));
    dialog.ShowDialog();
    EXPECT_TRUE(gamepads.IsLocked());
    // Pressed while the dialog still moves. The lock has the focus, so hud, which would log the
    // press, doesn't hear it.
    InjectedInput::Tap(KeyCode::JoystickButton0);
    Play(0.1f);
    EXPECT_EQ(log->Take(), "focus:hud focus:lock ");
    Play(2);
    EXPECT_EQ(Selected(), "a");
    InjectedInput::Tap(KeyAt(KeyCode::JoystickButton0, 1)); // B
    Play(2);
    EXPECT_FALSE(dialog.Active());
    EXPECT_EQ(gamepads.ActiveOwner(), hud.Get());
}

TEST_F(Gamepads, DialogsThatOpenAsOneClosesTakeTheFocusWhenTheyHaveArrived)
{
    auto& first = DialogManager::Instance().GetDialog<NewsDialog>();
    first.ShowDialog();
    auto& second = DialogManager::Instance().GetDialog<NewsDialog>();
    // Four cases: the dialog that closes is followed by itself or by the second one, after a hide
    // that is done at once or one that moves.
    for (NewsDialog* const next : {&first, &second})
        for (const bool instant : {true, false}) {
            first.ShowDialog();
            Play(2);
            first.OnHideFinish.Add(Bind(log, [&] { next->ShowDialog(); }));
            first.Hide(instant);
            Play(instant ? 0.1f : 0.7f);
            EXPECT_TRUE(next->Active() && !next->IsHiding());
            EXPECT_TRUE(gamepads.IsLocked()) << "it still moves";
            Play(2);
            EXPECT_EQ(gamepads.ActiveOwner(), next);
            second.Hide(true);
        }
}

TEST_F(Gamepads, OnlyBGivesUpACallThatIsSentAgain)
{
    MakeGraphics({"BGStandard", "Button_Green", "Button_Red", "UI_Gamepad_Buttons_Xbox"});
    RequestDialogs().ShowRetry("Retrying Request", Bind(log, [this] { log->Add("given up"); }));
    const auto heard = [this](KeyCode button) {
        Play(2);
        log->Take();
        InjectedInput::Tap(button);
        Play(0.1f);
        return log->Take();
    };
    EXPECT_EQ(heard(KeyCode::JoystickButton0), "") << "pressed again because nothing happens";
    EXPECT_TRUE(heard(KeyAt(KeyCode::JoystickButton0, 1)).starts_with("given up"));
}

TEST_F(Gamepads, NothingIsPressedBehindABoxThatWaits)
{
    MakeGraphics({"GameList_PopUpBg", "LoadingCircle"});
    const Ref<Panel> panel = Open("panel");
    panel->Add("card", 0, 0).uses = GamepadButton::A;
    gamepads.PushOwner(*panel);
    const auto heard = [this] {
        Play(2);
        log->Take();
        InjectedInput::Tap(KeyCode::JoystickButton0);
        Play(0.1f);
        return log->Take();
    };
    LoadingTextBox& box = DialogManager::Instance().ShowLoadingTextBox("Buying...");
    EXPECT_EQ(heard(), "");
    EXPECT_EQ(Selected(), "") << "no ring lies over the box";
    box.Hide();
    EXPECT_EQ(heard(), "card:1d card:1f ");
}

TEST_F(Gamepads, AnErrorsSignLeavesTheControlsLocked)
{
    MakeGraphics({"FriendsList_CancelBtn"});
    DialogManager::Instance().ShowErrorBox("No honey", 0.1f);
    // Taken after the box has opened. As locks aren't counted, a box that removed one as it goes
    // would open the controls for the catch-up too.
    gamepads.AddControlsLock(); // as a catch-up does
    Play(1);
    EXPECT_FALSE(DialogManager::Instance().IsOpen("ErrorBox"_sym));
    EXPECT_TRUE(gamepads.IsLocked());
}

TEST_F(Gamepads, PressesWaitUntilADialogHasMoved)
{
    // The offsets fit the gamepad named in SetUp: 1 is B, 2 is X and 5 the right bump.
    constexpr auto a = KeyCode::JoystickButton0, b = KeyAt(a, 1), x = KeyAt(a, 2), rightBump = KeyAt(a, 5);
    const Ref<Panel> hud = Open("hud", GamepadPriority::Default);
    auto& dialog = DialogManager::Instance().GetDialog<NewsDialog>();
    Item& sale = *New<Item>(*log, "sale", Rect{0, 0, 20, 10});
    sale.uses = GamepadButton::A;
    dialog.addChild(&sale);
    dialog.addChild(New<Item>(*log, "next", Rect{30, 0, 20, 10}));
    Item& card = hud->Add("card", 0, 0);
    card.OnUse = Bind(hud, [&] { dialog.ShowDialog(); });
    gamepads.PushOwner(*hud);
    const auto press = [&](KeyCode button, float wait) {
        InjectedInput::Tap(button);
        Play(wait);
    };
    // What is heard of a press that follows so soon on the one that opens the dialog; without that one it comes by
    // itself.
    const auto heard = [&](KeyCode opener, float after, KeyCode button) {
        card.uses = opener == a ? GamepadButton::A : GamepadButton::X;
        if (opener == KeyCode::None)
            dialog.ShowDialog(), Play(after);
        else
            press(opener, after);
        EXPECT_TRUE(gamepads.IsLocked());
        log->Take();
        press(button, 1.2f);
        const std::string all = log->Take();
        // A closed dialog is looked for first. A sale needs the release straight after the press,
        // so a press that was kept has to bring its release along.
        const std::string result = !dialog.Active() ? "closed" : all.find("sale:1d sale:1f") == all.npos ? "" : "sold";
        dialog.Hide();
        Play(1.2f);
        return result;
    };
    // What is kept depends on whether the player opened the dialog, on how long it has been
    // moving, and on whether the same button opened it. A after X is kept at 0.1 s, while A after
    // A is a double press at 0.1 s and counts at 0.4 s. Where nobody pressed to open it, A is
    // dropped even at 0.4 s, and B is dropped at 0.1 s but kept at 0.4 s.
    EXPECT_EQ(heard(x, 0.1f, a), "sold");
    EXPECT_EQ(heard(x, 0.1f, b), "closed");
    EXPECT_EQ(heard(a, 0.1f, a), "") << "a double press";
    EXPECT_EQ(heard(a, 0.4f, a), "sold");
    EXPECT_EQ(heard(KeyCode::None, 0.4f, a), "") << "nobody has asked for it";
    EXPECT_EQ(heard(KeyCode::None, 0.1f, b), "") << "he can't have seen it";
    EXPECT_EQ(heard(KeyCode::None, 0.4f, b), "closed");

    // Two quick presses count whenever the dialog stops, also if that is in between.
    sale.uses = GamepadButton::RightBump;
    // The waits go from 0.2 to about 0.7 s in hundredths and the presses are about 0.05 s apart,
    // so that the arrival can fall before, between or after them. Neither press may be lost or
    // told twice.
    for (float wait = 0.2f; wait < 0.7f; wait += 0.01f) {
        press(x, wait);
        log->Take();
        press(rightBump, 0.05f);
        press(rightBump, 1);
        const std::string all = log->Take();
        int presses = 0;
        for (std::size_t at = 0; (at = all.find("sale:6d", at)) != all.npos; ++at)
            ++presses;
        EXPECT_EQ(presses, 2) << wait << ": " << all;
        dialog.Hide();
        Play(1.2f);
    }
    sale.uses = GamepadButton::A;

    // Triggers are axes: one may still be pulled when the dialog has moved.
    const auto hearsTrigger = [&](bool opens, float held) {
        sale.uses = GamepadButton::RightTrigger;
        if (opens)
            press(x, 0.1f);
        else
            dialog.ShowDialog(), Play(0.1f);
        log->Take();
        InjectedInput::Axis(PadAxis::RightTrigger, 1);
        Play(held);
        InjectedInput::Axis(PadAxis::RightTrigger, 0);
        Play(1.2f);
        const std::string pulled = base::Concat("sale:", int(sale.uses), "d ");
        const std::string all = log->Take();
        sale.uses = GamepadButton::A;
        dialog.Hide();
        Play(1.2f);
        return all.find(pulled) != all.npos;
    };
    EXPECT_TRUE(hearsTrigger(true, 0.05f));
    EXPECT_TRUE(hearsTrigger(true, 1.2f));
    EXPECT_FALSE(hearsTrigger(false, 1.2f)) << "nobody has asked for it";

    press(x, 0.1f);
    InjectedInput::Axis(PadAxis::DPadX, 1);
    Play(0.05f);
    InjectedInput::Axis(PadAxis::DPadX, 0);
    Play(1);
    EXPECT_EQ(Selected(), "next");

    // Below a dialog that closes nothing is bought, unless the player goes back to it.
    const auto heardBelow = [&](KeyCode closer) {
        card.uses = GamepadButton::A;
        card.OnUse = nullptr;
        if (closer == KeyCode::None)
            dialog.Hide(), Play(0.1f);
        else
            press(closer, 0.1f);
        EXPECT_TRUE(gamepads.IsLocked());
        log->Take();
        press(a, 0.1f);
        press(rightBump, 1);
        const std::string all = log->Take();
        // The right bump must reach hud in both cases, so a missing A was held back for itself and
        // not because nothing arrives.
        EXPECT_NE(all.find("hud:6d"), all.npos);
        return all.find("card:1d") != all.npos;
    };
    EXPECT_TRUE(heardBelow(b));
    dialog.ShowDialog();
    Play(1);
    EXPECT_FALSE(heardBelow(KeyCode::None));
    card.OnUse = Bind(hud, [&] { dialog.ShowDialog(); });

    // Nor is anything kept for long, though nobody asks for it meanwhile.
    sale.uses = GamepadButton::RightBump;
    dialog.ShowDialog();
    press(rightBump, 0.1f);
    // While input isn't looked at, the press grows a second old. It must be gone then, not come as
    // soon as input is looked at again.
    gamepads.DetectInput = false;
    Play(1);
    gamepads.DetectInput = true;
    Play(0.1f);
    EXPECT_EQ(log->Take().find("sale:6d"), std::string::npos);
    dialog.Hide();
    Play(1);

    // What was pressed for one dialog isn't given to another.
    card.uses = GamepadButton::X;
    press(x, 0.1f);
    // B is kept for the dialog, but the notice takes the focus before it is delivered. So it is
    // dropped: the notice doesn't hear it, and the dialog stays open.
    press(b, 0.1f);
    const Ref<Panel> notice = Open("notice", GamepadPriority::OverlayerDialog);
    gamepads.PushOwner(*notice);
    Play(1);
    EXPECT_EQ(log->Take().find("notice:"), std::string::npos);
    EXPECT_TRUE(dialog.Active());
}

TEST_F(Gamepads, SticksMoveTheFocus)
{
    // One push: the element it starts from, the stick, the flag for Moved and the element it must
    // reach. The stick's y points up and the screen's y down, so a stick of 0, -1 leads from a at
    // 0 down to wide at 40.
    struct Case {
        const char* from;
        Vector2 stick;
        bool boxes;
        const char* to;
    };
    const Ref<Panel> panel = Open("panel");
    // a row of four, below it a wide one, far to the right a small one
    for (int i = 0; i < 4; ++i)
        panel->Add(std::string(1, char('a' + i)), float(30 * i), 0);
    panel->Add("wide", 0, 40, 300);
    panel->Add("small", 350, 41);
    // Stands between the row and wide, so a search that counted hidden elements would end here.
    panel->Add("hidden", 30, 20).SetVisible(false);
    // two buttons below a text field
    panel->Add("field", 1000, 0, 100);
    panel->Add("ok", 1010, 25);
    panel->Add("cancel", 1075, 25);
    // tiles that reach into each other with their glow, and cards with pictures that are cut off
    for (int i = 0; i < 3; ++i)
        panel->Add(base::Concat("tile ", i), 2000, float(20 * i), 18, 22);
    for (int i = 0; i < 4; ++i)
        panel->Add(base::Concat("card ", i), float(3000 + 35 * (i % 2)), float(35 * (i / 2)), 55, 55);
    gamepads.PushOwner(*panel);
    for (const Case& c : std::initializer_list<Case>{
             {"b", {1, 0}, false, "c"}, // the nearer of two
             {"b", {-1, 0.1f}, false, "a"},
             {"a", {0, 1}, false, "a"}, // nothing is there
             {"a", {}, false, "a"},
             {"a", {0, -1}, false, "wide"}, // though its middle is far aside
             {"a", {0, -1}, true, "wide"},
             {"wide", {0, 1}, true, "a"}, // all are as good
             {"wide", {1, 0}, true, "small"},
             {"small", {-1, 0}, false, "wide"},
             {"ok", {1, 0}, false, "cancel"}, // though the field is nearer
             {"ok", {0, 1}, false, "field"},
             {"tile 1", {0, -1}, true, "tile 2"},
             {"tile 1", {0, 1}, true, "tile 0"},
             {"card 2", {0, 1}, false, "card 0"},
             {"card 0", {1, 0}, true, "card 1"},
             {"card 1", {0, -1}, true, "card 3"}, // card 2 is as near
             {"card 3", {-1, 0}, true, "card 2"},
             {"small", {0, 1}, true, "small"},
         }) {
        SCOPED_TRACE(base::Concat(c.from, " ", c.stick.x, ",", c.stick.y));
        gamepads.SelectElement(dynamic_cast<IGamepadElement*>(panel->childByName(c.from)));
        EXPECT_EQ(gamepads.Moved(c.stick, c.boxes), std::string_view(c.from) != c.to);
        EXPECT_EQ(Selected(), c.to);
    }
    // Developers can look at a search.
    gamepads.DebugLayer = root;
    base::Log::Switch("gamepad_search"_sym, true);
    const std::int32_t before = root->NumChildren();
    gamepads.Moved({0, 1}, false);
    EXPECT_EQ(root->NumChildren(), before + 1);
    base::Log::Switch("gamepad_search"_sym, false);
    gamepads.Moved({0, 1}, false);
    EXPECT_EQ(root->NumChildren(), before);

    // Elements go row by row, and small starts furthest down, at 41, so it is the last. Without
    // the flag the shift stops there; with it, it goes round to a and back again.
    gamepads.ShiftElement(1, false);
    EXPECT_EQ(Selected(), "small");
    gamepads.ShiftElement(1, true);
    EXPECT_EQ(Selected(), "a");
    gamepads.ShiftElement(-1, true);
    EXPECT_EQ(Selected(), "small");
}

TEST_F(Gamepads, ElementsAreFoundRowByRow)
{
    const Ref<Panel> panel = Open("panel"), inner = New<Panel>(*log, "inner");
    // Added from the bottom to the top, so the order can't come from the children. At 30.2 and
    // 30.7 b and c are less than a pixel apart, and b, further left, comes first.
    panel->Add("c", 5, 30.7f);
    panel->Add("b", 0, 30.2f);
    panel->Add("a", 0, -0.5f);
    for (const bool open : {false, true}) {
        const auto box = New<Drawable>();
        box->IsGamepadTraversible = open;
        box->addChild(New<Item>(*log, open ? "open" : "closed", Rect{0, 0, 5, 5}));
        box->SetPosition({0, 50});
        panel->addChild(box);
    }
    inner->Add("owned", 0, 0);
    inner->SetPosition({0, 60});
    panel->addChild(inner);
    for (const GamepadButton button : {GamepadButton::A, GamepadButton::B}) { // else A on "No" would mean "Yes"
        const auto answer = New<DrawableButton>();
        answer->SetName(button == GamepadButton::A ? "yes" : "no");
        answer->SetConsoleButton(button);
        answer->SetPosition({0, 70});
        panel->addChild(answer);
    }
    std::string names;
    for (IGamepadElement* const element : panel->GetAllGamepadElements())
        names += dynamic_cast<Drawable&>(*element).Name() + " ";
    EXPECT_EQ(names, "a b c open owned yes ");
}

TEST_F(Gamepads, HeldButtonsAndSticksRepeat)
{
    const Ref<Panel> panel = Open("panel"), next = Open("next");
    Item& a = panel->Add("a", 0, 0);
    a.uses = GamepadButton::A;
    panel->logsAxes = true;
    gamepads.PushOwner(*panel);
    log->Take();
    const auto count = [this](std::string_view what) {
        const std::string all = log->Take();
        int found = 0;
        for (std::size_t at = all.find(what); at != std::string::npos; at = all.find(what, at + 1))
            ++found;
        return found;
    };

    InjectedInput::Press(KeyCode::JoystickButton0);
    Play(0.5f);
    EXPECT_EQ(count("a:1d"), 1); // one press, one click
    InjectedInput::Release(KeyCode::JoystickButton0);
    Play(0.05f);
    log->Take();

    a.repeats = true;
    InjectedInput::Press(KeyCode::JoystickButton0);
    // One step brings the press itself. The first repeat falls between 0.36 and 0.46 s, and in the
    // half second after that more than ten follow.
    Play(0.01f);
    EXPECT_EQ(log->Take(), "a:1d ");
    EXPECT_TRUE(gamepads.IsCadenceEvent(GamepadButton::A));
    Play(0.35f);
    EXPECT_EQ(count("a:1d"), 0);
    Play(0.1f);
    EXPECT_EQ(count("a:1d"), 1);
    Play(0.5f);
    EXPECT_GT(count("a:1d"), 10);
    InjectedInput::Release(KeyCode::JoystickButton0);
    Play(0.05f);
    EXPECT_EQ(log->Take(), "a:1f ");

    InjectedInput::Axis(PadAxis::DPadX, 1); // arrives as the left stick
    // Three steps, one entry for each: the first moves the focus, the next two say that the stick
    // is still held.
    Play(0.03f);
    EXPECT_EQ(log->Take(), "panel>! panel>~ panel>~ ");
    InjectedInput::Axis(PadAxis::DPadX, 0);
    InjectedInput::Axis(PadAxis::DPadY, 1);
    // The turn from right to up brings three entries in two steps: the new direction is reported
    // as held and also as a step of the focus.
    Play(0.02f);
    EXPECT_EQ(log->Take(), "panel^~ panel^! panel^~ ");
    InjectedInput::Axis(PadAxis::DPadY, 0);
    Play(0.02f);
    EXPECT_EQ(log->Take(), "panel^. ");
    InjectedInput::Axis(PadAxis::LeftStickX, 0.35f); // too little
    Play(0.02f);
    EXPECT_EQ(log->Take(), "");

    // A short push is one step, also when the stick turns from one direction into another. Long lists pass quickly.
    InjectedInput::Axis(PadAxis::DPadX, 1);
    // 0.25 s are shorter than the delay before repeats, and the turn starts that delay anew, so
    // the second direction also gives one step. Another 0.75 s give more than fifteen.
    Play(0.25f);
    EXPECT_EQ(count("panel>!"), 1);
    InjectedInput::Axis(PadAxis::DPadX, 0);
    InjectedInput::Axis(PadAxis::DPadY, 1);
    Play(0.25f);
    EXPECT_EQ(count("panel^!"), 1);
    Play(0.75f);
    EXPECT_GT(count("panel^!"), 15);
    InjectedInput::Axis(PadAxis::DPadY, 0);
    Play(0.02f);
    log->Take();

    // An owner that gets the focus by a press doesn't get its repeats.
    next->Add("b", 0, 0).uses = GamepadButton::A;
    // The press moves the focus to b while the button stays down for a second. If the held state
    // went along, b would log presses that nobody made.
    a.OnUse = Bind(panel, [this, next] { gamepads.PushOwner(*next); });
    InjectedInput::Press(KeyCode::JoystickButton0);
    Play(1);
    EXPECT_EQ(count("b:1d"), 0);
}

// Searches the node and what is below it, and goes no deeper where it meets a prompt. A node
// without a prompt isn't grey.
static bool PromptIsGrey(const Drawable& button)
{
    const auto* const prompt = dynamic_cast<const ConsoleButton*>(&button);
    return prompt ? !prompt->Enabled()
                  : std::ranges::any_of(button.GetAllChildren(), [](const auto* part) { return PromptIsGrey(*part); });
}

TEST_F(Gamepads, ASecondPressBuysNothing)
{
    const Ref<Panel> panel = Open("panel");
    Item& card = panel->Add("card", 0, 0);
    card.uses = GamepadButton::A;
    card.actsOnRelease = true; // as in the shop
    card.OnUse = Bind(panel, [this] { gamepads.Input().IgnoreSecondPress(); }); // it opens the page that sells it
    gamepads.PushOwner(*panel);
    const auto hears = [this](KeyCode button, std::string_view press) {
        log->Take();
        InjectedInput::Press(button);
        InjectedInput::Release(button);
        Play(0.05f);
        return log->Take().find(press) != std::string::npos;
    };
    MakeGraphics({"UI_Gamepad_Buttons_Xbox"});
    const auto buy = New<DrawableButton>("UI_GamepadFocus", "Buy");
    buy->SetConsoleButton(GamepadButton::A);
    panel->addChild(buy);
    EXPECT_TRUE(hears(KeyCode::JoystickButton0, "card:1d"));
    EXPECT_TRUE(PromptIsGrey(*buy)) << "its prompt says so";
    // Just the same button is ignored: B, sent right after, still reaches the panel as 2d.
    EXPECT_FALSE(hears(KeyCode::JoystickButton0, "card:1d"));
    EXPECT_TRUE(hears(platform::KeyAt(KeyCode::JoystickButton0, 1), "panel:2d")) << "another button";
    Play(0.3f);
    EXPECT_FALSE(PromptIsGrey(*buy));
    gamepads.Input().IgnoreSecondPress(); // nobody pressed
    EXPECT_TRUE(hears(KeyCode::JoystickButton0, "card:1d"));
}

TEST_F(Gamepads, HeldButtonsRepeatAsWithTheMouse)
{
    const Ref<Panel> panel = Open("panel"), next = Open("next");
    const auto button = New<DrawableButton>();
    button->RepeatOnHold = true;
    int clicks = 0;
    button->OnClick = Bind(panel, [&clicks] { ++clicks; });
    panel->addChild(button);
    gamepads.PushOwner(*panel);
    InjectedInput::Press(KeyCode::JoystickButton0);
    // The press clicks once, and in the first 0.4 s no repeat follows. At 1.05 s about six clicks
    // are expected, one more or less.
    Play(0.4f);
    EXPECT_EQ(clicks, 1);
    Play(0.65f);
    EXPECT_NEAR(clicks, 6, 1);
    const int before = clicks;
    // The button loses the focus while it is held and doesn't see the release. When the panel is
    // active again a key is down, but it belongs to another press, so the count must stay as it
    // was.
    gamepads.PushOwner(*next); // the release goes astray
    Play(0.5f);
    InjectedInput::Release(KeyCode::JoystickButton0);
    Play(0.05f);
    InjectedInput::Press(KeyCode::JoystickButton0); // closes what was in the way
    Play(0.05f);
    gamepads.RemoveOwner(*next);
    Play(0.5f);
    EXPECT_EQ(clicks, before);
    InjectedInput::Release(KeyCode::JoystickButton0);
    Play(0.05f);
}

TEST_F(Gamepads, EventsGoFromTheElementToItsOwnerAndOn)
{
    const Ref<Panel> panel = Open("panel"), tutorial = Open("tutorial", GamepadPriority::TutorialController);
    panel->Add("a", 0, 0).uses = GamepadButton::X;
    gamepads.StartButtonDefaultBehaviour = Bind(log.Get(), [log = log.Get()] { log->Add("menu"); });
    gamepads.PushOwner(*panel);
    log->Take();
    gamepads.ButtonPressed(GamepadButton::X, GamepadButtonMode::Down);
    gamepads.ButtonPressed(GamepadButton::Start, GamepadButtonMode::Down);
    gamepads.ButtonPressed(GamepadButton::Start, GamepadButtonMode::Up);
    // X stops at the element, so the panel has no entry for 3. Start isn't used by a and goes to
    // the panel, then to the default, which acts on the press but not on the release.
    EXPECT_EQ(log->Take(), "a:3d panel:16d menu panel:16f ");

    // The tutorial passes each button on and stays active. Below it the usual way begins again
    // with the element: a takes X, while Y goes on to the panel.
    tutorial->passes = true;
    gamepads.PushOwner(*tutorial);
    log->Take();
    gamepads.ButtonPressed(GamepadButton::X, GamepadButtonMode::Down);
    gamepads.ButtonPressed(GamepadButton::Y, GamepadButtonMode::Down);
    EXPECT_EQ(log->Take(), "tutorial:3d a:3d tutorial:4d panel:4d ");
    EXPECT_EQ(gamepads.ActiveOwner(), tutorial.Get());

    // Rules name the axes that stay open and the buttons that don't.
    gamepads.RemoveOwner(*tutorial);
    panel->logsAxes = true;
    log->Take();
    InjectedInput::Axis(PadAxis::LeftStickX, 1);
    InjectedInput::Axis(PadAxis::DPadY, -1);
    InjectedInput::Press(KeyAt(KeyCode::JoystickButton0, 2));
    InjectedInput::Press(KeyAt(KeyCode::JoystickButton0, 3));
    Input::BeginFrame();
    Pass(0.01f);
    // The pad is named as open and X as barred. So the stick to the right and X leave no entry,
    // while the pad downwards and Y do.
    gamepads.Update(0.01f, std::array{GamepadAxis::DPad}, std::array{GamepadButton::X});
    EXPECT_EQ(log->Take(), "panelv! panel:4d ");
}

TEST_F(Gamepads, WhatIsSelectedIsSeen)
{
    const Ref<Panel> panel = Open("panel");
    Item& a = panel->Add("a", 10, 10);
    Item& b = panel->Add("b", 10, 40);
    panel->Add("c", 10, 100);
    gamepads.PushOwner(*panel);
    const Drawable& layer = *DialogManager::Instance().OverLayer();
    const auto ring = [&] {
        const Drawable* const node = layer.childByName("Gamepad focus");
        return node ? node->ScreenBounds() : Rect();
    };
    const auto around = [](const Drawable& node) {
        const Rect area = node.ScreenBounds();
        // Nine pixels on each side, hence eighteen more in width and height.
        return Rect{area.x - 9, area.y - 9, area.width + 18, area.height + 18};
    };
    Play(0.01f);
    EXPECT_EQ(ring(), around(a));
    panel->SetPosition({30, 20}); // after the update, as tweens do
    Pass(0.01f);
    EXPECT_EQ(ring(), around(a));
    a.SetVisible(false);
    Play(0.01f);
    EXPECT_EQ(Selected(), "b");
    EXPECT_EQ(ring(), around(b));
    b.RemoveFromParent();
    Play(0.01f);
    EXPECT_EQ(Selected(), "c");
    // Nothing may be selected by itself after this. The push that follows then starts from the
    // first element, a, and doesn't move on from c.
    gamepads.DeselectElement();
    Play(0.01f);
    EXPECT_EQ(ring(), Rect());
    a.SetVisible(true);
    InjectedInput::Axis(PadAxis::LeftStickY, -1);
    Play(0.01f);
    EXPECT_EQ(Selected(), "a");
    gamepads.AddControlsLock();
    Play(0.01f);
    EXPECT_EQ(ring(), Rect());
    gamepads.RemoveControlsLock();

    const Ref<Panel> late = Open("late");
    gamepads.PushOwner(*late);
    Play(0.01f);
    EXPECT_EQ(Selected(), "");
    const Item& answer = late->Add("answer", 40, 40);
    Play(0.01f);
    EXPECT_EQ(ring(), around(answer));
}

// The stick goes from row to row, also to those that aren't in view yet.
TEST_F(Gamepads, ListsFollowTheFocus)
{
    struct Rows : base::Object {
        explicit Rows(Log& log) : log(log) { }
        // Makes a new row for each call, named after its number, so Return has nothing to put
        // back.
        Ref<Item> Make(const int& number) { return New<Item>(log, base::Concat("row", number), Rect{0, 0, 200, 30}); }
        void Return(Item*) { }
        void Moved(Vector2 by) { moved += by; }
        Log& log;
        Vector2 moved; // the selected one, since it was selected
    };
    MakeGraphics(
        {"ScrollButtonUp", "Chat_ScrollButton", "ScrollBG", "Button_TinyDarkGray", "Icon_ScrollBar", "ConsoleScroller"},
        20, 20);
    const auto rows = New<Rows>(*log);
    std::vector<int> numbers(20);
    std::iota(numbers.begin(), numbers.end(), 0);
    // Three rows of 30 fit into the height of 90, so the focus soon has to make the list scroll.
    const auto fill = [&](ScrollWindow<int, Item>& list, Panel& into) {
        list.SetName("list");
        list.DisplayItemSource = Bind<&Rows::Make>(rows);
        list.DisplayItemReturn = Bind<&Rows::Return>(rows);
        into.addChild(&list);
        list.Layout(220, 90);
        list.SetItems(numbers, 200, 30);
        Play(0.1f);
    };
    const auto push = [&](int times, float y) {
        for (int i = 0; i < times; ++i) {
            InjectedInput::Axis(PadAxis::LeftStickY, y);
            InjectedInput::Axis(PadAxis::LeftStickY, 0);
            Play(0.03f);
        }
        return Selected();
    };
    // Looks at the middle of the ring, so a row that is cut off a little at the edge still counts
    // as in view.
    const auto isInView = [&](const ScrollWindowBase& list) {
        const Drawable* const ring = DialogManager::Instance().OverLayer()->childByName("Gamepad focus");
        return ring && list.Mask().ScreenBounds().Contains(ring->ScreenBounds().Center());
    };

    const Ref<Panel> open = Open("open");
    const auto plain = New<ScrollWindow<int, Item>>();
    plain->GlidesToSelection = false;
    fill(*plain, *open);
    gamepads.PushOwner(*open);
    EXPECT_EQ(push(15, -1), "row15");
    EXPECT_TRUE(isInView(*plain));
    const auto& row = dynamic_cast<Item&>(*gamepads.SelectedElement());
    // The row was told the place where it now stands: the list had scrolled before the selection
    // was announced.
    EXPECT_EQ(row.toldAt, row.ScreenBounds());
    EXPECT_EQ(push(10, -1), "row19");
    EXPECT_EQ(push(1, 1), "row18");
    // At the end rows 17 to 19 are in view with row18 in the middle; at the start the middle one
    // is row1.
    plain->SetScrollPercent(0, true); // by the other stick
    Play(0.01f);
    EXPECT_EQ(Selected(), "row1"); // the row that has taken the place of the selected one
    // row1 lies from 30 to 60. With 45 pixels scrolled away 15 of its 30 are left, and the ring
    // goes round these.
    plain->ScrollPixelAmount(45, true);
    IGamepadElement& half = *gamepads.SelectedElement();
    EXPECT_NEAR(GamepadUtils::GetRingedRect(half).height, GamepadUtils::GetElementRect(half).height / 2, 1);
    plain->ScrollPixelAmount(-45, true);
    for (int i = 0; i < 10; ++i) {
        plain->ScrollByGamepad({0, -1});
        Play(0.01f);
    }
    EXPECT_NEAR(plain->ScrollPane().CurrentScrollAmount(), 95, 5);
    EXPECT_TRUE(isInView(*plain));
    plain->GlidesToSelection = true;
    for (const float stick : {-1.f, 1.f}) {
        EXPECT_EQ(push(20, stick), stick > 0 ? "row0" : "row19") << "the stick outruns the list";
        EXPECT_TRUE(isInView(*plain));
    }
    EXPECT_EQ(push(3, -1), "row3");
    Play(0.3f);
    gamepads.EventDispatcher.SelectedElementMoved.Add(Bind<&Rows::Moved>(rows));
    EXPECT_EQ(push(1, -1), "row4");
    Play(0.3f);
    const auto& reached = dynamic_cast<Item&>(*gamepads.SelectedElement());
    EXPECT_NE(rows->moved, Vector2());
    // With gliding the row is told its place before it has arrived. That place and the sum of the
    // movements since must give the place where it stands.
    EXPECT_EQ(reached.toldAt.Position() + rows->moved, reached.ScreenBounds().Position()) << "its tool tip goes along";

    // Another stick may have scrolled the selected row to the edge, so that nothing is in view beside it.
    open->Add("above", 0, -40);
    open->Add("below", 0, 150);
    for (const bool glides : {false, true})
        for (const float offEdge : {-10.f, -0.5f, 0.f, 0.5f, 10.f})
            for (const float stick : {-1.f, 1.f}) {
                SCOPED_TRACE(base::Concat("off the edge by ", offEdge, ", stick ", stick, ", glides ", glides));
                plain->GlidesToSelection = glides;
                plain->ScrollPane().ItemOffset.y = offEdge;
                plain->Refresh();
                // Twenty rows of 30 in a view of 90 can scroll by 510. At 270 the view goes from
                // 270 to 360, with row10, from 300 to 330, in its middle.
                plain->SetScrollPercent(270.f / 510, true);
                Play(0.01f);
                Item* const row10 = plain->ScrollPane().FindItem(10)->Clip();
                gamepads.AddElement(row10);
                gamepads.SelectElement(row10);
                Play(0.3f);
                for (const bool byPlace : {false, true}) {
                    // At 240 row10 is the last row in view, at 300 the first, so the row to go to
                    // lies outside.
                    plain->SetScrollPercent((stick < 0 ? 240.f : 300.f) / 510, true);
                    Play(0.01f);
                    EXPECT_EQ(Selected(), "row10");
                    if (byPlace)
                        gamepads.ShiftElement(stick < 0 ? 1 : -1, false);
                    else
                        push(1, stick);
                    Play(0.01f);
                    EXPECT_EQ(Selected(), stick < 0 ? "row11" : "row9");
                    EXPECT_TRUE(isInView(*plain));
                    EXPECT_EQ(push(1, -stick), "row10");
                }
            }
    // Nine pushes lead from row10 to row19, and the tenth leaves the list. On the way back one
    // enters at row19, nineteen lead to row0 and the last leads out.
    EXPECT_EQ(push(10, -1), "below");
    EXPECT_EQ(push(21, 1), "above");

    // Some lists are entered with A, and left with B.
    const Ref<Panel> closed = Open("closed");
    const auto entered = New<ConsoleScrollWindow<int, Item>>();
    fill(*entered, *closed);
    closed->chosen = {entered, &closed->Add("below", 0, 150)};
    gamepads.PushOwner(*closed);
    EXPECT_EQ(push(1, -1), "below");
    EXPECT_EQ(push(1, 1), "list");
    entered->ScrollPixelAmount(15, true); // rows stand out at both ends of its mask
    Play(0.01f);
    const Drawable* const focus = DialogManager::Instance().OverLayer()->childByName("Gamepad focus");
    // The list's 220 by 90 with nine on each side. Rows that stand out of the mask must not widen
    // the ring.
    EXPECT_EQ(focus->ScreenBounds(), Rect(-9, -9, 238, 108));
    InjectedInput::Tap(KeyCode::JoystickButton0);
    Play(0.03f);
    EXPECT_EQ(Selected(), "row0");
    EXPECT_EQ(push(12, -1), "row12");
    EXPECT_TRUE(isInView(*entered));
    for (const float end : {0.f, 1.f}) { // rows come first, or go first
        entered->SetScrollPercent(end, true);
        Play(0.01f);
        EXPECT_EQ(Selected(), end == 0 ? "row1" : "row17");
    }
    push(3, 1);
    InjectedInput::Tap(KeyAt(KeyCode::JoystickButton0, 1));
    Play(0.03f);
    EXPECT_EQ(Selected(), "list");

    // Others scroll as a whole. A held stick stays at their end, a new push leads on.
    const Ref<Panel> whole = Open("whole");
    const auto scrolled = New<ConsoleScrollWindow<int, Item>>();
    scrolled->SnaplessScroll = scrolled->Reactive = true;
    fill(*scrolled, *whole);
    whole->chosen = {scrolled, &whole->Add("above", 0, -40)};
    gamepads.PushOwner(*whole);
    push(1, -1);
    EXPECT_GT(scrolled->ScrollPane().CurrentScrollAmount(), 0);
    InjectedInput::Axis(PadAxis::LeftStickY, 1);
    // The start of the list is reached while the stick is still held. The focus must not slip on
    // to above then, but with the next push.
    Play(2);
    InjectedInput::Axis(PadAxis::LeftStickY, 0);
    Play(0.03f);
    EXPECT_EQ(scrolled->ScrollPane().CurrentScrollAmount(), 0);
    EXPECT_EQ(Selected(), "list");
    EXPECT_EQ(push(1, 1), "above");
    EXPECT_EQ(push(1, -1), "list");

    // Where rows and list are elements, the stick leads to a row, not to the list around it.
    const Ref<Panel> both = Open("both");
    const auto wide = New<ConsoleScrollWindow<int, Item>>();
    numbers.resize(3);
    fill(*wide, *both);
    // Two columns: row0 and row1 side by side, row2 below row0. Down from row0 leads to row2, and
    // from there the one to the right is row1, a line higher.
    wide->Layout(410, 90, 2);
    wide->SetItems(numbers, 200, 30);
    gamepads.PushOwner(*both);
    EXPECT_EQ(push(1, -1), "row2");
    gamepads.Moved({1, 0}, false);
    EXPECT_EQ(Selected(), "row1");
    for (const char* const after : {"row1", "row2"}) { // filled anew below a dialog, the second time without row1
        // Another owner is active while the list gets its items, so the selection has to be found
        // again when this one returns. Once 1 has been erased, row2 stands in its place.
        gamepads.PushOwner(*closed);
        wide->SetItems(numbers, 200, 30);
        gamepads.RemoveOwner(*closed);
        EXPECT_EQ(Selected(), after);
        std::erase(numbers, 1);
    }
    numbers.resize(1);
    wide->SetItems(numbers, 200, 30); // nothing below what stands above on the right
    gamepads.SelectElement(&both->Add("above", 350, -60));
    EXPECT_EQ(push(1, -1), "row0");
}

// Rows come from a pool with one to spare, so each place has another row after a change.
TEST_F(Gamepads, StayAtTheirPlaceInAListThatChanges)
{
    MakeGraphics(
        {"ScrollButtonUp", "Chat_ScrollButton", "ScrollBG", "Button_TinyDarkGray", "Icon_ScrollBar", "ConsoleScroller"},
        20, 20);
    std::deque<Ref<Panel>> pool;
    for (int i = 0; i < 7; ++i) {
        pool.push_back(New<Panel>(*log, "row"));
        pool.back()->chosen = {&pool.back()->Add("remove", 150, 5)};
    }
    const auto list = New<ScrollWindow<int, Panel>>();
    // Takes the front row, so the pool must not be empty. Its button gets the number's name, by
    // which the test knows what is selected.
    list->DisplayItemSource = Bind(list, [&pool](const int& number) {
        const Ref<Panel> row = pool.front();
        pool.pop_front();
        dynamic_cast<Item&>(*row->chosen.front()).SetName(base::Concat("remove", number));
        return row;
    });
    list->DisplayItemReturn = Bind(list, [&pool](Panel* row) {
        row->RemoveFromParent();
        // Goes to the end of the queue, so the next row taken is a different one as long as there
        // is a spare.
        pool.emplace_back(row);
    });
    const Ref<Panel> panel = Open("panel");
    panel->addChild(list);
    list->Layout(220, 90);
    std::vector<int> numbers{0, 1, 2, 3, 4, 5};
    const auto show = [&] {
        list->SetItems(numbers, 200, 30);
        Play(0.03f);
        return Selected();
    };
    show();
    pool.resize(1);
    gamepads.PushOwner(*panel);
    EXPECT_EQ(Selected(), "remove0");
    // The first number goes each time and the next one moves up. The focus stays at the first
    // place, although another row with another button stands there.
    for (const char* const next : {"remove1", "remove2", "remove3", "remove4", "remove5"}) {
        numbers.erase(numbers.begin());
        EXPECT_EQ(show(), next);
    }
}

TEST_F(Gamepads, MapsFollowTheFocus)
{
    const Ref<Panel> panel = Open("panel"), places = New<Panel>(*log, "places");
    AddBox(*places, {0, 0, 1000, 600}, Color::Black);
    places->Add("home", 100, 100);
    Item& hill = places->Add("hill", 800, 120);
    const auto map = New<PanZoomContainer>();
    panel->addChild(map);
    map->SetSize(400, 300);
    // At its original scale the content of 1000 by 600 is larger than the map of 400 by 300, so
    // hill at 800 isn't in view at first.
    map->SetContents(places, nullptr, {.useOriginalScale = true});
    gamepads.PushOwner(*panel);
    EXPECT_EQ(Selected(), "home");
    EXPECT_TRUE(gamepads.Moved({1, 0}, false));
    EXPECT_EQ(Selected(), "hill");
    EXPECT_EQ(Rect(0, 0, 400, 300).Around(hill.ScreenBounds()), Rect(0, 0, 400, 300));

    // Out from below what covers the map.
    map->MoveByDistance({-60, 0});
    // The cover lies exactly over hill and is then named to the map as a blocker. Selecting hill
    // anew must move the map until the two no longer overlap.
    const auto cover = AddBox(*panel, hill.ScreenBounds(), Color::White);
    map->MouseBlockers.emplace_back(cover);
    gamepads.DeselectElement();
    gamepads.SelectElement(&hill);
    EXPECT_FALSE(cover->ScreenBounds().Overlaps(hill.ScreenBounds()));
    cover->RemoveFromParent();

    // With gliding the map moves after the call: hill stands still at first and later has left the
    // view on the right, past 400, as the map goes back to home.
    map->GlidesToSelection = true;
    const Vector2 before = hill.ScreenBounds().Position();
    EXPECT_TRUE(gamepads.Moved({-1, 0}, false));
    EXPECT_EQ(hill.ScreenBounds().Position(), before);
    Play(0.5f);
    EXPECT_GT(hill.ScreenBounds().x, 400);
}

TEST_F(Gamepads, KnowDevicesAndDirections)
{
    Input::SetJoystickNames({"Wireless Controller"});
    gamepads.Initialize();
    EXPECT_EQ(gamepads.GetGamepadDevice(), GamepadDevice::PS4);
    GamepadInput& input = gamepads.Input();
    EXPECT_EQ(input.LeftTrigger(), 0);
    // A trigger is an axis and a button at once: 0.85 is read as its value and also counts as
    // pressed.
    InjectedInput::Axis(PadAxis::LeftTrigger, 0.85f);
    InjectedInput::Press(KeyAt(KeyCode::JoystickButton0, 9));
    Input::BeginFrame();
    EXPECT_FLOAT_EQ(input.LeftTrigger(), 0.85f);
    EXPECT_TRUE(input.GetButtonDown(GamepadButton::LeftTrigger));
    EXPECT_TRUE(input.GetButtonDown(GamepadButton::Start));
    EXPECT_FALSE(input.GetButtonDown(GamepadButton::DPadLeft));
    // Two empty names mean that no gamepad is connected, yet Initialized stays true, so the two
    // questions have to be asked apart.
    Input::SetJoystickNames({"", ""});
    gamepads.Initialize();
    EXPECT_FALSE(gamepads.GamepadConnected());
    EXPECT_TRUE(gamepads.Initialized()); // a gamepad was connected before
    InjectedInput::Press(KeyCode::None); // a key that the game doesn't know
    Input::BeginFrame();
    EXPECT_TRUE(Input::AnyKeyDown());
    EXPECT_FALSE(gamepads.Input().GetButtonDown(GamepadButton::A));

    // On an exact diagonal up and down win over left and right.
    EXPECT_EQ(GamepadUtils::GetDirectionFromVector({1, 1}), AxisDirection::Up);
    EXPECT_EQ(GamepadUtils::GetDirectionFromVector({1, -1}), AxisDirection::Down);
    // The larger part decides: 0.9 beats 0.3, and its sign gives the direction. A vector of zero
    // stays zero.
    EXPECT_EQ(GamepadUtils::SnapVector({-0.3f, -0.9f}), Vector2(0, -1));
    EXPECT_EQ(GamepadUtils::SnapVector({}), Vector2());
    // Clockwise from up, right is at 90, down at 180 and left at 270.
    EXPECT_FLOAT_EQ(GamepadUtils::GetDegreesClockwise({0, 1}, {-1, 0}), 270);
    EXPECT_EQ(GamepadUtils::FindButtonByCode("LB"), GamepadButton::LeftBump);
    EXPECT_FALSE(GamepadUtils::FindButtonByCode(""));
    EXPECT_EQ(GamepadUtils::FindButton("DPadLeftRight"_sym), GamepadButton::DPadLeftRight);
    EXPECT_EQ(GamepadUtils::FindAxis("DPad"_sym), GamepadAxis::DPad);
    EXPECT_FALSE(GamepadUtils::FindAxis("dpad"_sym));
}

}
