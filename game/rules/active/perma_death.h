#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/active/lost_heroes.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Heroes that die stay dead until the end of the adventure, or until an area brings all back. Rules that take heroes
// without a death (RemoveHeroOnTimer) have a PermaDeath of their own, and tell it whom to take.
class PermaDeath : public base::Object, public IActiveGameChange
{
public:
    explicit PermaDeath(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void PermaKillHero(ActiveCampaignData&, Hero&);
    std::vector<std::int32_t> GetRemovedHeroIDs() const; // by all rules of this kind

private:
    void SpecialAttackCreated(ActiveCampaignData&, Monster&, MonsterSpecialAttackHandler&, Hero*);
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);

    LostHeroes dead;
    const Symbol condition;
    const std::int32_t reviveAtArea; // at each multiple; −1: never
    const bool stayInPlay; // the dead only look like it
    Dictionary<Hero*, std::int32_t> places; // slots from which they were taken
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
