#pragma once

#include "engine/display/forward.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

// An administrator's actions for a clicked object: a column of buttons.
class DebugContextBox : public DraggableUIBoxContent
{
public:
    void AddAction(std::string_view label, Callback<void()> chosen);
    void Close();
    Color GetBackgroundColor() const override { return {0.3f, 0.3f, 0.3f, 1}; }
    void Init() override { }
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override { }

private:
    std::vector<Ref<engine::DrawableButton>> buttons;
};

}
