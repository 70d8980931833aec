#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/names.h"
#include "game/visuals/forward.h"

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
    void Transformed(bool into);
    void ApplyForm();
    void EndForm();
    void HoldStill();
    void Release();
    bool IsBoxedHero(const Hero*) const;
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);

    Hero* hero = nullptr;
    std::int32_t inSequence = 0;
    std::int32_t outSequence = 0;
    std::int32_t attackID = 0;
    std::int32_t graphicID = 0;
    bool transformed = false; // or about to be
    Ref<Effect> form;
    engine::ManagedAnimationCallbackSet plays;

    // While it changes
    std::optional<std::uint32_t> attackPause;
    Weak<FormationCharacter> character;
    std::int32_t attackingToken = 0;
    std::int32_t oldSequence = 0;
};

}
