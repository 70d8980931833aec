#pragma once

#include "game/battle/formation/forward.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// The boss Kruv keeps a hero in a gem, until a monster is hurt enough, dies or leaves.
class KruvImprisonmentHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterDamaged(ActiveCampaignData&, Monster&, Quad damage, Quad lost);
    void Free();
    void Scale(float to);

    Weak<Hero> prisoner;
    FormationSlot* place = nullptr; // the locked slot, or none
    Ref<engine::Drawable> gem;
};

}
