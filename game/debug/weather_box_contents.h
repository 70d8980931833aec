/*
 * Declares the contents of the weather tool: Show opens them in the party's one box for it, and a
 * press on a button goes to Choose, which reads the duration field.
 */
#pragma once

#include "engine/display/forward.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/hud/notices/draggable_ui_box_content.h"

namespace game
{

// A tool for administrators: gives the party's area another weather for some time.
class WeatherBoxContents : public DraggableUIBoxContent
{
public:
    static void Show(OstvarsGameController&);

    explicit WeatherBoxContents(OstvarsGameController&);
    Color GetBackgroundColor() const override { return {0.1f, 0.1f, 0.1f, 1}; }
    void Init() override;
    void Layout(std::int32_t width, std::int32_t height) override;
    void Closed() override;

private:
    void Choose(WeatherType);

    // Held by reference, so the controller must outlive these contents.
    OstvarsGameController& controller;
    // In the order of the weather table; Layout stacks them in the same order.
    std::vector<Ref<engine::DrawableButton>> buttons;
    Ref<engine::TextField> effectDurationBox;
};

}
