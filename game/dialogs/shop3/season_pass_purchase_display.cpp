/*
 * Fills up to two pass displays from the premium items that the user's season data names, and
 * hides one whose item isn't defined. Layout stacks those that Init left visible and measures the
 * total height, so it must run after Init; the gamepad gets the same visible ones.
 */
#include "game/dialogs/shop3/season_pass_purchase_display.h"

#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop3/pass_plus_display.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

SeasonPassPurchaseDisplay::SeasonPassPurchaseDisplay() : pass(New<PassDisplay>()), plus(New<PassPlusDisplay>())
{
    addChild(pass);
    addChild(plus);
}

void SeasonPassPurchaseDisplay::Init(ShopDisplayItemDef& shown)
{
    const OstvarsGameDataSet& definitions = OstvarsGameDataSet::Instance();
    const UserSeasonsHandler& seasons = UserData::Instance().SeasonsHandler();
    const auto show = [&](PassDisplay& display, std::int32_t itemID) {
        PremiumItemDef* const item = definitions.GetPremiumItemDefByID(itemID);
        display.SetVisible(item != nullptr);
        display.OnPurchased = OnPurchased;
        if (item)
            display.Init(*item);
    };
    show(*pass, seasons.SeasonPassPremiumItemID);
    show(*plus, seasons.SeasonPassPlusPremiumItemID);
    plus->ShowRewards();
    // The first loot is reported as if clicked, so that there is a choice before the player makes
    // one.
    if (!shown.Item->LootDetails.empty())
        OnItemClicked(*shown.Item->LootDetails.front());
}

void SeasonPassPurchaseDisplay::Layout(float width, float scale)
{
    height = 0;
    for (PassDisplay* const display : {pass.Get(), static_cast<PassDisplay*>(plus.Get())}) {
        if (!display->Visible())
            continue;
        // A gap goes between two displays, not above the first: with heights of 200 and 150 at
        // scale 1, the second lies at 210 and the total is 360.
        if (height > 0)
            height += 10 * scale;
        display->LayoutWidth(width, scale);
        display->SetPosition({0, height});
        height += display->Height();
    }
}

void SeasonPassPurchaseDisplay::Clear()
{
    // Dropped, so that passes at rest hold no callback of their last owner.
    pass->OnPurchased = nullptr;
    plus->OnPurchased = nullptr;
}

engine::GamepadElements SeasonPassPurchaseDisplay::GetAllGamepadElements() const
{
    engine::GamepadElements all;
    for (PassDisplay* const display : {pass.Get(), static_cast<PassDisplay*>(plus.Get())})
        if (display->Visible())
            all.push_back(display);
    return all;
}

}
