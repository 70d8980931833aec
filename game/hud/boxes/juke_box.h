#pragma once

#include "engine/ui/gamepad/i_gamepad_element_owner.h"
#include "game/hud/notices/draggable_ui_box_content.h"
#include "game/names.h"

namespace game
{

enum class ListSelection { TrackList, PlayList };

class JukeBox : public DraggableUIBoxContent, public engine::IGamepadElementOwner
{
public:
    Event<void(bool playing)> OnPlayStateChanged;
    Event<void(ListSelection, bool albumSelected)> OnListSelectionChanged;
    static void ShowSongInfoDialog();
};

}
