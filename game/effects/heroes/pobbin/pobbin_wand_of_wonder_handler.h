#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"
#include "game/names.h"

namespace game
{

// Every few base attacks the wand goes off: whom the attack hits is transformed, or somebody in the party changes his
// skin, or there is more gold. Each of these wonders has a key of the effect, which acts during that attack and holds
// its data.
class PobbinWandOfWonderHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    enum class Wonder { Toad, Chicken, Mimic, Skin, Gold };

    EffectKeyHandler* KeyOf(Wonder) const; // or none
    const Json& DataOf(Wonder) const;
    void Prepare(Wonder);
    void PutAway();
    void AttackStarted(HeroAttackInstance&);
    void AttackLanded(HeroAttackInstance&, MonsterTarget&);
    void AttackEnded(HeroAttackInstance&);
    void AttackFailed(ActiveCampaignData&, Hero&, AttackFailReason);
    void Transform(Monster&, Wonder);
    void BecomeToad(Monster&);
    void ChangeSkin();
    void RestoreSkins();

    std::optional<Wonder> prepared; // for the next base attack
    std::int32_t attacksLeft = 0; // until the next one is drawn
    Set<Hero*> changed;
};

}
