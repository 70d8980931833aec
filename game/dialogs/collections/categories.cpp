/*
 * Builds the handlers of the collections as one list of their common base type. Each call makes
 * new objects, so whoever wants to meet the same handlers again has to keep the list instead of
 * calling a second time.
 */
#include "game/dialogs/collections/categories.h"

#include "game/dialogs/collections/summaries/achievement_summary_handler.h"
#include "game/dialogs/collections/summaries/blessing_overview_summary_handler.h"
#include "game/dialogs/collections/summaries/campaign_overview_summary_handler.h"
#include "game/dialogs/collections/summaries/event_overview_handler.h"
#include "game/dialogs/collections/summaries/familiar_summary_handler.h"
#include "game/dialogs/collections/summaries/feat_summary_handler.h"
#include "game/dialogs/collections/summaries/hero_bench_summary_handler.h"
#include "game/dialogs/collections/summaries/loot_summary_handler.h"
#include "game/dialogs/collections/summaries/monster_summary_handler.h"
#include "game/dialogs/collections/summaries/patron_overview_summary_handler.h"
#include "game/dialogs/collections/summaries/skin_summary_handler.h"
#include "game/dialogs/collections/summaries/tikkor_summary_handler.h"
#include "game/dialogs/collections/summaries/timegate_summary_handler.h"
#include "game/user/completion/guidequest/guide_quest_handler.h"

namespace game
{

// Quests, campaigns, heroes, monsters, achievements, equipment, skins, feats, familiars, patrons, blessings, time
// gates, cores, events: the overview has a place for each.
std::vector<Ref<DataSummaryHandler>> MakeCollectionCategories()
{
    // The list has no keys: a handler is known by its place or its type. One put in before the
    // monsters, now at index 3, would move them and those after them up by one. The elements of a
    // braced list are copied into the vector, which works because a Ref can be copied.
    return {
        New<GuideQuestHandler>(),
        New<CampaignOverviewSummaryHandler>(),
        New<HeroBenchSummaryHandler>(),
        New<MonsterSummaryHandler>(),
        New<AchievementSummaryHandler>(),
        New<LootSummaryHandler>(),
        New<SkinSummaryHandler>(),
        New<FeatSummaryHandler>(),
        New<FamiliarSummaryHandler>(),
        New<PatronOverviewSummaryHandler>(),
        New<BlessingOverviewSummaryHandler>(),
        New<TimegateSummaryHandler>(),
        New<TikkorSummaryHandler>(),
        New<EventOverviewHandler>(),
    };
}

}
