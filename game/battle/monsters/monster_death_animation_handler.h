#pragma once

#include "game/battle/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/names.h"

namespace game
{

// A way of dying, by name from one table; pooled, so set every field in GoInternal.
class MonsterDeathAnimationHandler : public base::Object
{
public:
    void Go(OstvarsGameController&, const Json& details, Monster&, const LastHitInfo&,
        std::optional<std::int32_t> specialDeathGraphic);
    virtual void Deactivate() { } // the monster goes away

protected:
    OstvarsGameController* controller = nullptr;
    Monster* monster = nullptr;
    LastHitInfo killingBlow;
    std::optional<std::int32_t> specialDeathGraphic;
    Json details;
    virtual void GoInternal() { }
    // False: the monster is gone, for what its death does may end the area.
    [[nodiscard]] bool DoAtDeathActions(bool hide);
    // A subclass calls both in this order; after the second the monster may be gone.
    void DoDeathFinishedActions(bool shouldDeactivate);
};

}
