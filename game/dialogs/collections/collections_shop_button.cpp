/*
 * Makes a green "Shop" button that is 30 high and fits its text.
 */
#include "game/dialogs/collections/collections_shop_button.h"

#include "game/game_text.h"

namespace game
{

CollectionsShopButton::CollectionsShopButton()
    : DrawableButton("Button_SimpleGreen", game::Text("SHOP_TEXT"_sym, "Shop"))
{
    SetDimensions(0, 30); // as wide as its text
}

}
