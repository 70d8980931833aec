#pragma once

#include "game/battle/monsters/monster_damage.h"
#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

class MalvisseUndead;

// Some of the killed monsters rise again for a while, and hurt those that stand around them. The party doesn't walk
// past them.
class MalvisseAnimateDeadHandler : public BaseActiveEffectKeyHandler
{
protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void MonsterDeactivated(ActiveCampaignData&, Monster&);
    void HeroBenched(ActiveCampaignData&, Hero&);
    void Raise(Monster&);
    void Update(float elapsed);
    void Strike(Vector2 place) const;
    void HoldScenery();
    void RemoveAll();

    float Radius() const;
    float Interval() const; // between two strokes; 0: none
    Weak<Monster> next; // rises as soon as it has left the field
    std::vector<Ref<MalvisseUndead>> undead; // the oldest first
    bool holds = false;
};

}
