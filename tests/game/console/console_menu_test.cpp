/*
 * Drives the gamepad menu from outside. A test fills the account through ReadData, opens a page,
 * presses buttons or pushes the stick, lets frames pass, and then looks at the selected element,
 * the mode of the menu or the dialogs on display. A check right after a press expects the change
 * at once, while a Play in between gives animations and frame updates time to finish. Dialogs,
 * user data and the gamepad are shared through Instance(), so a test that pushes an owner of its
 * own onto the GamepadManager takes it off again. Small panels and sections defined here exercise
 * the list and the scrolling without a real page around them.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/app/hot_key_manager.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/console/menu/console_menu_display.h"
#include "game/console/menu/console_menu_item.h"
#include "game/console/menu/console_sections.h"
#include "game/console/menu/console_selector.h"
#include "game/console/menu/console_selector_panel.h"
#include "game/console/panels/chests/console_modal_chest_panel.h"
#include "game/dialogs/chests/open_chest_dialog.h"
#include "game/dialogs/inventory/inventory_item.h"
#include "game/dialogs/settings/titled_checkbox.h"
#include "game/user/account/user_buff_handler.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_dynamic_dialog_handler.h"
#include "game/user/features/offer_notices.h"
#include "game/user/features/user_chest_handler.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/user/features/user_stream_handler.h"
#include "tests/game/console/console_menu_world.h"
#include "tests/game/hud/shown_texts.h"

using namespace game;
using engine::GamepadAxis;
using engine::GamepadAxisMode;
using engine::GamepadButton;
using engine::GamepadButtonMode;
using engine::GamepadManager;
using Mode = ConsoleMenuMode;

namespace
{

// An account with 40 kinds of potions, and nobody who pushes anything but the test.
class ConsoleMenu : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        // Both lists are built in one pass so that their ids agree. Id 1 gets no comma in front
        // and the others do, which keeps the arrays valid JSON. Potion 39 is called "Tea 39", and
        // the walk through the inventory reads the id back out of such a name.
        std::string kinds, held;
        for (std::int32_t id = 1; id <= 40; ++id) {
            const std::string comma = id == 1 ? "" : ",", number = std::to_string(id);
            kinds += comma + R"({"id": )" + number + R"(, "name": "Tea )" + number
                + R"(", "effect": "gold_multiplier_mult,100", "duration": 60, "rarity": 2,
                    "properties": {"inventory_graphic_id": 1, "name_plural": "Teas"}})";
            held += comma + R"({"buff_id": )" + number + R"(, "inventory_amount": 1})";
        }
        // The two chest types are only defined here, not held. A test that needs chests reads
        // their amounts in itself.
        Begin(R"({"chest_type_defines": [{"id": 1, "name": "Silver Chest"}, {"id": 2, "name": "Gold Chest"}],
            "premium_item_defines": [{"id": 7}, {"id": 8}], "buff_defines": [)"
            + kinds + "]}");
        // This comes after Begin because the held potions refer to their definitions by buff_id.
        UserData::Instance().BuffHandler().ReadData(*Json::Parse(R"({"buffs": [)" + held + "]}"));
    }
    // Gives "" when nothing is selected, when the selection is no inventory tile and when the tile
    // has no data, so a comparison with a name fails instead of reading through null.
    static std::string SelectedItem()
    {
        auto* const tile = Selected<InventoryItem>();
        return tile && tile->CurrData() ? tile->CurrData()->Name : "";
    }
};

// Sells what nobody has sent yet when it is left.
class Stall : public ConsoleSelectorPanel
{
public:
    explicit Stall(ConsoleModalMenuDialog& menu)
        : ConsoleSelectorPanel(menu),
          buy(engine::AddButton(*this, "Button_SimpleGreen", "Buy", {100, 40}, {600, 50}))
    {
    }
    // The number of rows is read anew here, so a test can change rows and call Show again to get a
    // shorter or an empty list.
    void Show() override
    {
        List().SetRows(
            rows, [](ConsoleSelectorRow& row, std::int32_t i) { row.Init({.Name = "row " + std::to_string(i)}); });
    }
    // Keeps the last row that the list reported; -1 means that none was reported yet.
    void RowSelected(std::int32_t row) override { shown = row; }
    // These are what A on a row leads to. Until then the gamepad moves among the rows.
    engine::GamepadElements ContentElements() const override { return {buy.Get()}; }
    // Counts the calls, so that a test can tell a page left once from one left twice.
    void Leaving() override { ++sent; }
    ConsoleSelector& Rows() const { return List(); }

    Ref<engine::DrawableButton> buy;
    std::int32_t rows = 20, shown = -1, sent = 0;
};

}

TEST_F(ConsoleMenu, GoesFromPageToPageAndBack)
{
    OstvarsGameController& battle = *Party().Controller();
    ConsoleModalMenuDialog& menu = Open(Mode::Inventory);
    EXPECT_EQ(menu.CurrentMode(), Mode::Inventory);
    Press(GamepadButton::RightBump);
    EXPECT_EQ(menu.CurrentMode(), Mode::Shop);
    // The pause follows the page: the battle stands still in the shop and runs on in the
    // inventory, so leaving the shop by its tab has to end the pause too.
    EXPECT_TRUE(battle.Paused());
    // No frame has passed since the last press, so this one arrives in the middle of the change of
    // page and must still count.
    Press(GamepadButton::RightBump);
    EXPECT_EQ(menu.CurrentMode(), Mode::Familiars) << "the tabs still slide";
    Press(GamepadButton::LeftBump);
    Press(GamepadButton::LeftBump);
    EXPECT_EQ(menu.CurrentMode(), Mode::Inventory);
    EXPECT_FALSE(battle.Paused());
    Play(0.5);
    Open(Mode::Collection);
    Press(GamepadButton::RightBump);
    EXPECT_NE(menu.CurrentMode(), Mode::Collection) << "round the end";
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(menu.Active());

    Open(Mode::Shop);
    EXPECT_TRUE(battle.Paused());
    // Select closes the menu from within the shop. The battle goes on at once, while the menu
    // needs some frames until it is no longer active.
    Press(GamepadButton::Select);
    EXPECT_FALSE(battle.Paused());
    Play(1);
    EXPECT_FALSE(menu.Active());
}

TEST_F(ConsoleMenu, HasNoShopAtTheWorldMap)
{
    EXPECT_TRUE(ConsoleModalMenuDialog::CanOpenShop());
    EXPECT_EQ(Open(Mode::Shop).CurrentMode(), Mode::Shop);
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Play(1);
    Party().SetState(InstanceState::WorldMap);
    EXPECT_FALSE(ConsoleModalMenuDialog::CanOpenShop());
    // Asking for the shop is not an error here; the menu opens at another page in its place.
    EXPECT_EQ(Open(Mode::Shop).CurrentMode(), Mode::Blessings);
}

TEST_F(ConsoleMenu, DropsAnOfferThatEndedWhileAnotherPartyWasShown)
{
    UserFlashSaleHandler& sales = UserData::Instance().FlashSaleHandler();
    sales.ReadData(*Json::Parse(R"({"flash_sales": [{"sale_id": 3, "seconds_remaining": 60}]})"));
    ConsoleMenuDisplay& row = *ConsoleMenuOf(Party());
    row.AddNotification(*sales.Sales().front(), {});
    row.Init();
    EXPECT_TRUE(row.GetMenuItem(ConsoleMenuType::FlashSale));
    // The empty data takes the sale away, and Init runs again as it would when the party comes
    // back into view. The tile that was added for the sale must not survive that.
    sales.ReadData({});
    row.Init();
    EXPECT_FALSE(row.GetMenuItem(ConsoleMenuType::FlashSale));
}

TEST_F(ConsoleMenu, ADealStaysSelectedWhenTheOffersAreReadAgain)
{
    UserPackageDealsHandler& deals = UserData::Instance().PackageDealsHandler();
    ConsoleMenuDisplay& row = *ConsoleMenuOf(Party());
    // Plays one answer of the server: the deals are read, InstanceActivated hands them to the row
    // of the party, and the tile for the daily deal is looked up. Ids 7 and 8 are the premium
    // items defined in SetUp.
    const auto offer = [&](std::string_view id) {
        deals.ReadData(*Json::Parse(
            base::Concat(R"({"items": [{"item_id": )", id, R"(, "daily_deal": true, "discount_id": 1}]})")));
        deals.InstanceActivated(Party());
        return row.GetMenuItem(ConsoleMenuType::DailyDeal);
    };
    const ConsoleMenuItem* const first = offer("7");
    ASSERT_TRUE(first && row.Select(*first));
    // The tiles are compared by address. An equal deal has to keep the very same tile, since a new
    // one would lose the selection.
    EXPECT_EQ(offer("7"), first);
    EXPECT_EQ(row.SelectedTile(), first);
    // Deal 8 takes the place of deal 7 and gets a tile of its own. The selection moves over to it
    // instead of ending with the old tile.
    const ConsoleMenuItem* const next = offer("8");
    EXPECT_NE(next, first);
    EXPECT_EQ(row.SelectedTile(), next);
}

TEST_F(ConsoleMenu, DropsANoticeThatTheServerTookBack)
{
    UserDynamicDialogHandler& notices = UserData::Instance().DynamicDialogHandler();
    const ConsoleMenuDisplay& row = *ConsoleMenuOf(Party());
    const Json account = *Json::Parse(R"({"custom_notifications": [{"identifier": "code"}]})");
    notices.ReadData(account);
    notices.InstanceActivated(Party());
    const Ref<ConsoleMenuItem> shown = row.GetMenuItem(ConsoleMenuType::Custom);
    ASSERT_TRUE(shown);
    notices.ReadData(account);
    notices.InstanceActivated(Party());
    EXPECT_EQ(row.GetMenuItem(ConsoleMenuType::Custom), shown) << "the player may have selected it";
    // The identifier is still "code" and only the dialog differs, so a comparison of identifiers
    // alone would wrongly keep the old tile.
    notices.ReadData(*Json::Parse(R"({"custom_notifications": [{"identifier": "code", "dialog": "other"}]})"));
    notices.InstanceActivated(Party());
    EXPECT_NE(row.GetMenuItem(ConsoleMenuType::Custom), shown) << "it would open the old dialog";
    notices.ReadData({});
    notices.InstanceActivated(Party());
    EXPECT_FALSE(row.GetMenuItem(ConsoleMenuType::Custom));
}

TEST_F(ConsoleMenu, KeepsTheVotesAfterTheLastDayUntilTheServerHasNone)
{
    UserStreamHandler& votes = UserData::Instance().StreamHandler();
    votes.ReadData(*Json::Parse(
        R"({"stream_vote_dialog_data": {"ends_in": 60, "weeks": {"1": {"days": {"1": {"ends_in": 60}}}}}})"));
    ConsoleMenuDisplay& row = *ConsoleMenuOf(Party());
    row.AddNotification(votes, {});
    // 1 and 61 seconds make 62, which is past the 60 in both ends_in fields, so the time for
    // voting has run out when Init is called.
    for (const float seconds : {1, 61})
        engine::EnterFrameManager::Instance().EnterFrame(0, seconds);
    row.Init();
    EXPECT_TRUE(row.GetMenuItem(ConsoleMenuType::Stream));
    votes.ReadData({});
    row.Init();
    EXPECT_FALSE(row.GetMenuItem(ConsoleMenuType::Stream));
}

TEST_F(ConsoleMenu, HasPagesWithoutContents)
{
    // The account holds nothing for these pages, so scrolling with the right stick and entering
    // with A meet empty contents. Neither may close the menu.
    for (const Mode page : {Mode::Adventure, Mode::Blessings, Mode::Buffs, Mode::Milestones, Mode::Familiars,
             Mode::Patrons, Mode::Journal}) {
        const ConsoleModalMenuDialog& menu = Open(page);
        GamepadManager::Instance().AxisEngaged(GamepadAxis::RightStick, GamepadAxisMode::Sustain, {0, -1});
        Press(GamepadButton::A);
        Play(1);
        EXPECT_TRUE(menu.Active());
        // A page without this button gives null here and skips the click.
        if (engine::DrawableButton* const convert = FindButton(*root, "Convert"))
            convert->Clicked(); // a favor that isn't there
        engine::DialogManager::Instance().HideAllActiveDialogs();
        Play(1);
    }
}

TEST_F(ConsoleMenu, CoversTheReminderThatOpenedIt)
{
    OstvarsGameController& battle = *Party().Controller();
    battle.ActiveCampaign().SetHighestAvailableAreaLevel(2000);
    const engine::Dialog& reminder = GameDialogs::Instance().ShowSoftResetReminderDialog(
        &battle, *battle.ActiveCampaign().GetAdventureDef(), Callback<void()>());
    Play(1);
    Press(GamepadButton::A);
    Play(1);
    // Hidden and closed are two different states: the reminder stays active below the menu but
    // isn't visible. B takes the menu away, and the same reminder shows again.
    EXPECT_TRUE(reminder.Active() && !reminder.Visible());
    Press(GamepadButton::B);
    Play(1);
    EXPECT_TRUE(reminder.Visible());
}

TEST_F(ConsoleMenu, PausesAndLeadsBack)
{
    const engine::Dialog& menu = GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Play(1);
    GamepadManager& gamepads = GamepadManager::Instance();
    // The menu opens with an entry already selected, and the pushes count from there: the controls
    // are one step down, the settings two more.
    const engine::IGamepadElement* const resume = gamepads.SelectedElement();
    Push({0, -1});
    const engine::IGamepadElement* const controls = gamepads.SelectedElement();
    EXPECT_NE(controls, resume);
    // The page of the controls has nothing to select, so the selection is empty until B brings
    // back the entry that led there.
    Press(GamepadButton::A);
    EXPECT_EQ(gamepads.SelectedElement(), nullptr) << "only to be read";
    Press(GamepadButton::B);
    EXPECT_EQ(gamepads.SelectedElement(), controls);
    Push({0, -1});
    Push({0, -1});
    Press(GamepadButton::A); // settings
    EXPECT_NE(gamepads.SelectedElement(), nullptr);
    // Start closes the whole menu from the settings, whereas B went back by one page above.
    Press(GamepadButton::Start);
    Play(1);
    EXPECT_FALSE(menu.Active());
}

TEST_F(ConsoleMenu, HidesTheTextsOfADialogBelow)
{
    OstvarsGameController& battle = *Party().Controller();
    // Opens the menu, reads how opaque the ground behind it is and hides it at once, so that the
    // second measurement starts without a menu as well.
    const auto ground = [&] {
        engine::Dialog& menu = GameDialogs::Instance().ShowMainMenuDialog(&battle);
        const float alpha = menu.BlockerInfo->BlockerColor.a;
        menu.Hide(true);
        return alpha;
    };
    // With no dialog below, the ground may let the battle through. Over the reminder it has to be
    // nearly opaque, or the texts of both dialogs would mix.
    EXPECT_LT(ground(), 0.9f);
    battle.ActiveCampaign().SetHighestAvailableAreaLevel(2000);
    GameDialogs::Instance().ShowSoftResetReminderDialog(
        &battle, *battle.ActiveCampaign().GetAdventureDef(), Callback<void()>());
    EXPECT_GT(ground(), 0.95f);
}

// Nobody types an address with a gamepad.
TEST_F(ConsoleMenu, LeadsToThePageOfTheNewsletter)
{
    GameSettings::Instance().NewsletterURL = "https://news.test/";
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Play(1);
    Press(GamepadButton::Y);
    Play(0.5);
    // The setting gives the start of the address and the game appends the query, so both have to
    // stand in one text.
    EXPECT_TRUE(FindText(*root, "https://news.test/?page=newsletter&link="));
    // The button that opens the page is selected from the start, without a push.
    auto* const open = Selected<engine::DrawableButton>();
    ASSERT_TRUE(open);
    EXPECT_EQ(open->GetText()->Text(), "Open Link In Browser");
}

TEST_F(ConsoleMenu, MovesSidewaysOnlyWithinARowOfSettings)
{
    GameDialogs::Instance().ShowMainMenuDialog(Party().Controller());
    Play(1);
    // Three steps down from the first entry lead to the settings.
    for (std::int32_t i = 0; i < 3; ++i)
        Push({0, -1});
    Press(GamepadButton::A);
    Play(0.5);
    // How many rows lie above the first checkbox doesn't matter, as long as pushing down reaches
    // one.
    while (!Selected<TitledCheckbox>())
        Push({0, -1});
    auto* const mute = Selected<TitledCheckbox>();
    // The checkbox has no neighbour in its row, so left and right must leave the selection alone.
    // A search for the nearest element in that direction could end in another row.
    for (const float x : {-1.f, 1.f}) {
        Push({x, 0});
        EXPECT_EQ(Selected<TitledCheckbox>(), mute) << x;
    }
}

TEST_F(ConsoleMenu, WalksThroughTheInventoryRowByRow)
{
    Open(Mode::Inventory);
    const std::string first = SelectedItem();
    EXPECT_NE(first, "");
    // Nothing lies to the left of the first item, and the selection stays there instead of going
    // round to the last.
    Push({-1, 0});
    EXPECT_EQ(SelectedItem(), first);
    Set<std::string> seen;
    // 60 steps are more than the 40 potions, so the walk reaches the end and the surplus pushes
    // stay on the last item. The set swallows these repeats, and its count matches the inventory
    // only if no item was passed over.
    for (std::int32_t i = 0; i < 60; ++i) {
        seen.Add(SelectedItem());
        Push({1, 0});
        Play(0.05f);
    }
    EXPECT_EQ(seen.Count(), UserData::Instance().GetInventoryItems().size());
    const std::string last = SelectedItem();
    Push({1, 0});
    EXPECT_EQ(SelectedItem(), last);
    // Two steps back from the end give the order used, next, last.
    Push({-1, 0});
    const std::string next = SelectedItem();
    Push({-1, 0});
    const std::string used = SelectedItem();
    EXPECT_NE(used, first);
    // substr(4) cuts off "Tea " and leaves the id, 39 for "Tea 39", so the item has to be a
    // potion. A count of 0 removes the tile under the selection, and next moves up into its place.
    UserData::Instance().BuffHandler().SetBuffInventoryCount(std::stoi(used.substr(4)), 0); // "Tea 39"
    Play(0.1f);
    EXPECT_EQ(SelectedItem(), next) << "it takes the place of what is used up";
}

TEST_F(ConsoleMenu, EntersWhatTheListSelects)
{
    ConsoleModalMenuDialog& menu = Open(Mode::Journal);
    GamepadManager& gamepads = GamepadManager::Instance();
    // The page hangs in root beside the menu and is pushed as the owner of the gamepad, so that
    // presses go to it and not to the journal.
    const auto page = New<Stall>(menu);
    root->addChild(page);
    page->Show();
    page->Layout(1728, 888);
    gamepads.PushOwner(*page);
    // The first row is selected and reported by now, without a push.
    EXPECT_EQ(page->shown, 0);
    for (std::int32_t i = 0; i < 12; ++i) {
        Play(0.2f);
        Push({0, -1});
    }
    EXPECT_EQ(page->shown, 12);
    // Measured right after the last push, before the list has caught up. 0.3 seconds later the
    // same row has to stand more than 10 higher.
    const float below = page->Rows().SelectedRow()->ScreenBounds().y;
    Play(0.3f);
    EXPECT_LT(page->Rows().SelectedRow()->ScreenBounds().y, below - 10) << "the list glides after the selection";
    EXPECT_EQ(gamepads.SelectedElement(), page->Rows().SelectedRow());
    // The selected row is filled again here. Its last child is the prompt, which has to be opaque
    // at once and not fade in anew.
    page->Rows().Refresh();
    EXPECT_EQ(page->Rows().SelectedRow()->GetAllChildren().back()->Alpha(), 1) << "the prompt doesn't flicker";

    // The prompt for B belongs to the menu and not to the page, so the search starts at the menu.
    const auto promptsBack = [&menu] { return ShownTexts(menu).find("Back") != std::string::npos; };
    EXPECT_TRUE(promptsBack());
    // A moves the selection from the row to ContentElements, here the one button. B leads back to
    // row 12 and calls Leaving, which makes sent 1.
    Press(GamepadButton::A);
    EXPECT_EQ(gamepads.SelectedElement(), page->buy.Get());
    EXPECT_FALSE(promptsBack()) << "the entered row shows B";
    Press(GamepadButton::B);
    EXPECT_TRUE(promptsBack());
    EXPECT_EQ(gamepads.SelectedElement(), page->Rows().SelectedRow());
    EXPECT_EQ(page->shown, 12);
    EXPECT_EQ(page->sent, 1);

    // Selecting by code has to do what a push does: report the row to the page and move the
    // selection of the gamepad.
    page->Rows().Select(3, true);
    EXPECT_EQ(page->shown, 3);
    EXPECT_EQ(gamepads.SelectedElement(), page->Rows().SelectedRow());
    // The row is entered again and left without B, so the first Hide has to call Leaving itself.
    // The second finds nothing left to leave, and sent goes from 1 to 2, not to 3.
    Press(GamepadButton::A);
    page->Hide();
    page->Hide();
    EXPECT_EQ(page->sent, 2) << "also when the menu closes, and once";

    // An empty list has no row that A could enter.
    page->rows = 0;
    page->Show();
    Press(GamepadButton::A);
    EXPECT_FALSE(page->Entered()) << "there is nothing";
    // The manager must not hold on to an owner that goes away, so the page is taken off before it
    // leaves the tree.
    gamepads.RemoveOwner(*page);
    page->RemoveFromParent();
}

TEST_F(ConsoleMenu, ScrollsThroughSections)
{
    // A section of a given height with one button close to its lower end: with a height of 300 the
    // button begins at 250 and ends at 290. Layout throws the old button away and makes another,
    // so a pointer taken before it is stale and a removed button comes back.
    class Paragraph : public ConsoleSection
    {
    public:
        explicit Paragraph(std::int32_t height) : height(height) { }
        void Layout(std::int32_t width) override
        {
            RemoveAllChildren();
            engine::AddBox(*this, {0, 0, float(width), float(height)}, Color::Black);
            button = engine::AddButton(*this, "Button_SimpleGreen", "Go", {100, 40}, {0, float(height) - 50});
        }
        float Height() const override { return float(height); }
        std::int32_t height;
        Ref<engine::DrawableButton> button;
    };
    // Passes the questions of the gamepad on to the sections: what can be selected, what comes
    // first and what the stick does.
    class Column : public base::Object, public engine::IGamepadElementOwner
    {
    public:
        Column() : sections(New<ConsoleSections>()) { }
        engine::GamepadElements GetAllGamepadElements() const override { return sections->Elements(); }
        engine::IGamepadElement* GetDefaultGamepadElement() const override { return sections->Elements().front(); }
        bool OnGamepadOwnerAxis(GamepadAxis axis, GamepadAxisMode mode, Vector2 stick) override
        {
            return sections->OnAxis(axis, mode, stick);
        }
        const Ref<ConsoleSections> sections;
    };
    const auto column = New<Column>();
    const auto first = New<Paragraph>(300), second = New<Paragraph>(900), third = New<Paragraph>(200);
    root->addChild(column->sections);
    column->sections->SetSections({first, second, third});
    // With 40 between them, the sections reach from 0 to 300, from 340 to 1240 and from 1280 to
    // 1480. The view is 500 high, so the button of the third, at 1430, is reached only by
    // scrolling.
    column->sections->Layout(1000, 500);
    GamepadManager& gamepads = GamepadManager::Instance();
    gamepads.PushOwner(*column);
    EXPECT_EQ(gamepads.SelectedElement(), first->button.Get());
    // A push may scroll without selecting, so the number of steps isn't fixed. The limit of 12
    // keeps a failure from looping on.
    for (std::int32_t i = 0; i < 12 && gamepads.SelectedElement() != third->button; ++i) {
        Push({0, -1});
        Play(0.3f);
    }
    EXPECT_EQ(gamepads.SelectedElement(), third->button.Get());
    // What a step scrolls out of view isn't selected any more: A would buy it.
    first->height = 200;
    column->sections->Layout(1000, 500);
    // Removed after Layout, which has just made it anew. The first button now lies at 150 and the
    // next one, in the third section, at 1330. One step scrolls the first out of view without
    // reaching the other, so nothing stays selected.
    second->button->RemoveFromParent();
    column->sections->ScrollTo(*first, true);
    Play(0.1f);
    gamepads.SelectElement(first->button);
    column->sections->ScrollTo(*first, true);
    Push({0, -1});
    EXPECT_EQ(gamepads.SelectedElement(), nullptr);
    first->height = 350;
    // A section that changes its height reports it this way. 350 and the gap of 40 put the second
    // section 390 below the first.
    first->OnResized();
    column->sections->ScrollTo(*first, true);
    Play(0.1f);
    EXPECT_EQ(second->Y() - first->Y(), 390) << "the others move along";
    // At the end of the column no push is spent on a section that has nothing to select.
    column->sections->StopsAtSections = true;
    // The first section now fills the view, and the others begin at 540, 680 and 820. The column
    // ends at 920, so scrolling stops after 420 with the last section in view. Two pushes have to
    // reach its button, although two sections without one lie between.
    first->height = 500;
    second->height = third->height = 100;
    const auto last = New<Paragraph>(100);
    column->sections->SetSections({first, second, third, last});
    // The buttons go after SetSections, since a later Layout would bring them back.
    second->button->RemoveFromParent();
    third->button->RemoveFromParent();
    Play(0.1f);
    gamepads.SelectElement(first->button);
    for (int i = 0; i < 2; ++i) {
        Push({0, -1});
        Play(0.5f);
    }
    EXPECT_EQ(gamepads.SelectedElement(), last->button.Get());
    gamepads.RemoveOwner(*column);
    column->sections->RemoveFromParent();
}

TEST_F(ConsoleMenu, OpensChests)
{
    UserChestHandler& held = UserData::Instance().ChestHandler();
    // Type 2 stands first in the data, yet the page begins with type 1, whose amount is 3. The
    // pack has 5 of 5 chests opened and gets no element, which leaves two.
    held.ReadData(*Json::Parse(R"({"chests": {"2": 1, "1": 3}, "chest_packs": [
        {"pack_id": 7, "chest_type_id": 1, "total_chests": 5, "opened_chests": 5}]})"));
    const auto page = New<ConsoleModalChestPanel>(Open(Mode::Journal));
    root->addChild(page);
    page->Show();
    page->Layout(1728, 888);
    ASSERT_EQ(page->GetAllGamepadElements().size(), 2u) << "no pack that is used up";
    GamepadManager::Instance().PushOwner(*page);
    // The amount tells the types apart: 3 means type 1 and 1 means type 2.
    const auto selected = [] { return Selected<ConsoleChestSelectorItem>()->Chests().Amount; };
    EXPECT_EQ(selected(), 3);
    GamepadManager::Instance().Moved({1, 0}, false);
    EXPECT_EQ(selected(), 1);
    // The first A brings up a question, and the second confirms it and goes on to the chest.
    Press(GamepadButton::A);
    Play(1);
    EXPECT_TRUE(engine::DialogManager::Instance().IsOpen("PrettyMessageBox"_sym));
    Press(GamepadButton::A);
    Play(1);
    // Closing is allowed by hand, so the test needn't play the opening to its end.
    OpenChestDialog::FindOpen()->AllowClose = true;
    OpenChestDialog::FindOpen()->Hide();
    Play(1);
    EXPECT_EQ(selected(), 1) << "the player goes on where he was";
    held.SetChestCount(1, 0, true);
    held.SetChestCount(2, 0, true);
    // Both counts are 0 now, and Show must not leave an element from before.
    page->Show();
    EXPECT_TRUE(page->GetAllGamepadElements().empty());
    GamepadManager::Instance().RemoveOwner(*page);
    page->Hide();
    page->RemoveFromParent();
}

TEST_F(ConsoleMenu, FillsTheInventoryAfterItsOwnChestsOnly)
{
    UserData::Instance().ChestHandler().ReadData(*Json::Parse(R"({"chests": {"1": 3}})"));
    Open(Mode::Inventory);
    // The chest lies among 40 potions, so 50 steps are enough. The assertion below stops the test
    // if they weren't.
    for (int i = 0; i < 50 && SelectedItem() != "Silver Chest"; ++i)
        Push({1, 0});
    ASSERT_EQ(SelectedItem(), "Silver Chest");
    std::int32_t told = 0;
    // Counts how often the tile learns that a chest dialog has closed.
    Selected<InventoryItem>()->OnChestDialogClose = Bind(root.Get(), [&told] { ++told; });
    const auto close = [] {
        // This has to come first, so that the dialog may close when the others are hidden.
        engine::DialogManager::Instance().GetActiveDialog("OpenChestDialog"_sym)->AllowClose = true;
        engine::DialogManager::Instance().HideAllActiveDialogs();
        Play(1);
    };
    Press(GamepadButton::A);
    Play(1);
    Press(GamepadButton::A);
    Play(1);
    ASSERT_TRUE(OpenChestDialog::FindOpen());
    close();
    EXPECT_EQ(told, 1);
    // The same kind of dialog, but not opened by the tile. A callback left over from the first
    // time would raise told to 2.
    GameDialogs::Instance().ShowOpenChestDialog(Party().Controller());
    Play(1);
    close();
    EXPECT_EQ(told, 1) << "opened from elsewhere";
}

// The shop hands over to the chests, and these ask for a code once the locked chest has arrived. Either can be left.
TEST_F(ConsoleMenu, AsksForTheCodeOfTheLockedChestUnlessThePlayerHasLeft)
{
    const auto isAsked = [] { return engine::DialogManager::Instance().IsOpen("CodeRedemptionLockbox"_sym); };
    // Y starts the way to the chests, and B breaks it off at three different moments. The 4
    // seconds afterwards are as long as the undisturbed way is given below, so a question that
    // comes late would still be seen.
    for (const float seconds : {0.3f, 0.6f, 0.9f}) {
        Open(Mode::Shop);
        Press(GamepadButton::Y);
        Play(seconds);
        Press(GamepadButton::B);
        Play(4);
        EXPECT_FALSE(isAsked()) << seconds;
        engine::DialogManager::Instance().HideAllActiveDialogs();
        Play(1);
    }
    const ConsoleModalMenuDialog& menu = Open(Mode::Shop);
    Press(GamepadButton::Y);
    Play(4);
    EXPECT_TRUE(isAsked());
    // B at the question leads back to the shop, where the battle has to be paused still. The hot
    // keys are checked after everything is closed.
    Press(GamepadButton::B);
    Play(4);
    EXPECT_FALSE(OpenChestDialog::FindOpen());
    EXPECT_TRUE(menu.Active()) << "the shop is there again";
    EXPECT_TRUE(Party().Controller()->Paused());
    engine::DialogManager::Instance().HideAllActiveDialogs();
    Play(2);
    EXPECT_TRUE(Party().Controller()->GetHotKeyManager()->Enabled);
}

TEST_F(ConsoleMenu, LeavesAShopThatDoesNotLoad)
{
    // Set before the menu opens, because opening the shop asks the server. The word is no valid
    // JSON, so the answer can't be read.
    answer = "no";
    const ConsoleModalMenuDialog& menu = Open(Mode::Shop);
    // Frames go on while the answer is awaited, and one more second lets the menu change its page.
    server.Await([] { Play(0.01f); });
    Play(1);
    EXPECT_TRUE(FindText(*root, "Something went wrong"));
    EXPECT_EQ(menu.CurrentMode(), Mode::Inventory);
    // The number is exact, so a further warning would fail the test as well.
    EXPECT_EQ(base::Log::TakeWarnings().size(), 2u);
}
