/*
 * Finds border measures and button colours by the exact name of a background graphic. A name that
 * isn't known gives a neutral value instead of an error.
 */
#include "game/widgets/ui_constants.h"

#include "engine/display/drawable_button.h"

namespace game::UIConstants
{

namespace
{

struct Border {
    std::string_view graphic;
    std::int32_t size;
    std::int32_t shadow;
};
// Size comes before shadow: "BGThin" has a border of 6 and a shadow of 1.
constexpr Border borders[]{{"BGThick_Solid", 9, 0}, {"BGThick", 9, 1}, {"BGStandard", 8, 1}, {"BGThin", 6, 1},
    {"ContainerBox1", 4, 0}, {"ContainerBox2", 4, 0}, {"ContainerBox3", 4, 0}, {"ShopBorder2px", 2, 0},
    {"ShopBorder4px", 4, 0}, {"ShopBorderHighlight", 2, 0}, {"ConsoleDialogBorder", 14, 0}};

Border Find(std::string_view graphic)
{
    for (const Border& border : borders)
        if (border.graphic == graphic)
            return border;
    // A value-initialized Border has zeros in both measures, so callers needn't check for a miss.
    return {};
}

}

std::int32_t GetBackgroundBorderSize(std::string_view graphic)
{
    return Find(graphic).size;
}

std::int32_t GetBackgroundBorderShadowSize(std::string_view graphic)
{
    return Find(graphic).shadow;
}

base::Color ButtonColors::GetColorFromButtonName(std::string_view graphic)
{
    if (graphic == "Button_SimpleGreen")
        return Green;
    if (graphic == "Button_SimpleRed")
        return Red;
    if (graphic == "Button_SimpleBlue")
        return Blue;
    return graphic == "Button_SimpleYellow" ? Yellow : base::Color::White;
}

base::Color ButtonColors::GetColorFromButton(const engine::DrawableButton& button)
{
    // Goes by the button's background graphic, so a button with another background gives white.
    return GetColorFromButtonName(button.BackgroundGraphicName());
}

}
