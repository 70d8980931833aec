/*
 * Keeps a list of tracks and shows it either as added or under album headings, which are
 * themselves track defs. A change to the tracks or folds rebuilds rows, the flat sequence that the
 * window scrolls through, while selection, disabling and playing are kept apart from it and only
 * repaint the lent items. Pointer presses toggle tracks one by one; the gamepad moves a single
 * selection that skips disabled rows. Layout has to run before the window gets anything to show.
 */
#include "game/hud/boxes/track_list_scroll_view.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/display/mouse_updater.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_utils.h"
#include "engine/ui/kit.h"
#include "engine/ui/scroll/scroll_window.h"
#include "game/defs/features/music_album_def.h"
#include "game/defs/features/music_track_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/hud/boxes/juke_box.h"
#include "game/hud/boxes/track_list_item.h"

namespace game
{

namespace
{

constexpr std::int32_t listTop = 20;
constexpr float titleLeft = 4; // as the names of the tracks

// May be null: a track whose album isn't found is logged when it is added and gets no row in
// ByAlbum, though Tracks still lists it.
MusicAlbumDef* AlbumOf(const MusicTrackDef& track)
{
    return OstvarsGameDataSet::Instance().GetMusicAlbumDefById(track.AlbumId);
}

}

TrackListScrollView::TrackListScrollView(std::string_view called, Order order)
    : order(order),
      title(engine::AddLabel(*this, called, "Zhavarr12", {.at = {titleLeft, 0}, .color = Color::White})),
      background(engine::AddBox(*this, {}, JukeBox::BoxColor)),
      window(New<Window>(engine::ScrollWindowLook{.maskLayer = 31}))
{
    window->DisplayItemSource = Bind<&TrackListScrollView::MakeRow>(this);
    window->DisplayItemReturn = Bind<&TrackListScrollView::ReturnRow>(this);
    addChild(window);
}

void TrackListScrollView::Layout(std::int32_t width, std::int32_t height)
{
    const std::int32_t listHeight = height - listTop;
    window->SetPosition({0, listTop});
    window->Layout(width, listHeight);
    rowWidth = width - window->ScrollBarWidth();
    background->SetPosition({0, listTop});
    background->Sprite().SetAsBox(engine::IsConsole() ? width : rowWidth, listHeight, JukeBox::BoxColor);
    ArrangeRows();
}

// --- Tracks

void TrackListScrollView::AddTracks(std::span<MusicTrackDef* const> added)
{
    for (MusicTrackDef* const track : added) {
        if (std::ranges::find(tracks, track) != tracks.end())
            continue;
        tracks.push_back(track);
        if (order == Order::ByAlbum && !AlbumOf(*track))
            base::Log::Error(base::Concat("Error: Album id \"", track->AlbumId, "\" is not a valid album def id."));
    }
    // Once for the whole batch, also when every track in it was already there.
    ArrangeRows();
    OnTracksChanged();
}

void TrackListScrollView::RemoveTrack(MusicTrackDef& track)
{
    // Focus and row must be taken before the erasing, as RowOf finds nothing afterwards. Without
    // albums, removing the last of five rows gives min(4, 3), so row 3 is tried first; an emptied
    // list gives −1 and ends in OnNothingSelected.
    const bool hadFocus = focused && selected.Contains(track.ID);
    const std::int32_t row = RowOf(track);
    std::erase(tracks, &track);
    selected.Remove(track.ID);
    disabled.Remove(track.ID);
    ArrangeRows();
    OnTracksChanged();
    if (hadFocus)
        SelectNear(std::min(row, std::int32_t(rows.size()) - 1));
}

void TrackListScrollView::SetTrackEnabled(MusicTrackDef& track, bool enabled)
{
    const bool hadFocus = focused && !enabled && selected.Contains(track.ID);
    if (enabled)
        disabled.Remove(track.ID);
    else {
        disabled.Add(track.ID);
        // Selecting refuses disabled rows and disabling deselects, so no id is in both sets.
        selected.Remove(track.ID);
    }
    ShowRows();
    if (hadFocus)
        SelectNear(RowOf(track));
}

void TrackListScrollView::SetPlayingTrack(MusicTrackDef* track)
{
    playing = track;
    ShowRows();
}

void TrackListScrollView::ToggleAlbum(const MusicTrackDef& heading)
{
    // Selected tracks of a folded album stay selected, but SelectedTracks goes by the rows and
    // leaves them out until it is unfolded.
    if (!folded.Remove(heading.ID))
        folded.Add(heading.ID);
    ArrangeRows();
}

template <class Wanted>
std::vector<MusicTrackDef*> TrackListScrollView::RowsThat(const Wanted& isWanted) const
{
    std::vector<MusicTrackDef*> found;
    for (MusicTrackDef* const row : rows)
        if (!row->IsAlbum && isWanted(row->ID))
            found.push_back(row);
    return found;
}

std::vector<MusicTrackDef*> TrackListScrollView::EnabledTracks() const
{
    return RowsThat([this](std::int32_t id) { return !disabled.Contains(id); });
}

std::vector<MusicTrackDef*> TrackListScrollView::SelectedTracks() const
{
    return RowsThat([this](std::int32_t id) { return selected.Contains(id); });
}

// --- Rows

void TrackListScrollView::ArrangeRows()
{
    rows.assign(tracks.begin(), tracks.end());
    if (order == Order::ByAlbum) {
        rows.clear();
        std::vector<MusicAlbumDef*> albums;
        // Albums are gathered from the tracks, so one without tracks gets no heading, and those
        // with equal Order stay in the sequence in which their first tracks came.
        for (const MusicTrackDef* const track : tracks)
            if (MusicAlbumDef* const album = AlbumOf(*track); album && std::ranges::find(albums, album) == albums.end())
                albums.push_back(album);
        std::ranges::stable_sort(albums, {}, &MusicAlbumDef::Order);
        for (MusicAlbumDef* const album : albums) {
            // One heading per album is made and kept, so that the ids in folded and selected still
            // fit it after a rebuild.
            Ref<MusicTrackDef>& heading = headings[album->ID];
            if (!heading)
                heading = MusicTrackDef::CreateAlbumTrackDef(*album);
            rows.push_back(heading);
            if (folded.Contains(heading->ID))
                continue;
            // An index rather than an iterator, because adding rows may move the vector's storage.
            // With 5 rows up to and including the heading, first is 5 and only this album's tracks
            // are sorted.
            const auto first = std::ptrdiff_t(rows.size());
            for (MusicTrackDef* const track : tracks)
                if (track->AlbumId == album->ID)
                    rows.emplace_back(track);
            std::stable_sort(rows.begin() + first, rows.end(),
                [](const MusicTrackDef* a, const MusicTrackDef* b) { return a->DefaultOrder < b->DefaultOrder; });
        }
    }
    // Before the first Layout there is no width to make items with, yet rows is already filled, so
    // the queries work.
    if (rowWidth > 0)
        window->SetItems(rows, rowWidth, TrackListItem::FixedHeight);
}

Ref<TrackListItem> TrackListScrollView::MakeRow(const Ref<MusicTrackDef>& entry)
{
    // Refers into lent, so nothing may add to lent until the return has copied it.
    const Ref<TrackListItem>& row = lent.emplace_back(New<TrackListItem>(*entry, float(rowWidth)));
    row->OnPressed = Bind<&TrackListScrollView::RowPressed>(this);
    row->OnPlayPressed = Bind<&TrackListScrollView::RowPlayPressed>(this);
    ShowRow(*row);
    return row;
}

void TrackListScrollView::ReturnRow(TrackListItem* row)
{
    // Clear comes first: it takes the row off the frame manager, and the erasing may drop the last
    // reference to it.
    row->Clear();
    std::erase(lent, row);
}

void TrackListScrollView::ShowRow(TrackListItem& row) const
{
    const std::int32_t id = row.Def().ID;
    row.Show({.Selected = selected.Contains(id),
        .Disabled = disabled.Contains(id),
        .Collapsed = folded.Contains(id),
        .Playing = &row.Def() == playing,
        .CanPlay = order == Order::AsAdded});
}

void TrackListScrollView::ShowRows() const
{
    for (TrackListItem* const row : lent)
        ShowRow(*row);
}

std::int32_t TrackListScrollView::RowOf(const MusicTrackDef& track) const
{
    const auto found = std::ranges::find(rows, track.ID, [](const MusicTrackDef* row) { return row->ID; });
    return found == rows.end() ? -1 : std::int32_t(found - rows.begin());
}

// --- The pointer. Rows reach beyond the list's edges.

bool TrackListScrollView::IsPointerInside() const
{
    return window->Mask().ScreenBounds().Contains(engine::MouseUpdater::Instance().MousePos);
}

void TrackListScrollView::RowPressed(TrackListItem& row)
{
    MusicTrackDef& track = row.Def();
    if (!IsPointerInside() || disabled.Contains(track.ID))
        return;
    // Folding rebuilds the rows and may give this one back, so row must not be used after it.
    if (track.IsAlbum)
        return ToggleAlbum(track);
    const bool isNew = !selected.Remove(track.ID);
    if (isNew)
        selected.Add(track.ID);
    ShowRows();
    if (isNew)
        OnTrackSelected(track);
}

void TrackListScrollView::RowPlayPressed(TrackListItem& row)
{
    if (IsPointerInside())
        OnTrackPlayRequested(row.Def());
}

void TrackListScrollView::DeselectAll()
{
    selected.Clear();
    ShowRows();
}

// --- The gamepad

MusicTrackDef* TrackListScrollView::SelectedRow() const
{
    const auto found
        = std::ranges::find_if(rows, [this](const MusicTrackDef* row) { return selected.Contains(row->ID); });
    return found == rows.end() ? nullptr : found->Get();
}

bool TrackListScrollView::Select(std::int32_t row)
{
    if (row < 0 || row >= std::int32_t(rows.size()) || disabled.Contains(rows[std::size_t(row)]->ID))
        return false;
    // A copy keeps the entry alive if the callback rebuilds rows while it still holds the
    // reference.
    const Ref<MusicTrackDef> entry = rows[std::size_t(row)];
    selected.Clear();
    selected.Add(entry->ID);
    ShowRows();
    window->CenterItem(entry, false);
    OnTrackSelected(*entry);
    return true;
}

void TrackListScrollView::SelectNear(std::int32_t row)
{
    const auto count = std::int32_t(rows.size());
    // From row 3 of 5 it tries 3, 4, 2, 1, 0; from −1 it starts at the top. Headings count as
    // well, so one may end up selected.
    for (std::int32_t below = std::max(row, 0); below < count; ++below)
        if (Select(below))
            return;
    for (std::int32_t above = row - 1; above >= 0; --above)
        if (Select(above))
            return;
    OnNothingSelected();
}

bool TrackListScrollView::OnGamepadSelectionChanged(bool to)
{
    focused = to;
    // In both directions: the gamepad's single row must not join what the pointer selected, nor
    // stay marked once the focus has gone.
    DeselectAll();
    if (focused)
        SelectNear(0);
    return false;
}

bool TrackListScrollView::OnGamepadAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    const engine::AxisDirection direction = engine::GamepadUtils::GetDirectionFromVector(stick);
    const bool isDown = direction == engine::AxisDirection::Down;
    if (axis != engine::GamepadAxis::LeftStick || mode != engine::GamepadAxisMode::Impulse
        || (!isDown && direction != engine::AxisDirection::Up))
        return false;
    const MusicTrackDef* const current = SelectedRow();
    const std::int32_t step = isDown ? 1 : -1;
    // Disabled rows are stepped over: from row 2 down, with 3 disabled, it selects 4. With no row
    // selected it begins at 0. At either end the selection stays as it is, and the result is still
    // true.
    for (std::int32_t row = current ? RowOf(*current) + step : 0; row >= 0 && row < std::int32_t(rows.size());
        row += step)
        if (Select(row))
            break;
    return true;
}

const engine::Drawable* TrackListScrollView::RingedPart() const
{
    return window;
}

}
