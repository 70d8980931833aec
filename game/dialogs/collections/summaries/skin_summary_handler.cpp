/*
 * Tracks which hero skins the player has and shows them in a page with filters and sorting.
 * Refresh counts from the definitions and the unlocked state, once without and once with premium
 * skins, and files both results as stats. The page is made at its first opening and calls back to
 * FindShown for the skins that match the chosen filter. Counting and listing both start from
 * AvailableSkins, so skins that aren't available appear in neither.
 */
#include "game/dialogs/collections/summaries/skin_summary_handler.h"

#include "base/sort_key.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_item_panel.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

std::vector<HeroSkinDef*> AvailableSkins()
{
    std::vector<HeroSkinDef*> available;
    for (const Ref<HeroSkinDef>& skin : OstvarsGameDataSet::Instance().HeroSkinDefines())
        if (skin->IsAvailable)
            available.push_back(skin);
    return available;
}

bool IsOwned(const HeroSkinDef& skin)
{
    return UserData::Instance().HeroHandler().GetUnlockedHeroSkins(skin.HeroID).Contains(skin.ID);
}

std::string HeroNameOf(const HeroSkinDef* skin)
{
    // A skin whose hero isn't defined gets an empty name, so it can still be sorted.
    const HeroDef* const hero = OstvarsGameDataSet::Instance().GetHeroDefByID(skin->HeroID);
    return hero ? hero->Name() : std::string();
}

// The largest first, as filters expect it.
void SortSkins(std::vector<HeroSkinDef*>& skins, Symbol sort)
{
    // "sort_type_age" has no branch of its own and ends in the last one, which puts the highest id
    // first. The sorts are stable, so skins of the same hero keep the order they came in.
    if (sort == "sort_hero_id"_sym)
        std::ranges::stable_sort(skins, std::greater(), &HeroSkinDef::HeroID);
    else if (sort == "sort_skin_name"_sym)
        std::ranges::stable_sort(
            skins, std::greater(), [](const HeroSkinDef* skin) { return base::SortKey(skin->Name); });
    else if (sort == "hero_name"_sym)
        std::ranges::stable_sort(
            skins, std::greater(), [](const HeroSkinDef* skin) { return base::SortKey(HeroNameOf(skin)); });
    else
        std::ranges::stable_sort(skins, std::greater(), [](const HeroSkinDef* skin) { return skin->ID; });
}

}

std::string SkinSummaryHandler::PanelName() const
{
    return Text("collections_skin_panel_name"_sym, "Skin Collection");
}

std::string SkinSummaryHandler::ShortName() const
{
    return Text("collections_skin_short_name"_sym, "Skins");
}

std::string SkinSummaryHandler::Description() const
{
    return Text("collections_skin_desc"_sym, "$amount Skin Progress");
}

SummaryBoxLook SkinSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21807};
}

void SkinSummaryHandler::Refresh()
{
    Clear();
    // With premium set, standard skins count too. Three standard skins, one unlocked, and two
    // premium ones, one unlocked, give 1/3 and then 2/5. The sets count each hero once however
    // many skins he has, and a hero counts only if a skin of his is part of the pass.
    const auto count = [this](bool premium) {
        Set<std::int32_t> dressed, heroes;
        std::int32_t unlocked = 0, all = 0;
        for (const HeroSkinDef* const skin : AvailableSkins()) {
            if (skin->IsPremium && !premium)
                continue;
            ++all;
            heroes.Add(skin->HeroID);
            if (skin->IsSkinUnlocked()) {
                ++unlocked;
                dressed.Add(skin->HeroID);
            }
        }
        AddProgressStat("skins_owned"_sym, {}, unlocked, all, premium);
        AddProgressStat(
            "heros_min_one_skin"_sym, {}, std::int32_t(dressed.Count()), std::int32_t(heroes.Count()), premium);
        return unlocked;
    };
    count(false);
    // The wider pass decides, so a player whose only skin is premium still gets the category.
    SetDisabled(count(true) == 0);
}

// --- Its page

void SkinSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page) {
        // The status symbols must match those FindShown tests, and the sort keys those of
        // SortSkins. The page holds a callback to this handler.
        page = New<CollectionItemPanel>(
            engine::FilterGroups{{"owned_status"_sym, {"all_skins"_sym, "status_owned"_sym, "status_unowned"_sym}}},
            engine::SortKeys{"sort_type_age"_sym, "sort_hero_id"_sym, "sort_skin_name"_sym, "hero_name"_sym},
            Bind<&SkinSummaryHandler::FindShown>(this));
        page->Rings().Add("skins_owned"_sym, Text("collections_skin_unlocked_desc"_sym, "Standard Skins Unlocked"));
        page->Rings().Add("premium"_sym, Text("collections_skin_unlocked_premium_desc"_sym, "Premium Skins Unlocked"));
        page->Rings().Add("heros_min_one_skin"_sym,
            Text("collections_skin_min_unlocked_desc"_sym, "Valdruns With At Least One Skin"));
    }
    panel.addChild(page);
}

void SkinSummaryHandler::InitStatPanel(StatPanel&, bool premium)
{
    // ShowOwned is told only the name of the skins' stat, so the ring for the heroes is filled
    // separately, with the stat for the panel's premium setting.
    page->ShowOwned(*this, "skins_owned"_sym);
    if (const CompletionSummaryData* const heroes = GetProgressStat("heros_min_one_skin"_sym, premium))
        page->Rings().Show("heros_min_one_skin"_sym, *heroes);
}

void SkinSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

std::vector<Collectible> SkinSummaryHandler::FindShown(const engine::FilterDisplayItem& filter) const
{
    std::vector<HeroSkinDef*> skins = AvailableSkins();
    // Refresh still counts these skins, so the page can list fewer than the total says.
    std::erase_if(skins, [](const HeroSkinDef* skin) { return skin->BaseGraphicID() == 0; }); // nothing to look at
    const std::vector<HeroSkinDef*> shown = TitledSortFilters::FilterSortItems(
        std::move(skins), filter,
        [](std::vector<HeroSkinDef*>& all, const Dictionary<Symbol, Symbol>& selected) {
            const Symbol status = selected.Get("owned_status"_sym);
            // Removes skins whose ownership differs from what is asked: for "status_owned" those
            // not owned, for "status_unowned" those owned. With "all_skins" nothing is removed.
            if (status != "all_skins"_sym)
                std::erase_if(
                    all, [&](const HeroSkinDef* skin) { return IsOwned(*skin) != (status == "status_owned"_sym); });
        },
        SortSkins);
    return {shown.begin(), shown.end()};
}

}
