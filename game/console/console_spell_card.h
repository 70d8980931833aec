#pragma once

#include "game/console/console_card.h"
#include "game/defs/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The player's own attack: X levels it, Y changes how it looks. The screen lets B attack.
class ConsoleSpellCard : public ConsoleCard
{
public:
    explicit ConsoleSpellCard(OstvarsGameController*);
    void Init();
    void LevelUp() override;
    void Update(float elapsed) override;
    void ShowAttackHint(bool); // while B attacks
    bool OnGamepadButton(engine::GamepadButton, engine::GamepadButtonMode) override;

private:
    void Arrange() override;
    void ShowPrice() override;
    void ShowSkin();
    bool HasSkins() const;

    const Ref<engine::UniformScaledGraphic> picture;
    const Ref<engine::Drawable> levelText;
    const Ref<engine::ConsoleButton> attackHint;
    const Ref<engine::ConsoleButton> skinHint;
    bool attacksWithB = true;
    bool listens = false;
};

}
