#pragma once

#include "base/subscriptions.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Its hits stun a hero, and kill who is stunned already. The wise resist.
class MonsterSpecialAbilitySeaHag : public MonsterSpecialAbilityHandler
{
public:
    void Activate(const Json& details) override;
    void Deactivate() override;

private:
    void TryStunAndDeathStare(ActiveCampaignData&, Hero&, Monster&);
    bool Resists(Hero&) const; // also shows the resistance
    void EndStun();

    base::Subscriptions listen;
    Ref<Effect> activeStunEffect;
    Weak<Hero> currentlyStunnedHero;
    float minWisForSave = 10;
    float saveChangePerChunk = 10; // percent
    float saveChunkSize = 2; // points of wisdom
};

}
