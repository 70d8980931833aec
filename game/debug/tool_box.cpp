/*
 * Builds, opens and keeps the draggable boxes of developers' tools. The close button only takes a
 * box off its layer, so the same box can be opened again later.
 */
#include "game/debug/tool_box.h"

#include "game/battle/ostvars_game_controller.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

Ref<DraggableUIBox> MakeToolBox(Ref<DraggableUIBoxContent> content, std::string_view title)
{
    const auto box = New<DraggableUIBox>(std::move(content), title);
    box->OnCloseClicked = Bind<&engine::Drawable::RemoveFromParent>(box);
    return box;
}

void OpenToolBox(DraggableUIBox& box, engine::Drawable& layer, Vector2 size, Vector2 at)
{
    // A parent means that the box is on a layer already; it then keeps its place and its state.
    if (box.Parent())
        return;
    box.Init();
    box.Layout(std::int32_t(size.x), std::int32_t(size.y));
    box.SetBoxPos(at);
    layer.addChild(&box);
    box.FadeIn();
}

void KeepToolBox(OstvarsGameController& controller, Ref<DraggableUIBox> box)
{
    controller.Lingering().Add(std::move(box));
}

}
