#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace engine
{
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

class ConsoleCard;
class ConsoleHeroCard;
class ConsoleSpellCard;

// The bar of cards: the player's own attack, and a hero for each seat. They lie on one another, so that all find room;
// the selected one is wide and on top.
class ConsoleCardDisplay : public engine::Drawable
{
public:
    static constexpr float Height = 160;

    explicit ConsoleCardDisplay(OstvarsGameController*);
    void Init(std::int32_t seatID); // selects it; 0 is the player's own attack
    void InitCard(std::int32_t seatID); // call when the seat's hero has changed
    void Layout(float width);
    void Update(float elapsed);
    void ChangeMode(bool inUse); // otherwise it makes room for the row above
    bool InUse() const { return inUse; }

    ConsoleCard& SelectedCard() const;
    ConsoleCard* CardOf(const Hero&) const; // or none
    void Select(ConsoleCard&);
    ConsoleCard* ShiftCard(std::int32_t direction) const; // the one beside it, or none; it isn't selected by this
    void ShowAttackHint(bool); // on the card of the player's own attack
    // Both go to the selected card.
    void LevelUp();
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode);

private:
    ConsoleCard& CardAt(std::size_t place) const; // 0 is the player's own attack
    std::size_t Count() const;
    void SlideTo(float y);
    void Arrange();

    OstvarsGameController* controller;
    const Ref<ConsoleSpellCard> spellCard;
    std::vector<Ref<ConsoleHeroCard>> heroCards; // by seat, from 1
    std::size_t selected = 0;
    float width = 1728;
    bool inUse = true;
    engine::SimpleTween slide;
    float offset = 0;
};

}
