#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"
#include "game/widgets/hover_tip.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

enum class BottomBarTab;

// The strip along the lower edge of the battle screen, with the heroes' boxes in its middle. UIController owns one, and
// lays it out again with the screen. On consoles it shows cards in their place.
class BottomBar : public engine::Drawable
{
public:
    BottomBar(OstvarsGameController* controller, UIController& owner);

    // For the owner
    void Init(ActiveCampaignData&);
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed);
    void Clear();
    void GameScreenShown();

    // How many levels a click buys: 1, 10, 25, 100 or LEVEL_TO_UPGRADE. The player's choice is kept on this device.
    static constexpr std::int32_t LEVEL_TO_UPGRADE = -100; // to the next upgrade
    std::int32_t LevelUpAmount() const { return levelUpAmount; }
    void SetLevelUpAmount(std::int32_t to);
    static std::int32_t SavedLevelUpAmount(); // the player's choice, also for parties without a bar
    void ConsoleCycleLevelUpAmount(std::int32_t direction);
    static std::int32_t ChosenLevelUpAmount(const OstvarsGameController&); // of the bar on the screen, else 1

    void TabChanged(BottomBarTab); // only the heroes have a panel here

    HeroPanel& GetHeroPanel() const { return *heroPanel; }
    FormationSaveMenu& GetFormationSaveMenu() const { return *formationSaveMenu; }
    BottomRightMenuBox& RightPanel() const { return *rightPanel; }
    LevelUpAmountButton& LevelUpButton() const { return *levelUpButton; }
    engine::Drawable& CenterBackground() const { return *background; }
    engine::Drawable& MinimizeButton() const;
    std::int32_t BarHeight() const { return barHeight; }
    // With what stands on its upper edge, but not the chains that hang below the screen.
    float GetScreenHeightUsed() const { return float(barHeight) - GetBounds().y; }

    void SetY(float) override; // sets the resting place
    bool Minimized() const { return minimized; }
    void SetMinimized(bool, bool fast = false, float hideTime = 0.75f);

    // Consoles only
    ConsoleCardPanel* CardPanel() const { return cardPanel; }
    ConsoleMenuDisplay* ConsoleMenu() const;
    Hero* SelectedHero() const { return selectedHero; }
    void HeroSelected(Hero*);
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    void ModeChanged(ScreenMode);
    void SwitchCards(ConsoleCard& to);

private:
    void AddParts();
    void ShowHeroPanel();
    void AddConsoleParts();
    void LayoutConsole();
    void LevelUpAmountButtonClicked() { CycleLevelUpAmount(1); }
    void CycleLevelUpAmount(std::int32_t direction);
    void MinimizeButtonClicked();
    void SlideTo(float y);
    void PlaceMinimizeButton();

    OstvarsGameController* controller;
    UIController& owner;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> formationBackground;
    Ref<engine::Drawable> leftChains;
    Ref<engine::Drawable> rightChains;
    std::array<Ref<engine::Drawable>, 4> garnishes; // top left and right, bottom left and right
    Ref<HeroPanel> heroPanel;
    Ref<FormationSaveMenu> formationSaveMenu;
    Ref<BottomRightMenuBox> rightPanel;
    Ref<LevelUpAmountButton> levelUpButton;
    Ref<engine::DrawableButton> minimizeButton;
    std::optional<HoverTip> minimizeTip;

    std::int32_t levelUpAmount = 1;
    std::int32_t barHeight = 245;
    std::int32_t layoutWidth = 0;
    float restingY = 0;
    float minimizedY = 0;
    bool minimized = false;
    engine::SimpleTween minimizeTween;
    engine::SimpleTimer untilSeen; // the saved formations, since the bar is back

    Ref<engine::Drawable> dusk; // this and the rest: consoles only
    Ref<engine::Drawable> consoleBackground;
    std::array<Ref<engine::Drawable>, 2> margins;
    Ref<ConsoleCardPanel> cardPanel;
    Ref<ParticleSystem> embers;
    Hero* selectedHero = nullptr;
};

}
