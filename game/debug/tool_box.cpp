#include "game/debug/tool_box.h"

#include "game/hud/notices/draggable_ui_box.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

Ref<DraggableUIBox> ShowToolBox(
    engine::Drawable& layer, Ref<DraggableUIBoxContent> content, std::string_view title, Vector2 size, Vector2 at)
{
    const auto box = New<DraggableUIBox>(std::move(content), title);
    box->Init();
    box->Layout(std::int32_t(size.x), std::int32_t(size.y));
    box->SetBoxPos(at);
    box->OnCloseClicked = Bind<&engine::Drawable::RemoveFromParent>(box);
    layer.addChild(box);
    box->FadeIn();
    return box;
}

}
