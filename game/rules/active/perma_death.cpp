/*
 * Takes heroes out of play for good after a death, a devourer's attack or a replacement by an
 * escort, as the condition says. Each way ends in PermaKillHero, which notes the hero's slot and
 * hands the hero to LostHeroes. If a revival area is set, AreaCompleted frees them all and puts
 * those it can back into their slots.
 */
#include "game/rules/active/perma_death.h"

#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/specials/monster_special_attack_devourer.h"
#include "game/battle/offline/offline_progress_handler_v2.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/party/user_instance_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

// Hands the picture on under the key "blocked_portrait". Without a blocked_graphic_id, or with −1,
// the copy stays as it was.
Json Looks(const Json& details)
{
    Json looks = details;
    if (const std::int32_t graphic = SafeRead::Int(details, "blocked_graphic_id"_sym, -1); graphic != -1)
        looks.Set("blocked_portrait"_sym, graphic);
    return looks;
}

}

PermaDeath::PermaDeath(const Json& details)
    : dead(Looks(details), "perma_death"_sym, "perma_dead_heroes"_sym),
      condition(SafeRead::GetSymbol(details, "condition"_sym, "on_death"_sym)),
      reviveAtArea(SafeRead::Int(details, "revive_at_area"_sym, -1)),
      stayInPlay(SafeRead::Bool(details, "stay_in_play"_sym))
{
}

void PermaDeath::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    ActiveCampaignEventDispatcher& events = to.ActiveCampaign().EventDispatcher();
    // Any other condition subscribes to none of these events; heroes are then lost only through
    // direct calls of PermaKillHero.
    if (condition == "on_death"_sym)
        listen(events.HeroKilled, Bind<&PermaDeath::PermaKillHero>(this));
    else if (condition == "devourer_complete"_sym)
        listen(events.SpecialAttackCreated, Bind<&PermaDeath::SpecialAttackCreated>(this));
    else if (condition == "escort_overlap"_sym)
        listen(events.HeroReplacedByEscort, Bind<&PermaDeath::PermaKillHero>(this));
    // This check also keeps AreaCompleted from dividing by zero.
    if (reviveAtArea > 0) {
        listen(events.AreaCompleted, Bind<&PermaDeath::AreaCompleted>(this));
        listen(events.AreaCompletedOffline, Bind<&PermaDeath::AreaCompleted>(this));
    }

    QuellaneGameInstance& party = to.GameInstance();
    party.ObjectiveHandler().AdventureSpecificData().Set("stay_in_play"_sym, stayInPlay);
    party.IsDirty = true;
    dead.Begin(party, stayInPlay);
}

void PermaDeath::RemoveEffects()
{
    listen.Clear();
    dead.End();
    places.Clear();
}

void PermaDeath::PermaKillHero(ActiveCampaignData&, Hero& hero)
{
    // The slot must be read while the hero still stands in it, so before the hero is added to the
    // dead. Escorts and heroes without a slot get no entry, and AreaCompleted won't place them.
    if (hero.Slot() && !hero.IsEscort())
        places[&hero] = hero.SlotID();
    dead.Add(hero);
}

std::vector<std::int32_t> PermaDeath::GetRemovedHeroIDs() const
{
    // Reads the list saved with the party, under the same key that the constructor gives to
    // LostHeroes. Before the first ApplyEffects there is no party to ask, and the list is empty.
    return controller ? LostHeroes::GetSaved(controller->GameInstance(), "perma_dead_heroes"_sym)
                      : std::vector<std::int32_t>();
}

void PermaDeath::SpecialAttackCreated(
    ActiveCampaignData& campaign, Monster&, MonsterSpecialAttackHandler& attack, Hero* hero)
{
    // The hero is spared if the devourer dies first: its attack is then cancelled, and OnDone never called.
    if (hero && dynamic_cast<MonsterSpecialAttackDevourer*>(&attack))
        attack.OnDone.Add(Bind(this, [this, &campaign, devoured = Weak<Hero>(hero)] {
            // The hero is held weakly, as it may be gone by the time the attack is done.
            if (devoured)
                PermaKillHero(campaign, *devoured);
        }));
}

void PermaDeath::AreaCompleted(ActiveCampaignData&, AreaLevel& area)
{
    const QuellaneGameInstance& party = controller->GameInstance();
    std::int32_t before = area.Level() - 1;
    if (party.InOfflineProgress()) // a catch-up plays only some of the areas
        before = std::min(before, party.OfflineHandler()->HighestCompletedArea());
    // Compares how many multiples lie behind each level, so a skipped one counts too. With
    // reviveAtArea 50, area 100 after 99 gives 2 against 1 and revives. Offline, area 105 after 98
    // does as well, but 120 after 110 gives 2 against 2 and returns.
    if (area.Level() / reviveAtArea == before / reviveAtArea)
        return;
    const std::vector<FormationSlot*>& slots = controller->GetFormation().Slots();
    // Empties the notes for the next round, so that an old slot can't be used for a later death.
    const Dictionary<Hero*, std::int32_t> diedAt = std::exchange(places, {});
    for (Hero* const hero : dead.FreeAll()) {
        controller->GameInstance().HeroHandler().UpdateHeroBlocked(*hero); // an area change has blocked the dead, too
        const std::int32_t place = diedAt.Get(hero, -1);
        // A hero returns to its slot only if it is still benched, belongs to this party and the
        // noted slot exists and is open. The default −1 stands for no noted slot. The others are
        // freed and healed all the same, but stay where they are.
        if (hero->Benched() && hero->ActiveGameInstanceId == controller->GameInstance().GameInstanceId() && place >= 0
            && place < std::ssize(slots) && slots[std::size_t(place)]->Open())
            slots[std::size_t(place)]->Init(hero);
        hero->RestoreHealth(false);
    }
}

}
