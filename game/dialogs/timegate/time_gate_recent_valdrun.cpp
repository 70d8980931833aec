/*
 * A small card with a picture, a name and a button that opens the shop at a given chest. The
 * constructor builds the layout, and Init fills it and stores the chest and controller that
 * GoToShop hands on when the button is clicked.
 */
#include "game/dialogs/timegate/time_gate_recent_valdrun.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Vector2 size = TimeGateRecentValdrun::FixedSize, buttonSize{110, 32};
constexpr float pictureSize = 70, padding = 6, nameHeight = 40;

}

TimeGateRecentValdrun::TimeGateRecentValdrun()
{
    engine::AddPanel(*this, engine::IsConsole() ? "ConsoleBorder" : "FancyInnerContainerBox", {0, 0, size.x, size.y});
    picture = engine::AddIcon(*this, "", {pictureSize, pictureSize}, {padding, (size.y - pictureSize) / 2});
    // The name and the button share the space right of the picture, from 70 + 12 = 82 on. The
    // name's area ends at 10 + 40 = 50, and the button starts at 100 - 32 - 6 = 62, so they don't
    // overlap.
    const float left = pictureSize + 2 * padding;
    name = engine::AddLabel(*this, "", "Zhavarr16",
        {.at = {left, 10}, .width = size.x - left - padding, .align = "center", .outlined = true});
    shopButton = engine::AddButton(*this, "Button_SimpleGreen", game::Text("view_in_store"_sym, "View in Store"),
        buttonSize, {size.x - buttonSize.x - padding, size.y - buttonSize.y - padding});
    shopButton->OnClick = Bind<&TimeGateRecentValdrun::GoToShop>(this);
}

void TimeGateRecentValdrun::Init(const HeroDef& hero, ChestTypeDef& sold, OstvarsGameController* of)
{
    // Both are plain pointers that are used again at a later click, so the chest and the
    // controller have to live as long as this card can be clicked.
    chest = &sold;
    controller = of;
    picture->SetGraphicByID(engine::IsConsole() ? chest->GraphicID : chest->StoreGraphicID);
    name->SetText(game::Text("hero_chests"_sym, "$heroName Chests", {{"$heroName", hero.Name()}}), {}, nameHeight,
        engine::Utils::GetFontList("Zhavarr16"), "center");
    // Includes the hero's name, so that the buttons of cards for different heroes can be told
    // apart.
    shopButton->SetName("shop for " + hero.Name());
}

void TimeGateRecentValdrun::GoToShop()
{
    GameDialogs::Instance().ShowChestInShopDialog("time_gate_dialog_shop_button", controller, chest);
}

}
