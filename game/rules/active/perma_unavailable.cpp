/*
 * Takes randomly chosen heroes out of the formation when certain areas are completed.
 * AreaCompleted reports areas in normal play and CatchUpOfflineProgress goes through those of an
 * absence; both lead to CountArea. It checks whether the level counts, gathers the candidates,
 * draws from them and hands each drawn hero to LostHeroes.
 */
#include "game/rules/active/perma_unavailable.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/user/party/user_instance_hero_handler.h"

namespace game
{

PermaUnavailable::PermaUnavailable(const Json& details)
    : lost(details, "perma_unavailable"_sym, "perma_unavailable_heroes"_sym),
      atAreas(SafeRead::ListInt(details, "at_areas"_sym)),
      repeat(SafeRead::Bool(details, "repeat"_sym)),
      repeatAtArea(SafeRead::Int(details, "repeat_at_area"_sym, -1)),
      removePercent(SafeRead::Int(details, "remove_percent"_sym)),
      removeAmount(SafeRead::Int(details, "remove_amount"_sym, -1))
{
    if (details.Has("by_tags"_sym))
        tagExpression = SafeRead::GetString(details["by_tags"_sym], "tags"_sym);
}

void PermaUnavailable::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    listen(to.ActiveCampaign().EventDispatcher().AreaCompleted, Bind<&PermaUnavailable::AreaCompleted>(this));
    lost.Begin(to.GameInstance(), false);
}

void PermaUnavailable::RemoveEffects()
{
    listen.Clear();
    lost.End();
}

void PermaUnavailable::CatchUpOfflineProgress(
    ActiveCampaignData& campaign, std::int32_t firstLevel, std::int32_t lastLevel)
{
    AdventureDef* const adventure = campaign.GetAdventureDef();
    // Both ends are included. A level without an area is passed over, and without an adventure the
    // loop doesn't run.
    for (std::int32_t level = firstLevel; adventure && level <= lastLevel; ++level)
        if (const Ref<AreaLevel> area = adventure->GetAreaByLevel(campaign, level))
            CountArea(area->Level());
}

bool PermaUnavailable::TakesHeroesAfter(std::int32_t level) const
{
    // The list names the area to be entered, whereas the repetition goes by the area just
    // completed: 51 in at_areas and a repeat_at_area of 50 both act after area 50. Zero is ruled
    // out before the modulo, which would divide by it.
    if (std::ranges::find(atAreas, level + 1) != atAreas.end())
        return true;
    return repeat && repeatAtArea != 0 && level % repeatAtArea == 0;
}

std::vector<Hero*> PermaUnavailable::GetCandidates() const
{
    std::vector<Hero*> candidates;
    // Benched heroes are left out, so only those in play count towards the percentage. Without a
    // tag expression each of them is a candidate.
    for (Hero* const hero : controller->GameInstance().HeroHandler().HeroesInInstance())
        if (!hero->Benched() && (!tagExpression || hero->ParseTagExpression(*tagExpression, true, false)))
            candidates.push_back(hero);
    return candidates;
}

void PermaUnavailable::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    if (!controller->GameInstance().InOfflineProgress()) // CatchUpOfflineProgress counts those areas
        CountArea(area.Level());
}

void PermaUnavailable::CountArea(std::int32_t level)
{
    // CatchUpOfflineProgress is public and may be called before ApplyEffects has set the
    // controller.
    if (!controller || !TakesHeroesAfter(level))
        return;
    std::vector<Hero*> candidates = GetCandidates();
    const float number = static_cast<float>(candidates.size());
    // An amount of at least 1 wins over the percentage. Otherwise the share is rounded up: 25
    // percent of 10 candidates is 2.5, so 3 go. A negative percentage gives 0.
    const auto wanted = removeAmount >= 1
        ? static_cast<std::size_t>(removeAmount)
        : static_cast<std::size_t>(std::ceil(std::max(0.0f, static_cast<float>(removePercent) / 100 * number)));
    // The limit keeps at least one candidate for each round, so size() - 1 can't wrap around. With
    // four left and a random number of 0.4, 3 × 0.4 = 1.2 is rounded up to index 2.
    for (std::size_t left = std::min(wanted, candidates.size()); left > 0; --left) {
        // Rounded up: the first candidate goes last.
        const auto chosen = candidates.begin()
            + static_cast<std::ptrdiff_t>(
                std::ceil(static_cast<float>(candidates.size() - 1) * engine::Utils::RandomFloat()));
        lost.Add(**chosen);
        // Erased so that no hero is drawn twice for the same area.
        candidates.erase(chosen);
    }
}

}
