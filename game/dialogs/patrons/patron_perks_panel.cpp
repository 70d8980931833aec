/*
 * Lists a patron's perk tiers beneath a summary of his influence and lets the account buy perks or
 * reset them. Show, Layout, a purchase and a reset all end in Refresh, which reads the state
 * afresh from the patron and his perks. Rows are made once and reused, and the scroll list is
 * rebuilt only when its rows or their heights change. Refresh does nothing until Layout has given
 * a width.
 */
#include "game/dialogs/patrons/patron_perks_panel.h"

#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_perk_def.h"
#include "game/dialogs/patrons/influence_summary_display.h"
#include "game/dialogs/patrons/patron_perk_tier_display.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_patron_handler.h"

namespace game
{

namespace
{

constexpr float border = 8;
constexpr std::int32_t gap = 8;

UserPatronHandler& Patrons()
{
    return UserData::Instance().PatronHandler();
}

}

PatronPerksPanel::PatronPerksPanel()
    : summary(New<InfluenceSummaryDisplay>()),
      frame(engine::AddPanel(*this, "FancyInnerContainerBox")),
      localHeader(engine::AddLabel(*this, game::Text("LOCAL_TEXT"_sym, "Local"), "Zhavarr20", {.outlined = true})),
      globalHeader(engine::AddLabel(*this, game::Text("GLOBAL_TEXT"_sym, "Global"), "Zhavarr20", {.outlined = true})),
      list(New<engine::ScrollWindow<PatronPerkTierDisplay*, PatronPerkTierDisplay>>())
{
    addChild(summary);
    list->DisplayItemSource = Bind<&PatronPerksPanel::Lend>(this);
    list->DisplayItemReturn = Bind<&PatronPerksPanel::TakeBack>(this);
    addChild(list);
    if (engine::IsConsole())
        list->ShowWhole();
}

void PatronPerksPanel::Show()
{
    Refresh();
    list->SetScrollPercent(0, true);
}

void PatronPerksPanel::Layout(std::int32_t toWidth, std::int32_t height)
{
    // Set before the Refresh below, which would return at once with a width of 0.
    width = toWidth;
    const float top = InfluenceSummaryDisplay::BaseHeight + border;
    frame->SetPosition({0, top});
    frame->SetWidth(float(width));
    frame->SetHeight(float(height) - top);
    const float headerHeight = std::ceil(localHeader->TextHeight()) + border;
    list->SetPosition({border, top + border + headerHeight});
    list->Layout(width - 2 * std::int32_t(border), height - std::int32_t(top + 2 * border + headerHeight), 1, {0, gap});
    // Read after the list's layout. A scroll width of 650 gives two columns of (650 - 50) / 2 =
    // 300, with the headers centred over x 58 to 358 and 358 to 658.
    const float column = float(list->GetScrollWidth() - PatronPerkTierDisplay::BaseLeftSideWidth) / 2;
    const float left = border + PatronPerkTierDisplay::BaseLeftSideWidth;
    engine::Arrangement(localHeader).PlaceInMiddleOf({left, top + border, column, headerHeight});
    engine::Arrangement(globalHeader).PlaceInMiddleOf({left + column, top + border, column, headerHeight});
    Refresh();
}

std::int32_t PatronPerksPanel::FullHeight() const
{
    // From the panel's top to the end of the rows, in view or not, with a border beneath.
    return std::int32_t(list->Y() + border) + list->ScrollPane().FullLength();
}

void PatronPerksPanel::Refresh()
{
    if (width == 0)
        return;
    summary->Init(game::Text("INFLUENCE_TEXT"_sym, "Influence"), patron->InfluenceGraphicID, patron->Name,
        patron->InfluenceCurrentAmount, patron->InfluenceTotalSpent, Bind<&PatronPerksPanel::ResetClicked>(this));
    summary->Layout(width, InfluenceSummaryDisplay::BaseHeight);
    RefreshTiers();
}

void PatronPerksPanel::RefreshTiers()
{
    const std::vector<PatronPerkDef*> perks = Patrons().GetPatronPerks(patron->ID);
    // Gives the first perk of the tier that passes the test, or null, for which the row hides that
    // card.
    const auto find = [&](std::int32_t tier, bool (PatronPerkDef::*isWanted)() const) {
        const auto found = std::ranges::find_if(
            perks, [&](const PatronPerkDef* perk) { return perk->TierID == tier && (perk->*isWanted)(); });
        return found == perks.end() ? nullptr : *found;
    };
    const std::int32_t rowWidth = list->GetScrollWidth() - list->ScrollBarWidth() - 4;
    std::vector<PatronPerkTierDisplay*> shown;
    for (std::int32_t tier = 1; tier <= patron->PerkTierNumber(); ++tier) {
        // Tiers count from 1 and the stored rows from 0. The store only grows: a patron with fewer
        // tiers leaves the surplus rows unlisted, ready for a later one.
        if (std::size_t(tier) > tiers.size())
            tiers.push_back(New<PatronPerkTierDisplay>());
        PatronPerkTierDisplay* const row = shown.emplace_back(tiers[std::size_t(tier - 1)]);
        row->Init(controller->GameInstance(), *patron, tier, find(tier, &PatronPerkDef::IsLocal),
            find(tier, &PatronPerkDef::IsGlobal), Bind<&PatronPerksPanel::PurchaseClicked>(this));
        row->Layout(rowWidth);
    }
    // Rows stay where they are while their buttons are held.
    const auto entries = list->ScrollPane().Items();
    // The contents are already up to date here; only another number, order or height of rows calls
    // for a rebuild. When a purchase opens a tier, say, its row shrinks from 150 to 110 and the
    // rows below it have to move up.
    if (!std::ranges::equal(entries, shown, [](const auto* entry, const PatronPerkTierDisplay* row) {
            return entry->Data() == row && entry->Height() == row->Height();
        })) {
        list->Clear();
        for (PatronPerkTierDisplay* const row : shown)
            list->AddItem(row, rowWidth, std::int32_t(row->Height()));
        list->Refresh();
    }
}

void PatronPerksPanel::PurchaseClicked(PatronPerkDef& perk, engine::DrawableButton& clicked)
{
    // The purchase comes before Refresh, so that the rows and the summary show its result.
    Patrons().PurchasePatronPerk(perk);
    clicked.EndHighlightFade();
    Refresh();
}

void PatronPerksPanel::ResetClicked()
{
    Patrons().ResetPatronPerks(*patron);
    // Show rather than Refresh, so that the list also goes back to the top.
    Show();
}

// The panel keeps its items, in view or not.
Ref<PatronPerkTierDisplay> PatronPerksPanel::Lend(PatronPerkTierDisplay* const& tier)
{
    return tier;
}

}
