#pragma once

#include "game/effects/core/effect_collection_handler.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Base of the tattoos that put the effects of a list in their data on monsters: each once, then it gains a stack and
// its time begins anew. They leave with the monster and with the area.
class GaskolTattooHandler : public BaseActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    static constexpr std::int32_t ClawAttack = 472; // his base attack

    explicit GaskolTattooHandler(Symbol list) : list(list) { }
    void AddEffect() override;
    void RemoveEffect() override;
    void ApplyEffects(Monster&);

private:
    const Symbol list;
    EffectCollectionHandler effects;
};

}
