/*
 * Lists the change log in a scroll window that borrows its entries from a shared pool. Layout
 * sorts the definitions and registers each with its height; GetItem later fills a pooled entry for
 * a definition and ReturnItem gives it back. Both steps use entryWidth, so a shown entry is as
 * high as the one that was measured.
 */
#include "game/dialogs/info/changelog_list.h"

#include "engine/foundation/object_pool.h"
#include "game/defs/features/change_log_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/info/changelog_entry.h"

namespace game
{

namespace
{

using Entries = engine::SharedPool<ChangelogEntry>;
constexpr std::int32_t maskLayer = 8;

}

ChangelogList::ChangelogList() : ScrollWindow({.maskLayer = maskLayer, .consoleHideBar = false}) { }

void ChangelogList::Layout(std::int32_t width, std::int32_t height)
{
    constexpr Vector2 gap{0, 10};
    ScrollWindow::Layout(width, height, 1, gap);
    entryWidth = width - ScrollBarWidth();
    const auto& all = OstvarsGameDataSet::Instance().ChangeLogDefines();
    // Reversed before the stable sort, so among equal timestamps the later definition comes first:
    // A(5), B(7), C(5) becomes B, C, A.
    std::vector<const ChangeLogDef*> newestFirst(all.rbegin(), all.rend());
    std::ranges::stable_sort(newestFirst, std::greater(), &ChangeLogDef::Timestamp);
    // Without this a second Layout would add the definitions again.
    Clear();
    // One entry outside the pool serves to measure them all, filled anew for each definition.
    const auto measured = New<ChangelogEntry>();
    for (const ChangeLogDef* const def : newestFirst) {
        measured->Init(*def, entryWidth);
        AddItem(def, entryWidth, std::int32_t(measured->Height()));
    }
    SetScrollPercent(0, true);
}

Ref<ChangelogEntry> ChangelogList::GetItem(const ChangeLogDef* const& def)
{
    const Ref<ChangelogEntry> entry = Entries::Instance().GetNextObject();
    entry->Init(*def, entryWidth);
    return entry;
}

void ChangelogList::ReturnItem(ChangelogEntry* lent)
{
    Entries::Instance().ReturnObject(lent);
}

}
