/*
 * Looks for the strongest hero of the formation whenever a hero is placed or one in the formation
 * gains a level. Check does all the work: it leaves early unless the formation is full and holds
 * the three wanted heroes, then marks those who match the highest DPS. The marks and their number
 * are kept in the account's stats, so progress adds up over many formations.
 */
#include "game/effects/heroes/belvan/belvan_return_to_korvenholt_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

void BelvanReturnToKorvenholtHandler::AddEffect()
{
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&BelvanReturnToKorvenholtHandler::HeroPlaced>(this));
    listen(UserEvents().HeroLeveled, Bind<&BelvanReturnToKorvenholtHandler::HeroLeveled>(this));
}

void BelvanReturnToKorvenholtHandler::HeroPlaced(ActiveCampaignData&, Hero&, FormationSlot*, FormationSlot* to)
{
    // A hero who only leaves needs no check, since his empty slot would end it.
    if (to)
        Check();
}

void BelvanReturnToKorvenholtHandler::HeroLeveled(Hero& leveled)
{
    if (leveled.Slot())
        Check();
}

void BelvanReturnToKorvenholtHandler::Check()
{
    // The ID finds the hero in the formation, the symbol is the key of his mark in the stats.
    const std::pair<std::int32_t, Symbol> wanted[] = {{60, "belvan"_sym}, {8, "marveth"_sym}, {7, "gruvik"_sym}};
    UserStatHandler& stats = StatHandler();
    const std::vector<FormationSlot*>& slots = formation->Slots();
    // Stops once all three are marked. The test for full slots also lets the loop below use every
    // slot's hero without asking for null.
    if (stats.BelvanReturnToKorvenholt >= std::ssize(wanted) || !std::ranges::all_of(slots, &FormationSlot::HasHero))
        return;
    std::array<const Hero*, std::size(wanted)> heroes;
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        const FormationSlot* const slot = formation->GetSlotByHeroID(wanted[i].first);
        // One missing hero ends the check for all three, even if another of them is the strongest.
        if (!slot)
            return;
        heroes[i] = slot->GetHero();
    }
    Quad most = 0;
    for (const FormationSlot* const slot : slots)
        most = Quad::Max(most, slot->GetHero()->DPS());
    for (std::size_t i = 0; i < heroes.size(); ++i) {
        std::int32_t& isDone = stats.BelvanReturnToKorvenholtValdruns[wanted[i].second];
        // Heroes who share the highest DPS all pass, so one check can mark more than one.
        if (isDone != 0 || heroes[i]->DPS() != most)
            continue;
        // The mark keeps a hero from being counted again, so the number ends at three.
        isDone = 1;
        ++stats.BelvanReturnToKorvenholt;
        stats.StatChanged("BelvanReturnToKorvenholt"_sym);
    }
}

}
