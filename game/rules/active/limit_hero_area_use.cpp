/*
 * Counts for each hero the completed areas it took part in, and blocks it in this party once the
 * count reaches the maximum. Slot events collect the heroes that leave during an area. Completed,
 * offline and skipped areas all end in CountAreas, which adds to the count of those heroes and of
 * the ones still in formation, then blocks, updates the shown remainder and saves. ApplyEffects
 * has to come first, since it sets the controller that the handlers use.
 */
#include "game/rules/active/limit_hero_area_use.h"

#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/rules/active/lost_heroes.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t counterEffectID = 524;
const Symbol& blockKey = "limit_hero_area_use"_sym;
const Symbol& savedAs = "heroes_areas_used"_sym;

}

LimitHeroAreaUse::LimitHeroAreaUse(const Json& details)
    : blockInfo(details),
      maxAreas(SafeRead::Int(details, "max_areas"_sym))
{
    blockInfo.GreyscaleBlocked = true;
}

void LimitHeroAreaUse::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    listen(events.HeroSlotChangedFromTo, Bind<&LimitHeroAreaUse::HeroSlotChanged>(this));
    listen(events.AreaChanged, Bind<&LimitHeroAreaUse::AreaChanged>(this));
    listen(events.AreaCompleted, Bind<&LimitHeroAreaUse::AreaCompleted>(this));
    listen(events.OfflineAreasCompleted, Bind<&LimitHeroAreaUse::AreasCompleted>(this));
    listen(events.AreasSkipped, Bind<&LimitHeroAreaUse::AreasCompleted>(this));

    const Json& saved = to.GameInstance().ObjectiveHandler().AdventureSpecificData();
    // The saved counts must be in place before the loop below, which blocks heroes that reached
    // the limit earlier and shows the others what they have left.
    if (saved.Has(savedAs))
        uses = SafeRead::DictIntInt(saved, savedAs);
    for (Hero* const hero : to.ActiveCampaign().HeroHandler().Heroes()) {
        CheckLimit(*hero);
        ShowAreasLeft(*hero);
    }
}

// The counts stay saved: the rules of a party also end when it is left for a while.
void LimitHeroAreaUse::RemoveEffects()
{
    listen.Clear();
    if (!controller)
        return;
    QuellaneGameInstance& party = controller->GameInstance();
    // Only heroes at the limit can have been blocked by this rule, so only they are released. The
    // test needs the counts, which are therefore cleared afterwards.
    for (Hero* const hero : controller->ActiveCampaign().HeroHandler().Heroes())
        if (uses.Get(hero->Def().ID) >= maxAreas)
            hero->UpdateBlocked(&party, blockKey, false, &blockInfo, false);
    uses.Clear();
    usedHeroIDs.Clear();
    for (const auto& [id, counter] : std::exchange(counters, {}))
        counter->UnApplyDestroy();
}

void LimitHeroAreaUse::HeroSlotChanged(ActiveCampaignData& campaign, Hero& hero, FormationSlot* from, FormationSlot* to)
{
    const AreaLevel* const area = campaign.CurrentArea();
    // A move between two slots has a target slot and is left out, because CountAreas still finds
    // that hero in formation. Leaving after the area is complete does not matter either, as the
    // area has been counted by then.
    if (from && !to && !hero.IsEscort() && area && !area->IsComplete())
        usedHeroIDs.Add(hero.Def().ID);
}

void LimitHeroAreaUse::AreaChanged()
{
    usedHeroIDs.Clear();
}

void LimitHeroAreaUse::AreaCompleted()
{
    if (!controller->GameInstance().InOfflineProgress()) // AreasCompleted counts those areas
        CountAreas(1);
}

void LimitHeroAreaUse::AreasCompleted(ActiveCampaignData&, std::int32_t, std::int32_t, std::int32_t total)
{
    CountAreas(total);
}

void LimitHeroAreaUse::CountAreas(std::int32_t areas)
{
    QuellaneGameInstance& party = controller->GameInstance();
    for (Hero* const hero : controller->ActiveCampaign().HeroHandler().Heroes()) {
        const bool inFormation = !hero->Benched() && hero->ActiveGameInstanceId == party.GameInstanceId();
        // A hero on the bench or active in another party counts only if it left this formation
        // during the area.
        if (!inFormation && !usedHeroIDs.Contains(hero->Def().ID))
            continue;
        uses[hero->Def().ID] += areas;
        CheckLimit(*hero);
        ShowAreasLeft(*hero);
    }
    usedHeroIDs.Clear(); // includes heroes that have just left

    Json::Dictionary saved;
    for (const auto& [id, count] : uses)
        saved.Add(base::JsonKey(base::Concat(id)), count);
    party.ObjectiveHandler().AdventureSpecificData().Set(savedAs, std::move(saved));
    party.IsDirty = true;
}

void LimitHeroAreaUse::CheckLimit(Hero& hero)
{
    // Several areas can be added at once, so a count may jump past the maximum: with a maximum of
    // 10, 8 and 5 more give 13.
    if (uses.Get(hero.Def().ID) >= maxAreas)
        BlockInParty(controller->GameInstance(), hero, blockKey, blockInfo, false);
}

void LimitHeroAreaUse::ShowAreasLeft(Hero& hero)
{
    EffectDef* const definition = OstvarsGameDataSet::Instance().GetEffectDefByID(counterEffectID);
    // Leaving before the map is touched matters: the lookup below creates an empty entry, and
    // RemoveEffects calls UnApplyDestroy on each entry without a check.
    if (!definition)
        return;
    Ref<Effect>& counter = counters[hero.Def().ID];
    if (!counter) {
        ActiveCampaignData& campaign = controller->ActiveCampaign();
        counter = New<Effect>(controller, &campaign, definition, &hero);
        counter->CheckRequirementsAndApply();
        if (const AdventureDef* const adventure = campaign.GetAdventureDef())
            counter->OverrideOwnerName(adventure->DisplayName(controller->GameInstance()));
    }
    // The effect is made once for a hero and then reused; only this number changes. A maximum of
    // 10 with 3 areas used shows 7.
    counter->CustomDescriptionData().Set("amount"_sym, maxAreas - uses.Get(hero.Def().ID));
    counter->FireDescriptionUpdated();
}

}
