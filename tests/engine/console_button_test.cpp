/*
 * Tests the prompts that show gamepad buttons as icons within text, and the controls built around
 * them: the strip of prompts, buttons to press or hold, the filling circle, labels beside a node
 * and the selector wheel. They are put under the scene's root, sent button events directly, and
 * moved on in time with Pass(). The results are read from the display tree, mostly as places and
 * widths, and from counting callbacks.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/drawable_button_prompt.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/drop_shadow_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/gamepad/button_press_circle.h"
#include "engine/ui/gamepad/console_gamepad_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_element_label.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/gamepad/gamepad_selector_wheel.h"
#include "tests/engine/display_scene.h"

namespace engine
{

class ConsoleButtons : public DisplayScene
{
protected:
    void SetUp() override
    {
        DisplayScene::SetUp();
        SetScreen(400, 300);
        MakeGraphics({"UI_Gamepad_Buttons_Xbox", "Picture", "Strip", "Button_Green", "UI_HoldRing"});
    }
    // The parts from left to right, each line ended by "/": texts, and icons as their frames.
    static std::string Parts(const ConsoleButton& prompt)
    {
        std::vector<Drawable*> nodes = prompt.GetAllChildren();
        // Rows are 15 high here, so text and icon in one line sort by x even if their y differs a
        // little.
        std::ranges::stable_sort(nodes, {}, [](const Drawable* n) { return std::pair(int(n->Y()) / 15, n->X()); });
        std::string all;
        int line = 0;
        for (Drawable* node : nodes) {
            if (std::exchange(line, int(node->Y()) / 15) != int(node->Y()) / 15)
                all += "/";
            auto* icon = dynamic_cast<UniformScaledGraphic*>(node);
            all += icon ? base::Concat("<", icon->Contents().CurrentFrame(), ">") : node->Text();
        }
        return all;
    }
};

TEST_F(ConsoleButtons, ReadTheirText)
{
    // The icons are known by their frame: X is 0, A 1, B 2, Y 3 and LT 4. Each "$" takes the next
    // of the given buttons and begins again after the last, so with X and Y the third is X. If
    // there is no button the "$" vanishes.
    struct Case {
        ConsoleButtonData data;
        const char* shown;
    };
    using enum GamepadButton;
    for (const Case& c : std::initializer_list<Case>{
             {ConsoleButtonData(B), "<2>"},
             {ConsoleButtonData("[A] Upgrade [B] Cancel"), "<1> Upgrade <2> Cancel"},
             {ConsoleButtonData({X, Y}, "$ or $, $[LT]"), "<0> or <3>, <0><4>"},
             {ConsoleButtonData(Y, "press [BUTTON_ICON]"), "press <3>"},
             {ConsoleButtonData("plain"), "plain"},
             {ConsoleButtonData("no button: $"), "no button: "},
             {ConsoleButtonData("open [Picture"), "open <1>"},
             {ConsoleButtonData(""), ""},
         }) {
        const auto prompt = New<ConsoleButton>();
        root->addChild(prompt);
        prompt->Init(c.data);
        EXPECT_EQ(Parts(*prompt), c.shown);
        prompt->Clear();
        EXPECT_EQ(prompt->NumChildren(), 0);
    }
    const ConsoleButtonData marked("{Hold} [A] no {", "Zhavarr20", -1, red);
    // The text in braces before the icon is red; the one after it, with a brace that isn't closed,
    // stays white.
    EXPECT_EQ(marked.TextHighlights, (std::vector{red, Color::White}));
}

TEST_F(ConsoleButtons, WrapAndFollowTheirIcons)
{
    const auto prompt = New<ConsoleButton>();
    root->addChild(prompt);
    prompt->Init(ConsoleButtonData("[A] one two three four"));
    const float line = prompt->ActualHeight(), whole = prompt->Width();
    EXPECT_EQ(prompt->GetEmbed(0)->MaxHeight(), std::trunc(line));
    EXPECT_EQ(prompt->GetEmbed(1), nullptr);
    prompt->Layout(whole * 0.6f);
    EXPECT_EQ(prompt->ActualHeight(), 2 * line);
    EXPECT_LE(prompt->Width(), whole * 0.6f);
    prompt->Layout(5); // less than a word
    // Nothing fits beside anything else, so the icon and the four words get a line each.
    EXPECT_EQ(prompt->ActualHeight(), 5 * line);
    // Without a width the prompt goes back to a single line.
    prompt->Layout();
    EXPECT_EQ(prompt->Width(), whole);
    const auto paragraphs = New<ConsoleButton>();
    root->addChild(paragraphs);
    paragraphs->Init(ConsoleButtonData("one\n\ntwo [A]"));
    paragraphs->Layout(whole);
    // The empty line between the paragraphs counts as well.
    EXPECT_EQ(paragraphs->ActualHeight(), 3 * line);
    EXPECT_GE(paragraphs->GetEmbed(0)->Y(), 2 * line);

    prompt->SetEnabled(false);
    EXPECT_TRUE(prompt->GetEmbed(0)->Greyscale());
    EXPECT_EQ(prompt->GetEmbed(0)->Alpha(), 0.75f);
    // Init makes new icons, which have to take over that the prompt is disabled.
    prompt->Init(ConsoleButtonData(GamepadButton::X)); // stays so
    EXPECT_TRUE(prompt->GetEmbed(0)->Greyscale());

    prompt->StartPulseEmbed(0);
    Pass(0.1f);
    Pass(1);
    // The light is the newest child, above the icon.
    const Drawable* const light = prompt->getChildAt(prompt->NumChildren() - 1);
    EXPECT_FLOAT_EQ(light->Alpha(), 0.5f);
    // The pulse doesn't belong to the icon that Init replaces, so the same light has to be there
    // afterwards.
    prompt->Init(ConsoleButtonData(GamepadButton::Y)); // goes on
    EXPECT_TRUE(prompt->contains(light));
    prompt->StopPulseEmbed();
    EXPECT_FALSE(prompt->contains(light));

    const auto element = New<ConsoleGamepadButton>();
    element->Init(ConsoleButtonData(GamepadButton::X));
    // Losing the selection disables the element, yet it still accepts its own button.
    EXPECT_TRUE(element->OnGamepadSelectionChanged(false));
    EXPECT_FALSE(element->Enabled());
    EXPECT_TRUE(element->OnGamepadButton(GamepadButton::X, GamepadButtonMode::Up));
    // With two buttons it isn't clear which one counts, and X is not accepted.
    element->Init(ConsoleButtonData({GamepadButton::X, GamepadButton::Y}));
    EXPECT_FALSE(element->OnGamepadButton(GamepadButton::X, GamepadButtonMode::Down));
}

TEST_F(ConsoleButtons, StandInAStrip)
{
    const std::array prompts{ConsoleButtonData(GamepadButton::X, "$ Sort"), ConsoleButtonData(GamepadButton::B)};
    for (const bool overhang : {false, true}) {
        const auto menu = New<GamepadBottomContextMenu>(overhang ? "Strip" : "", overhang);
        menu->Init(prompts);
        const Drawable &first = *menu->ActiveDisplays()[0], &last = *menu->ActiveDisplays()[1];
        menu->Layout();
        const int both = int(first.Width() + last.Width());
        // There are 12 between the two prompts. With the overhang come 12 at either end and 57 for
        // the overhang itself, so the first prompt begins at 57 + 12 = 69.
        EXPECT_EQ(menu->BarWidth, both + (overhang ? 12 + 2 * 12 + 57 : 12));
        EXPECT_NEAR(first.X(), overhang ? 69 : 0, 1);
        EXPECT_NEAR(last.X() + last.Width(), menu->Width() - (overhang ? 12 : 0), 1);
        // A wider strip keeps its prompts at the right: with the overhang the last one ends at 300
        // - 12 = 288.
        menu->Layout(300);
        EXPECT_EQ(menu->Width(), 300);
        EXPECT_NEAR(last.X() + last.Width(), overhang ? 288 : 300, 1);
        menu->Clear();
        EXPECT_TRUE(menu->ActiveDisplays().empty());
    }
}

TEST_F(ConsoleButtons, PressADrawableButton)
{
    struct Count : base::Object {
        void Add() { ++clicks; }
        int clicks = 0;
    };
    const auto count = New<Count>();
    const auto button = New<DrawableButton>("Button_Green", "Reset");
    root->addChild(button);
    button->OnClick = Bind<&Count::Add>(count);
    const auto press = [&](GamepadButton b, GamepadButtonMode mode) { return button->OnGamepadButton(b, mode); };
    // Kept so that the prompt, once gone, can be seen to have left no trace in the layout.
    const float width = button->Width(), textAt = button->GetText()->X();

    // Selected it shows what presses it, over the corner if the label's word had to be split to make room.
    button->OnGamepadSelectionChanged(true);
    EXPECT_FALSE(button->GetText()->LastSetTextHadToSplitWord);
    // Without a hold the click comes with the press, not with the release.
    EXPECT_TRUE(press(GamepadButton::A, GamepadButtonMode::Down));
    EXPECT_EQ(count->clicks, 1);
    button->OnGamepadSelectionChanged(false);
    EXPECT_EQ(button->GetText()->X(), textAt);
    EXPECT_EQ(button->Width(), width);
    button->SetButtonText("Reset everything");
    EXPECT_GT(button->Width(), width);

    // Without a background it is no wider than what it shows.
    const auto bare = New<DrawableButton>("Button_Green", "Claim");
    root->addChild(bare);
    bare->SetConsoleButton(GamepadButton::A, 0, false, false);
    for (const bool selected : {true, false}) {
        bare->OnGamepadSelectionChanged(selected);
        const Drawable& label = *bare->GetText();
        EXPECT_LE(label.X() + label.GetBounds().Right(), bare->Width() + 1);
    }

    button->SetConsoleButton(GamepadButton::X, 20, true);
    for (const Drawable* part : button->GetAllChildren())
        if (dynamic_cast<const DrawableButtonPrompt*>(part)) {
            EXPECT_LT(part->GetBoundsInParent().Right(), button->GetText()->X()) << "its ring touches the label";
        }
    // X has taken the place of A, which the button no longer accepts.
    EXPECT_FALSE(press(GamepadButton::A, GamepadButtonMode::Down));
    // Time passes in small steps, as one long frame wouldn't fill the hold; ACircleFillsOnce shows
    // that. The first short Pass comes before the time that is counted.
    const auto holdFor = [&](float seconds) {
        press(GamepadButton::X, GamepadButtonMode::Down);
        Pass(0.01f);
        for (int i = 0; i < 10; ++i)
            Pass(seconds / 10);
    };
    // A hold takes a second: 0.9 is too short and 1.1 enough.
    holdFor(0.9f);
    press(GamepadButton::X, GamepadButtonMode::Up);
    Pass(1);
    EXPECT_EQ(count->clicks, 1);
    holdFor(0.9f);
    // The button never hears of the release, and still the hold must not fill up during the second
    // that follows.
    GamepadManager::Instance().AddControlsLock(); // the release goes astray
    Pass(1);
    EXPECT_EQ(count->clicks, 1);
    holdFor(1.1f);
    EXPECT_EQ(count->clicks, 2);
    // From now on a full hold stays full. The second one therefore doesn't click, until ResetHold
    // empties it.
    button->ManualResetHold = true;
    holdFor(1.1f);
    holdFor(1.1f); // full
    EXPECT_EQ(count->clicks, 3);
    button->ResetHold();
    holdFor(1.1f);
    EXPECT_EQ(count->clicks, 4);

    // One that is off doesn't fill.
    button->ResetHold();
    button->SetEnabled(false);
    // 0.6 before and 0.6 after enabling would make more than the second if the press had counted
    // while the button was off.
    holdFor(0.6f);
    button->SetEnabled(true);
    Pass(0.6f);
    EXPECT_EQ(count->clicks, 4);
}

TEST_F(ConsoleButtons, ShowAHeldMouseWithoutTheirPrompt)
{
    const auto button = New<DrawableButton>("Button_Green", "Reset");
    root->addChild(button);
    button->SetHold(true);
    button->OnGamepadSelectionChanged(true);
    button->OnGamepadSelectionChanged(false); // hides it
    // The press comes from the mouse, so the hold has to show although the gamepad's prompt is
    // hidden.
    button->Background().Events().FireMouseDown();
    Pass(0.01f);
    Pass(0.3f);
    Pass(0.3f);
    // The bar is the first child, so it lies beneath the others. After 0.6 of the second it must
    // cover more than half.
    const auto* bar = dynamic_cast<const DrawableButtonHold*>(button->getChildAt(0));
    ASSERT_TRUE(bar);
    EXPECT_GT(bar->GetBounds().width, button->Background().Width() / 2);
}

TEST_F(ConsoleButtons, MakeRoomForAnIconThatLoadsLate)
{
    MakeGraphics({"Late"}, 20, 20);
    GraphicDef& icon = *GraphicFactory::Instance().GetGraphicDefByName("Late");
    icon.LoadStatus = GraphicDef::LoadState::Failed; // for now
    const auto make = [this] {
        const auto button = New<DrawableButton>("Button_Green");
        root->addChild(button);
        button->SetDimensions(120, 40);
        button->SetIcon("Late", 8);
        button->SetConsoleButton(GamepadButton::X);
        return button;
    };
    // Places are relative to the button, so two buttons can be compared. Their order counts too,
    // as it decides what is on top.
    const auto places = [](const Drawable& button) {
        std::string all;
        for (const Drawable* part : button.GetAllChildren()) {
            const Rect at = part->GetBoundsInParent();
            all += base::Concat(int(at.x), " ", int(at.y), " ", int(at.width), " ", int(at.height), "; ");
        }
        return all;
    };
    const auto early = make();
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    // The first button has to make up for the missing icon by itself. It must end up like one made
    // with the icon at hand.
    icon.SetLoaded();
    EXPECT_EQ(places(*early), places(*make()));
}

TEST_F(ConsoleButtons, ACircleFillsOnce)
{
    const auto circle = New<ButtonPressCircle>();
    root->addChild(circle);
    int calls = 0;
    const auto full = Bind(circle, [&calls] { ++calls; });
    circle->Start(40, full);
    Pass(0.1f);
    Pass(0.25f);
    Pass(0.25f);
    const Rect half = circle->GetBounds();
    EXPECT_NEAR(half.x, 0, 0.01f);
    EXPECT_NEAR(half.width, 24, 0.5f);
    // A second Start must not begin again: half is filled, and the 0.55 that follow are enough
    // only if that half is kept.
    circle->Start(80, full); // fills already
    Pass(0.25f);
    Pass(0.3f);
    EXPECT_EQ(calls, 1);
    circle->Stop();
    // A full circle ignores Start until Reset, so holding on doesn't click twice.
    circle->Start(40, full);
    EXPECT_FALSE(circle->IsActive()); // full
    circle->Reset();
    EXPECT_EQ(circle->GetBounds().width, 0);
    circle->Start(40, full);
    Pass(0.1f);
    // A frame longer than the whole hold doesn't fill the circle, so the count stays at 1.
    Pass(1.5f);
    EXPECT_EQ(calls, 1) << "the button may have been released in a slow frame";
    circle->Reset();

    circle->ShowRing(40);
    const float ring = circle->GetBounds().width;
    circle->Start(40, full);
    Pass(0.1f);
    Pass(0.1f);
    // Letting go too early makes the ring swell for a moment: 0.2 later it is more than a fifth
    // wider, and after another 0.3 it is back at its size.
    circle->Stop();
    Pass(0);
    Pass(0.2f);
    EXPECT_GT(circle->GetBounds().width, 1.2f * ring) << "a press that was too short is answered";
    Pass(0.3f);
    EXPECT_NEAR(circle->GetBounds().width, ring, 0.01f);
}

TEST_F(ConsoleButtons, StandBesideANode)
{
    using Details = GamepadElementLabelDetails;
    const auto node = Box(100, 50, 100, 40, red);
    root->addChild(node);
    const auto label = New<GamepadElementLabel>();
    // The label is added to the root as its last child, which is where its place is read.
    const auto place = [&](const Details& details) {
        label->Init(root, details);
        return root->getChildAt(root->NumChildren() - 1)->GetBoundsInParent();
    };
    const Rect below = place({.element = *node, .button = GamepadButton::A, .padding = 4});
    // Centred under the node: 100 + 100 / 2 - 20 / 2 = 140, and 50 + 40 + 4 = 94.
    EXPECT_EQ(below, Rect(140, 94, 20, 20));
    const Rect corner = place({.element = *node,
        .position = Details::Side::TopRightCorner,
        .size = Details::Size::Medium,
        .button = GamepadButton::A,
        .placeInside = true});
    // A medium label is 30 wide and ends at the node's right edge: 200 - 30 = 170.
    EXPECT_EQ(corner, Rect(170, 50, 30, 30));
    label->Clear();
    // Only the node is left, so the second Init had already taken the first label away.
    EXPECT_EQ(root->NumChildren(), 1);
}

TEST_F(ConsoleButtons, WheelsTurnToTheStick)
{
    struct Told : base::Object {
        void Use(std::int32_t id, GamepadButton) { used = id; }
        std::int32_t used = -1;
    };
    const auto layer = New<Drawable>();
    root->addChild(layer);
    DialogManager::Instance().SetOverLayer(*layer);
    const auto told = New<Told>();
    std::vector<GamepadSelectorWheelDetails> items;
    // The items have the IDs 10 to 15; the one with 14 isn't enabled, and 12 is the default.
    for (int i = 0; i < 6; ++i) {
        items.emplace_back(New<Drawable>(), Box(0, 0, 10, 10, red), 10 + i, i != 4, i == 2);
        items.back().SetCallbacks(Bind<&Told::Use>(told));
    }
    GamepadManager& gamepads = GamepadManager::Instance();
    gamepads.AddSelectorWheel({200, 150}, items, 100, 40);
    // Moves the stick, confirms, and returns the ID that was reported. Setting it back to -1 keeps
    // an earlier answer from passing for a new one.
    const auto use = [&](Vector2 stick) {
        gamepads.WheelSelectionChanged(stick);
        gamepads.WheelSelectionConfirmed(GamepadButton::A);
        return std::exchange(told->used, -1);
    };
    EXPECT_EQ(use({}), 12); // the default one
    // Six wedges of 60 degrees run clockwise from the left. Straight up is the middle of the
    // second, and straight left the beginning of the first, so slightly below it lies the last,
    // 15.
    EXPECT_EQ(use({0, 1}), 11);
    EXPECT_EQ(use({0.5f, 0.5f}), 12);
    // The stick has to be moved far enough: {0.5, 0.5} is 0.707 long and counts, 0.69 doesn't and
    // leaves the choice as it was.
    EXPECT_EQ(use({0, 0.69f}), 12); // too little
    EXPECT_EQ(use({-1, 0}), 10);
    EXPECT_EQ(use({-1, -0.05f}), 15);
    EXPECT_EQ(use({0, -1}), -1); // not enabled
    // An item that isn't enabled can be chosen and shows its centre, but confirming it reports
    // nothing.
    EXPECT_TRUE(items[4].CenterItem->HasParent());
    // Chooses something other than the default, or the next check couldn't tell a kept choice from
    // a fresh start.
    use({0, 1});
    gamepads.RefreshSelectorWheel(items);
    EXPECT_EQ(use({}), 11); // stays
    Pass(0);
    const platform::Picture picture = DrawScene(400, 300, 1, Color::Black);
    EXPECT_EQ(At(picture, 205, 75), "FF0000"); // in the middle of its wedge
    gamepads.RemoveSelectorWheel();
    EXPECT_FALSE(gamepads.IsSelectorWheelActive());
    // The wheel's items are taken out of the scene with it, though the list here still holds them.
    EXPECT_FALSE(items[1].WheelItem->HasParent());
}

}
