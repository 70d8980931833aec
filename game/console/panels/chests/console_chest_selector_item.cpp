/*
 * Draws a tile for chests and reports a press of A on it through OnOpen. Init fills it and puts it
 * back into its unselected look, so a tile can be used again for other chests. Selection tints the
 * name and lets a tween call Grow, which resizes the background alone; picture and texts stay
 * where they are.
 */
#include "game/console/panels/chests/console_chest_selector_item.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/gamepad_manager.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/game_text.h"

namespace game
{

namespace
{

// With a BaseHeight of 180 the picture area is 170 square, and the edge of 6 on both sides leaves
// 158 for the graphic. The name gets the remaining 420 - 10 - 170 = 240.
constexpr float padding = 10, picturePlace = 5, pictureSize = ConsoleChestSelectorItem::BaseHeight - padding;
constexpr float growTime = 0.15f, edge = 6;
constexpr Rect pictureArea{picturePlace, picturePlace, pictureSize, pictureSize};

}

ConsoleChestSelectorItem::ConsoleChestSelectorItem()
    : background(engine::AddPanel(*this, "FancyInnerContainerBox")),
      ground(engine::AddPanel(*this, "UI_ValdrunBG", pictureArea)),
      border(engine::AddPanel(*this, "UI_ValdrunBorder", pictureArea)),
      picture(engine::AddIcon(
          *this, "", {pictureSize - 2 * edge, pictureSize - 2 * edge}, {picturePlace + edge, picturePlace + edge})),
      name(engine::AddLabel(*this, "", "Zhavarr30",
          {.width = BaseWidth - padding - pictureSize, .align = "center", .outlined = true, .color = Color::White})),
      amount(engine::AddLabel(*this, "", "Zhavarr30", {.outlined = true})),
      pack(engine::AddLabel(*this, game::Text("PACK_TEXT"_sym, "PACK"), "Zhavarr26",
          {.at = {picturePlace + padding, picturePlace + edge}, .outlined = true}))
{
    Grow(0);
}

void ConsoleChestSelectorItem::Init(const ChestItemDetails& shown)
{
    chests = shown;
    picture->Clear();
    picture->SetGraphicByID(shown.Def->InventoryGraphicID);
    // Puts each word on its own line; the height of the text depends on this, so the name is
    // centred afterwards.
    engine::ChangeText(*name, base::Replace(shown.Def->Name, " ", "\n"));
    name->SetPosition({picturePlace + pictureSize, std::floor((BaseHeight - name->TextHeight()) / 2)});
    engine::ChangeText(*amount, base::Concat("x", shown.Amount));
    // The text ends at 5 + 170 - 10 = 165 across and 5 + 170 - 5 = 170 down, whatever its size.
    amount->SetPosition(pictureArea.Position() + pictureArea.Size()
        - Vector2{padding + amount->TextWidth(), picturePlace + amount->TextHeight()});
    pack->SetVisible(shown.IsPack());
    // A tween still running from the tile's last use would overwrite the size set next.
    growing.Stop();
    Grow(0);
    name->SetTint(Color::White);
}

void ConsoleChestSelectorItem::Grow(float by)
{
    grown = by;
    // At rest the background is 410 by 170 and starts at 5, 5; grown by the full padding of 10 it
    // fills the 420 by 180 of the tile from 0, 0.
    const Vector2 size{BaseWidth - padding + grown, BaseHeight - padding + grown};
    background->SetWidth(size.x);
    background->SetHeight(size.y);
    background->SetPosition((Vector2{BaseWidth, BaseHeight} - size) / 2);
}

bool ConsoleChestSelectorItem::OnGamepadSelectionChanged(bool selected)
{
    name->SetTint(selected ? Color{1, 0, 0, 1} : Color::White);
    // Starts from the present growth, so a selection that changes halfway turns back without a
    // jump.
    growing.Init(Bind<&ConsoleChestSelectorItem::Grow>(this), engine::SimpleTween::EaseLinear, grown,
        selected ? padding : 0, growTime);
    return true;
}

bool ConsoleChestSelectorItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Holding A must not open the same chests again and again, so repeats are turned down.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down
        || engine::GamepadManager::Instance().IsRepeatedButtonHold())
        return false;
    OnOpen(*chests);
    return true;
}

}
