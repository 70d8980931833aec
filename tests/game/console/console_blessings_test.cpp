/*
 * Drives the blessings menu by gamepad against a scripted server, checking how blessings are
 * bought and taken back and how leftover favors are converted. The fixture loads definitions and
 * an account, the tests press buttons and play time, `answer` sets the server's reply and `asked`
 * gathers the names of the calls made. A purchase changes progress and currency on the client at
 * once but is sent later, so the order of presses, waits and checks matters. The account lives in
 * singletons, which SetUp must fill before Blessing or Favor looks anything up.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/ui/gamepad/console_button.h"
#include "game/app/game_settings.h"
#include "game/console/menu/console_selector_row.h"
#include "game/console/panels/blessings/console_blessing_row.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/reset_currency_def.h"
#include "game/defs/progress/reset_tier_def.h"
#include "game/defs/progress/reset_upgrade_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_reset_currency_handler.h"
#include "game/user/features/user_reset_upgrade_handler.h"
#include "tests/game/console/console_menu_world.h"

using namespace game;
using engine::GamepadButton;
using Mode = ConsoleMenuMode;

namespace
{

// An account with 1000 wicks, two blessings of which the second opens later, and 40 buckles of a fair that is over.
class ConsoleBlessings : public ConsoleMenuWorld
{
protected:
    void SetUp() override
    {
        // Both blessings start at a cost of 10 that doubles with each level, so the levels of one
        // cost 10, 20 and 40. The second tier asks for two purchased upgrades, which two levels of
        // Soup satisfy.
        Begin(R"({"reset_currency_defines": [
                {"id": 1, "name": "Wicks", "properties": {"can_convert_to": true}}, {"id": 22, "name": "Buckles", "properties": {"campaign_name": "Boot Fair"}}],
            "reset_tier_defines": [{"id": 1, "reset_currency_id": 1, "tier_id": 1, "requirements": []},
                {"id": 2, "reset_currency_id": 1, "tier_id": 2, "requirements": [
                    {"type": "reset_upgrades_purchased", "reset_currency_id": 1, "amount": 2}]}],
            "reset_upgrade_defines": [
                {"id": 5, "reset_currency_id": 1, "tier_id": 1, "levels": 3, "name": "Soup",
                    "cost": {"base_cost": 10, "scaling": 2}, "effects": [{"effect_string": "gold_multiplier_mult,1"}]},
                {"id": 6, "reset_currency_id": 1, "tier_id": 2, "levels": 3, "name": "Stove",
                    "cost": {"base_cost": 10, "scaling": 2},
                    "effects": [{"effect_string": "gold_multiplier_mult,1"}]}]})");
        // The 40 buckles convert into 44 wicks, 40 as the base and 4 as a bonus, so a conversion
        // takes the account from 1000 to 1044.
        UserData::Instance().ResetCurrencyHandler().ReadData(*Json::Parse(R"({"reset_currencies": [
            {"currency_id": 1, "current_amount": 1000},
            {"currency_id": 22, "current_amount": 40,
                "convert_data": [{"currency_id": 1, "amount": 44, "base_amount": 40, "bonus_amount": 4}]}]})"));
        // The tests count on a press of A buying straight away, with no warning to confirm in
        // between.
        GameSettings::Instance().DontShowUpgradeWarning = true;
    }
    // The tier is an index from zero, not a tier_id: 0 gives Soup and 1 gives Stove, each the sole
    // blessing of its tier.
    static ResetUpgradeDef& Blessing(std::size_t tier)
    {
        return *UserData::Instance().ResetUpgradeHandler().ResetTierDefs()[tier]->UpgradeDefs.front();
    }
    // The result is dereferenced unchecked, so the id must be one that SetUp defines, 1 or 22.
    static ResetCurrencyDef& Favor(std::int32_t id)
    {
        return *OstvarsGameDataSet::Instance().GetResetCurrencyDefByID(id);
    }
    // Counts the purchase calls since the last look and empties the record, so that each check
    // starts afresh. One call splits into two pieces and gives 1. With no call, Split has to
    // return a single piece for the result to be 0.
    std::size_t TakePurchases() { return base::Split(std::exchange(asked, {}), "purchaseresetupgrade ").size() - 1; }
    void Wait()
    {
        server.Await([] { Play(0.01f); });
    }
};

}

TEST_F(ConsoleBlessings, SendsWhatWasBoughtOnEveryWayOut)
{
    // This reference is used through all rounds, so every later Open has to bring up the same
    // dialog.
    const ConsoleModalMenuDialog& menu = Open(Mode::Blessings);
    for (const GamepadButton wayOut : {GamepadButton::B, GamepadButton::LeftBump, GamepadButton::Select}) {
        Open(Mode::Blessings);
        Press(GamepadButton::A);
        ASSERT_TRUE(Selected<ConsoleBlessingRow>());
        Press(GamepadButton::A);
        EXPECT_EQ(Blessing(0).Progress, 1);
        // Buying alone sends nothing; the call goes out when the player leaves the blessings.
        EXPECT_EQ(TakePurchases(), 0);
        Press(wayOut);
        Wait();
        EXPECT_EQ(TakePurchases(), 1);
        // B and the left bumper leave the blessings but keep the menu up, while Select closes it
        // as well.
        EXPECT_EQ(menu.IsHiding(), wayOut == GamepadButton::Select);
        // Progress outlives the round, and without this the next purchase would reach 2 instead of
        // 1.
        Blessing(0).Progress = 0;
        Play(1);
    }
}

TEST_F(ConsoleBlessings, TakesMoreOrdersWhileTheServerAnswers)
{
    // This reply knows only the first level: 1000 - 10 = 990 left and 10 spent. It arrives after
    // the second level has been bought.
    answer = R"({"success": true, "okay": true,
        "reset_currencies": {"1": {"reset_currency_amount": 990, "reset_currency_spent": 10}}})";
    Open(Mode::Blessings);
    for (const GamepadButton button : {GamepadButton::A, GamepadButton::A, GamepadButton::B}) // enter, buy, leave
        Press(button);
    for (const GamepadButton button : {GamepadButton::A, GamepadButton::A})
        Press(button);
    // Both levels are already paid for on the client: 1000 - 10 - 20 = 970.
    EXPECT_EQ(Favor(1).CurrentAmount, 970);
    Wait();
    EXPECT_EQ(Blessing(0).Progress, 2);
    // The reply's 990 must not undo the purchase made in the meantime, so 970 left and 10 + 20 =
    // 30 spent still stand.
    EXPECT_EQ(Favor(1).CurrentAmount, 970);
    EXPECT_EQ(Favor(1).AmountSpent, 30);
}

TEST_F(ConsoleBlessings, SellsNothingWhileBlessingsAreTakenBack)
{
    // Set directly rather than bought, so there is a level to take back and no purchase call in
    // the record.
    Blessing(0).Progress = 1;
    Favor(1).AmountSpent = 10;
    Open(Mode::Blessings);
    Press(GamepadButton::A);
    Press(GamepadButton::X);
    Play(1);
    Press(GamepadButton::A); // yep
    Play(1);
    // The reset is still under way here, so this press must not buy. Leaving with B afterwards
    // would otherwise send a purchase.
    Press(GamepadButton::A);
    Wait();
    Press(GamepadButton::B);
    Wait();
    EXPECT_EQ(asked, "resetresetupgrades ");
    Press(GamepadButton::A);
    Press(GamepadButton::X); // there is nothing left to take back
    // Had X opened a question, this press would answer it instead of buying. Progress of exactly 1
    // also shows that the reset cleared the old level.
    Press(GamepadButton::A);
    EXPECT_EQ(Blessing(0).Progress, 1);
}

TEST_F(ConsoleBlessings, OpensTheNextTier)
{
    Open(Mode::Blessings);
    Press(GamepadButton::A);
    Push({0, -1});
    Press(GamepadButton::A);
    EXPECT_EQ(Blessing(1).Progress, 0) << "it isn't open yet";
    Push({0, 1});
    Press(GamepadButton::A);
    Press(GamepadButton::A);
    Push({0, -1});
    Press(GamepadButton::A);
    EXPECT_EQ(Blessing(1).Progress, 1);
    // Two levels of Soup and one of Stove: 1000 - 10 - 20 - 10 = 960.
    EXPECT_EQ(Favor(1).CurrentAmount, 960);

    Press(GamepadButton::X);
    Play(1);
    Press(GamepadButton::A); // yep
    Play(1);
    Wait();
    // The three unsent levels go out in one call, and before the reset, so that the server knows
    // of them when it takes them back.
    EXPECT_EQ(asked, "purchaseresetupgrade resetresetupgrades ");
    EXPECT_EQ(Blessing(0).Progress + Blessing(1).Progress, 0);
    EXPECT_TRUE(Selected<ConsoleBlessingRow>()) << "the player is still among them";
}

TEST_F(ConsoleBlessings, StaysUntilAFavorIsConverted)
{
    Open(Mode::Blessings).Hide(); // the dialog must open again after this
    const engine::Dialog& menu = GameDialogs::Instance().ShowBlessingsDialog(Party().Controller(), true, &Favor(22));
    Play(2);
    // While buckles can still be converted, none of these buttons may close the dialog or move the
    // focus back to the selector.
    for (const GamepadButton button :
        {GamepadButton::B, GamepadButton::X, GamepadButton::LeftBump, GamepadButton::Select})
        Press(button);
    Play(1);
    EXPECT_TRUE(menu.Active());
    EXPECT_FALSE(Selected<ConsoleSelectorRow>());
    Press(GamepadButton::A); // convert
    Play(1);
    Press(GamepadButton::A); // yes
    Play(1);
    Wait();
    // The 44 wicks of the conversion are added to the 1000.
    EXPECT_EQ(Favor(1).CurrentAmount, 1044);
    EXPECT_TRUE(Selected<ConsoleSelectorRow>());
    EXPECT_TRUE(FindText(*root, "Buckles was a limited time favor during the Boot Fair event."));
    Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(menu.Active());
}

TEST_F(ConsoleBlessings, KeepsNobodyAtAFavorThatBecomesNothing)
{
    // With no convert_data the buckles turn into nothing. The dialog is opened just as in the test
    // above, yet here B has to work.
    UserData::Instance().ResetCurrencyHandler().ReadData(
        *Json::Parse(R"({"reset_currencies": [{"currency_id": 22, "current_amount": 40, "convert_data": []}]})"));
    const engine::Dialog& menu = GameDialogs::Instance().ShowBlessingsDialog(Party().Controller(), true, &Favor(22));
    Play(2);
    for (std::int32_t i = 0; i < 2; ++i) // leaves the favor, then the menu
        Press(GamepadButton::B);
    Play(1);
    EXPECT_FALSE(menu.Active());
}

TEST_F(ConsoleBlessings, PromptsAOnlyWhereThereIsSomethingToEnter)
{
    Favor(22).CurrentAmount = 0;
    Open(Mode::Blessings);
    // Reads the first button among the selected row's children, or false if it has none. A
    // selector row must have the focus, as the pointer isn't checked.
    const auto promptsA = [] {
        for (const engine::Drawable* const part : Selected<ConsoleSelectorRow>()->GetAllChildren())
            if (const auto* const prompt = dynamic_cast<const engine::ConsoleButton*>(part))
                return prompt->Enabled();
        return false;
    };
    EXPECT_TRUE(promptsA());
    Push({0, -1});
    EXPECT_FALSE(promptsA());
    // The focus doesn't move after this change, so the press has to go by the current amount and
    // not by what the row showed when it was selected.
    Favor(22).CurrentAmount = 40; // another party has earned them meanwhile
    Press(GamepadButton::A);
    EXPECT_FALSE(Selected<ConsoleSelectorRow>());
    EXPECT_TRUE(engine::GamepadManager::Instance().SelectedElement()) << "there is something to convert";
    Press(GamepadButton::B);
    Push({0, 1});
    EXPECT_TRUE(promptsA());
}

TEST_F(ConsoleBlessings, StaysAtAFavorThatThePlayerConverts)
{
    Open(Mode::Blessings);
    // Each press gets a second to take effect, because the next one is meant for the dialog it
    // opens or closes.
    const auto press = [](std::initializer_list<GamepadButton> buttons) {
        for (const GamepadButton button : buttons) {
            Press(button);
            Play(1);
        }
    };
    Push({0, -1});
    // The call succeeds but the conversion is refused, so the buckles must remain and one warning
    // is logged.
    answer = R"({"success": true, "okay": false})";
    press({GamepadButton::A, GamepadButton::A, GamepadButton::A}); // enter, convert, yes
    Wait();
    Play(1); // there is a message
    EXPECT_EQ(Favor(22).CurrentAmount, 40);
    EXPECT_EQ(base::Log::TakeWarnings().size(), 1u);

    answer = R"({"success": true, "okay": true})";
    press({GamepadButton::A, GamepadButton::A, GamepadButton::A}); // close the message, convert, yes
    Wait();
    EXPECT_EQ(Favor(22).CurrentAmount, 0);
    // The player came here by choice, so the focus stays even with nothing left, unlike in the
    // dialog opened for the favor, which returns to the selector.
    EXPECT_FALSE(Selected<ConsoleSelectorRow>());
    Press(GamepadButton::B);
    EXPECT_TRUE(Selected<ConsoleSelectorRow>());
}
