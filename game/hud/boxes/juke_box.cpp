/*
 * Plays the user's playlist on the sound player's juke box channel and lets the user edit it. Play
 * only hands a clip to the channel; the channel's events come back to ClipLoaded, which starts it,
 * and to Finished, which goes on to the next. Several boxes may listen to that channel, so the one
 * loaded last leads and alone answers these two events, while the others still update what they
 * show. Edits move tracks between the two lists, and PlaylistChanged then saves the playlist and
 * skips on if the current track is gone.
 */
#include "game/hud/boxes/juke_box.h"

#include "base/log.h"
#include "base/scoped.h"
#include "base/text.h"
#include "engine/core/sound_player.h"
#include "engine/core/util/utils_time.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/scrubber.h"
#include "game/defs/features/music_track_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/game_text.h"
#include "game/hud/boxes/track_list_scroll_view.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_music_handler.h"

namespace game
{

using engine::Drawable;

namespace
{

constexpr Color backColor = Color::FromHex(0x43335f), controlColor{0.9f, 0.9f, 0.9f, 1};
constexpr float edge = 16, gap = 8, controlsHeight = 50, sliderHeight = 10, buttonHeight = 30, moveWidth = 30;
constexpr float reach = 10; // round a control the pointer still catches it

enum Face { PlayFace, PauseFace, NextFace, PreviousFace };

// Answers the channel. On consoles a second box, which is never shown, begins the music.
struct LeadingBox : base::Object, base::Singleton<LeadingBox> {
    // Weak, so that being the leader doesn't keep a box alive.
    Weak<JukeBox> Box;
};

bool OnConsole()
{
    return engine::IsConsole();
}

UserMusicHandler& Saved()
{
    return UserData::Instance().MusicHandler();
}

template <auto Method>
Ref<Drawable> AddControl(JukeBox& to, std::string_view graphic, std::int32_t face)
{
    const Ref<Drawable> control = engine::AddGraphic(to, graphic);
    control->SetSequence(face);
    control->SetTint(controlColor);
    // The catching area grows on all four sides: a graphic of 20 by 20 catches the pointer in 40
    // by 40, starting at -10, -10.
    control->SetAdditionalMouseRect(Rect{-reach, -reach, control->Width() + 2 * reach, control->Height() + 2 * reach});
    control->Events().MouseClick.Add(Bind<Method>(&to));
    return control;
}

}

JukeBox::JukeBox()
    : channel(engine::SoundPlayer::Instance().JukeBoxChannel()),
      background(engine::AddBox(*this, {}, backColor)),
      title(engine::AddLabel(*this, "", "Zhavarr22", {.align = "center", .color = Color::White})),
      featuring(engine::AddLabel(*this, "", "Verdana14", {.align = "center", .color = Color::White}))
{
    channel.OnClipLoadFinished.Add(Bind<&JukeBox::ClipLoaded>(this));
    channel.OnPlayStateChanged.Add(Bind<&JukeBox::PlayStateChanged>(this));
    channel.OnPlaybackUpdate.Add(Bind<&JukeBox::TimeChanged>(this));
    channel.OnPlaybackFinished.Add(Bind<&JukeBox::Finished>(this));
    // Controls and lists must exist before Load, which fills them and may start a track.
    MakeControls();
    MakeLists();
    Load();
}

void JukeBox::MakeControls()
{
    time = engine::AddLabel(*this, "", "Zhavarr12", {.align = "center", .color = Color::White});
    timeScrubber = New<Scrubber>("circle_14", "circle_14");
    timeScrubber->OnScrubberSet.Add(Bind<&JukeBox::SetTime>(this));
    addChild(timeScrubber);
    previousButton = AddControl<&JukeBox::PlayPrevious>(*this, "Icon_PlayPause", PreviousFace);
    playButton = AddControl<&JukeBox::TogglePause>(*this, "Icon_PlayPause", PlayFace);
    nextButton = AddControl<&JukeBox::PlayNext>(*this, "Icon_PlayPause", NextFace);
    for (Drawable* const control : {previousButton.Get(), playButton.Get(), nextButton.Get()}) {
        control->Events().MouseEnter.Add(Bind<&JukeBox::ControlEntered>(this));
        control->Events().MouseExit.Add(Bind<&JukeBox::ControlLeft>(this));
    }
    volumeButton = AddControl<&JukeBox::ToggleMute>(*this, "Icon_Volume", 0);
    volumeScrubber = New<Scrubber>("circle_14", "circle_14");
    volumeScrubber->OnScrubberSet.Add(Bind<&JukeBox::SetVolume>(this));
    addChild(volumeScrubber);
}

void JukeBox::ControlEntered(Drawable& control)
{
    control.SetTint(Color::White);
}

void JukeBox::ControlLeft(Drawable& control)
{
    control.SetTint(controlColor);
}

void JukeBox::MakeLists()
{
    available = New<TrackListScrollView>(
        game::Text("available_tracks"_sym, "Available tracks"), TrackListScrollView::Order::ByAlbum);
    available->OnTrackSelected = Bind<&JukeBox::TrackSelected>(this);
    addChild(available);
    playlist = New<TrackListScrollView>(game::Text("playlist"_sym, "Playlist"), TrackListScrollView::Order::AsAdded);
    playlist->OnTracksChanged = Bind<&JukeBox::PlaylistChanged>(this);
    playlist->OnTrackSelected = Bind<&JukeBox::PlaylistTrackSelected>(this);
    playlist->OnNothingSelected = Bind<&JukeBox::NothingSelected>(this);
    playlist->OnTrackPlayRequested = Bind<&JukeBox::PlayRequested>(this);
    addChild(playlist);
    shuffleBox = New<TitledCheckbox>();
    shuffleBox->Init(game::Text("shuffle"_sym, "Shuffle"), "Zhavarr12");
    shuffleBox->OnClick = Bind<&JukeBox::ShuffleChanged>(this);
    addChild(shuffleBox);

    const std::string addAll = game::Text("add_all"_sym, "Add All"), clear = game::Text("clear"_sym, "Clear");
    // Consoles get prompts without click handlers, as OnGamepadOwnerButton answers the bumpers.
    // The move button isn't made there and stays null, so code that uses it has to check.
    if (OnConsole()) {
        const auto addPrompt = [this](engine::GamepadButton button, std::string_view text) {
            const auto prompt = New<engine::ConsoleButton>();
            prompt->Init(engine::ConsoleButtonData(button, text));
            prompt->Layout();
            addChild(prompt);
            return prompt;
        };
        addAllButton = addPrompt(engine::GamepadButton::LeftBump, base::Concat('$', addAll));
        clearButton = addPrompt(engine::GamepadButton::RightBump, base::Concat(clear, '$'));
        return;
    }
    const auto addButton = [this](std::string_view text, Callback<void()> clicked, float width) {
        const Ref<engine::DrawableButton> button
            = engine::AddButton(*this, "Button_SimpleBlue", text, {width, buttonHeight});
        button->OnClick = std::move(clicked);
        return button;
    };
    addAllButton = addButton(addAll, Bind<&JukeBox::AddAll>(this), 100);
    clearButton = addButton(clear, Bind<&JukeBox::RemoveAll>(this), 100);
    moveButton = addButton(">", Bind<&JukeBox::MoveSelected>(this), moveWidth);
    moveButton->SetMinimumClickRegionSize(std::int32_t(moveWidth)); // beside it lies a scroll bar
}

// --- What the account keeps

void JukeBox::Init()
{
    // The constructor has loaded already, so a box that still leads has nothing to do. One that
    // was replaced by another loads again and takes the lead back.
    if (!Leads())
        Load();
}

void JukeBox::Load()
{
    // Comes first, because PlayNext below may start a clip whose events only the leading box
    // answers.
    LeadingBox::Instance().Box = this;
    const std::vector<MusicTrackDef*> all = Saved().ActiveTrackDefs(), chosen = Saved().GetSavePlaylist();
    shuffleBox->SetSelected(Saved().SaveShuffle());
    SetVolume(Saved().SaveVolume());
    // If the channel already holds a track of the saved playlist, that one becomes current and
    // plays on undisturbed. Otherwise current is null and PlayNext picks one below.
    const auto playing = std::ranges::find(chosen, channel.SoundClipId(), &MusicTrackDef::SoundClipID);
    current = playing == chosen.end() || !channel.HasClip() ? nullptr : *playing;
    {
        // Keeps PlaylistChanged quiet while the list is emptied and refilled. Otherwise it would
        // save a half-filled playlist and skip to other tracks.
        const base::Scoped isLoading(loading, true);
        available->AddTracks(all);
        // Walks a copy, since RemoveTrack changes the list being read.
        for (MusicTrackDef* const track : std::vector(playlist->Tracks())) {
            playlist->RemoveTrack(*track);
            shuffle.Forget(track->ID);
        }
        playlist->AddTracks(chosen);
    }
    // A track is enabled among the available ones just when the playlist lacks it. AddToPlaylist
    // and RemoveFromPlaylist keep to the same rule.
    for (MusicTrackDef* const track : all)
        available->SetTrackEnabled(*track, std::ranges::find(chosen, track) == chosen.end());
    if (!current)
        return PlayNext();
    playlist->SetPlayingTrack(current);
    PlaceHeader();
    // This music began before the box loaded, so time and button are set by hand instead of
    // waiting for the next event.
    TimeChanged(channel.ClipTime(), channel.ClipLength());
    PlayStateChanged(channel.IsPlaying());
}

void JukeBox::Closed()
{
    Saved().SetSaveVolume(channel.Volume());
    Saved().SetSavePlaylist(playlist->Tracks());
}

// --- Playing

bool JukeBox::Leads() const
{
    return LeadingBox::Instance().Box == this;
}

void JukeBox::Play(MusicTrackDef* track, bool remember)
{
    // The track being left goes into the shuffle's history, so this must run before current is
    // replaced. Skip passes false for remember when it goes back.
    if (current && remember && shuffleBox->Selected())
        shuffle.Played(current->ID);
    current = track;
    playlist->SetPlayingTrack(track);
    PlaceHeader();
    // The new clip's length isn't known until it has loaded, so the display starts from zero.
    TimeChanged(0, 0);
    channel.Init(-1); // without this the same track wouldn't start again
    // A null track leaves the channel without a clip; PlaceHeader has then put up the text for an
    // empty playlist.
    if (track)
        channel.Init(track->SoundClipID());
}

void JukeBox::Skip(std::int32_t step)
{
    const std::vector<MusicTrackDef*>& tracks = playlist->Tracks();
    if (tracks.empty())
        return Play(nullptr, true);
    const auto place = std::ranges::find(tracks, current);
    if (!shuffleBox->Selected()) {
        const auto count = std::ptrdiff_t(tracks.size());
        // Wraps at both ends: in a list of 3, a step of 1 from index 2 gives (2 + 1 + 3) % 3 = 0,
        // and -1 from index 0 gives 2. If the current track isn't in the list, from is -1 for a
        // step of 1, which leads to the first track, and 0 for a step of -1, which leads to the
        // last.
        const std::ptrdiff_t from = place == tracks.end() ? std::min(-step, 0) : place - tracks.begin();
        return Play(tracks[std::size_t((from + step + count) % count)], true);
    }
    // Built in the order of tracks, so that a place found in ids is also the place in tracks.
    std::vector<std::int32_t> ids;
    for (const MusicTrackDef* const track : tracks)
        ids.push_back(track->ID);
    // Going back asks the history first. Zero means that it has nothing to offer, and then a track
    // is picked as when going forward.
    std::int32_t next = step < 0 ? shuffle.Previous() : 0;
    if (next == 0)
        next = shuffle.Next(ids, current ? current->ID : 0);
    // Going back doesn't remember the track it leaves, or the next step back would return to it.
    // The lookup relies on next being in the playlist, which is why tracks that leave the list are
    // forgotten by the shuffle.
    Play(tracks[std::size_t(std::ranges::find(ids, next) - ids.begin())], step > 0);
}

void JukeBox::TogglePause()
{
    if (channel.IsPlaying())
        channel.Pause();
    else
        channel.Resume();
}

// A failed clip is only logged: the track stays current and nothing skips on by itself.
void JukeBox::ClipLoaded(bool success)
{
    if (!Leads())
        return;
    if (success)
        channel.Play();
    else
        base::Log::Info("Clip failed to download.");
}

void JukeBox::Finished()
{
    if (Leads())
        PlayNext();
}

void JukeBox::PlayStateChanged(bool playing)
{
    // Not limited to the leading box, so the button is right in each box that listens.
    playButton->SetSequence(playing ? PauseFace : PlayFace);
    OnPlayStateChanged(playing);
}

void JukeBox::TimeChanged(float seconds, float length)
{
    engine::ChangeText(*time,
        base::Concat(engine::Utils::FormatTimeAsTimer(std::int32_t(seconds)), " / ",
            engine::Utils::FormatTimeAsTimer(std::int32_t(length))));
    // The lower bound of 1 avoids dividing by zero when no clip is loaded: 0 of 0 seconds gives 0,
    // and 30 of 120 gives 0.25.
    timeScrubber->SetPercent(seconds / std::max(length, 1.f), false);
}

void JukeBox::SetTime(float part)
{
    if (!channel.HasClip())
        return TimeChanged(0, 0); // the slider goes back
    channel.JumpToTimeByPercent(part);
}

// --- The playlist

void JukeBox::AddToPlaylist(std::span<MusicTrackDef* const> tracks)
{
    for (MusicTrackDef* const track : tracks)
        available->SetTrackEnabled(*track, false);
    playlist->AddTracks(tracks);
}

void JukeBox::RemoveFromPlaylist(MusicTrackDef& track)
{
    playlist->RemoveTrack(track);
    available->SetTrackEnabled(track, true);
    // Has to come last. Removing the current track makes PlaylistChanged skip on, and with shuffle
    // that writes the leaving track into the history, from which it is erased here.
    shuffle.Forget(track.ID);
}

void JukeBox::AddAll()
{
    AddToPlaylist(available->EnabledTracks());
}

void JukeBox::RemoveAll()
{
    const std::vector<MusicTrackDef*> tracks = playlist->Tracks();
    // Goes from the end because, without shuffle, a removed current track is replaced by the first
    // one. With the first of three playing, it stays until it is removed last and the music stops;
    // from the front, the second and third would each be started in turn.
    for (auto track = tracks.rbegin(); track != tracks.rend(); ++track)
        RemoveFromPlaylist(**track);
}

void JukeBox::MoveSelected()
{
    // Copied before anything is added, so the tracks that arrive can't be among those that leave.
    const std::vector<MusicTrackDef*> leaving = playlist->SelectedTracks();
    AddToPlaylist(available->SelectedTracks());
    for (auto track = leaving.rbegin(); track != leaving.rend(); ++track)
        RemoveFromPlaylist(**track);
}

void JukeBox::MoveSelectedRow()
{
    // The playlist is only the fallback here, so its focus is checked below as well. With neither
    // list focused nothing happens.
    TrackListScrollView& list = available->IsFocused() ? *available : *playlist;
    MusicTrackDef* const row = list.SelectedRow();
    if (!list.IsFocused() || !row)
        return;
    // An album row is a heading, not a song, so it is toggled instead of moved.
    if (row->IsAlbum)
        list.ToggleAlbum(*row);
    else if (&list == available)
        AddToPlaylist(std::array{row});
    else
        RemoveFromPlaylist(*row);
}

void JukeBox::PlaylistChanged()
{
    if (loading)
        return;
    const std::vector<MusicTrackDef*>& tracks = playlist->Tracks();
    // A null current is never found either. So the first track put into an empty playlist starts
    // at once, and when the last one goes, PlayNext ends the music.
    if (std::ranges::find(tracks, current) == tracks.end())
        PlayNext();
    Saved().SetSavePlaylist(tracks);
}

bool JukeBox::HasSongs() const
{
    return !playlist->Tracks().empty();
}

void JukeBox::ShuffleChanged()
{
    Saved().SetSaveShuffle(shuffleBox->Selected());
}

void JukeBox::TrackSelected(MusicTrackDef& track)
{
    // Only one list keeps a selection, so that the move button has a single direction.
    playlist->DeselectAll();
    ListSelected(ListSelection::TrackList, track);
}

void JukeBox::PlaylistTrackSelected(MusicTrackDef& track)
{
    available->DeselectAll();
    ListSelected(ListSelection::PlayList, track);
}

// The button points where the selected ones would go.
void JukeBox::ListSelected(ListSelection list, const MusicTrackDef& track)
{
    if (moveButton)
        moveButton->SetButtonText(list == ListSelection::TrackList ? ">" : "<", "Zhavarr14");
    OnListSelectionChanged(list, track.IsAlbum);
}

// --- Volume

void JukeBox::SetVolume(float to)
{
    // Only a volume above zero is remembered. Muting at 0.6 stores 0.6 and sets 0; unmuting finds
    // the channel at 0, leaves the stored value and returns to 0.6. A slider dragged to zero can
    // be undone in the same way.
    if (channel.Volume() > 0)
        volumeBefore = channel.Volume();
    channel.SetVolume(std::clamp(to, 0.f, 1.f));
    Saved().SetSaveVolume(channel.Volume());
    ShowVolume();
}

bool JukeBox::IsMuted() const
{
    return channel.Volume() <= 0;
}

void JukeBox::ToggleMute()
{
    SetVolume(IsMuted() ? volumeBefore : 0);
}

void JukeBox::ShowVolume()
{
    volumeButton->SetSequence(IsMuted() ? 1 : 0);
    volumeScrubber->SetPercent(channel.Volume(), false);
}

// --- Layout

void JukeBox::Layout(std::int32_t width, std::int32_t height)
{
    const auto w = float(width), h = float(height), inner = w - 2 * edge;
    background->Sprite().SetAsBox(width, height, backColor);
    for (Drawable* const line : {title.Get(), featuring.Get()}) {
        line->SetTextAreaWidth(inner);
        line->SetX(edge);
    }
    // Sets the title's text first, as its height decides where everything below begins. A title 30
    // high puts the controls at 30 + 8 + 22 = 60 and the lists at 60 + 50 + 8 = 118.
    PlaceHeader();
    const float controlsTop = title->TextHeight() + gap + 22, top = controlsTop + controlsHeight + gap;
    PlaceControls(controlsTop, inner);

    const float below = OnConsole() ? addAllButton->Height() : buttonHeight;
    // For a width of 600 with a move button, this is 300 - 15 - 4 - 16 = 265. The lists then cover
    // 16 to 281 and 319 to 584, and the button stands from 285 to 315 with 4 free on each side.
    // Without the button they are 280 wide and 8 apart.
    const float listWidth = std::floor(w / 2 - (moveButton ? moveWidth / 2 : 0) - gap / 2 - edge);
    // The button below a list starts one gap under it, so of the 16 kept free at the bottom, 8
    // remain under the button.
    const float listHeight = h - top - below - edge;
    const auto place = [&](TrackListScrollView& list, Drawable& button, float left) {
        list.Layout(std::int32_t(listWidth), std::int32_t(listHeight));
        list.SetPosition({left, top});
        button.SetPosition({left + (listWidth - button.Width()) / 2, top + listHeight + gap});
    };
    place(*available, *addAllButton, edge);
    place(*playlist, *clearButton, w - edge - listWidth);
    if (moveButton)
        moveButton->SetPosition({(w - moveWidth) / 2, top + (h - edge - top - buttonHeight) / 2});
    const float shuffleWidth = std::floor(listWidth / 4);
    shuffleBox->Layout(std::int32_t(shuffleWidth), 24);
    shuffleBox->SetPosition({w - edge - shuffleWidth, top - 5});
}

void JukeBox::PlaceHeader()
{
    const bool isFeaturing = current && !current->Featuring.empty();
    engine::ChangeText(
        *title, current ? current->Name : game::Text("no_songs_in_playlist"_sym, "No songs in playlist") + "...");
    // A second line needs room, so the title moves up from 16 to 8 when there is a featured
    // artist.
    title->SetY(isFeaturing ? gap : edge);
    featuring->SetVisible(isFeaturing);
    if (isFeaturing)
        engine::ChangeText(*featuring, base::Concat(game::Text("featuring"_sym, "Featuring"), ' ', current->Featuring));
    // Follows the text change, since it uses the height of the new title.
    featuring->SetY(title->TextHeight() + gap);
}

void JukeBox::PlaceControls(float top, float width)
{
    timeScrubber->SetPosition({edge, top});
    timeScrubber->Layout(std::int32_t(width), std::int32_t(sliderHeight));
    // Both groups of buttons get a quarter of the width less a gap, which leaves the middle to the
    // time. For a width of 568 that is 134: the left group ends at 152 and the volume reaches from
    // 450 to 584.
    const float buttonsTop = top + sliderHeight + gap, side = width / 4 - gap;
    time->SetTextAreaWidth(width);
    time->SetPosition({edge, buttonsTop});
    previousButton->SetPosition({edge + 2, buttonsTop});
    playButton->SetPosition({edge + 2 + (side - playButton->Width()) / 2, buttonsTop});
    nextButton->SetPosition({edge + 2 + side - nextButton->Width(), buttonsTop});
    volumeButton->SetPosition({edge + width - side, buttonsTop});
    // Centres the slider on the icon's height; its width is what the icon and a gap leave of the
    // group.
    volumeScrubber->SetPosition(
        {volumeButton->X() + volumeButton->Width() + gap, buttonsTop + (volumeButton->Height() - sliderHeight) / 2});
    volumeScrubber->Layout(std::int32_t(side - volumeButton->Width() - gap), std::int32_t(sliderHeight));
}

// --- Where the songs can be had

void JukeBox::ShowSongInfoDialog()
{
    const GameSettings& settings = GameSettings::Instance();
    // The question about downloads appears only on Steam and Epic Games. Elsewhere its placeholder
    // is replaced by nothing.
    const std::string download = settings.IsSteam() || settings.IsEpicGames()
        ? "\n" + game::Text("jukebox_faq_can_i_download"_sym, "Text Not Found")
        : "";
    GameDialogs::Instance().ShowFAQDialog(game::Text("song_info"_sym, "Text Not Found"),
        game::Text("jukebox_faq"_sym, "Text Not Found", {{"$canIDownloadQuestion", download}}), {},
        engine::UseLayer::DialogsOver);
}

// --- The gamepad

engine::GamepadElements JukeBox::GetAllGamepadElements() const
{
    return {available, playlist};
}

engine::IGamepadElement* JukeBox::GetDefaultGamepadElement() const
{
    return available;
}

bool JukeBox::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    using enum engine::GamepadButton;
    // Acts on the press alone, so that a release doesn't trigger the same action again.
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    switch (button) {
    case A:
        TogglePause();
        return true;
    case B:
        Closed();
        return true;
    case X:
        ShowSongInfoDialog();
        return true;
    case Y:
        MoveSelectedRow();
        return true;
    case LeftBump:
        AddAll();
        return true;
    case RightBump:
        RemoveAll();
        return true;
    case LeftTrigger:
        PlayPrevious();
        return true;
    case RightTrigger:
        PlayNext();
        return true;
    case Select:
        shuffleBox->SetSelected(!shuffleBox->Selected());
        // Called by hand because the box reports clicks, and this change comes from code; without
        // it the choice wouldn't be saved.
        ShuffleChanged();
        return true;
    default:
        return false;
    }
}

bool JukeBox::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 stick)
{
    constexpr float step = 0.1f;
    // One push of the stick is one step of 0.1. SetVolume clamps the sum, so going up from 0.95
    // ends at 1.
    if (axis == engine::GamepadAxis::RightStick && mode == engine::GamepadAxisMode::Impulse && stick.y != 0)
        SetVolume(channel.Volume() + (stick.y > 0 ? step : -step));
    // False even when the volume has changed, unlike the buttons above, which return true once
    // they have acted.
    return false;
}

}
