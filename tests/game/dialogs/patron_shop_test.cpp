/*
 * Fills a patron's shop with items, lays out its panel and reads back which rows appear and in
 * what order. The fixture offers five chests for the first row before it sets up the panel, and
 * the tests add the items whose places they check. A price button is also tried by itself, set up
 * again and again as a reused row would do it.
 */
#include "engine/core/enter_frame_manager.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/patron_shop_item_def.h"
#include "game/dialogs/patron_shop_panel.h"
#include "game/dialogs/patrons/patron_price_button.h"
#include "game/user/account/user_options.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class PatronShop : public BattleParty
{
protected:
    PatronShop()
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
        // These take the indices 0 to 4 in ShopItems, so the first item that a test offers has
        // index 5. Their name doesn't start with "row", which keeps them out of Rows.
        for (std::int32_t i = 1; i <= 5; ++i)
            Offer("chest", i, 0, 0, 1);
        panel->Init(Party().Controller(), *patron);
        root->addChild(panel);
    }
    Ref<PatronShopItemDef> Offer(
        std::string_view name, std::int32_t order, std::int32_t perWeek, std::int32_t purchases, std::int32_t available)
    {
        const auto item = New<PatronShopItemDef>();
        item->ID = 100 + std::int32_t(patron->ShopItems.size());
        item->Name = name;
        item->Order = order;
        item->MaxPerWeek = perWeek;
        item->MaxPurchases = purchases;
        item->AvailableAmount = available;
        item->Available = available > 0;
        patron->ShopItems.push_back(item);
        return item;
    }
    // The rows below the first one, from above.
    std::string Rows()
    {
        panel->Show();
        panel->Layout(900, 2000);
        engine::EnterFrameManager::Instance().EnterFrame(0, 0.1f);
        // Sorted by height on the screen. Two texts at the same height would overwrite each other,
        // so this suits rows that stand one below the other.
        std::map<float, std::string> names;
        Collect(*panel, names);
        std::string all;
        for (const auto& [y, name] : names)
            all += name + " ";
        return all;
    }

    Ref<PatronDef> patron = New<PatronDef>();
    Ref<PatronShopPanel> panel = New<PatronShopPanel>();

private:
    static void Collect(const engine::Drawable& in, std::map<float, std::string>& names)
    {
        if (const std::string text(in.Text()); text.starts_with("row"))
            names[float(in.ScreenY())] = text;
        for (const engine::Drawable* const child : in.GetAllChildren())
            Collect(*child, names);
    }
};

}

TEST_F(PatronShop, ListsWhatCanBeBoughtFirst)
{
    Offer("row-taken", 6, 0, 1, 0);
    Offer("row-weekly", 9, 2, 0, 0);
    const Ref<PatronShopItemDef> last = Offer("row-open", 8, 0, 0, 0);
    Offer("row-reward", 7, 0, 3, 2);
    // The order numbers are 7, 8, 9 and 6: the item that is bought up comes last in spite of the
    // lowest number. "row-open" has no limits, so it can be bought although its available amount
    // is 0.
    EXPECT_EQ(Rows(), "row-reward row-open row-weekly row-taken ");
    UserOptions::Instance().HideUnavailablePatronItems = true;
    EXPECT_EQ(Rows(), "row-reward row-open ");
    // This item is in the list, so the setting may stay. Index 5 is "row-taken", which is hidden,
    // and scrolling to it has to show such items again.
    panel->ScrollToItem(*last);
    EXPECT_TRUE(UserOptions::Instance().HideUnavailablePatronItems);
    panel->ScrollToItem(*patron->ShopItems[5]);
    EXPECT_FALSE(UserOptions::Instance().HideUnavailablePatronItems);
}

TEST_F(PatronShop, PricesStandBesideTheirIcon)
{
    const auto button = New<PatronPriceButton>(Vector2(100, 30));
    const Ref<PatronShopItemDef> item = Offer("row", 1, 0, 0, 1);
    // The first kind comes back at the end to show that the shift of 11 returns after a price that
    // had none.
    for (const auto& [premiumItem, offset] : {std::pair(0, 11.f), std::pair(7, 0.f), std::pair(0, 11.f)}) {
        item->GetCost().PremiumItemID = premiumItem; // rows are reused for all kinds
        button->Init(*item, *patron);
        const engine::Drawable& price = *button->GetText();
        // Measures the distance from the centred position. With a background of 100 and a text of
        // 40, centred is 30, and an offset of 11 means that the text starts at 41.
        EXPECT_EQ(price.X() - (button->Background().Width() - price.TextAreaWidth()) / 2, offset);
    }
    const float before = button->GetText()->X();
    button->OnGamepadSelectionChanged(true);
    // The button is still selected here, and setting it up again must not move its price.
    button->Init(*item, *patron); // after each purchase
    EXPECT_EQ(button->GetText()->X(), before);
}
