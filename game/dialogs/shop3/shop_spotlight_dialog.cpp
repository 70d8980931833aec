/*
 * Presents a few promoted shop items in a dialog of their own, with ways into the full shop. Show
 * only stores the promotion, fills in the texts and asks the server for the shop; the dialog opens
 * later, from ShopLoaded. That method picks the items that can still be bought and then opens the
 * dialog, waits for other dialogs to close, or reports the promotion as seen without opening. A
 * click on a card or on the button opens the shop and hides this dialog, and Hide does the
 * reporting.
 */
#include "game/dialogs/shop3/shop_spotlight_dialog.h"

#include "engine/core/util/utils_geometry.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/dialog_transitioner.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/blessings/blessings_store_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/shop3/category_panel.h"
#include "game/dialogs/shop3/decor/background.h"
#include "game/game_text.h"
#include "game/server/server_requests.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/party/user_instance_reset_handler.h"

namespace game
{

namespace
{

constexpr std::size_t mostItems = 3;
constexpr Vector2 buttonSize{250, 48}, bannerSize{390, 62};
// The two masks share no bit (15 is the lowest four, 16 the fifth), so the background's lights and
// the cards stay apart.
constexpr std::int32_t lightsMask = 15, cardsMask = 16; // the shop may be open behind it and has others
constexpr float margin = 24, leastWidth = 700;
// Used for clicks on a card, and as the category when the promotion offers no shop.
const Symbol& usualCategory = "recommend"_sym;

std::string Title()
{
    return game::Text("shop_spotlight_title"_sym, "Under the Stall");
}

}

ShopSpotlightDialog::ShopSpotlightDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, Title(), {leastWidth, 400}),
      background(New<ShopBackground>(lightsMask)),
      banner(engine::AddIcon(*this, "", bannerSize)),
      text(engine::AddLabel(*this, "", "Verdana18", {.width = leastWidth - 2 * margin})),
      cards(New<CategoryPanel>(cardsMask)),
      seeMoreButton(engine::AddButton(*this, "Button_SimpleGreen", "", buttonSize))
{
    SetClickBackgroundToClose(false);
    Frame().ContentHolder().addChild(background); // below the title
    addChild(cards);
    cards->OnItemClick = Bind<&ShopSpotlightDialog::ItemClicked>(this);
    // Serves both the button and gamepad Y. Y is bound once, here, while offersShop changes with
    // each Show, so it has to be tested at the press.
    const auto seeMore = Bind(this, [this] {
        if (offersShop)
            OpenShop(category, {});
    });
    seeMoreButton->OnClick = seeMore;
    SetButtonAction(engine::GamepadButton::Y, seeMore);
}

// Can be called again with another promotion, so everything that depends on it is set anew here.
void ShopSpotlightDialog::Show(OstvarsGameController* to, const Json& promotion)
{
    controller = to;
    // Kept because ItemsToShow and ReportSeen read it after the server has answered. It must be
    // set before properties, which refers into it.
    data = promotion;
    const Json& properties = data["properties"_sym];
    offersShop = SafeRead::Bool(properties, "show_button"_sym, true);
    category = offersShop ? Symbol(SafeRead::GetString(properties, "go_to_shop"_sym)) : usualCategory;
    ShowBanner(SafeRead::Int(data, "banner"_sym));
    seeMoreButton->SetVisible(offersShop && !engine::IsConsole());
    const std::string seeAll = game::Text(Symbol(SafeRead::GetString(data, "button_text_key"_sym)), "See all");
    seeMoreButton->SetButtonText(seeAll, "Zhavarr18");
    if (engine::IsConsole()) {
        const engine::ConsoleButtonData prompt(engine::GamepadButton::Y, "$ " + seeAll);
        // The flag serves as the length of the span: true gives one prompt, false gives none and
        // leaves only the closing text.
        SetBottomContextMenu(
            std::span(&prompt, offersShop), true, "ConsoleContextBG", true, game::Text("CLOSE_TEXT"_sym, "Close"));
    }
    text->SetVisible(SafeRead::Bool(properties, "show_text"_sym, true));
    engine::ChangeText(*text,
        game::Text(Symbol(SafeRead::GetString(data, "major_text_key"_sym)), "Check out these new items in the shop!"));
    // Marks this request; ShopLoaded gives up if it is no longer the latest.
    reading = {};
    // On failure nothing opens and nothing is reported as seen.
    const auto loaded = [this](bool success) {
        if (success)
            ShopLoaded();
    };
    UserData::Instance().ShopHandler().GetShop(Bind(this, loaded), {}, {}, std::nullopt);
}

// The banner shows a title of its own, so the frame has none.
void ShopSpotlightDialog::ShowBanner(std::int32_t graphicID)
{
    // Without a positive graphic ID the frame keeps the usual title.
    Frame().SetTitle(graphicID > 0 ? "" : Title());
    auto& picture = static_cast<engine::UniformScaledGraphic&>(*banner);
    picture.Clear();
    picture.SetGraphicByID(graphicID);
}

std::vector<ShopItemDef*> ShopSpotlightDialog::ItemsToShow() const
{
    std::vector<std::string> keys = SafeRead::ListString(data["properties"_sym], "item_keys"_sym);
    // Only ever shortens: five keys become three, two stay two. A plain resize to three would pad
    // a short list with empty keys. The cut comes before the filter below, so a purchased item
    // among the first three is not replaced by the fourth.
    keys.resize(std::min(keys.size(), mostItems));
    std::vector<ShopItemDef*> items;
    for (const std::string& key : keys)
        if (ShopItemDef* const item = UserData::Instance().ShopHandler().GetItem(key); item && !item->IsPurchased)
            items.push_back(item);
    return items;
}

// Runs when the server answers, and again after a wait, when the last dialog has closed.
void ShopSpotlightDialog::ShopLoaded()
{
    engine::DialogManager& dialogs = engine::DialogManager::Instance();
    // Ends an earlier wait, so that later closings don't call this again.
    dialogs.LastDialogWasClosed.Remove(Bind<&ShopSpotlightDialog::ShopLoaded>(this));
    if (Active() || !reading.IsLatest())
        return; // it is open already, or the account names it again
    const std::vector<ShopItemDef*> items = ItemsToShow();
    // Tested ahead of the wait below, so an active BlessingsStoreDialog settles the promotion as
    // seen instead of postponing it.
    if (items.empty() || dialogs.GetActiveDialog<BlessingsStoreDialog>()) {
        ReportSeen();
        return;
    }
    // While the server answered the player may have opened a dialog, or completed the adventure.
    if (dialogs.ActiveDialogCount() > 0 || controller->GameInstance().ResetHandler().Resetting()) {
        // The whole method runs again then, so the items are picked afresh and those purchased
        // meanwhile drop out.
        dialogs.LastDialogWasClosed.Add(Bind<&ShopSpotlightDialog::ShopLoaded>(this));
        return;
    }
    cards->Clear();
    cards->Init(category.Text(), items);
    background->Init();
    Layout(items);
    ShowDialog();
}

// Stacks text, cards and button from the top down, with y as the running edge; hidden parts take
// no height. Only the cards and their gaps follow the screen's scale, while margins, text and
// button keep their size.
void ShopSpotlightDialog::Layout(std::span<ShopItemDef* const> items)
{
    const engine::EngineSettings& screen = engine::EngineSettings::Instance();
    const float scale
        = engine::Utils::FindScaleToFit(1920, 1080, float(screen.ScreenWidth), float(screen.ScreenHeight));
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    const float gap = 8 * scale;
    Vector2 panel{gap, 0};
    // Adds up the widths and keeps the tallest height. At scale 1, three cards 300 wide give 8 + 3
    // * 308 = 932, and the dialog becomes 932 + 48 = 980 wide. Two give 624, so the least width of
    // 700 applies.
    for (std::size_t i = 0; i < items.size(); ++i) {
        const Vector2 card = shop.GetItemDisplay(*items[i], category.Text(), "preview", std::int32_t(i)).GetSize();
        panel = {panel.x + card.x * scale + gap, std::max(panel.y, card.y * scale + 2 * gap)};
    }
    const float width = std::max(leastWidth, panel.x + 2 * margin);
    float y = Frame().BottomOfTitleBar() + margin;
    if (text->Visible()) {
        text->SetPosition({(width - text->TextWidth()) / 2, y});
        y += text->TextHeight() + margin / 2;
    }
    cards->Layout(panel.x, panel.y, scale);
    cards->SetPosition({(width - panel.x) / 2, y});
    y += panel.y + margin / 2;
    if (seeMoreButton->Visible()) {
        seeMoreButton->SetPosition({width - margin - buttonSize.x, y});
        y += buttonSize.y + margin / 2;
    }
    Resize({width, y + margin / 2});
    if (BottomContextMenu())
        LayoutBottomContextMenu();
    const float border = Frame().BorderSize();
    // Comes after Resize because it reads DialogHeight.
    background->Layout(width - 2 * border, float(DialogHeight) - 2 * border, width / 1920);
    // The banner's lower edge rests on the bottom of the title bar.
    banner->SetPosition({(width - bannerSize.x) / 2, Frame().BottomOfTitleBar() - bannerSize.y});
}

// Opens the item in the usual category, not in the one the promotion names.
void ShopSpotlightDialog::ItemClicked(const ShopItemDef& item)
{
    OpenShop(usualCategory, item.Key());
}

void ShopSpotlightDialog::OpenShop(Symbol at, std::string_view itemKey)
{
    GameDialogs::Instance().ShowShopDialog(
        "dlc_spotlight_dialog", controller, {.category = at, .itemKey = std::string(itemKey), .itemView = true});
    Hide();
}

void ShopSpotlightDialog::Hide(bool instant)
{
    // Reports once per showing: a dialog that isn't open or is already hiding is passed over, as
    // is one whose transitioner has Dismisses set.
    if (Active() && !IsHiding() && !Transitioner->Dismisses)
        ReportSeen();
    FramedDialog::Hide(instant);
}

void ShopSpotlightDialog::FinishHide()
{
    // Cleared only when hiding has finished, so it stays in view until then. ShopLoaded sets it up
    // again before the next showing.
    background->Clear();
    FramedDialog::FinishHide();
}

void ShopSpotlightDialog::ReportSeen() const
{
    Json event;
    event.Set("action"_sym, "shop_spotlight_dialog_seen");
    event.Set("promo_id"_sym, SafeRead::Int(data, "id"_sym));
    ServerRequests::Instance().RecordEvent(event);
}

}
