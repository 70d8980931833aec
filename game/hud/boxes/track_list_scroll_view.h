#pragma once

#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class TrackListItem;

// A list of tracks in the jukebox, in the order in which they came or below their albums, which can be folded. With the
// pointer any number is selected, with the gamepad one.
class TrackListScrollView : public engine::Drawable, public engine::IGamepadElement
{
public:
    enum class Order { AsAdded, ByAlbum };

    TrackListScrollView(std::string_view title, Order);
    void Layout(std::int32_t width, std::int32_t height);

    void AddTracks(std::span<MusicTrackDef* const>); // each once
    void RemoveTrack(MusicTrackDef&);
    void SetTrackEnabled(MusicTrackDef&, bool);
    void SetPlayingTrack(MusicTrackDef*); // or none
    const std::vector<MusicTrackDef*>& Tracks() const { return tracks; } // in the order in which they came
    // The shown tracks, without those of folded albums
    std::vector<MusicTrackDef*> EnabledTracks() const;
    std::vector<MusicTrackDef*> SelectedTracks() const;

    void DeselectAll();
    // For the gamepad: it selects one row, which may be an album.
    bool IsFocused() const { return focused; }
    MusicTrackDef* SelectedRow() const; // or none
    void ToggleAlbum(const MusicTrackDef& heading);

    Callback<void()> OnTracksChanged;
    Callback<void(MusicTrackDef&)> OnTrackSelected;
    Callback<void()> OnNothingSelected; // the gamepad found no row
    Callback<void(MusicTrackDef&)> OnTrackPlayRequested; // of lists without albums

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;
    const engine::Drawable* RingedPart() const override;

private:
    using Window = engine::ScrollWindow<Ref<MusicTrackDef>, TrackListItem>;

    Ref<TrackListItem> MakeRow(const Ref<MusicTrackDef>&);
    void ReturnRow(TrackListItem*);
    void ShowRow(TrackListItem&) const;
    void ShowRows() const;
    void ArrangeRows();
    void RowPressed(TrackListItem&);
    void RowPlayPressed(TrackListItem&);
    bool IsPointerInside() const;
    bool Select(std::int32_t row); // alone, unless it is disabled or absent
    void SelectNear(std::int32_t row); // or the next one that is enabled
    std::int32_t RowOf(const MusicTrackDef&) const; // −1: none
    template <class Wanted>
    std::vector<MusicTrackDef*> RowsThat(const Wanted&) const;

    Order order;
    std::vector<MusicTrackDef*> tracks;
    Dictionary<std::int32_t, Ref<MusicTrackDef>> headings; // by album
    std::vector<Ref<MusicTrackDef>> rows;
    std::vector<Ref<TrackListItem>> lent;
    // Ids of rows
    Set<std::int32_t> selected;
    Set<std::int32_t> disabled;
    Set<std::int32_t> folded;

    MusicTrackDef* playing = nullptr;
    bool focused = false;

    Ref<engine::Drawable> title;
    Ref<engine::Drawable> background;
    Ref<Window> window;
    std::int32_t rowWidth = 0;
};

}
