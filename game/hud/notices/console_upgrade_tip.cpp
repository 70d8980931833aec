/*
 * Gives an upgrade's tip its look on consoles: the constructor loads the frame and the two icons,
 * and Layout arranges the parts inherited from UpgradeTip in a cell of the given size. The
 * requirement stands at the top, and the icon and the description share the room below it.
 */
#include "game/hud/notices/console_upgrade_tip.h"

#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float border = 4, padding = 5, iconPart = 0.2f; // of the width

}

ConsoleUpgradeTip::ConsoleUpgradeTip()
{
    background->LoadFromGraphicName("ConsoleBorder");
    static_cast<engine::UniformScaledGraphic&>(*unlockedIcon).SetGraphicByName("ConsoleTipUnlocked");
    static_cast<engine::UniformScaledGraphic&>(*lockedIcon).SetGraphicByName("ConsoleTipLocked");
}

void ConsoleUpgradeTip::Layout(std::int32_t toWidth, std::int32_t toHeight)
{
    const auto width = float(toWidth), height = float(toHeight);
    // The requirement takes the first font as it is, while the description may use the whole list
    // to fit its room.
    const std::vector<std::string> fonts = engine::Utils::GetFontList(
        engine::EngineSettings::Instance().ScreenHeight >= 1080 ? "Verdana14" : "Verdana9", "Verdana7");
    background->SetWidth(width);
    background->SetHeight(height);
    requirementText->SetTextAreaWidth(width - 2 * border);
    requirementText->SetText(std::string(requirementText->Text()), fonts.front(), "center");
    requirementText->SetPosition({border, border + padding});
    // Without a requirement the room begins right at the border, so no empty line is left.
    const float top = requirementText->Text().empty() ? border : requirementText->Y() + requirementText->TextHeight();
    const float left = width * iconPart, room = height - border - top;
    descriptionText->SetTextAreaWidth(width - left - 2 * border);
    descriptionText->ScaleTextToFit({}, room, fonts);
    descriptionText->SetPosition({left, top + (room - descriptionText->TextHeight()) / 2});
    // Both icons get the same place, centred as 32 by 32 in the left fifth. In a cell 200 wide,
    // left is 40 and they stand at x 4.
    for (engine::Drawable* const icon : {unlockedIcon.Get(), lockedIcon.Get()})
        icon->SetPosition({(left - 32) / 2, top + (room - 32) / 2});
}

}
