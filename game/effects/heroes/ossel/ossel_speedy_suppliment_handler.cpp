/*
 * Keeps one of three supplement effects running on the target of the effect key and picks it anew
 * on each area change. The pick depends only on the number of resets and the block of 50 areas, so
 * coming back to a block brings the same one. Completed areas feed a streak in the user's stats
 * until the achievement is unlocked.
 */
#include "game/effects/heroes/ossel/ossel_speedy_suppliment_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/game_text.h"
#include "game/user/account/user_achievement_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

namespace
{

// The chosen index, not the ID, is what the stats hold, so a new order of these IDs would change
// what a stored index means.
constexpr std::int32_t supplementIDs[] = {580, 581, 582}, areasEach = 50, brokenRNGAchievement = 371;

}

void OsselSpeedySupplimentHandler::AddEffect()
{
    if (!hero)
        return;
    listen(campaignEvents->AreaChanged, Bind<&OsselSpeedySupplimentHandler::Update>(this));
    listen(campaignEvents->AreaCompleted, Bind<&OsselSpeedySupplimentHandler::AreaCompleted>(this));
    Update();
}

void OsselSpeedySupplimentHandler::RemoveEffect()
{
    supplement = nullptr;
    // No index equals -1, so the next AddEffect is sure to begin an effect in Update.
    chosen = -1;
}

std::int32_t OsselSpeedySupplimentHandler::Choose() const
{
    // Rounds up: areas 1 to 50 give 1 draw, 51 to 100 give 2. Area 0 gives none and takes the
    // first supplement.
    const std::int32_t draws = (activeCampaign->CurrentAreaID() + areasEach - 1) / areasEach;
    const double drawn = engine::Utils::GetSeededNthRandomDouble(
        UserData::Instance().StatHandler().Resets * 10, std::max(0, draws - 1));
    // A draw of 0.7 makes 2.1 and so index 2. The draw must stay below 1 to remain within the
    // array.
    return draws > 0 ? static_cast<std::int32_t>(drawn * std::size(supplementIDs)) : 0;
}

void OsselSpeedySupplimentHandler::Update()
{
    const std::int32_t next = Choose();
    // The same index again leaves the running effect alone.
    if (std::exchange(chosen, next) == next)
        return;
    End(supplement);
    if (IEffectOwner* const on = effectKey->Target())
        supplement = Begin(
            OstvarsGameDataSet::Instance().GetEffectDefByID(supplementIDs[chosen]), *on, {.IsUserAction = true});
}

// Counts the areas in a row that were completed with the same supplement.
void OsselSpeedySupplimentHandler::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    UserStatHandler& stats = StatHandler();
    if (UserData::Instance().AchievementHandler().IsAchievementUnlocked(brokenRNGAchievement))
        return;
    // Both stats are replaced before the slot is checked, so an area completed without a slot
    // still becomes the base for the next one.
    const bool isSame = std::exchange(stats.OsselBrokenRNGLastSpeedyBuffIndex, chosen) == chosen;
    const std::int32_t last = std::exchange(stats.OsselBrokenRNGLastAreaCompleted, area.Level());
    if (!hero->Slot()) {
        stats.OsselBrokenRNGAreaCompletedCount = 0;
        return;
    }
    // With the same supplement, level 60 after level 57 adds 3, and a lower level adds nothing.
    // With another one the count starts from the place within the block: level 63 gives 13.
    stats.OsselBrokenRNGAreaCompletedCount
        = isSame ? stats.OsselBrokenRNGAreaCompletedCount + std::max(0, area.Level() - last) : area.Level() % areasEach;
    stats.StatChanged("OsselBrokenRNGAreaCompletedCount"_sym);
}

std::string OsselSpeedySupplimentHandler::GetEffectDescription(bool) const
{
    return supplement && controller->Inited()
        ? base::Concat("\n", Text("current_effect"_sym, "Current Effect"), ": ", supplement->GetDescription())
        : "";
}

}
