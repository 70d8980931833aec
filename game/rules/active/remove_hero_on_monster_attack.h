#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/rules/active/choose_heroes.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class PermaDeath;
class RemoveHeroAnimation;

// A monster that is about to attack takes a hero with it instead.
class RemoveHeroOnMonsterAttack : public base::Object, public IActiveGameChange
{
public:
    RemoveHeroOnMonsterAttack(const Json&, Ref<PermaDeath>);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    void PreMonsterAttack(ActiveCampaignData&, Monster&, AttackDef&);
    Hero* ChooseHero() const;
    void RemoveHero(Hero&);

    const Ref<PermaDeath> permaDeath;
    const TakeableHeroes takeable;
    const std::vector<std::int32_t> monsterIDs; // empty: all
    const Symbol removeTarget; // "random", or "custom" for the next
    const Json targets;
    const Ref<RemoveHeroAnimation> animation;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
