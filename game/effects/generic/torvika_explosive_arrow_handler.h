#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// While monsters attack the formation its hero has another base attack. The monsters that this has hit lately are the
// stacks of the effect's first key.
class TorvikaExplosiveArrowHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetCooldownDesc() const; // until the next stack is lost, or empty

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SingleHit(ActiveCampaignData&, HeroAttackInstance&, MonsterTarget&);
    void Update(float elapsed);
    void SwitchAttack(bool explosive);

    Dictionary<Weak<Monster>, double> secondsLeft; // of each monster that was hit
    Ref<Effect> otherAttack; // while he has it
};

}
