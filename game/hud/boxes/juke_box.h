#pragma once

#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/hud/notices/draggable_ui_box_content.h"
#include "game/names.h"

namespace game
{

enum class ListSelection { TrackList, PlayList };

class JukeBox : public DraggableUIBoxContent, public engine::IGamepadElementOwner
{
public:
    Color GetBackgroundColor() const override;
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;
    Event<void(bool playing)> OnPlayStateChanged;
    Event<void(ListSelection, bool albumSelected)> OnListSelectionChanged;
    static void ShowSongInfoDialog();
    engine::GamepadPriority GetGamepadPriority() const override { return engine::GamepadPriority::Default; }
};

}
