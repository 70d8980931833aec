#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/rules/byarea/goober_steal_area_info.h"
#include "game/rules/change_by_area.h"
#include "game/rules/i_active_game_change.h"
#include "game/visuals/forward.h"

namespace game
{

// The escorts take drops. Gold comes back in one piece when each of them has taken some; items for the quest are lost,
// and others drop instead.
class GooberSteal : public ChangeByArea<GooberStealAreaInfo>, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    base::Object& AsObject() override { return *this; }

private:
    void GooberActivated(Goober&);
    void TakeGold(GooberData&, const std::vector<Vector2>& escorts);
    void TakeQuestItem(GooberData&, const std::vector<Vector2>& escorts);

    OstvarsGameController* controller = nullptr;
    std::size_t goldDrops = 0; // taken since the gold came back
    Quad takenGold;
    std::int32_t questDrops = 0; // within the fraction
    std::size_t questTaker = 0;
    base::Subscriptions listen;
};

}
