/*
 * Counts the player's unlocked feats against the available ones, in total and by source, and feeds
 * the result to the feat collection page. Refresh builds the stats, with IsFrom deciding which
 * source stats a feat belongs to. The page is created by the first PopulateStatPanel and reused
 * afterwards; InitStatPanel and LayoutStatPanel dereference it and so must come later.
 */
#include "game/dialogs/collections/summaries/feat_summary_handler.h"

#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/collection_feat_panel.h"
#include "game/dialogs/collections/stat_panel.h"
#include "game/dialogs/collections/summary_box_item.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"

namespace game
{

std::string FeatSummaryHandler::PanelName() const
{
    return Text("collections_feat_panel_name"_sym, "Feat Collection");
}

std::string FeatSummaryHandler::ShortName() const
{
    return Text("collections_feat_short_name"_sym, "Feats");
}

std::string FeatSummaryHandler::Description() const
{
    return Text("collections_feat_desc"_sym, "$amount Feat Progress");
}

SummaryBoxLook FeatSummaryHandler::BoxLook() const
{
    return {.IconGraphicID = 21801};
}

// A feat that is unavailable or has no sources belongs nowhere, not even to source_other. One with
// a chest source and another that costs 500 is from both source_chests and source_gems, but not
// from source_other. A symbol other than the three compared here is answered as if it were
// source_patrons.
bool FeatSummaryHandler::IsFrom(const HeroFeatDef& feat, Symbol source)
{
    const auto has = [&](auto isWanted) { return std::ranges::any_of(feat.Sources, isWanted); };
    const bool chests = has([](const Ref<FeatSource>& each) { return each->IsChest(); });
    const bool gems = has([](const Ref<FeatSource>& each) { return each->GetCost().Amount > 0; });
    const bool patrons = has([](const Ref<FeatSource>& each) { return each->IsPatron(); });
    if (!feat.IsAvailable || feat.Sources.empty())
        return false;
    if (source == "source_other"_sym)
        return !chests && !gems && !patrons;
    return source == "source_chests"_sym ? chests : source == "source_gems"_sym ? gems : patrons;
}

void FeatSummaryHandler::Refresh()
{
    Clear();
    Set<const HeroFeatDef*> owned;
    for (const HeroFeatDef* const feat : UserData::Instance().FeatHandler().UnlockedFeats())
        owned.Add(feat);
    // Looks at all unlocked feats, so an unlocked one that is not available still enables the
    // collection, though the counts below leave it out.
    SetDisabled(owned.IsEmpty());
    // Both numbers come from the same filtered feats, so unlocked cannot exceed all.
    const auto count = [&](Symbol stat, auto isCounted) {
        std::int32_t unlocked = 0, all = 0;
        for (const Ref<HeroFeatDef>& feat : OstvarsGameDataSet::Instance().HeroFeatDefines())
            if (isCounted(*feat)) {
                ++all;
                unlocked += owned.Contains(feat.Get());
            }
        AddProgressStat(stat, {}, unlocked, all, false);
    };
    count("feats_unlocked"_sym, [](const HeroFeatDef& feat) { return feat.IsAvailable; });
    for (const auto& [stat, source] :
        {std::pair("chest_feats"_sym, "source_chests"_sym), std::pair("gem_feats"_sym, "source_gems"_sym),
            std::pair("patron_feats"_sym, "source_patrons"_sym), std::pair("other_feats"_sym, "source_other"_sym)})
        count(stat, [&](const HeroFeatDef& feat) { return IsFrom(feat, source); });
}

void FeatSummaryHandler::PopulateStatPanel(StatPanel& panel)
{
    if (!page)
        page = New<CollectionFeatPanel>();
    panel.addChild(page);
}

void FeatSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    page->ShowProgress(*this);
}

void FeatSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height)
{
    page->Layout(width, height);
}

}
