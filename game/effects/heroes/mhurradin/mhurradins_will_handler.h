#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Attacks that stun several monsters strengthen him for a while, each by itself.
class MhurradinsWillHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetDescription() const;

protected:
    void AddEffect() override;

private:
    struct Stack {
        float timeLeft; // seconds
        double amount;
    };

    void AttackEnded(HeroAttackInstance&);
    void Update(float elapsed);
    void UpdateBuff();
    double Total() const;
    std::int32_t SecondsLeft() const; // until the next one ends; 0 without any

    std::vector<Stack> stacks;
    Ref<Effect> buff; // while there are any
};

}
