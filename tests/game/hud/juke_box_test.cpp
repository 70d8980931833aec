/*
 * Tests the music player box, its console dialog and the shuffle behind random play. The box and
 * the dialog are driven by gamepad calls and clicks, then judged by shown texts, the saved
 * playlist and the state of the jukebox channel. Playlist, options and channel belong to
 * singletons, so two boxes in one test share them. TrackShuffle is tested alone with plain numbers
 * and needs no party.
 */
#include "game/hud/boxes/juke_box.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/sound_player.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/defs/features/music_track_def.h"
#include "game/dialogs/features/console_jukebox_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/hud/boxes/track_shuffle.h"
#include "game/hud/notices/draggable_ui_box.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_music_handler.h"
#include "game/user/account/user_options.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"
#include "tests/game/hud/shown_texts.h"

#include <set>

using namespace game;

TEST_F(BattleParty, ChoosesItsMusic)
{
    Logs = false;
    // Albums go by order and tracks inside them by default_order: Early brings Cedar (3), then
    // Late brings Birch (2) and Ash (1). Hence the playlist 321 below.
    Define(R"({"music_album_defines": [{"id": 1, "name": "Late", "order": 2}, {"id": 2, "name": "Early", "order": 1}],
        "music_track_defines": [
            {"id": 1, "name": "Ash", "album_id": 1, "default_order": 2, "length": 65},
            {"id": 2, "name": "Birch", "album_id": 1, "default_order": 1, "featuring": "Hedda"},
            {"id": 3, "name": "Cedar", "album_id": 2}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    const auto playlist = [] {
        std::string ids;
        for (const MusicTrackDef* const track : UserData::Instance().MusicHandler().GetSavePlaylist())
            ids += std::to_string(track->ID);
        return ids;
    };
    const auto box = New<JukeBox>();
    const auto frame = New<DraggableUIBox>(box, "Jukebox", "Song Info", "White_Info_Icon");
    root->addChild(frame);
    frame->Layout(600, 395);
    // Seven characters are enough to tell the titles apart; the short Ash lets the start of the
    // time show too.
    const auto press = [&box](engine::GamepadButton button) {
        box->OnGamepadOwnerButton(button, engine::GamepadButtonMode::Down);
        return ShownTexts(*box).substr(0, 7);
    };
    using enum engine::GamepadButton;
    EXPECT_EQ(press(RightTrigger), "[No son");
    // The left bumper puts all tracks into the playlist and the right one empties it, while the
    // triggers step through it.
    EXPECT_EQ(press(LeftBump), "[Cedar]");
    EXPECT_EQ(playlist(), "321");
    EXPECT_EQ(press(RightTrigger), "[Birch]");
    EXPECT_EQ(press(LeftTrigger), "[Cedar]");
    // Cedar is first, so a step back wraps round to Ash at the end.
    EXPECT_EQ(press(LeftTrigger), "[Ash][0");
    const auto later = New<JukeBox>();
    EXPECT_EQ(ShownTexts(*later).substr(0, 7), "[Cedar]") << "the account's playlist";
    // Stands in for a track that has come to its end. The later box moves on from Cedar to Birch,
    // and the first must keep Ash.
    engine::SoundPlayer::Instance().JukeBoxChannel().OnPlaybackFinished();
    EXPECT_EQ(ShownTexts(*later).substr(0, 7), "[Birch]");
    EXPECT_EQ(ShownTexts(*box).substr(0, 6), "[Ash][") << "who was shown last goes on alone";
    EXPECT_EQ(press(RightBump), "[No son");
    EXPECT_EQ(playlist(), "");

    // Both values lie outside the screen: -50 is brought back to the left edge, and 5000 to where
    // the bottom of the frame meets that of the screen.
    frame->SetBoxPos({-50, 5000});
    EXPECT_EQ(frame->X(), 0);
    EXPECT_EQ(frame->Y() + frame->Height(), engine::EngineSettings::Instance().ScreenHeight);
}

TEST_F(BattleParty, IsToldWhatAGamepadsButtonDoesToATrack)
{
    Logs = false;
    engine::EngineSettings::Instance().IsConsole = true;
    Define(R"({"music_album_defines": [{"id": 1, "name": "Late"}],
        "music_track_defines": [{"id": 1, "name": "Ash", "album_id": 1}]})");
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    MakeDialogLayers(*root);
    ConsoleJukeboxDialog& dialog = GameDialogs::Instance().ShowConsoleJukeboxDialog();
    for (int i = 0; i < 10; ++i)
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f); // it slides in
    engine::GamepadManager& gamepad = engine::GamepadManager::Instance();
    gamepad.PushOwner(dialog);
    // Gives the first of the three words found in the prompts, or an empty string when the
    // selection offers none of them.
    const auto prompt = [&dialog] {
        const std::string texts = ShownTexts(*dialog.BottomContextMenu());
        for (const std::string name : {"Toggle", "Add", "Remove"})
            if (texts.find(name) != std::string::npos)
                return name;
        return std::string();
    };
    const auto push = [&](Vector2 stick) {
        gamepad.AxisEngaged(engine::GamepadAxis::LeftStick, engine::GamepadAxisMode::Impulse, stick);
        return prompt();
    };
    const auto press = [&](engine::GamepadButton button) {
        gamepad.ButtonPressed(button, engine::GamepadButtonMode::Down);
        return prompt();
    };
    // Runs a frame before it looks, so that the first prompt can catch up with the playlist and
    // the controls lock.
    const auto canPlay = [&dialog] {
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
        return dialog.BottomContextMenu()->ActiveDisplays().front()->Enabled();
    };
    EXPECT_FALSE(canPlay());
    EXPECT_EQ(prompt(), "Toggle");
    EXPECT_EQ(push({0, -1}), "Add");
    EXPECT_EQ(push({1, 0}), "") << "nothing is in the playlist";
    EXPECT_EQ(push({-1, 0}), "Toggle");
    // Back down to the track, where Y adds it. Only now is there something to play, and a step to
    // the right finds a track to remove.
    push({0, -1});
    press(engine::GamepadButton::Y);
    EXPECT_TRUE(canPlay());
    gamepad.AddControlsLock();
    EXPECT_FALSE(canPlay()) << "another dialog comes";
    gamepad.RemoveControlsLock();
    EXPECT_EQ(push({1, 0}), "Remove");
    // Removing the only track leaves the playlist empty again, so the prompt has no word left.
    EXPECT_EQ(press(engine::GamepadButton::Y), "");
}

TEST_F(BattleParty, HearsItsMusicAgainAfterItWasMuted)
{
    Logs = false;
    Begin({.heroes = {{.id = 1001, .level = 5}}});
    const auto box = New<JukeBox>();
    root->addChild(box);
    box->Layout(600, 395);
    const engine::MusicChannel& channel = engine::SoundPlayer::Instance().JukeBoxChannel();
    const auto turn = [&box](float up) {
        box->OnGamepadOwnerAxis(engine::GamepadAxis::RightStick, engine::GamepadAxisMode::Impulse, {0, up});
    };
    const auto clickMute = [&box] {
        // Goes over a copy of the child list, so a click that changes the children cannot upset
        // the loop.
        for (engine::Drawable* const part : std::vector(box->GetAllChildren()))
            if (part->GraphicName() == "Icon_Volume")
                part->Events().FireMouseClick();
    };
    const float usual = channel.Volume();
    clickMute();
    EXPECT_EQ(channel.Volume(), 0);
    // Turning down while muted must not overwrite the remembered volume, or the next click would
    // bring back less than usual.
    turn(-1);
    clickMute();
    EXPECT_EQ(channel.Volume(), usual) << "what was heard last, not the silence";
    clickMute();
    turn(1);
    EXPECT_GT(channel.Volume(), 0) << "whoever turns it up wants to hear it";
    // The player's general mute comes on top of the box's own. Turning up and clicking leave it
    // alone, and the two clicks cancel each other, so the channel is heard again once the option
    // is off. SetVolumes carries the option over to the channel both times.
    UserOptions::Instance().Muted = true;
    UserOptions::Instance().SetVolumes();
    turn(1);
    clickMute();
    clickMute();
    EXPECT_TRUE(channel.Mute());
    UserOptions::Instance().Muted = false;
    UserOptions::Instance().SetVolumes();
    EXPECT_FALSE(channel.Mute());
}

TEST(TrackShuffle, PlaysEachOnceBeforeItBeginsAgain)
{
    TrackShuffle shuffle;
    const std::vector<std::int32_t> tracks{1, 2, 3, 4};
    // No round starts afresh: current passes from one to the next, so the first track of a round
    // must also differ from the last one before.
    std::int32_t current = 4;
    for (int round = 0; round < 20; ++round) {
        std::set<std::int32_t> heard;
        for (std::size_t i = 0; i < tracks.size(); ++i) {
            const std::int32_t next = shuffle.Next(tracks, current);
            EXPECT_NE(next, current);
            // The exchange hands the track that was current to the history and makes next the
            // current one in a single step.
            shuffle.Played(std::exchange(current, next));
            heard.insert(next);
        }
        EXPECT_EQ(heard.size(), 4u);
    }
    std::int32_t remembered = 0;
    // Previous takes tracks out of the history and gives 0 when it is empty, so 0 cannot serve as
    // a track number. Of the 80 tracks handed to Played, 50 are kept.
    while (shuffle.Previous() != 0)
        ++remembered;
    EXPECT_EQ(remembered, 50);
    // A lone track may follow itself, since there is no other, and an empty list gives 0.
    EXPECT_EQ(shuffle.Next(std::vector<std::int32_t>{7}, 7), 7);
    EXPECT_EQ(shuffle.Next({}, 7), 0);
}
