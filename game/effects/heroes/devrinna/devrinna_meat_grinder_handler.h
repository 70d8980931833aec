#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Monsters that stand in her thorns and in Mendoral's grease suffer more. Her ultimate also helps Hollivane, and with
// Skelv beside her herself.
class DevrinnaMeatGrinderHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Ground { // what covers a monster, and how often
        std::int32_t Grease = 0;
        std::int32_t Thorns = 0;
        std::vector<Ref<Effect>> Effects; // while both do
    };

    bool IsUltimate(Hero&, const HeroAttackInstance&) const;
    void HeroAttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void HeroAttackEnded(ActiveCampaignData&, Hero&, HeroAttackInstance&);
    void MonsterEntered(ActiveCampaignData&, IEffectSource*, Monster&);
    void MonsterLeft(ActiveCampaignData&, IEffectSource*, Monster&);
    void Cover(Monster&, IEffectSource*, std::int32_t change);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    std::vector<Ref<Effect>> BeginAll(Symbol list, IEffectOwner& on);
    static void EndAll(std::vector<Ref<Effect>>&);

    Dictionary<Weak<Monster>, Ground> grounds;
    std::vector<Ref<Effect>> helpedBySkelv; // during her ultimate
};

}
