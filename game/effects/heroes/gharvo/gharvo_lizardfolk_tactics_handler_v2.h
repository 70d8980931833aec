#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that Gharvo strikes and doesn't kill are marked, with a tag and an effect, until they leave play.
class GharvoLizardfolkTacticsHandlerV2 : public BaseActiveEffectKeyHandler
{
public:
    static bool IsMonsterMarked(const Monster&);
    static void EndProtection(Monster&, const EffectKeyQueryParams&); // what shields it until Gharvo marks it

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void AttackLanded(HeroAttackInstance&, MonsterTarget&, const DamageResult&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void CountChanged();

    Ref<EffectDef> mark;
    Dictionary<Weak<Monster>, Ref<Effect>> marks;
};

}
