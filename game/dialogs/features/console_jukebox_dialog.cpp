/*
 * Puts a JukeBox into a dialog frame and keeps the strip of button prompts in step with it. The
 * jukebox reports changes of its play state and list selection; each report changes one label and
 * builds the whole strip anew. Update then greys some prompts by their place in the strip, so it
 * depends on the order in which ShowPrompts lists them. Gamepad input goes to the dialog first and
 * then to the jukebox.
 */
#include "game/dialogs/features/console_jukebox_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_bottom_context_menu.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/game_text.h"
#include "game/hud/boxes/juke_box.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr std::int32_t width = 600, height = 350, padding = 11;

}

ConsoleJukeboxDialog::ConsoleJukeboxDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      frame(New<GenericDialogBackground>("", width, height, Bind<&ConsoleJukeboxDialog::Close>(this))),
      jukebox(New<JukeBox>()),
      playPrompt(game::Text("PLAY_TEXT"_sym, "Play")),
      listPrompt(game::Text("add"_sym, "Add"))
{
    DialogWidth = width;
    DialogHeight = height;
    addChild(frame);
    jukebox->SetPosition({padding, padding});
    addChild(jukebox);
    jukebox->OnPlayStateChanged.Add(Bind<&ConsoleJukeboxDialog::PlayStateChanged>(this));
    jukebox->OnListSelectionChanged.Add(Bind<&ConsoleJukeboxDialog::ListSelectionChanged>(this));
    // The strip must exist before the first Update, which reaches into it by index.
    ShowPrompts();
}

void ConsoleJukeboxDialog::Show()
{
    jukebox->Init();
    // The frame's padding is taken off on both sides, which leaves 578 by 328.
    jukebox->Layout(width - 2 * padding, height - 2 * padding);
    ShowDialog();
}

// However it is closed, the volume and the playlist are kept.
void ConsoleJukeboxDialog::Hide(bool instant)
{
    // Asked before the base class starts to hide, and only while the dialog is open, so a second
    // Hide during the closing doesn't call Closed again.
    if (Active() && !IsHiding())
        jukebox->Closed();
    Dialog::Hide(instant);
}

// Without songs there is nothing to play, and nothing to go to. Below another dialog all prompts are grey.
void ConsoleJukeboxDialog::Update(float elapsed)
{
    Dialog::Update(elapsed);
    const bool canPlay = engine::GamepadManager::Instance().UsedOwner() == this && jukebox->HasSongs();
    const std::span<const Ref<engine::ConsoleButton>> prompts = BottomContextMenu()->ActiveDisplays();
    // Play is at 0. With the list prompt at 1, back and skip are at 2 and 3; without it they move
    // up to 1 and 2. The other prompts are not changed here.
    const std::size_t back = listPrompt.empty() ? 1 : 2, skip = back + 1;
    for (const std::size_t place : {std::size_t(0), back, skip})
        prompts[place]->SetEnabled(canPlay);
}

// --- What the buttons do

void ConsoleJukeboxDialog::ShowPrompts()
{
    const auto prompt = [](GamepadButton button, std::string_view text) {
        return engine::ConsoleButtonData(button, base::Concat('$', text), "Zhavarr16");
    };
    std::vector prompts{prompt(GamepadButton::A, playPrompt), prompt(GamepadButton::Y, listPrompt),
        prompt(GamepadButton::LeftTrigger, game::Text("back"_sym, "Back")),
        prompt(GamepadButton::RightTrigger, game::Text("SKIP_TEXT"_sym, "Skip")),
        engine::ConsoleButtonData("[RightStick]" + game::Text("volume"_sym, "Volume"), "Zhavarr16"),
        prompt(GamepadButton::Select, game::Text("shuffle"_sym, "Shuffle")),
        prompt(GamepadButton::X, game::Text("song_info"_sym, "Text Not Found")),
        prompt(GamepadButton::B, game::Text("CLOSE_TEXT"_sym, "Close"))};
    // Erases the Y prompt, which must stay second for this. A new prompt before Skip would also
    // shift the places that Update counts on.
    if (listPrompt.empty())
        prompts.erase(prompts.begin() + 1);
    SetBottomContextMenu(prompts, false);
    LayoutBottomContextMenu();
}

void ConsoleJukeboxDialog::PlayStateChanged(bool isPlaying)
{
    playPrompt = isPlaying ? game::Text("pause"_sym, "Pause") : game::Text("PLAY_TEXT"_sym, "Play");
    ShowPrompts();
}

void ConsoleJukeboxDialog::ListSelectionChanged(ListSelection list, bool isAlbum)
{
    // An album gives Toggle in either list; only for single songs does it matter which list is
    // selected. With no selection the empty text removes the prompt.
    listPrompt = list == ListSelection::None ? ""
        : isAlbum                            ? game::Text("toggle"_sym, "Toggle")
        : list == ListSelection::PlayList    ? game::Text("remove"_sym, "Remove")
                                             : game::Text("add"_sym, "Add");
    ShowPrompts();
}

engine::GamepadElements ConsoleJukeboxDialog::GetAllGamepadElements() const
{
    return jukebox->GetAllGamepadElements();
}

engine::IGamepadElement* ConsoleJukeboxDialog::GetDefaultGamepadElement() const
{
    return jukebox->GetDefaultGamepadElement();
}

// The jukebox is asked only if the dialog itself has not used the button.
bool ConsoleJukeboxDialog::OnGamepadOwnerButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    return Dialog::OnGamepadOwnerButton(button, mode) || jukebox->OnGamepadOwnerButton(button, mode);
}

bool ConsoleJukeboxDialog::OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value)
{
    return Dialog::OnGamepadOwnerAxis(axis, mode, value) || jukebox->OnGamepadOwnerAxis(axis, mode, value);
}

}
