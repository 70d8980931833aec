/*
 * Shows the player's own attack with its level, damage, price and skin, and buys levels for it.
 * Init() fills in the card and listens to the campaign and the account: changed levels and values
 * go to Changed(), changed skins to ShowSkin(), which ends in Arrange(). Arrange() decides by the
 * selection, the skins and attacksWithB what is visible, while Update() only enables or disables
 * the hints.
 */
#include "game/console/console_spell_card.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/kit.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/party_share_of_clicks.h"
#include "game/console/console_card_hint.h"
#include "game/defs/items/click_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/features/user_click_skin_handler.h"
#include "game/visuals/familiars/familiar_slot.h"

namespace game
{

using engine::GamepadButton;

namespace
{

constexpr std::int32_t familiarSeat = 99;
constexpr float inset = 6;

}

ConsoleSpellCard::ConsoleSpellCard(OstvarsGameController* controller)
    : ConsoleCard(controller),
      picture(engine::AddIcon(Inside(), "Icon_ClickDamage", {Narrow - 2 * inset, Narrow - 2 * inset}, {inset, inset})),
      levelText(engine::AddLabel(
          Above(), "", "Zhavarr20", {.at = {TextLeft, 62}, .width = TextWidth, .align = "center", .outlined = true})),
      attackHint(AddCardHint(Above())),
      skinHint(AddCardHint(Above()))
{
    picture->SetSize(Narrow - 2 * inset, Narrow - 2 * inset, 4); // the skins' icons are small
    SetName("card of the own attack");
    SetHighlighted(true);
}

void ConsoleSpellCard::Init()
{
    Listen();
    UserEventDispatcher& account = UserData::Instance().EventDispatcher();
    // Init() may run again: the handlers are added the first time only, or each event would be
    // handled twice. All the rest is set anew each time.
    if (!std::exchange(listens, true)) {
        controller->ActiveCampaign().EventDispatcher().ClickLevelChanged.Add(Bind<&ConsoleSpellCard::Changed>(this));
        controller->ActiveCampaign().EventDispatcher().DisplayValuesUpdated.Add(Bind<&ConsoleSpellCard::Changed>(this));
        account.ClickSkinAssigned.Add(Bind<&ConsoleSpellCard::ShowSkin>(this));
        account.ClickSkinUnlocked.Add(Bind<&ConsoleSpellCard::ShowSkin>(this));
    }
    SetTitle(game::Text("player_attack"_sym, "Player Attack"));
    ShowCardHint(*attackHint, GamepadButton::B, game::Text("use_attack"_sym, "Use Attack"));
    ShowCardHint(
        *skinHint, GamepadButton::Y, game::Text("CONSOLEVALDRUNINFOSWAPSKINPANEL_SWAP_SKIN_TEXT"_sym, "Swap Skin"));
    // A familiar on this seat buys just as the player does, through LevelUp(). The callback
    // returns true whether or not a level was bought.
    familiarSlot->SetAssignment(AssignmentType::Seat, familiarSeat, Bind(this, [this] {
        LevelUp();
        return true;
    }));
    ShowSkin();
    Changed();
}

// One skin alone leaves nothing to swap to, so the card then keeps its usual icon and shows no
// hint for Y.
bool ConsoleSpellCard::HasSkins() const
{
    return UserData::Instance().ClickSkinHandler().ClickSkins().size() > 1;
}

void ConsoleSpellCard::ShowSkin()
{
    const ClickSkinDef* const skin = UserData::Instance().ClickSkinHandler().ActiveSkin();
    // The usual icon is set explicitly, because the picture may still show the skin that was
    // active before.
    if (HasSkins() && skin && skin->ConsoleIconID > 0)
        picture->SetGraphicByID(skin->ConsoleIconID);
    else
        picture->SetGraphicByName("Icon_ClickDamage");
    // An unlocked skin can turn HasSkins() true, and with it the hint for Y.
    Arrange();
}

void ConsoleSpellCard::Arrange()
{
    ConsoleCard::Arrange();
    levelText->SetVisible(Selected());
    attackHint->SetVisible(Selected() && attacksWithB);
    skinHint->SetVisible(Selected() && HasSkins());
    PlaceCardHints(*attackHint, *skinHint);
}

void ConsoleSpellCard::ShowAttackHint(bool to)
{
    // Remembered, because Arrange() runs again at each change of state and would otherwise lose
    // it.
    attacksWithB = to;
    Arrange();
}

void ConsoleSpellCard::Update(float elapsed)
{
    ConsoleCard::Update(elapsed);
    // Asked in each update, so the hints follow without an event when a button is taken away or
    // given back.
    attackHint->SetEnabled(Hears(GamepadButton::B));
    skinHint->SetEnabled(Hears(GamepadButton::Y));
}

void ConsoleSpellCard::ShowPrice()
{
    ActiveCampaignData& campaign = controller->ActiveCampaign();
    engine::ChangeText(*levelText,
        base::Concat(game::Text("TIKKORGRIDSQUARE_LEVEL_TEXT"_sym, "Level"), " ", controller->GameInstance().ClickLevel,
            " - ", engine::Utils::FormatBigNumber(ClickDamageWithShare(campaign), true), " ",
            game::Text("dmg"_sym, "DMG")));
    // At least one level, even when WantedLevels() gives 0. LevelUp() uses the same expression, so
    // the price shown is for the number of levels that it asks for: change both together.
    const std::int32_t levels = std::max(1, WantedLevels());
    // $dps is replaced by another placeholder, $cost, which stays in the text for SetPrice(). For
    // 10 levels the English text becomes "Level +10 for $cost".
    SetPrice(game::Text("level_amount_for_dps"_sym, "Level $amount for $dps",
                 {{"$amount", base::Concat("+", levels)}, {"$dps", "$cost"}}),
        campaign.FutureClickLevelCost(levels));
}

void ConsoleSpellCard::LevelUp()
{
    controller->ActiveCampaign().BuyClickLevels(std::max(1, WantedLevels()));
}

bool ConsoleSpellCard::OnGamepadButton(GamepadButton button, engine::GamepadButtonMode mode)
{
    // Only the press of Y is used up here. Its release and the other buttons return false.
    if (button != GamepadButton::Y || mode != engine::GamepadButtonMode::Down)
        return false;
    UserData::Instance().ClickSkinHandler().ActivateNextSkin();
    return true;
}

}
