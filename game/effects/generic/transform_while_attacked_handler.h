#pragma once

#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/generic/held_animation.h"
#include "game/names.h"

namespace game
{

// While monsters attack the formation its hero has another form, with another base attack. It changes between its
// attacks, and doesn't attack meanwhile.
class TransformWhileAttackedHandler : public ActiveEffectKeyHandler
{
public:
    void Init(EffectKey&) override;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void Update();
    void Transform(bool into);
    void ApplyForm();
    void EndForm();
    bool IsBoxedHero(const Hero*) const;
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    Hero* hero = nullptr;
    std::int32_t inSequence = 0;
    std::int32_t outSequence = 0;
    std::int32_t attackID = 0;
    std::int32_t graphicID = 0;
    bool transformed = false; // or about to be
    Ref<Effect> form;
    HeldAnimation change;
};

}
