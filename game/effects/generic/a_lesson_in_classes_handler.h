#pragma once

#include "engine/display/play_with_callback.h"
#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// In each area the escort takes the form of the first monster, and an effect on all learns that monster's name.
class ALessonInClassesHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override { TakeOwnForm(); }

private:
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void BeginAnew();
    FormationSlot* EscortSlot() const; // or none
    void Morph(std::int32_t graphic);
    void TakeOwnForm();
    void Teach(std::string_view monsterName);

    Ref<Effect> lesson; // none without a definition
    bool waitsForMonster = true;
    engine::ManagedAnimationCallbackSet morphing;
    Weak<Hero> morphed;
};

}
