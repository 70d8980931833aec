/*
 * Fills one stat box with name, value, bonus and tooltip, and gives the total score a lower box
 * without a bonus. The constructor makes empty labels; Init sets everything that depends on the
 * stat, so a box can be filled again.
 */
#include "game/dialogs/hero/hero_info_stats_box.h"

#include "base/text.h"
#include "engine/core/util/utils_font.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float width = 60, height = 59, totalHeight = 42; // the total has no bonus
constexpr float nameHeight = 15;
const Color sun = Color::FromHex(0xffd98a), ink = Color::FromHex(0x35203f);

}

HeroInfoStatsBox::HeroInfoStatsBox()
    : background(engine::AddPanel(*this, "UI_CharacterScreen_Stat", {0, 0, width, height})),
      statName(engine::AddLabel(*this, "", "Verdana12", {.width = width, .align = "center", .color = sun})),
      statValue(engine::AddLabel(*this, "", "Zhavarr22", {.width = width, .align = "center"})),
      statBonus(engine::AddLabel(*this, "", "Zhavarr12", {.width = width, .align = "center", .color = ink})),
      tip(*background)
{
}

void HeroInfoStatsBox::Init(Symbol stat, std::string_view shortName, std::string_view value, std::string_view bonus,
    std::string_view newToolTip)
{
    const bool isTotal = stat == "total_ability_score"_sym;
    // On a console the background stays as the constructor made it.
    if (!engine::IsConsole()) {
        background->LoadFromGraphicName(isTotal ? "ContainerBox2" : "UI_CharacterScreen_Stat");
        background->SetWidth(width);
        // Set for both kinds, so a box that showed the total returns from 42 to 59.
        background->SetHeight(isTotal ? totalHeight : height);
    }
    tip.SetText(newToolTip);
    if (base::CountUnits(shortName) > 3)
        statName->SetText(shortName, {}, nameHeight, engine::Utils::GetFontList("Verdana12"), "center");
    else
        statName->SetText(shortName, "Verdana12", "center");
    // Counts bytes: "18" gets the larger font at y = 1, "100" the smaller one at y = 4.
    statValue->SetText(value, value.size() > 2 ? "Zhavarr16" : "Zhavarr20", "center");
    statBonus->SetText(isTotal ? std::string_view() : bonus, "Zhavarr12", "center");
    statValue->SetY(value.size() > 2 ? 4 : 1);
    statName->SetY(19);
    statBonus->SetY(36);
}

}
