/*
 * Checks that the purchase question can be confirmed only when the player's rubies cover the
 * price, and that the answer reaches whoever asked, together with the amount. Each dialog gets a
 * callback bound to a buyer, who writes the answers down, and the test compares that record after
 * pressing the button or leaving.
 */
#include "engine/display/drawable_button.h"
#include "game/defs/cost.h"
#include "game/dialogs/confirm_purchase_dialog.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "tests/game/battle/battle_party.h"
#include "tests/game/dialogs/dialog_layers.h"

using namespace game;

namespace
{

class PurchaseQuestion : public BattleParty
{
protected:
    PurchaseQuestion()
    {
        Logs = false;
        Begin({.heroes = {{.id = 1001}}});
        MakeDialogLayers(*root);
    }
    struct Buyer : base::Object {
        std::string answers;
        void Answered(bool yes, std::int32_t count) { answers += (yes ? "yes " : "no ") + std::to_string(count); }
    };
    Ref<Buyer> buyer = New<Buyer>();
};

}

TEST_F(PurchaseQuestion, OffersOnlyWhatThePlayerCanPay)
{
    // 20 rubies pay for two at 10 each exactly, but not for three. A null price costs nothing and
    // can be confirmed.
    UserData::Instance().SetRedRubies(20);
    const auto price = New<Cost>();
    price->Type = CostType::Gems;
    price->Amount = 10;
    const struct {
        Cost* price;
        std::int32_t amount;
        std::string shown;
        bool canBuy;
    } cases[]{{price, 2, "Cost 20", true}, {price, 3, "Cost 30", false}, {nullptr, 1, "Purchase Soup", true}};
    for (const auto& [cost, amount, shown, canBuy] : cases) {
        ConfirmPurchaseDialog& dialog
            = GameDialogs::Instance().ShowConfirmPurchaseDialog(1, "Soup", cost, Bind<&Buyer::Answered>(buyer), amount);
        EXPECT_TRUE(Shows(dialog, shown)) << shown;
        EXPECT_EQ(dialog.ConfirmButton().Enabled(), canBuy) << shown;
        // The click is sent to a disabled button as well, which must not answer.
        dialog.ConfirmButton().Clicked();
        EXPECT_EQ(std::exchange(buyer->answers, {}), canBuy ? "yes " + std::to_string(amount) : "") << shown;
        dialog.Hide(true);
    }
    // The shop's button waits for the answer.
    GameDialogs::Instance().ShowConfirmPurchaseDialog(1, "Soup", price, Bind<&Buyer::Answered>(buyer)).Leave();
    // Leaving without a choice counts as a no, and an amount that was not given is reported as 1.
    EXPECT_EQ(buyer->answers, "no 1");
}
