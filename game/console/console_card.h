#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/console_tile.h"
#include "game/visuals/forward.h"

namespace engine
{
class ConsoleButton;
enum class GamepadButton : std::int32_t;
enum class GamepadButtonMode : std::int32_t;
}

namespace game
{

// One seat of the bar of cards, or the player's own attack. X buys levels on the selected one.
class ConsoleCard : public ConsoleTile
{
public:
    static constexpr float Narrow = 160, Wide = 680;

    virtual Hero* GetHero() const { return nullptr; } // none: the player's own attack
    virtual engine::Drawable* ProgressBar() const { return nullptr; } // to the next upgrade
    virtual void LevelUp() = 0;
    virtual bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) { return false; }
    virtual void Update(float elapsed);
    void SetOverlap(bool openAtRight, float shown); // what the other cards leave free, while it is narrow
    Rect OpenPart() const;

protected:
    explicit ConsoleCard(OstvarsGameController*);
    void Listen(); // once the party has its campaign
    void Arrange() override;
    virtual void ShowPrice() = 0;
    // The action of X. "$cost" in the text is the price; without a price nothing can be bought.
    void SetPrice(std::string text, std::optional<Quad> cost, bool rounded = true);
    bool CanPay() const { return affordable; } // the price shown last
    void SetTitle(std::string_view);
    std::int32_t WantedLevels() const; // BottomBar::LEVEL_TO_UPGRADE: to the next upgrade
    bool Hears(engine::GamepadButton) const; // otherwise its prompt is grey
    void Changed() { priceIsOld = true; } // shown anew at the next update
    // To the right of the picture
    static constexpr float TextLeft = 209, TextWidth = 378;

    OstvarsGameController* const controller;
    const Ref<engine::Drawable> title;
    const Ref<FamiliarSlot> familiarSlot; // the familiar in this slot buys levels
    const Ref<engine::Drawable> levelFlag; // the price can be paid

private:
    const Ref<engine::ConsoleButton> levelHint;
    std::string priceShown;
    bool affordable = false;
    bool priceIsOld = true;
    const Ref<engine::Drawable> shade; // of the card that lies on it
    bool openAtRight = false;
    float openWidth = Narrow;
    bool listens = false;
};

}
