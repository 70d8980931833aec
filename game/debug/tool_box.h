#pragma once

#include "game/battle/forward.h"
#include "game/hud/notices/draggable_ui_box.h"

namespace game
{

// The boxes of developers' tools. Their button closes them.
Ref<DraggableUIBox> MakeToolBox(Ref<DraggableUIBoxContent>, std::string_view title);
void OpenToolBox(DraggableUIBox&, engine::Drawable& layer, Vector2 size, Vector2 at = {}); // unless it is open
void KeepToolBox(OstvarsGameController&, Ref<DraggableUIBox>); // keeps the box as long as the party

// Each party has one box of each tool, which keeps its content while it is closed.
template <class T>
void ShowTool(OstvarsGameController& controller, engine::Drawable& layer, std::string_view title, Vector2 size)
{
    static Dictionary<Weak<OstvarsGameController>, Weak<DraggableUIBox>> boxes;
    Weak<DraggableUIBox>& box = boxes[&controller];
    if (!box) {
        const Ref<DraggableUIBox> made = MakeToolBox(New<T>(controller), title);
        KeepToolBox(controller, made);
        box = made;
    }
    OpenToolBox(*box, layer, size);
}

}
