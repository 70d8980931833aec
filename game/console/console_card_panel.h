#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/forward.h"
#include "game/hud/bottombar/bottom_bar_panel.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleCard;
class ConsoleCardDisplay;
class ConsoleCardTopPanel;

// All of a gamepad player's bottom bar: the cards, and above them ultimates and menu. ConsoleOstvarsGameScreen has the
// gamepad and tells it what the player wants.
//
// It also shows how a panel for consoles is made:
// - Measure for 1920 x 1080, and scale the whole panel once, in Layout. So no part asks for the screen's size, and
//   fonts are always the same. The outer twentieth of the screen stays free: a television may cut it off.
// - Lay things out with Row and Column of engine/ui/kit.h. What one walks along in a row is a ConsoleTile in a
//   ConsoleRow; what can be selected freely is any IGamepadElement, such as a button: GamepadManager finds, rings and
//   scrolls to it by itself.
// - Tell what the buttons do: engine::ConsoleButton, "$ Pick Up" or "[LB] Amount [RB]".
// - A dialog takes the gamepad by itself. What stands on the screen gets its buttons from the screen, by a method
//   OnGamepadButton that returns whether it used them.
// - Look at it: a journey that begins with "# gamepad" (tests/journeys/gamepad.journey), or ./play --gamepad.
class ConsoleCardPanel : public BottomBarPanel
{
public:
    explicit ConsoleCardPanel(OstvarsGameController* controller);
    void Init(std::int32_t seatID); // selects its card; 0 is the player's own attack
    void Layout(std::int32_t width, std::int32_t height) override;
    void Update(float elapsed) override;
    void Clear() override;
    void ChangeMode(ScreenMode);
    void SetHasGamepad(bool); // the hints are dim while something else takes its buttons
    void SetHero(Hero*); // selects his card
    Hero* SelectedHero() const; // none: the player's own attack
    void SwitchCards(ConsoleCard& to);
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode);
    ConsoleCardDisplay& CardDisplay() const { return *cards; }
    ConsoleCardTopPanel& TopPanel() const { return *topPanel; }

private:
    void ShowHints();
    void PlaceHints();
    void SeatChanged(std::int32_t seatID);
    void HeroesChanged();

    const Ref<ConsoleCardTopPanel> topPanel;
    const Ref<ConsoleCardDisplay> cards;
    const Ref<engine::Drawable> hints; // the buttons that no card names
    Weak<engine::ConsoleButton> dropHint; // of them, while a hero is carried
    ScreenMode mode{}; // what the hints are for
    bool attacksWithB = true; // otherwise that closes what the tutorial says
    float room = 0; // between the unsafe sides
    bool listens = false;
};

}
