/*
 * Tells how a locked skin can be got and offers buttons for what can be done at once. Show stores
 * its arguments and may first ask for the campaign of the active event; with or without that wait,
 * Open follows and builds the texts and buttons from the stored fields. Each way goes through
 * AddWay and, if it is open, Offer; Layout comes after them because it measures what they added.
 * The two button handlers work from the same stored skin and sale.
 */
#include "game/dialogs/hero/hero_skin_description_dialog.h"

#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/campaigns/campaign_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/generic_dialog_background.h"
#include "game/dialogs/hero/hero_skin_offer.h"
#include "game/dialogs/hero/hero_skin_selector_dialog.h"
#include "game/dialogs/open_dialog.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/special_event_handler.h"
#include "game/user/features/user_flash_sale_handler.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/features/user_special_events.h"
#include "game/user/features/user_time_gate_handler.h"
#include "game/user/party/user_instance_objective_handler.h"

namespace game
{

namespace
{

constexpr float width = 680, height = 300, previewWidth = 240, textWidth = 400;
constexpr float belowTitle = 20, buttonGap = 6, buttonsAboveEnd = 26;
constexpr float previewScale = 1.25f;
// Halfway across previewWidth, and 20 above the height of 300.
constexpr Vector2 feet{120, 280};
// Centres the text in what the preview leaves free: 240 + (680 - 240 - 400) / 2 = 260, so 20
// remain on either side of it.
constexpr float textLeft = previewWidth + (width - previewWidth - textWidth) / 2;

// With room for the prompt before the words; elsewhere as wide as these.
Vector2 ButtonSize()
{
    return engine::IsConsole() ? Vector2{260, 40} : Vector2();
}

// Null while no event is active, which callers have to check.
const SpecialEventHandler* ActiveEvent()
{
    return UserData::Instance().SpecialEvents().GetActiveEvent();
}

}

HeroSkinDescriptionDialog::HeroSkinDescriptionDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "", {width, height}),
      preview(New<Drawable>()),
      saleButton(engine::AddButton(*this, "Button_SimpleGreen",
          game::Text("open_current_wild_offer"_sym, "Open Current Wild Offer"), ButtonSize())),
      gemButton(engine::AddButton(
          *this, "Button_SimpleGreen", game::Text("obtain_with_gems"_sym, "Obtain With Gems"), ButtonSize()))
{
    SetClickBackgroundToClose(false);
    preview->SetScale(previewScale);
    preview->SetPosition(feet);
    addChild(preview);
    saleButton->OnClick = Bind<&HeroSkinDescriptionDialog::OpenFlashSale>(this);
    gemButton->OnClick = Bind<&HeroSkinDescriptionDialog::BuyWithGems>(this);
}

void HeroSkinDescriptionDialog::Show(HeroSkinDef& shown, const Json& ofAdventure, std::int32_t gems,
    PatronDef* ofPatron, bool mayBeOffered, FlashSale* running)
{
    // Stored before the request, because CampaignsLoaded gets nothing but the campaigns. If Show
    // comes again before the answer, the later skin is the one that Open finds.
    skin = &shown;
    adventure = ofAdventure;
    gemCost = gems;
    patron = ofPatron;
    inFlashSales = mayBeOffered;
    sale = running;
    const SpecialEventHandler* const event = ActiveEvent();
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    // Asks only when the answer can matter: there must be an event with a campaign, an adventure
    // to compare with it and a party to ask through. Once eventCampaign is known, later calls open
    // without a wait.
    if (!event || !event->Campaign || adventure.IsNothing() || eventCampaign || !party)
        return Open();
    party->ObjectiveHandler().GetCampaignDetails(
        Bind<&HeroSkinDescriptionDialog::CampaignsLoaded>(this), event->Campaign->ID, true, true);
}

void HeroSkinDescriptionDialog::CampaignsLoaded(const std::vector<Ref<CampaignDef>>& campaigns)
{
    // An empty answer still opens the dialog; eventCampaign then stays null, and the next Show may
    // ask again.
    if (!campaigns.empty())
        eventCampaign = campaigns.front();
    Open();
}

// --- Display

void HeroSkinDescriptionDialog::Open()
{
    // The exchange leaves texts empty before the new sentences come, so AddWay sees that the first
    // of them needs no "OR".
    for (const Ref<Drawable>& text : std::exchange(texts, {}))
        text->RemoveFromParent();
    // Offer judges by the visibility of gemButton, so both must be hidden before a way is added.
    // The actions are cleared as well, or X and Y would still answer for the skin shown before.
    saleButton->SetVisible(false);
    gemButton->SetVisible(false);
    SetButtonAction(engine::GamepadButton::X, nullptr);
    SetButtonAction(engine::GamepadButton::Y, nullptr);
    Frame().SetTitle(skin->Name);

    if (!adventure.IsNothing())
        AddWay(DescribeAdventure());
    // Both 0 and −1 mean that there is no price. The sentence appears for anyone, but the button
    // only if the player owns the skin's hero.
    if (gemCost > 0) {
        AddWay(game::Text("obtainable_through_gem_shop"_sym, "Obtainable through the gem shop."));
        const Hero* const hero = UserData::Instance().HeroHandler().GetHeroByID(skin->HeroID);
        if (hero && hero->Owned)
            Offer(*gemButton);
    }
    if (patron)
        AddWay(game::Text("obtainable_by_unlocking_patron"_sym,
            "Obtainable by unlocking the patron, $patronName, and obtaining it from their shop.",
            {{"$patronName", patron->Name}}));
    // The sentence stands without a running sale too; a sale adds its note and the button. This
    // has to come after the gems, since Offer counts on that order.
    if (inFlashSales) {
        std::string text = game::Text("obtainable_in_wild_offers"_sym, "Occasionally obtainable in Wild Offers.");
        if (sale) {
            text += " "
                + game::Text("HEROSKINDESCRIPTIONDIALOG_AVAILABLE_IN_TEXT"_sym, "(AVAILABLE IN CURRENT WILD OFFER)");
            Offer(*saleButton);
        }
        AddWay(text);
    }
    preview->LoadFromGraphicID(skin->LargeGraphicID());
    preview->gotoAndPlay(0);
    Layout();
    ShowDialog();
}

std::string HeroSkinDescriptionDialog::DescribeAdventure() const
{
    const std::string name = SafeRead::GetString(adventure, "name"_sym);
    const SpecialEventHandler* const event = ActiveEvent();
    const std::string* const variant = UserData::Instance().TimeGateHandler().VariantDetails.Find("name"_sym);
    // The id alone isn't enough: the loaded campaign must also say that the adventure is
    // available. Without a loaded campaign, only the name of the time gate's variant can still
    // lead to the short sentence.
    const bool isInEvent = event && eventCampaign && SafeRead::Int(adventure, "event_id"_sym) == event->EventID
        && eventCampaign->IsAdventureAvailable(SafeRead::Int(adventure, "id"_sym), 0, 1);
    if (isInEvent || (variant && *variant == name))
        return game::Text("obtainable_by_completing_variant"_sym,
            "Obtainable by completing the \"$adventureName\" adventure variant.", {{"$adventureName", name}});
    // Reached when the adventure can't be played right now. An unknown hero leaves a gap in the
    // sentence instead of reading through null.
    const HeroDef* const hero
        = OstvarsGameDataSet::Instance().GetHeroDefByID(SafeRead::Int(adventure, "timegate_hero_id"_sym));
    return game::Text("obtainable_by_opening_timegate"_sym,
        "Obtainable by opening a timegate for $heroName and completing the \"$adventureName\" adventure variant. "
        "(WARNING: May have to open and complete multiple time gates to access every adventure variant.)",
        {{"$adventureName", name}, {"$heroName", hero ? hero->Name() : ""}});
}

void HeroSkinDescriptionDialog::AddWay(std::string_view text)
{
    // "OR" is passed over while texts is empty. The first way adds one label, the second adds two,
    // so two ways make three labels: sentence, "OR", sentence.
    for (const std::string_view line : {std::string_view("OR"), text})
        if (!texts.empty() || line != "OR")
            texts.push_back(engine::AddLabel(*this, line, "Verdana16", {.width = textWidth, .align = "center"}));
}

// The first one answers X, the second one Y.
void HeroSkinDescriptionDialog::Offer(engine::DrawableButton& button)
{
    // The gems are offered first, while gemButton is still hidden, and so get X. The sale comes
    // later and gets Y, or X if there was no gem button. In the other order both would get X.
    const engine::GamepadButton answering = gemButton->Visible() ? engine::GamepadButton::Y : engine::GamepadButton::X;
    button.SetVisible(true);
    SetButtonAction(answering, Bind<&engine::DrawableButton::Clicked>(&button));
    if (engine::IsConsole())
        button.SetConsoleButton(answering);
}

void HeroSkinDescriptionDialog::Layout()
{
    const float top = Frame().BottomOfTitleBar(), end = std::floor(top + height);
    // What PlaceAt returns is added to the starting height, so textEnd is the lower end of the
    // sentences.
    const float textEnd
        = top + belowTitle + engine::Column(0, {texts.begin(), texts.end()}).PlaceAt({textLeft, top + belowTitle}).y;
    std::vector<engine::Arrangement> offers{saleButton, gemButton};
    if (engine::IsConsole())
        std::ranges::reverse(offers); // X above Y
    const engine::Arrangement buttons = engine::Column(buttonGap, std::move(offers), engine::Across::Middle);
    // The buttons keep 26 from the end unless the text reaches further down; then they follow the
    // text and the dialog grows. With top at 40 and one button 40 high, the end is 340 and the
    // button stands at 274. If the text ends at 300, the button starts there and the dialog
    // becomes 300 + 40 + 26 = 366 high.
    const float buttonTop = std::max(end - buttonsAboveEnd - buttons.Size().y, textEnd);
    // Centred between the preview and the right edge, at 460, which is also the middle of the
    // text: 260 + 400 / 2.
    buttons.PlaceAt({previewWidth + std::floor((width - previewWidth - buttons.Size().x) / 2), buttonTop});
    Resize({width, std::max(end, buttonTop + buttons.Size().y + buttonsAboveEnd)});
}

// --- Ways that are open

void HeroSkinDescriptionDialog::BuyWithGems()
{
    // The answer comes later, when Show may have put another skin here; comparing with wanted
    // keeps the dialog open for that one. As a Ref, wanted also keeps the skin alive for
    // OfferSkinForGems, which holds just a reference to it.
    OfferSkinForGems(*skin, Bind(this, [this, wanted = skin](bool bought) {
        if (bought && skin == wanted)
            Hide();
    }));
}

void HeroSkinDescriptionDialog::OpenFlashSale()
{
    if (!sale)
        return;
    if (engine::IsConsole()) { // the shop is a page of the menu below them
        HideDialog<HeroSkinSelectorDialog>();
        Hide();
    }
    // The shop can open without a party too; it then gets no controller.
    QuellaneGameInstance* const party = Game::Instance().ActiveValdrunsInstance();
    GameDialogs::Instance().ShowCurrentFlashSaleInShopDialog(
        "hero_skin_dialog_flash_sale", party ? party->Controller() : nullptr);
}

}
