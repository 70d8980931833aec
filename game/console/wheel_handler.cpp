/*
 * Builds the drawables that wheel handlers share: a centred column of texts and button prompts for
 * the middle of the ring, and icons for the wedges.
 */
#include "game/console/wheel_handler.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"

namespace game
{

Ref<engine::Drawable> WheelHandler::MakeCenter(
    std::span<const Line> lines, std::span<const engine::ConsoleButtonData> prompts)
{
    constexpr float width = 247; // of the square in the ring
    const auto center = New<engine::Drawable>();
    std::vector<engine::Arrangement> column;
    for (const Line& line : lines)
        column.emplace_back(engine::AddLabel(
            *center, line.text, line.font, {.width = width, .align = "center", .outlined = true, .color = line.color}));
    for (const engine::ConsoleButtonData& data : prompts) {
        const auto prompt = New<engine::ConsoleButton>();
        prompt->Init(data);
        center->addChild(prompt);
        column.emplace_back(prompt);
    }
    const engine::Arrangement all = engine::Column(8, column, engine::Across::Middle);
    // Moving the column by half its size left and up puts its middle on the origin: one of 240 by
    // 100 starts at -120, -50.
    all.PlaceAt(all.Size() / -2);
    return center;
}

// An icon whose origin is its middle.
Ref<engine::Drawable> WheelHandler::MakeIcon(std::int32_t graphicID, std::string_view graphic, float size)
{
    const auto item = New<engine::Drawable>();
    const auto icon = engine::AddIcon(*item, graphic, {size, size}, {-size / 2, -size / 2});
    // An ID above 0 replaces the named graphic; callers pass 0 to keep the one given by name.
    if (graphicID > 0)
        icon->SetGraphicByID(graphicID);
    return item;
}

}
