/*
 * Pays gold and quest progress straight into the active party's campaign instead of making drops.
 * No drop is ever held, so the active count stays 0 and picking up, updating and clearing have
 * nothing to do.
 */
#include "game/visuals/drops/goober_manager.h"

#include "engine/app/screen_controller.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area_level.h"
#include "game/battle/ostvars_game_controller.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT GooberManager::GooberManager(OstvarsGameController&) { }
// Nothing lies about: the gold is the party's at once.
UNBUILT void GooberManager::AddGoldGoobers(
    Quad gold, Vector2, std::int32_t, std::int32_t, std::int32_t, float, bool, bool, Callback<void(GooberData&)>)
{
    // The GooberData callback is never called, because there is no drop to hand it.
    Game::Instance().ActiveValdrunsInstance()->GetActiveCampaignData().AddGold(gold, true);
}
UNBUILT void GooberManager::AddQuestGoober(std::int32_t, Vector2)
{
    // Each call adds 1, whatever id is given. The party must already have a current area, as the
    // pointer is used unchecked.
    Game::Instance().ActiveValdrunsInstance()->GetActiveCampaignData().CurrentArea()->AddQuestProgress(1);
}
UNBUILT void GooberManager::PickupAllActiveGoobers() { }
UNBUILT std::int32_t GooberManager::ActiveGooberCount() const
{
    return 0;
}
UNBUILT void GooberManager::Update(float) { }
UNBUILT void GooberManager::Clear() { }

}
