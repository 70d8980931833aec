#pragma once

#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class DragonAlly;
class InvincibleBoss;

// A fight that the party can win only with the help of a dragon.
class InvincibleBossDragonAlly : public base::Object, public IActiveGameChange
{
public:
    explicit InvincibleBossDragonAlly(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    const Ref<DragonAlly> dragon;
    const Ref<InvincibleBoss> boss;
};

}
