/*
 * Declares a dialog that wraps a JukeBox and passes its gamepad elements and input on. The two
 * private handlers receive the jukebox's reports and store them as prompt texts, from which
 * ShowPrompts builds the strip.
 */
#pragma once

#include "engine/ui/dialogs/dialog.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/dialogs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

enum class ListSelection;
class JukeBox;

// The music player on consoles. The strip below it tells what the buttons do now.
class ConsoleJukeboxDialog : public engine::Dialog
{
public:
    explicit ConsoleJukeboxDialog(engine::Drawable* parentClip);
    void Show();
    void Hide(bool instant = false) override;
    void Update(float elapsed) override;

    engine::GamepadElements GetAllGamepadElements() const override;
    engine::IGamepadElement* GetDefaultGamepadElement() const override;
    bool OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    bool OnGamepadOwnerAxis(engine::GamepadAxis axis, engine::GamepadAxisMode mode, Vector2 value) override;

private:
    void ShowPrompts();
    void PlayStateChanged(bool isPlaying);
    void ListSelectionChanged(ListSelection list, bool isAlbum);
    void Close() { Hide(); }

    Ref<GenericDialogBackground> frame;
    Ref<JukeBox> jukebox;
    // Text of the A prompt: Pause while a song plays, otherwise Play. A change is seen only after
    // ShowPrompts.
    std::string playPrompt;
    std::string listPrompt; // empty: no row is selected
};

}
