#pragma once

#include "engine/display/forward.h"
#include "game/effects/generic/generic_debuff_on_attack_active_effect_key_handler.h"

namespace game
{

// Marks monsters that her attacks hit. A mark is as strong as her critical hits were when she gave it.
class DavrienneMarkForDeathHandler : public GenericDebuffOnAttackActiveEffectKeyHandler
{
public:
    static Quad GetDebuffAmount(Hero*); // 0 without the ability
    static bool IsMonsterMarkedForDeath(Hero*, Monster&);

protected:
    void AddEffect() override;

private:
    void CritChanged(ActiveCampaignData&, Symbol chain, IEffectOwner*, Quad percent);
    void Marked(EffectCollectionHandler&, IEffectOwner&, Effect&);
    void Unmarked(EffectCollectionHandler&, IEffectOwner&, Effect&);
    void WoundsChanged(ActiveCampaignData&, Monster&, std::int32_t count);
    void HeroLeaves(ActiveCampaignData&, Hero&);
    static OverlayDef LookOn(const Monster&);

    Dictionary<Weak<Monster>, Ref<engine::Drawable>> signs; // a sign's frame is the number of wounds
};

}
