/*
 * Sums up one hero as stats: his unlocked feats, his skins and the rarity of what he wears.
 * Refresh recomputes them, while SetDescriptionType picks the line that BoxLook passes on as the
 * subtitle. PopulateStatPanel makes a new page for each opening and hands it to the panel;
 * InitStatPanel and LayoutStatPanel then reach it through a weak reference, so they need that page
 * to be still in place.
 */
#include "game/dialogs/collections/summaries/hero_summary_handler.h"

#include "base/text.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_hero_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/event_overview_handler.h"
#include "game/dialogs/collections/summaries/event_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

// Falls back to evergreen when there is no event handler, when no event is found for the hero or
// when the year is not above 0. In the default text, an event of year 2 gives its short name
// followed by "Year 2".
std::string OriginOf(HeroDef& hero)
{
    if (UserData::Instance().CompletionHandler().GetHandler<EventOverviewHandler>())
        if (const auto [event, year] = EventOverviewHandler::FindEventHeroOrigin(hero); event && year > 0)
            return Text("collections_hero_origin_event"_sym, "$eventName Year $year",
                {{"$eventName", event->ShortName()}, {"$year", year}});
    return Text("collections_hero_origin_evergreen"_sym, "Evergreen");
}

}

HeroSummaryHandler::HeroSummaryHandler(Hero& hero) : hero(hero) { }

Symbol HeroSummaryHandler::ReferenceName() const
{
    return Symbol(base::Concat(hero.Def().ID));
}

std::string HeroSummaryHandler::PanelName() const
{
    return Text("collections_hero_panel_name"_sym, "$heroName Completion", {{"$heroName", ShortName()}});
}

std::string HeroSummaryHandler::ShortName() const
{
    return hero.Def().Name();
}

SummaryBoxLook HeroSummaryHandler::BoxLook() const
{
    return {.Hero = &hero, .Subtitle = line, .ShowsProgress = false, .HasChains = true};
}

bool HeroSummaryHandler::Disabled() const
{
    return !hero.Owned;
}

// The text is made here and stored, so BoxLook shows the new line only when it is called
// afterwards. None leaves it empty.
void HeroSummaryHandler::SetDescriptionType(DescriptionType to)
{
    line = to == DescriptionType::Slot
        ? Text("collections_hero_origin_seat"_sym, "Seat $seat", {{"$seat", hero.Def().SeatID}})
        : to == DescriptionType::ReleaseDate ? OriginOf(hero.Def())
                                             : std::string();
}

void HeroSummaryHandler::Refresh()
{
    Clear();
    const std::int32_t id = hero.Def().ID;
    const UserFeatHandler& feats = UserData::Instance().FeatHandler();
    const auto unlocked = std::int32_t(feats.GetHeroUnlockedFeats(id).size());
    const auto locked = std::int32_t(feats.GetHeroLockedFeats(id).size());
    AddProgressStat("feats_unlocked"_sym, {}, unlocked, unlocked + locked, false);

    std::int32_t owned = 0, all = 0;
    // A skin shown only to its owners is left out of both numbers, even when it is unlocked, so it
    // neither helps nor hinders completion.
    for (const HeroSkinDef* const skin : OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(id))
        if (!skin->ShowOnlyIfOwned()) {
            ++all;
            owned += skin->IsSkinUnlocked();
        }
    AddProgressStat("skins_unlocked"_sym, {}, owned, all, false);

    // Each stat counts its rarity and better, so legendaries count as epics too: three epic and
    // two legendary items give 5 epics and 2 legendaries, each out of LootSlots.
    for (const auto& [stat, least] :
        {std::pair("epics_unlocked"_sym, Rarity::Epic), std::pair("legendaries_unlocked"_sym, Rarity::Legendary)}) {
        const auto worn
            = std::ranges::count_if(hero.Loot(), [&](const LootDef* item) { return item->RarityValue() >= least; });
        AddProgressStat(stat, {}, std::int32_t(worn), UserLootHandler::LootSlots, false);
    }
}

// --- His page

void HeroSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    // The local Ref keeps the page alive until the panel has it as a child, since the member is
    // only weak.
    const auto made = New<CollectionHeroPanel>(hero);
    panel.addChild(made);
    page = made;
}

void HeroSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress(*this);
}

void HeroSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
