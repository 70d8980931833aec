/*
 * Keeps a list of hero ids in memory and a second one in the party's adventure data, and blocks
 * the heroes on them. Begin loads the saved list and blocks its heroes, Add extends both lists,
 * End releases the heroes but leaves the saved list, and FreeAll empties both. Outside the time
 * between Begin and End there is no party, and Add and FreeAll do nothing.
 */
#include "game/rules/active/lost_heroes.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

void BlockInParty(QuellaneGameInstance& party, Hero& hero, Symbol key, const BlockedSlotInfo& looks, bool onlyVisual)
{
    hero.UpdateBlocked(&party, key, true, &looks, onlyVisual);
    FormationSlot* const slot = hero.Slot();
    // Asked after the update above, so that the new block counts. A hero that is active in another
    // party keeps its slot there.
    if (slot && hero.IsBlocked(&party) && hero.ActiveGameInstanceId == party.GameInstanceId())
        slot->Init(nullptr);
}

LostHeroes::LostHeroes(const Json& looks, Symbol blockKey, Symbol savedAs)
    : looks(looks),
      blockKey(blockKey),
      savedAs(savedAs)
{
    this->looks.GreyscaleBlocked = true;
}

std::vector<std::int32_t> LostHeroes::GetSaved(QuellaneGameInstance& party, Symbol savedAs)
{
    return SafeRead::ListInt(party.ObjectiveHandler().AdventureSpecificData(), savedAs);
}

void LostHeroes::Begin(QuellaneGameInstance& inParty, bool onlyShown)
{
    party = &inParty;
    onlyVisual = onlyShown;
    ids = GetSaved(*party, savedAs);
    for (const std::int32_t id : ids)
        if (Hero* const hero = party->GetActiveCampaignData().HeroHandler().GetHeroByID(id))
            hero->UpdateBlocked(party, blockKey, true, &looks, onlyVisual);
}

void LostHeroes::End()
{
    if (party)
        Free();
    party = nullptr; // a running animation removes no hero any more
}

void LostHeroes::Add(Hero& hero)
{
    if (!party || hero.IsEscort())
        return;
    const std::int32_t id = hero.Def().ID;
    if (std::ranges::find(ids, id) == ids.end())
        ids.push_back(id);
    BlockInParty(*party, hero, blockKey, looks, onlyVisual);

    // Read again instead of writing ids, since rules that share the list may have added to it.
    // With ids 3 and saved 3 and 8, adding 5 saves 3, 8 and 5.
    std::vector<std::int32_t> saved = GetSaved(*party, savedAs);
    if (std::ranges::find(saved, id) == saved.end())
        saved.push_back(id);
    party->ObjectiveHandler().AdventureSpecificData().Set(savedAs, Json::List(saved.begin(), saved.end()));
    party->IsDirty = true;
}

std::vector<Hero*> LostHeroes::FreeAll()
{
    if (!party)
        return {};
    // Merging the saved ids first lets Free release heroes that this object never added itself.
    for (const std::int32_t id : GetSaved(*party, savedAs)) // other rules may have taken some
        if (std::ranges::find(ids, id) == ids.end())
            ids.push_back(id);
    party->ObjectiveHandler().AdventureSpecificData().Set(savedAs, Json::List());
    party->IsDirty = true;
    return Free();
}

std::vector<Hero*> LostHeroes::Free()
{
    std::vector<Hero*> freed;
    // The list is emptied even of ids for which no hero is found; those are just not returned.
    for (const std::int32_t id : std::exchange(ids, {}))
        if (Hero* const hero = party->GetActiveCampaignData().HeroHandler().GetHeroByID(id)) {
            hero->UpdateBlocked(party, blockKey, false, &looks, onlyVisual);
            freed.push_back(hero);
        }
    return freed;
}

}
