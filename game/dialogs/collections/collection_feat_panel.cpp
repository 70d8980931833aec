/*
 * Shows how many feats are unlocked, by source, above a grid of feat tiles that can be filtered
 * and sorted. Layout finds the tile size and calls Refresh, as does a change of filter or sort
 * order. Refresh passes the result of FindShown to the list, which has FillTile set up pooled
 * tiles. FindShown starts from the feats of the chosen ownership, then narrows and sorts them.
 */
#include "game/dialogs/collections/collection_feat_panel.h"

#include "base/log.h"
#include "base/sort_key.h"
#include "base/text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "engine/ui/lists/filter_panel.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/feat_item_box.h"
#include "game/dialogs/collections/list_frame.h"
#include "game/dialogs/collections/progress_rings.h"
#include "game/dialogs/collections/summaries/feat_summary_handler.h"
#include "game/dialogs/hero/hero_feats_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/widgets/titled_sort_filters.h"

namespace game
{

namespace
{

constexpr float leastTileWidth = 240; // at full size
constexpr float tileHeight = 0.85f; // as part of its width
constexpr std::int32_t filterWidth = 300;

// Unavailable feats are listed only among the missing or the unlocked ones.
std::vector<HeroFeatDef*> FeatsBy(Symbol owned)
{
    const UserFeatHandler& user = UserData::Instance().FeatHandler();
    if (owned == "only_unowned"_sym)
        return user.LockedFeats();
    if (owned == "only_owned"_sym)
        return user.UnlockedFeats();
    std::vector<HeroFeatDef*> available;
    // With neither ownership chosen, the feats come from the game's definitions and not from the
    // user's lists.
    for (const Ref<HeroFeatDef>& feat : OstvarsGameDataSet::Instance().HeroFeatDefines())
        if (feat->IsAvailable)
            available.push_back(feat);
    return available;
}

std::string FirstEffect(const HeroFeatDef* feat)
{
    // A feat without effects gets an empty text, which counts as smaller than the others. Only the
    // first effect matters to the order.
    return feat->FeatEffects.empty() ? std::string()
                                     : SafeRead::GetString(feat->FeatEffects.front()->EffectData, "effect_string"_sym);
}

// The largest first, as filters expect it.
void SortFeats(std::vector<HeroFeatDef*>& feats, Symbol sort)
{
    if (sort == "feat_sort_default"_sym)
        std::ranges::stable_sort(feats, [](const HeroFeatDef* a, const HeroFeatDef* b) {
            // Both parts run backwards to put the largest first: heroes 1, 3, 2 become 3, 2, 1,
            // and within a hero the arguments of SortFeats are swapped. Feats that compare as
            // equal keep their order, as the sort is stable.
            return a->HeroID == b->HeroID ? HeroFeatsDisplay::SortFeats(*b, *a) < 0 : a->HeroID > b->HeroID;
        });
    else if (sort == "name"_sym)
        std::ranges::stable_sort(
            feats, std::greater(), [](const HeroFeatDef* feat) { return base::SortKey(feat->Name); });
    else if (sort == "sort_rarity"_sym)
        std::ranges::stable_sort(feats, std::greater(), &HeroFeatDef::Rarity);
    else if (sort == "sort_effect"_sym)
        std::ranges::stable_sort(feats, std::greater(), FirstEffect);
    else
        base::Log::Warning(base::Concat("Unknown sort order '", sort.Text(), "'"));
}

}

CollectionFeatPanel::CollectionFeatPanel()
    : rings(New<ProgressRings>()),
      list(New<engine::ConsoleScrollWindow<HeroFeatDef*, FeatItemBox>>()),
      frame(New<ListFrame>(*list))
{
    IsGamepadTraversible = true;
    addChild(rings);
    rings->Add("feats_unlocked"_sym, game::Text("collections_feat_unlocked_desc"_sym, "Feats Unlocked"));
    rings->Add("chest_feats"_sym, game::Text("collections_feat_chest_unlocked_desc"_sym, "Chest Feats Unlocked"));
    rings->Add("gem_feats"_sym, game::Text("collections_feat_gem_unlocked_desc"_sym, "Gem Feats Unlocked"));
    rings->Add("patron_feats"_sym, game::Text("collections_feat_patron_unlocked_desc"_sym, "Patron Feats Unlocked"));
    rings->Add("other_feats"_sym, game::Text("collections_feat_other_unlocked_desc"_sym, "Other Feats Unlocked"));
    list->LendFromPool(Bind<&CollectionFeatPanel::FillTile>(this));
    addChild(frame);
    // The same method answers changes of the filter and of the sort order, since either one means
    // finding the feats anew.
    filter = New<engine::FilterPanel>(
        engine::FilterGroups{{"filter_owned"_sym, {"all_ownership"_sym, "only_unowned"_sym, "only_owned"_sym}},
            {"filter_source"_sym,
                {"all_sources"_sym, "source_gems"_sym, "source_chests"_sym, "source_patrons"_sym, "source_other"_sym}}},
        engine::SortKeys{"feat_sort_default"_sym, "sort_rarity"_sym, "sort_effect"_sym, "name"_sym},
        Bind<&CollectionFeatPanel::Refresh>(this), Bind<&CollectionFeatPanel::Refresh>(this));
    addChild(filter);
}

void CollectionFeatPanel::ShowProgress(const FeatSummaryHandler& feats)
{
    rings->Update(feats, true); // nothing of it is sold
}

std::vector<HeroFeatDef*> CollectionFeatPanel::FindShown() const
{
    // Ownership is settled first, by the choice of the starting list, so the filter function below
    // has only the source left to check.
    std::vector<HeroFeatDef*> shown = TitledSortFilters::FilterSortItems(
        FeatsBy(filter->GetFilterStateByName("filter_owned"_sym)), *filter,
        [](std::vector<HeroFeatDef*>& feats, const Dictionary<Symbol, Symbol>& selected) {
            const Symbol source = selected.Get("filter_source"_sym);
            std::erase_if(feats, [&](const HeroFeatDef* feat) {
                // Feats without a hero ID of at least 1 are dropped whatever the filter says. The
                // source is looked at only if one is chosen.
                return feat->HeroID < 1 || (source != "all_sources"_sym && !FeatSummaryHandler::IsFrom(*feat, source));
            });
        },
        SortFeats);
    // Removing feats after sorting doesn't disturb the order of those that stay.
    std::erase_if(shown, [](const HeroFeatDef* feat) { return !feat->ShowUnlocked(); });
    return shown;
}

void CollectionFeatPanel::Refresh()
{
    // Before the first Layout the tiles have no width, so there is nothing to fill yet.
    if (tileSize.x > 0)
        list->SetItems(FindShown(), std::int32_t(tileSize.x), std::int32_t(tileSize.y));
}

void CollectionFeatPanel::FillTile(FeatItemBox& tile, HeroFeatDef* const& feat) const
{
    // Tiles are used again for other feats, so both the feat and the size are set each time.
    tile.Init(*feat);
    tile.Layout(tileSize.x, tileSize.y);
}

void CollectionFeatPanel::Layout(std::int32_t width, std::int32_t height)
{
    // Works from the inside out: the rings take their part of the panel, the frame gets the area
    // that remains, and the tile width comes from that.
    tileSize.x = frame->Layout(rings->Layout(width, height), leastTileWidth);
    // Follows from the width and is rounded down: a tile 250 wide is 212 high.
    tileSize.y = std::floor(tileSize.x * tileHeight);
    filter->Layout(filterWidth);
    frame->PlaceAbove(filter);
    // Comes last because it hands the new tile size to the list.
    Refresh();
}

}
