/*
 * Draws a framed box with a glowing icon and an amount beside it. The type picks the glow's tint
 * and the first graphic. Every change of text lays the whole box out again, so Width and Height
 * can differ after SetEarnedText and the owner has to place its boxes anew.
 */
#include "game/resetscreen/currency_box_display.h"

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr Vector2 least{275, 65};
constexpr float iconSize = 48, padding = 8, gap = 10;

struct Look {
    std::int32_t graphicID; // 0: each campaign has its own
    Color glow;
};

Look LookOf(CurrencyBoxDisplay::CurrencyType type)
{
    switch (type) {
    case CurrencyBoxDisplay::CurrencyType::Divine:
        return {0, UIConstants::GlowTints::DivineFavor};
    case CurrencyBoxDisplay::CurrencyType::Gems:
        return {UIConstants::GemGraphicID, UIConstants::GlowTints::Gem};
    case CurrencyBoxDisplay::CurrencyType::Gold:
        break;
    }
    return {UIConstants::GoldGraphicID, UIConstants::GlowTints::Gold};
}

}

CurrencyBoxDisplay::CurrencyBoxDisplay(CurrencyType type)
    : background(engine::AddPanel(*this, "ContainerBox1")),
      glow(engine::AddGraphic(*this, "DivineFavorIconBackground")),
      icon(engine::AddIcon(*this, "", {iconSize, iconSize})),
      text(engine::AddLabel(*this, "", "Zhavarr22", {.outlined = true})),
      size(least)
{
    glow->SetTint(LookOf(type).glow);
    glow->SetScale(0.5f);
    icon->SetSize(iconSize, iconSize, 2); // coins are small
    SetGraphic(LookOf(type).graphicID);
    // Runs the layout once, so that the size and the glow's place are set before an amount
    // arrives.
    SetEarnedText("");
}

void CurrencyBoxDisplay::SetGraphic(std::int32_t id)
{
    icon->SetGraphicByID(id);
}

void CurrencyBoxDisplay::SetEarnedText(std::string_view to)
{
    engine::ChangeText(*text, to);
    size
        = engine::Framed(background, padding, engine::Row(gap, {icon, engine::Spring(), text, engine::Spring()}), least)
              .PlaceAt({});
    // Centres the glow on the icon, which must have its place by now. A glow 80 wide starts (48 -
    // 80) / 2 = -16 from the icon's left edge.
    glow->SetPosition(icon->Position() + Vector2{iconSize - glow->Width(), iconSize - glow->Height()} * 0.5f);
}

}
