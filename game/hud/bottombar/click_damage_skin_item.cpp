/*
 * Builds a card with a skin's icon, its name and a button that hands the skin to a callback. The
 * constructor makes the fixed parts; Init supplies skin and callback and must run before the
 * button is clicked, since Swap uses both unchecked.
 */
#include "game/hud/bottombar/click_damage_skin_item.h"

#include "engine/ui/kit.h"
#include "game/defs/items/click_skin_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// The text column starts at 84 and is 136 wide.
constexpr float iconSize = 76, textX = iconSize + 8, textWidth = ClickDamageSkinItem::FixedWidth - textX;

}

ClickDamageSkinItem::ClickDamageSkinItem()
{
    engine::AddPanel(*this, "ContainerBox1", {0, 0, FixedWidth, FixedHeight});
    engine::AddPanel(*this, "ContainerBox2", {4, 4, iconSize + 4, iconSize + 4});
    icon = engine::AddIcon(*this, "", {iconSize, iconSize}, {6, 6});
    icon->SetSize(iconSize, iconSize, 10);
    icon->SetMouseEnabled(false);
    icon->SetMouseChildren(false);
    nameText = engine::AddLabel(*this, "", "Zhavarr14", {.width = textWidth, .align = "center"});
    // The button is 220 - 76 - 28 = 116 wide, so it starts at 84 + 10 = 94. Its top is at 52 and
    // its lower edge at 82, level with the icon's.
    constexpr float buttonWidth = FixedWidth - iconSize - 28, buttonHeight = 30;
    swapButton = engine::AddButton(*this, "Button_SimpleBlue", game::Text("swap"_sym, "Swap"),
        {buttonWidth, buttonHeight}, {textX + (textWidth - buttonWidth) / 2, 6 + iconSize - buttonHeight});
    swapButton->OnClick = Bind<&ClickDamageSkinItem::Swap>(this);
}

void ClickDamageSkinItem::Init(ClickSkinDef& shown, Callback<void(ClickSkinDef&)> onSwapped)
{
    skin = &shown;
    swap = std::move(onSwapped);
    icon->SetGraphicByID(skin->IconID);
    engine::ChangeText(*nameText, skin->Name);
    // Centres the name in the upper 55 percent of the card, 49.5 units, which end just above the
    // button.
    nameText->SetPosition({textX, (FixedHeight * 0.55f - nameText->TextHeight()) / 2});
}

}
