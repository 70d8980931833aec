#pragma once

#include "game/effects/keys/base_active_effect_key_handler.h"

namespace game
{

// Strengthens the escort in the formation by the number of times that bosses have respawned for the party.
class FeluvinsResolveHandler : public BaseActiveEffectKeyHandler
{
public:
    std::string GetEffectDescription() const;

protected:
    void AddEffect() override;
    void RemoveEffect() override;

private:
    void SlotChanged(ActiveCampaignData&, Hero&, FormationSlot* from, FormationSlot* to);
    void FollowEscort();
    void Accompany(Hero&);
    void WatchSlot();
    void LeaveEscort();
    void ShowAttackBar(FormationSlot&) const;
    void CountResolve();
    void UpdateBonuses();
    void MonsterRespawned(ActiveCampaignData&, Monster&, std::int32_t iteration);
    void AreaChanged();

    Weak<Hero> escort;
    std::int32_t ownHealth = 0; // of the escort
    base::Subscriptions atEscort;
    Ref<Effect> health, protection, damage; // on the escort
    std::int32_t resolve = 0;
    // The last respawn that raised it
    std::int32_t respawnArea = 0;
    std::int32_t respawnIteration = 0;
    std::int32_t currentIteration = 0; // in this area
};

}
