/*
 * Declares the jukebox, which joins two track lists, play buttons, a shuffle box and scrubbers for
 * time and volume to one music channel. The lists keep their own rows, selection and folding and
 * don't touch the channel; what the player does in them is reported through callbacks, whose
 * signatures private handlers here match. Outside code can follow along through the two events,
 * one for playing and one for the kind of selection.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/defs/forward.h"
#include "game/hud/boxes/track_shuffle.h"
#include "game/hud/notices/draggable_ui_box_content.h"
#include "game/names.h"

namespace engine
{
class MusicChannel;
}

namespace game
{

// Held only through Ref, so their names are enough here, while TrackShuffle is a plain member and
// needs its whole header.
class Scrubber;
class TitledCheckbox;
class TrackListScrollView;

enum class ListSelection { TrackList, PlayList, None };

// Plays what the player chooses in place of the game's music, also while it isn't shown. All boxes share one channel
// and the account's playlist: the one that was shown last leads.
class JukeBox : public DraggableUIBoxContent, public engine::IGamepadElementOwner
{
public:
    // Public because the rows and lists paint with it too: a track's row hides the end of a long
    // name under a cover of this colour, which must match the ground behind it.
    static constexpr Color BoxColor = Color::FromHex(0x241a38);

    JukeBox(); // begins to play
    Color GetBackgroundColor() const override { return BoxColor; }
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;
    Event<void(bool playing)> OnPlayStateChanged;
    Event<void(ListSelection, bool albumSelected)> OnListSelectionChanged;
    static void ShowSongInfoDialog();
    bool HasSongs() const; // in the playlist

    base::Object& AsObject() override { return *this; }
    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton, engine::GamepadButtonMode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis, engine::GamepadAxisMode, Vector2) override;
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Default; }

private:
    void MakeControls();
    void ControlEntered(engine::Drawable&);
    void ControlLeft(engine::Drawable&);
    void MakeLists();
    void Load();

    // Playing
    void Play(MusicTrackDef*, bool remember);
    void PlayNext() { Skip(1); }
    void PlayPrevious() { Skip(-1); }
    void Skip(std::int32_t step);
    void PlayRequested(MusicTrackDef& track) { Play(&track, true); }
    void TogglePause();
    bool Leads() const; // was shown last
    void ClipLoaded(bool success);
    void Finished();
    void PlayStateChanged(bool playing);
    void TimeChanged(float seconds, float length);
    void SetTime(float part);

    // The playlist
    void AddToPlaylist(std::span<MusicTrackDef* const>);
    void RemoveFromPlaylist(MusicTrackDef&);
    void AddAll();
    void RemoveAll();
    void MoveSelected();
    // The gamepad's one row may be an album heading, which SelectedRow returns but SelectedTracks
    // leaves out, so IsAlbum tells the two cases apart.
    void MoveSelectedRow(); // the gamepad's
    void PlaylistChanged();
    void ShuffleChanged();
    void TrackSelected(MusicTrackDef&);
    void PlaylistTrackSelected(MusicTrackDef&);
    // The track may be a heading: the lists report one when the gamepad lands on it, though not
    // when the pointer presses it.
    void ListSelected(ListSelection, const MusicTrackDef&);
    void NothingSelected() { OnListSelectionChanged(ListSelection::None, false); }

    // Volume
    void SetVolume(float);
    bool IsMuted() const;
    void ToggleMute();
    void ShowVolume();

    void PlaceHeader();
    void PlaceControls(float top, float width);

    engine::MusicChannel& channel;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> featuring;
    Ref<engine::Drawable> time;
    Ref<Scrubber> timeScrubber;
    Ref<engine::Drawable> previousButton;
    Ref<engine::Drawable> playButton;
    Ref<engine::Drawable> nextButton;
    Ref<engine::Drawable> volumeButton;
    Ref<Scrubber> volumeScrubber;
    Ref<TrackListScrollView> available;
    Ref<TrackListScrollView> playlist;
    Ref<TitledCheckbox> shuffleBox;
    Ref<engine::DrawableButton> moveButton; // none on consoles
    Ref<engine::Drawable> addAllButton;
    Ref<engine::Drawable> clearButton;

    // Starts as null, so whatever reads it must allow for no track.
    MusicTrackDef* current = nullptr;
    TrackShuffle shuffle;
    float volumeBefore = 1; // the last one that could be heard
    bool loading = false; // the playlist comes from the account
};

}
