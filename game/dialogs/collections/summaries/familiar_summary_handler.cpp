/*
 * Counts the familiars that the player owns and shows them on a page with filters and sorting.
 * Refresh works from the game's definitions and the user's data, without a record to read. Both
 * the counts and the page start from AvailableFamiliars, so they cover the same familiars. The
 * page calls FindShown for its content, and it must have been created by PopulateStatPanel before
 * InitStatPanel or LayoutStatPanel is called.
 */
#include "game/dialogs/collections/summaries/familiar_summary_handler.h"

#include "base/sort_key.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_item_panel.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_familiar_handler.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

constexpr std::int32_t opensAfterArea = 65; // or with the first familiar

// Familiars not available now are left out even if the player owns them, so they appear neither in
// the totals nor on the page. The result is a new vector, which callers may sort and shorten
// freely.
std::vector<FamiliarDef*> AvailableFamiliars()
{
    std::vector<FamiliarDef*> available;
    for (const Ref<FamiliarDef>& familiar : OstvarsGameDataSet::Instance().FamiliarDefines())
        if (familiar->IsAvailableNow)
            available.push_back(familiar);
    return available;
}

// Values that begin with "all_" let everything pass.
bool PassesFilter(const FamiliarDef& familiar, Symbol value)
{
    // The values of both filter groups are told apart here by name alone. One that isn't listed
    // falls through to true, so a new filter value does nothing until it gets a line of its own.
    return value == "source_gems"_sym      ? familiar.IsGemPurchase()
        : value == "source_premium"_sym    ? familiar.IsPremiumPurchase()
        : value == "source_wild_offer"_sym ? familiar.InFlashSales
        : value == "source_patrons"_sym    ? familiar.IsPatronShopItem()
        : value == "status_owned"_sym      ? familiar.IsOwned()
        : value == "status_unowned"_sym    ? !familiar.IsOwned()
                                           : true;
}

// The largest first, as filters expect it.
void SortFamiliars(std::vector<FamiliarDef*>& familiars, Symbol sort)
{
    // Every other sort, "sort_type_age" included, goes by id: a higher id stands for a newer
    // familiar.
    if (sort == "name"_sym)
        std::ranges::stable_sort(
            familiars, std::greater(), [](const FamiliarDef* familiar) { return base::SortKey(familiar->Name); });
    else
        std::ranges::stable_sort(familiars, std::greater(), [](const FamiliarDef* familiar) { return familiar->ID; });
}

}

std::string FamiliarSummaryHandler::PanelName() const
{
    return Text("collections_familiar_panel_name"_sym, "Familiar Collection");
}

std::string FamiliarSummaryHandler::ShortName() const
{
    return Text("collections_familiar_short_name"_sym, "Familiars");
}

std::string FamiliarSummaryHandler::Description() const
{
    return Text("collections_familiar_desc"_sym, "$amount Familiar Progress");
}

SummaryBoxLook FamiliarSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21800};
}

void FamiliarSummaryHandler::Refresh()
{
    Clear();
    const UserData& user = UserData::Instance();
    // Both conditions must hold to close the collection. Area 64 without a familiar keeps it
    // closed; area 65, or a single familiar at any area, opens it.
    SetDisabled(user.StatHandler().HighestAreaCompletedEver() < opensAfterArea
        && user.FamiliarHandler().FamiliarsByID().IsEmpty());
    CompletionSummaryData standard, all;
    // Each familiar counts in all, and in standard too unless it is premium; null marks the count
    // to skip. With 10 familiars, 3 of them premium, and 4 owned, 1 of them premium, standard
    // comes to 3 of 7 and all to 4 of 10.
    for (const FamiliarDef* const familiar : AvailableFamiliars())
        for (CompletionSummaryData* const counted : {&all, familiar->IsPremium ? nullptr : &standard})
            if (counted) {
                counted->Completed += familiar->IsOwned();
                ++counted->Total;
            }
    // Two stats under one name, told apart by the last argument: false for the standard familiars,
    // true for the count with the premium ones.
    AddProgressStat("collected_familiars"_sym, {}, standard.Completed, standard.Total, false);
    AddProgressStat("collected_familiars"_sym, {}, all.Completed, all.Total, true);
}

// --- Its page

void FamiliarSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page) {
        // Created once and kept for later openings. The values named here must match those in
        // PassesFilter, and "name" the one in SortFamiliars, or choosing them has no effect of its
        // own.
        page = New<CollectionItemPanel>(
            engine::FilterGroups{{"familiar_source"_sym,
                                     {"all_sources"_sym, "source_gems"_sym, "source_premium"_sym,
                                         "source_wild_offer"_sym, "source_patrons"_sym}},
                {"owned_status"_sym, {"all_familiars"_sym, "status_owned"_sym, "status_unowned"_sym}}},
            engine::SortKeys{"sort_type_age"_sym, "name"_sym}, Bind<&FamiliarSummaryHandler::FindShown>(this));
        page->Rings().Add(
            "collected_familiars"_sym, Text("collections_familiar_unlocked_desc"_sym, "Standard Familiars Unlocked"));
        page->Rings().Add(
            "premium"_sym, Text("collections_familiar_unlocked_premium_desc"_sym, "Premium Familiars Unlocked"));
    }
    panel.addChild(page);
}

void FamiliarSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowOwned(*this, "collected_familiars"_sym);
}

void FamiliarSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

std::vector<Collectible> FamiliarSummaryHandler::FindShown(const engine::FilterDisplayItem& filter) const
{
    // Filters first and sorts what is left, on the fresh vector from AvailableFamiliars.
    const std::vector<FamiliarDef*> shown = TitledSortFilters::FilterSortItems(
        AvailableFamiliars(), filter,
        [](std::vector<FamiliarDef*>& all, const Dictionary<Symbol, Symbol>& selected) {
            // Each group removes what doesn't pass, so a familiar must satisfy all groups at once:
            // "source_gems" with "status_unowned" leaves those sold for gems that the player still
            // lacks.
            for (const auto& [group, value] : selected)
                std::erase_if(all, [&](const FamiliarDef* familiar) { return !PassesFilter(*familiar, value); });
        },
        SortFamiliars);
    // Turns each definition into a Collectible and keeps the order.
    return {shown.begin(), shown.end()};
}

}
