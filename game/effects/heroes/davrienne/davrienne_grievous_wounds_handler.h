#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Critical hits wound the monsters that she has marked for death. Each wound strengthens the mark.
class DavrienneGrievousWoundsHandler : public BaseActiveEffectKeyHandler
{
public:
    std::int32_t GetGrievousStacksOnMonster(Monster&) const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    struct Wounds {
        std::int32_t count = 0;
        double restUntil = 0; // of Formation::PlayedSeconds
    };

    void MonsterHit(ActiveCampaignData&, Hero&, Monster&, HeroAttackInstance&);
    void Marked(ActiveCampaignData&, Monster&, Effect& mark);
    void Unmarked(ActiveCampaignData&, Monster&, Effect& mark);
    void MonsterDies(ActiveCampaignData&, Monster&);
    Quad Strengthen(EffectKey*, const EffectKeyQueryParams&, IEffectOwner*, Quad amount);

    Dictionary<Weak<Monster>, Wounds> wounds;
    Set<Weak<Effect>> marks; // the marks that it strengthens
};

}
