/*
 * Tracks how many of the available heroes the player owns and how well they are equipped, and
 * keeps one HeroSummaryHandler per hero. Refresh creates and refreshes those handlers before it
 * computes the shared stats; Heroes looks them up, so it finds nothing before the first Refresh.
 * PopulateStatPanel must run before InitStatPanel and LayoutStatPanel, because it creates the page
 * they use.
 */
#include "game/dialogs/collections/summaries/hero_bench_summary_handler.h"

#include "base/text.h"
#include "engine/foundation/engine_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/collections/collection_heroes_panel.h"
#include "game/dialogs/collections/equipment_figures.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summaries/hero_summary_handler.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/completion/user_completion_handler.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

std::string HeroBenchSummaryHandler::PanelName() const
{
    return Text("collections_hero_bench_panel_name"_sym, "Valdrun Collection");
}

std::string HeroBenchSummaryHandler::ShortName() const
{
    return Text("collections_hero_bench_short_name"_sym, "Valdruns");
}

std::string HeroBenchSummaryHandler::Description() const
{
    return Text("collections_hero_bench_desc"_sym, "$amount Valdrun Progress");
}

SummaryBoxLook HeroBenchSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21797};
}

bool HeroBenchSummaryHandler::Disabled() const
{
    return !UserData::Instance().CompletionHandler().IsTutorialCompleted;
}

// --- Heroes

std::vector<HeroSummaryHandler*> HeroBenchSummaryHandler::Heroes() const
{
    // Goes by the current list of available heroes, so a handler kept for a hero who has left that
    // list is skipped, and a hero whom Refresh has not met yet is missing.
    std::vector<HeroSummaryHandler*> found;
    for (const Hero* const hero : UserData::Instance().HeroHandler().AvailableHeroes())
        if (HeroSummaryHandler* const known = heroes.Get(hero->Def().ID))
            found.push_back(known);
    return found;
}

// Builds the name from the number: year 3 gives year_valdruns_unlocked_3. Refresh records under
// the same names, so readers should ask here rather than spell them out.
Symbol HeroBenchSummaryHandler::StatOfYear(std::int32_t year)
{
    return Symbol(base::Concat("year_valdruns_unlocked_", year));
}

void HeroBenchSummaryHandler::Refresh()
{
    Clear();
    LockedDescription = Text("collections_category_after_adventure"_sym, "");
    const std::vector<Hero*>& available = UserData::Instance().HeroHandler().AvailableHeroes();
    for (Hero* const hero : available) {
        // The handler is made at the first refresh that meets the hero; later ones keep it, so
        // what was set on it, such as its description line, survives.
        Ref<HeroSummaryHandler>& summary = heroes[hero->Def().ID];
        if (!summary)
            summary = New<HeroSummaryHandler>(*hero);
        summary->Refresh();
    }
    const auto count = [&](auto isCounted) {
        std::int32_t owned = 0, all = 0;
        for (const Hero* const hero : available)
            if (isCounted(*hero)) {
                ++all;
                owned += hero->Owned;
            }
        return CompletionSummaryData{{}, owned, all};
    };
    const auto record = [this](Symbol stat, const CompletionSummaryData& of) {
        AddProgressStat(stat, of.Value, of.Completed, of.Total, false);
    };
    record("valdruns_unlocked"_sym, count([](const Hero&) { return true; }));
    record(
        "evergreen_valdruns_unlocked"_sym, count([](const Hero& hero) { return hero.Def().HasTag("evergreen"_sym); }));
    // Years are tried from y1 on until a tag has no available hero. With heroes tagged y1, y2 and
    // y4, years 1 and 2 are recorded and the loop ends at y3, so year 4 gets no stat.
    for (std::int32_t year = 1;; ++year) {
        const Symbol tag(base::Concat("y", year));
        const CompletionSummaryData ofYear = count([&](const Hero& hero) { return hero.Def().HasTag(tag); });
        if (ofYear.Total == 0)
            break;
        record(StatOfYear(year), ofYear);
    }
    // Compares with "at least Epic", so a hero whose minimum is Legendary counts too.
    const auto fullEpic = std::ranges::count_if(
        available, [](const Hero* hero) { return hero->GetHeroMinLootRarity() >= Rarity::Epic; });
    record("heroes_full_epic"_sym, {{}, std::int32_t(fullEpic), std::int32_t(available.size())});
    const EquipmentFigures worn(available);
    record("all_loot_avg_rarity"_sym, {worn.AverageRarity});
    record("all_loot_avg_ilevel"_sym, {std::int32_t(worn.AverageItemLevel)});
}

// --- Their page

void HeroBenchSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionHeroesPanel>(*this);
    // Bound again at each opening, since the kept page may be put into a different panel.
    page->FillBox = Bind<&StatPanel::FillBoxItem>(&panel);
    if (engine::IsConsole()) {
        panel.OnPageButton = Bind<&CollectionHeroesPanel::ButtonPressed>(page);
        panel.OnPageAxis = Bind<&CollectionHeroesPanel::StickMoved>(page);
    }
    panel.addChild(page);
}

void HeroBenchSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress();
}

void HeroBenchSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
