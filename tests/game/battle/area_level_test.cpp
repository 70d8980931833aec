/*
 * Plays an area whose quest id has no definition: this costs one warning, and the area can still
 * be finished.
 */
#include "game/battle/area_level.h"

#include "base/log.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "tests/game/battle/battle_party.h"

using namespace game;

TEST_F(BattleParty, PlaysAnAreaWhoseQuestIsMissing)
{
    Logs = false;
    Define(R"({"adventure_area_defines": [{"id": 6001, "quest_id": 404}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);
    AreaLevel& area = *Party().Controller()->GetArea().GetAreaLevel();
    EXPECT_FALSE(area.IsComplete());
    // The whole amount at once must complete even this quest.
    EXPECT_TRUE(area.AddQuestProgress(area.QuestAmount()));
}
