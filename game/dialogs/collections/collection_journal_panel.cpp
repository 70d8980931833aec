/*
 * Shows the scenes of one adventure as a scrolling list of journal entries in a titled frame, or a
 * line of text if there are none. Layout places the frame, title and list and works out the width
 * of an entry. Show then measures each scene at that width and adds it to the list with its own
 * height, so Layout has to come first. FillEntry serves both the measuring and the pooled entries
 * on screen, which keeps their heights in agreement.
 */
#include "game/dialogs/collections/collection_journal_panel.h"

#include "engine/ui/kit.h"
#include "engine/ui/scroll/console_scroll_window.h"
#include "game/defs/campaigns/cinematic_def.h"
#include "game/dialogs/collections/area_journal_entry_display.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr float margin = 24; // at full size
constexpr float entryGap = 34;

}

CollectionJournalPanel::CollectionJournalPanel(std::string_view adventure)
    : frame(engine::AddPanel(*this, "BGStandard")),
      title(engine::AddLabel(*this, adventure, DataSummaryUtils::ScaledFont("Zhavarr26"), {.outlined = true})),
      list(New<engine::ConsoleScrollWindow<Scene, AreaJournalEntryDisplay>>()),
      measured(New<AreaJournalEntryDisplay>()),
      emptyText(engine::AddLabel(*this,
          game::Text("collections_journal_empty"_sym, "Nobody kept a journal here. There was enough to do."),
          "Zhavarr24", {.color = CollectionColors::BoxItemHighlightBlue}))
{
    emptyText->SetVisible(false);
    IsGamepadTraversible = true;
    list->SnaplessScroll = true;
    list->Reactive = true;
    list->LendFromPool(Bind<&CollectionJournalPanel::FillEntry>(this));
    addChild(list);
}

void CollectionJournalPanel::Layout(std::int32_t width, std::int32_t height)
{
    const float edge = std::floor(margin * DataSummaryUtils::ElementScale(1));
    const Vector2 size{float(width) - 2 * edge, float(height) - 2 * edge};
    frame->SetPosition({edge, edge});
    frame->SetWidth(size.x);
    frame->SetHeight(size.y);
    // The fonts are scaled before the title is measured, since its width centres it and its height
    // decides where the list starts.
    DataSummaryUtils::ScaleFont(*title, "Zhavarr26");
    DataSummaryUtils::ScaleFont(*emptyText, "Zhavarr24");
    title->SetPosition({std::floor((float(width) - title->TextWidth()) / 2), 2 * edge});
    const float top = title->Y() + std::ceil(title->TextHeight()) + edge / 2;
    const float room = size.x - 4 * edge;
    // The list is inset by three edges on both sides, and an entry also leaves room for the scroll
    // bar and one more edge. With a width of 1000 and an edge of 24, room is 952 - 96 = 856, and
    // an entry gets 832 less the scroll bar.
    entryWidth = std::int32_t(room) - list->ScrollBarWidth() - std::int32_t(edge);
    list->SetPosition({3 * edge, top});
    list->Layout(std::int32_t(room), std::int32_t(float(height) - top - 2 * edge), 1, {0, entryGap});
}

void CollectionJournalPanel::Show(const Dictionary<std::int32_t, Ref<CinematicDef>>& scenes)
{
    emptyText->SetVisible(scenes.IsEmpty());
    // Centred in the frame, whose position and size come from Layout.
    engine::Arrangement(emptyText).PlaceInMiddleOf({frame->X(), frame->Y(), frame->Width(), frame->Height()});
    list->Clear();
    for (const auto& [area, said] : scenes) {
        // The one spare entry is refilled for each scene just to learn its height, which is
        // rounded up so that no part of a pixel is cut off.
        FillEntry(*measured, {area, said});
        list->AddItem({area, said}, entryWidth, std::int32_t(std::ceil(measured->Height())));
    }
    list->Refresh();
    // New scenes start at the top, wherever the previous ones were scrolled to.
    list->SetScrollPercent(0, true);
}

void CollectionJournalPanel::FillEntry(AreaJournalEntryDisplay& entry, const Scene& scene) const
{
    entry.Init(*scene.said, scene.area);
    entry.Layout(float(entryWidth));
}

}
