/*
 * Offers the waiting newsletter items on a card and turns a claim into an opened chest. Show fills
 * the card and opens the dialog; its button sends the claim to the server, and the answer comes
 * back later in ShowChest, which closes the dialog and passes the loot on to the chest dialog.
 * Between request and answer the dialog stays open.
 */
#include "game/dialogs/auto_credit_coupon_dialog.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/dialogs/fancy_icon_display.h"
#include "game/dialogs/game_dialogs.h"
#include "game/server/server_requests.h"
#include "game/user/account/user_data.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_loot_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t iconID = 702;
constexpr std::int32_t width = 360, textPadding = 30;

}

AutoCreditCouponDialog::AutoCreditCouponDialog(engine::Drawable* parentClip)
    : Dialog(parentClip),
      card(New<FancyIconDisplay>())
{
    addChild(card);
    if (engine::IsConsole())
        card->SetFonts("Zhavarr20", "Zhavarr16", "Zhavarr14");
    else
        card->SetFonts("Zhavarr20", "Zhavarr20", "Verdana12");
    BlockerInfo = {};
}

void AutoCreditCouponDialog::Show(OstvarsGameController* to, std::int32_t count)
{
    controller = to;
    // The card shows one offer and the last line counts the rest: a count of 3 gives "+ 2 more
    // offers to claim", while 1 or less leaves it empty.
    card->Init(iconID, "Claim Newsletter Content", "You have a free item to claim from the newsletter!",
        count >= 2 ? base::Concat("+ ", count - 1, " more offers to claim") : "");
    card->SetContent("GoldChest", {128, 128});
    card->SetButtons({{"Claim!", Bind<&AutoCreditCouponDialog::ClaimItems>(this), engine::GamepadButton::A}});
    card->Layout(width, textPadding);
    // The card's size is known only after its Layout, so the dialog is sized last.
    DialogWidth = std::int32_t(card->Width());
    DialogHeight = std::int32_t(card->Height());
    ShowDialog();
}

void AutoCreditCouponDialog::ClaimItems()
{
    ServerRequests::Instance().ClaimAutoCreditCoupons(Bind<&AutoCreditCouponDialog::ShowChest>(this));
}

void AutoCreditCouponDialog::ShowChest(const Json& answer)
{
    // Comes before the checks, so the dialog also closes when the answer holds nothing.
    Hide();
    // The controller may have gone while the request was under way.
    if (answer.IsNothing() || !controller)
        return;
    const ChestLootList loot = UserData::Instance().LootHandler().ProcessChestLoot(
        &controller->GameInstance(), answer, true, LootSourceType::Promotion);
    if (!loot.empty())
        GameDialogs::Instance().ShowOpenChestDialog(controller, loot);
}

bool AutoCreditCouponDialog::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The card is asked first; the dialog sees just those buttons that the card didn't use.
    return card->OnGamepadButton(button, mode) || Dialog::OnGamepadOwnerButton(button, mode);
}

}
