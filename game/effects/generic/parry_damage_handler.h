#pragma once

#include "game/battle/formation/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

struct MaxTimeInfo {
    float MaxTime = 0; // seconds in a row
    float Cooldown = 0; // seconds after them
};

// Monsters that begin to attack a slot open a window of time in which its hero takes no damage. It adds itself to its
// slot, which asks it, and removes itself. Nothing in the game makes one yet.
class ParryDamageHandler : public ActiveEffectKeyHandler
{
public:
    using ActiveEffectKeyHandler::Init;
    void Init(FormationSlot&, float secondsPerAttacker, std::optional<MaxTimeInfo> = {});
    bool ParryActive() const { return timeLeft.has_value(); }

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Forget();
    void HeroChanged();
    void AttackersChanged(FormationSlot&, AttackingMonsterChangeType);
    void Update(float elapsed);

    FormationSlot* slot = nullptr;
    Weak<Hero> hero;
    float secondsPerAttacker = 0;
    std::optional<MaxTimeInfo> limit;
    std::optional<float> timeLeft; // while the window is open
    float openFor = 0;
    float cooldown = 0;
};

}
