/*
 * Builds and places the strip at the lower edge of the battle screen, and hands the owner's calls
 * on to the panel inside it. The constructor adds either the usual parts or the console's; after
 * that cardPanel, which is null off consoles, tells which kind of bar this is. SetY records two
 * places to stand, the resting one and one below the screen, and SetMinimized chooses between them
 * and slides there. The number of levels a click buys is saved as an index into a table, while
 * levelUpAmount holds the value in force.
 */
#include "game/hud/bottombar/bottom_bar.h"

#include "engine/display/drawable_button.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/console/console_card.h"
#include "game/console/console_card_panel.h"
#include "game/console/console_card_top_panel.h"
#include "game/console/console_ostvars_game_screen.h"
#include "game/game_text.h"
#include "game/hud/bottombar/bottom_bar_tabs.h"
#include "game/hud/bottombar/bottom_right_menu_box.h"
#include "game/hud/bottombar/formation_save_menu.h"
#include "game/hud/bottombar/hero_panel.h"
#include "game/hud/bottombar/level_up_amount_button.h"
#include "game/hud/ui_controller.h"
#include "game/visuals/effects/particle_system.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

namespace
{

// The saved setting is an index into this table, so moving an entry changes what a saved choice
// means. The last entry is a marker and no count of levels.
constexpr std::array levelUpOptions{1, 10, 25, 100, BottomBar::LEVEL_TO_UPGRADE};
// The cards take 292 of the bar's 354, and LayoutConsole keeps this proportion at other heights.
constexpr std::int32_t consoleBarHeight = 354, consolePanelHeight = 292;
constexpr float sideWidth = 56, besideChains = 20;
constexpr float beyondScreen = 20;
constexpr float restingAlpha = 0.5f; // of the button that hides the bar
constexpr std::int32_t menuMargin = 40; // below the saved formations
constexpr float aboveBar = 170; // what stands on its edge, with a tooltip
constexpr float reactionTime = 1; // seconds, with the slide

void Resize(engine::Drawable& node, float width, float height)
{
    node.SetWidth(width);
    node.SetHeight(height);
}

// The saved one, since the tutorial changes it too.
std::size_t ChosenOption()
{
    const std::int32_t chosen = GameSettings::Instance().LevelupAmountIndex;
    // An index outside the table, such as -1 or 5, gives entry 0, which is one level.
    return chosen >= 0 && std::size_t(chosen) < levelUpOptions.size() ? std::size_t(chosen) : 0;
}

}

BottomBar::BottomBar(OstvarsGameController* controller, UIController& owner)
    : controller(controller),
      owner(owner),
      background(New<engine::Drawable>("BottomBar_BG")),
      heroPanel(New<HeroPanel>(controller)),
      formationSaveMenu(New<FormationSaveMenu>(controller)),
      rightPanel(New<BottomRightMenuBox>(controller)),
      levelUpButton(New<LevelUpAmountButton>()),
      minimizeButton(New<engine::DrawableButton>("Button_TinyDarkGray"))
{
    SetName("bottom bar");
    background->SetNineRect(DefaultNineRect);
    engine::DrawableButton& levels = levelUpButton->LevelUpButton();
    levels.MatchTextSize = false;
    levels.SetDimensions(38, 40);
    levels.OnClick = Bind<&BottomBar::LevelUpAmountButtonClicked>(this);
    minimizeButton->MatchTextSize = false;
    minimizeButton->Padding = 0;
    minimizeButton->TextOffsetY = -1;
    minimizeButton->SetMinimumClickRegionSize(2);
    minimizeButton->SetButtonText("-", "Zhavarr14");
    minimizeButton->SetAlpha(restingAlpha);
    minimizeButton->OnClick = Bind<&BottomBar::MinimizeButtonClicked>(this);
    // The tip reads `minimized` when it is shown, so its text fits the state the bar has by then.
    minimizeTip.emplace(*minimizeButton, ToolTipPosition::Right).OnShow = Bind(this, [this](ToolTipData& tip) {
        tip.BuildFromDescription(minimized ? game::Text("show_bottom_bar"_sym, "Show the Bar")
                                           : game::Text("hide_bottom_bar"_sym, "Hide the Bar"));
    });

    SetLevelUpAmount(SavedLevelUpAmount());
    // The parts must exist before Layout places them, and Layout takes the console's way if it
    // finds cardPanel. AddConsoleParts also sets the barHeight that is passed on below.
    if (engine::IsConsole())
        AddConsoleParts();
    else
        AddParts();
    Layout(engine::EngineSettings::Instance().ScreenWidth, barHeight);
}

void BottomBar::AddParts()
{
    // Twitch Plays goes without the chains and the background of the formations. All three are
    // made or left out together, so Layout tests only formationBackground.
    const bool complete = !GameSettings::Instance().IsTwitchPlays;
    if (complete) {
        leftChains = engine::AddGraphic(*this, "BottomBar_ChainLeft");
        rightChains = engine::AddGraphic(*this, "BottomBar_ChainRight");
    }
    addChild(background);
    for (std::size_t i = 0; i < garnishes.size(); ++i) {
        garnishes[i] = engine::AddGraphic(*this, i < 2 ? "BorderFlair_2" : "BorderFlair_1");
        // The odd ones stand on the right and are mirrored, so they extend to the left of their X.
        garnishes[i]->SetScaleX(i % 2 == 0 ? 1 : -1);
        garnishes[i]->SetMouseEnabled(false);
    }
    if (complete)
        formationBackground = engine::AddPanel(*this, "BottomBar_BG");
    ShowHeroPanel();
}

// Behind all that can be clicked beside it.
void BottomBar::ShowHeroPanel()
{
    // Show puts the panel in front of all other children, so the parts beside it must be raised
    // again each time. Each goes to the very front in turn, which leaves the minimize button on
    // top if it is in use.
    heroPanel->Show(*this);
    std::vector<engine::Drawable*> inFront;
    if (!GameSettings::Instance().IsTwitchPlays)
        inFront = {formationSaveMenu, levelUpButton, rightPanel};
    if (GameSettings::Instance().ShowHideBottomBar)
        inFront.push_back(minimizeButton);
    for (engine::Drawable* const part : inFront) {
        addChild(part);
        setChildIndex(part, -1);
    }
}

void BottomBar::TabChanged(BottomBarTab tab)
{
    if (cardPanel)
        return;
    // The panel goes at each change of tab and returns only for the heroes. The menus beside it
    // stay.
    heroPanel->Hide();
    if (tab == BottomBarTab::Heros)
        ShowHeroPanel();
}

engine::Drawable& BottomBar::MinimizeButton() const
{
    return *minimizeButton;
}

void BottomBar::Init(ActiveCampaignData& campaign)
{
    if (cardPanel) {
        // The qualified call reaches the base's Init, which stores the campaign. The next line
        // calls the card panel's own Init, which takes a number.
        cardPanel->BottomBarPanel::Init(campaign);
        cardPanel->Init(1);
        cardPanel->ChangeMode(ScreenMode::Formation);
    } else
        heroPanel->Init(campaign);
}

void BottomBar::Update(float elapsed)
{
    heroPanel->Update(elapsed);
    if (cardPanel)
        cardPanel->Update(elapsed);
}

void BottomBar::Clear()
{
    heroPanel->Clear();
    if (cardPanel)
        cardPanel->Clear();
}

void BottomBar::GameScreenShown()
{
    heroPanel->GameScreenShown();
}

// --- Layout

void BottomBar::Layout(std::int32_t width, std::int32_t height)
{
    // Both are kept because LayoutConsole reads them from the fields.
    layoutWidth = width;
    barHeight = height;
    // With a width of 1920, left is 56 + 20 = 76, inner is 1768 and right is 1844. The side strips
    // hold the saved formations and the right menu.
    const float left = sideWidth + besideChains, inner = float(width) - 2 * left, right = left + inner;
    background->SetX(left);
    Resize(*background, inner, float(height));
    if (cardPanel) {
        LayoutConsole();
        return;
    }
    if (formationBackground) {
        formationBackground->SetX(-6); // its edge lies beyond the screen's
        Resize(*formationBackground, sideWidth + 6, float(height));
        leftChains->SetPosition({left - leftChains->Width(), 10});
        rightChains->SetPosition({right - 3, 10});
    }
    garnishes[0]->SetPosition({left - 9, 2});
    garnishes[1]->SetPosition({right + 7, 2});
    garnishes[2]->SetPosition({left - 9, float(height - 42)});
    garnishes[3]->SetPosition({right + 7, float(height - 42)});

    // This gives 36, two thirds of the strip rounded down, and X becomes (56 - 36) / 2 - 4 = 6. At
    // a height of 245 the menu is 190 tall.
    constexpr std::int32_t menuWidth = std::int32_t(sideWidth * 0.66f);
    formationSaveMenu->SetPosition({(sideWidth - menuWidth) / 2 - 4, 10});
    formationSaveMenu->Layout(menuWidth, height - 15 - menuMargin);
    rightPanel->Layout(std::int32_t(sideWidth), height);
    rightPanel->SetX(float(width) - sideWidth);
    heroPanel->Layout(std::int32_t(inner), height - 5);
    heroPanel->SetPosition({left, 5});
    // Comes after formationSaveMenu has its position, since the button is placed by it.
    PlaceMinimizeButton();
}

// --- Levels

std::int32_t BottomBar::ChosenLevelUpAmount(const OstvarsGameController& controller)
{
    // A screen may have no UI; one level is the answer then.
    UIController* const ui = controller.GameScreen().GetUIController();
    return ui ? ui->GetBottomBar().LevelUpAmount() : 1;
}

std::int32_t BottomBar::SavedLevelUpAmount()
{
    return levelUpOptions[ChosenOption()];
}

// Changes the amount in force and the button's face, but not the saved setting. Cycling therefore
// goes on from the saved choice, not from an amount set here.
void BottomBar::SetLevelUpAmount(std::int32_t to)
{
    levelUpAmount = to;
    if (to == LEVEL_TO_UPGRADE)
        levelUpButton->SetToUpgrade();
    else
        levelUpButton->SetLevelUpAmount(to);
}

void BottomBar::ConsoleCycleLevelUpAmount(std::int32_t direction)
{
    CycleLevelUpAmount(direction);
}

void BottomBar::CycleLevelUpAmount(std::int32_t direction)
{
    const auto count = std::int32_t(levelUpOptions.size());
    // Adding the count before the remainder lets a step back from the first entry wrap round: (0 -
    // 1 + 5) % 5 = 4, the marker. Forward from the last it is (4 + 1 + 5) % 5 = 0.
    const std::int32_t chosen = (std::int32_t(ChosenOption()) + direction + count) % count;
    GameSettings::Instance().LevelupAmountIndex = chosen;
    GameSettings::Instance().SaveLocalSettings();
    SetLevelUpAmount(levelUpOptions[std::size_t(chosen)]);
    // Sent last, so that a listener who asks the bar for its amount gets the new one.
    controller->GameInstance().Events().FireHeroLevelAmount(levelUpAmount);
}

// --- Off the screen and back

void BottomBar::SetY(float to)
{
    // A new resting place doesn't bring a minimized bar back; it is used when the bar returns. The
    // hidden place is worked out again here too, because the screen's height may have changed.
    restingY = to;
    minimizedY = float(engine::EngineSettings::Instance().ScreenHeight) + aboveBar;
    const float target = minimized ? minimizedY : restingY;
    // A layout during a slide would otherwise cut it short and make the bar jump to its end. If
    // the target has moved by a unit or more, the bar does go there at once.
    if (minimizeTween.Active() && std::abs(minimizeTween.EndValue() - target) < 1)
        return; // the bar is already sliding there
    minimizeTween.Stop();
    SlideTo(target);
}

void BottomBar::SetMinimized(bool to, bool fast, float hideTime)
{
    // Stores the new state and compares it with the old one, so asking twice for the same state
    // doesn't start a second slide.
    if (std::exchange(minimized, to) == to)
        return;
    minimizeButton->SetButtonText(minimized ? "+" : "-", "Zhavarr14");
    minimizeButton->SetAlpha(minimized ? 1 : restingAlpha);
    minimizeButton->SetBackgroundGraphic(minimized ? "Button_SimpleGreen" : "Button_TinyDarkGray");
    const float target = minimized ? minimizedY : restingY;
    // Until the first SetY, minimizedY is 0: there is no hidden place to slide to, and the
    // duration below would divide by it.
    if (fast || minimizedY <= 0) {
        minimizeTween.Stop();
        SlideTo(target);
        owner.UpdateActionBarPosition();
        return;
    }
    // The owner moves its action bar at each step, so that it keeps up with this one.
    const auto slide = [this](float y) {
        SlideTo(y);
        owner.UpdateActionBarPosition();
    };
    // The time is in proportion to the way still to go. From 835 to 1250, with minimizedY 1250 and
    // hideTime 0.75, it is 415 / 1250 * 0.75, about 0.25 seconds. Turning round halfway takes
    // less.
    minimizeTween.Init(Bind(this, slide), engine::SimpleTween::EaseLinear, Y(), target,
        std::abs((target - Y()) / minimizedY) * hideTime, true);
}

// The button that empties the party comes up under the pointer. A second press isn't meant for it.
void BottomBar::MinimizeButtonClicked()
{
    SetMinimized(!minimized);
    if (minimized)
        return;
    // The menu ignores the mouse for a second after the bar starts to return; the timer then opens
    // it again. Hiding the bar leaves the menu as it is.
    formationSaveMenu->SetMouseChildren(false);
    untilSeen.Start(reactionTime, Bind(this, [this] { formationSaveMenu->SetMouseChildren(true); }),
        engine::Repeat::Once, engine::FrameTime::Real);
}

void BottomBar::SlideTo(float y)
{
    // The base's SetY moves the bar without touching restingY; this class's own would record each
    // step of a slide as the resting place.
    Drawable::SetY(y);
    PlaceMinimizeButton();
}

// The button stays on the screen when the bar has left it.
void BottomBar::PlaceMinimizeButton()
{
    const auto screenHeight = float(engine::EngineSettings::Instance().ScreenHeight);
    const float height = minimizeButton->Background().Height();
    // Positions are relative to the bar, so the first value in min stands for 4 above the screen's
    // lower edge. With a screen of 1080, a button 20 high and the bar at 1250, it is -194, which
    // is 1056 on the screen. With the bar at 835 it is 221, and the place above the formations, 10
    // - 20 - 21 = -31, wins.
    minimizeButton->SetPosition(
        {formationSaveMenu->X() + 3, std::min(screenHeight - Y() - height - 4, formationSaveMenu->Y() - height - 21)});
}

// --- Consoles

void BottomBar::AddConsoleParts()
{
    barHeight = consoleBarHeight;
    // This box and the margins start empty and clear; LayoutConsole gives them their size and
    // colours.
    dusk = engine::AddBox(*this, {}, Color::Clear);
    consoleBackground = engine::AddPanel(*this, "ConsoleBorder");
    for (Ref<engine::Drawable>& margin : margins)
        margin = engine::AddBox(*this, {}, Color::Clear);
    embers = New<ParticleSystem>();
    embers->SetParticleGraphic("circle_14");
    embers->ScaleJitter = 0.1f;
    embers->SetBaseScale(0.2f);
    // Y grows downwards, so the embers rise.
    embers->InitialVelocity = {0, -45};
    embers->VelocityDamp = 0.003f;
    embers->SetTimeToLive(10);
    embers->AlphaJitter = 0.5f;
    embers->AlphaLerp.Add(0, 0);
    embers->AlphaLerp.Add(1, 0.1f);
    embers->AlphaLerp.Add(0, 1);
    embers->TintLerp.Add({0.75f, 0, 0, 1});
    addChild(embers);
    // The particles have a layer of their own, which must be added besides the system. Both come
    // before the cards.
    addChild(&embers->ParticleLayer());
    cardPanel = New<ConsoleCardPanel>(controller);
    addChild(cardPanel);
}

void BottomBar::LayoutConsole()
{
    const auto width = float(layoutWidth), height = float(barHeight);
    // Multiplies before it divides, as these are integers: a bar of 354 gives 292 and one of 300
    // gives 247. The rest, 62 or 53, is left above the panel.
    const std::int32_t panelHeight = barHeight * consolePanelHeight / consoleBarHeight;
    const auto top = float(barHeight - panelHeight);
    cardPanel->SetY(top);
    cardPanel->Layout(layoutWidth, panelHeight);
    // The background extends beyond the screen at three sides.
    consoleBackground->SetPosition({-beyondScreen, top});
    // Starting at -20 and 40 wider than the screen, it hides its left and right borders; the extra
    // 20 in height hides the lower one.
    Resize(*consoleBackground, width + 2 * beyondScreen, float(panelHeight) + beyondScreen);
    for (std::size_t i = 0; i < margins.size(); ++i) { // a television may cut them off
        const std::int32_t margin = GameSettings::Instance().UnsafeSpaceSide();
        constexpr Color night{0.04f, 0.02f, 0.08f, 0.85f}, none{0.04f, 0.02f, 0.08f, 0};
        // The two margins take the same colours in opposite order, so one mirrors the other.
        margins[i]->Sprite().SetAsBox(margin, panelHeight, i == 0 ? night : none, i == 0 ? none : night, true);
        margins[i]->SetPosition({i == 0 ? 0 : width - float(margin), top + 6});
    }
    constexpr Color dark = Color::FromHex(0x1d1430);
    dusk->Sprite().SetAsBox(
        layoutWidth, std::int32_t(top) + 2, {dark.r, dark.g, dark.b, 0.5f}, {dark.r, dark.g, dark.b, 0});
    embers->SpawnShape = ParticleSystem::GetBoxSpawnShape({0, height, width, height / 2});
    // Grows with the width, so that wide screens are as densely filled as narrow ones: 1920 gives
    // 38.4.
    embers->SpawnRate = width / 50;
    embers->Activate(&controller->GameInstance());
}

void BottomBar::HeroSelected(Hero* hero)
{
    selectedHero = hero;
    if (cardPanel)
        cardPanel->SetHero(hero);
}

bool BottomBar::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    return cardPanel && cardPanel->OnGamepadButton(button, mode);
}

void BottomBar::ModeChanged(ScreenMode mode)
{
    if (cardPanel)
        cardPanel->ChangeMode(mode);
}

void BottomBar::SwitchCards(ConsoleCard& to)
{
    // Takes the hero from the card and leaves the change of cards to the panel, without the
    // SetHero that HeroSelected calls.
    selectedHero = to.GetHero();
    if (cardPanel)
        cardPanel->SwitchCards(to);
}

ConsoleMenuDisplay* BottomBar::ConsoleMenu() const
{
    return cardPanel ? &cardPanel->TopPanel().MenuDisplay() : nullptr;
}

}
