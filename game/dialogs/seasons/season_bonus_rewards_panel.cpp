/*
 * Exchanges a season's bonus tokens for rewards, which sparks from a chest reveal on five cards.
 * Show subscribes to token changes and resets cards and chest, while Layout sets the places.
 * ShowTokens is the shared refresh of count, buttons and the lower row, and both of them end with
 * it. Redeem sets isRedeeming and sends the request; Redeemed clears the flag, queues one stream
 * for each reward that has a card and starts the effects. Hide unsubscribes and cancels the
 * effects, and isShown keeps a late answer from starting them again.
 */
#include "game/dialogs/seasons/season_bonus_rewards_panel.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/season_reward_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/seasons/bonus_loot_effects_controller.h"
#include "game/dialogs/seasons/season_reward_preview_box.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/account/user_seasons_handler.h"

namespace game
{

namespace
{

constexpr float edge = 24, cardGap = 18, cardHeight = 260, tokenSize = 64;
constexpr Vector2 redeemSize{190, 50}, offerButtonSize{120, 32};
// Equals the number of cards, so that each reward of a full request has one to land on.
constexpr std::int32_t mostTokens = 5; // at once
// The ground is measured before scaling, so on screen it lies 240 * 0.6 = 144 below the chest's
// position.
constexpr float chestScale = 0.6f, chestGround = 240; // below its place
constexpr std::int32_t closed = 0, opens = 1; // sequences of chests

UserSeasonsHandler& Seasons()
{
    return UserData::Instance().SeasonsHandler();
}

}

SeasonBonusRewardsPanel::SeasonBonusRewardsPanel(SeasonsDialog& dialog)
    : SeasonsDialogPanel(dialog),
      description(engine::AddLabel(*this, "", "Verdana16", {.align = "center"})),
      effects(New<BonusLootEffectsController>(*this))
{
    for (Ref<SeasonRewardPreviewBox>& card : cards) {
        card = New<SeasonRewardPreviewBox>();
        addChild(card);
    }
    const ChestTypeDef* const gold = OstvarsGameDataSet::Instance().GetChestTypeDefByID(ChestTypeDef::GOLD_CHEST_ID);
    chest = New<engine::Drawable>(gold ? gold->GraphicID : 0);
    chest->SetScale(chestScale);
    chest->UseRealTime = true;
    chest->SetStopAtEnd(true);
    addChild(chest);
    tokenIcon = engine::AddIcon(*this, "", {tokenSize, tokenSize});
    tokens = engine::AddLabel(*this, "", "Zhavarr36", {.outlined = true});
    // Consoles need extra room for the button prompt next to the text.
    const float promptWidth = engine::IsConsole() ? 40 : 0;
    redeemButton = engine::AddButton(*this, "Button_SimpleBlue", "", {redeemSize.x + promptWidth, redeemSize.y});
    redeemButton->SetButtonText(game::Text("redeem_token"_sym, "Redeem Token"), "Zhavarr22");
    redeemButton->OnClick = Bind(this, [this] { Redeem(1); });
    redeemMoreButton
        = engine::AddButton(*this, "Button_SimpleBlue", "", {engine::IsConsole() ? 250.f : 60.f, redeemSize.y});
    redeemMoreButton->OnClick = Bind(this, [this] { Redeem(mostTokens); }); // or as many as there are
    odds = AddOffer(
        game::Text("season_bonus_odds"_sym, "Earn one of 15 unique rewards per token used. See Detailed Odds:"),
        game::Text("view_odds"_sym, "View Odds"));
    odds.button->OnClick = Bind<&SeasonBonusRewardsPanel::ShowOdds>(this);
    boost = AddOffer("", game::Text("view_boost"_sym, "View Boost"));
    boost.button->OnClick = Bind<&SeasonBonusRewardsPanel::ViewBoost>(this);
    if (engine::IsConsole()) {
        odds.button->SetConsoleButton(engine::GamepadButton::LeftTrigger);
        boost.button->SetConsoleButton(engine::GamepadButton::RightTrigger);
        redeemButton->SetConsoleButton(engine::GamepadButton::A);
        redeemMoreButton->SetConsoleButton(engine::GamepadButton::X);
    }
}

SeasonBonusRewardsPanel::Offer SeasonBonusRewardsPanel::AddOffer(std::string_view text, std::string_view button)
{
    // The braces are evaluated from left to right, so the frame is added first and lies behind the
    // text and the button.
    return {engine::AddPanel(*this, "ContainerBox4"), engine::AddLabel(*this, text, "Verdana14", {.align = "center"}),
        engine::AddButton(*this, "Button_SimpleBlue", button, offerButtonSize)};
}

void SeasonBonusRewardsPanel::Show()
{
    isShown = true;
    account(UserData::Instance().EventDispatcher().SeasonBonusTokensChanged,
        Bind<&SeasonBonusRewardsPanel::TokensChanged>(this));
    const bool hasPass = Seasons().HasSeasonPass(seasonID);
    engine::ChangeText(*description,
        hasPass ? game::Text("season_bonus_description_pass"_sym,
                      "After completing the Season Reward track, each additional season level earns you 2 Bonus "
                      "Tokens. Redeem "
                      "these tokens for bonus rewards.")
                : game::Text("season_bonus_description"_sym,
                      "After completing the Season Reward track, each additional season level earns you a Bonus Token. "
                      "Redeem these tokens for bonus rewards."));
    // Six levels bring two tokens each with the pass, 12 in all, and one each without it, 6 in
    // all. The pass is looked up in Show only, so a change shows up the next time.
    engine::ChangeText(*boost.text,
        game::Text("season_bonus_boost"_sym,
            "Get a boost of 6 season levels of progress, and gain $amount Bonus Tokens",
            {{"$amount", hasPass ? 12 : 6}}));
    const bool hasBoost
        = OstvarsGameDataSet::Instance().GetPremiumItemDefByID(Seasons().SeasonRewardsTierPremiumItemID) != nullptr;
    // Without the premium item there is nothing to offer, so all three parts go. The gamepad code
    // skips the button because it is invisible.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{boost.frame, boost.text, boost.button})
        part->SetVisible(hasBoost);
    tokenIcon->SetGraphicByID(Seasons().SeasonBonusTokenGraphicID);
    // A null reward covers the card again.
    for (const Ref<SeasonRewardPreviewBox>& card : cards)
        card->Init(nullptr);
    chest->SetSequence(closed);
    chest->gotoAndStop(0);
    ShowTokens();
}

void SeasonBonusRewardsPanel::Hide()
{
    isShown = false;
    account.Clear();
    // Comes before the cards are cleared; a stream still in the air would otherwise land and fill
    // one again.
    effects->Cancel();
    for (const Ref<SeasonRewardPreviewBox>& card : cards)
        card->Clear();
}

// --- Tokens

void SeasonBonusRewardsPanel::TokensChanged(std::int32_t season)
{
    if (season == seasonID)
        ShowTokens();
}

void SeasonBonusRewardsPanel::ShowTokens()
{
    // A negative count is shown and treated as zero.
    const std::int32_t count = std::max(Seasons().GetSeasonBonusTokens(seasonID), 0);
    engine::ChangeText(*tokens, base::Concat("x", count));
    // This is only what the label promises: 3 tokens give x3, 8 give x5. The click itself always
    // asks for mostTokens.
    const std::int32_t redeemed = std::min(count, mostTokens);
    redeemMoreButton->SetButtonText(engine::IsConsole()
            ? TextIf(redeemed == 1, {"redeem_1_token"_sym, "Redeem 1 Token"},
                  {"redeem_num_tokens"_sym, "Redeem $num Tokens"}, {{"$num", redeemed}})
            : base::Concat("x", redeemed),
        "Zhavarr22");
    // With a single token this button would do the same as the other one.
    redeemMoreButton->SetVisible(count > 1);
    // Both buttons stay locked until the answer comes. The second needs no test of the count, as
    // it is hidden below two tokens.
    redeemButton->SetEnabled(!isRedeeming && count > 0);
    redeemMoreButton->SetEnabled(!isRedeeming);
    // Before the first Layout there is no area to place things in. Layout calls this method again
    // once the size is known.
    if (size.x <= 0)
        return;
    // Arranged anew on each refresh, because the width of the count and the visibility of the
    // second button change the rows.
    const engine::Arrangement below
        = engine::Column(6, {engine::Row(10, {tokenIcon, tokens}), engine::Row(10, {redeemButton, redeemMoreButton})},
            engine::Across::Middle);
    below.PlaceAt({std::floor((size.x - below.Size().x) / 2), size.y - edge - below.Size().y});
    // Reads the icon's position, so it must follow PlaceAt. With the icon at 556 the chest goes to
    // 556 - 10 - 144 = 402, which puts its ground 10 above the icon.
    chest->SetPosition({std::floor(size.x / 2), tokenIcon->Y() - 10 - chestGround * chestScale});
}

void SeasonBonusRewardsPanel::Redeem(std::int32_t count)
{
    if (isRedeeming || count < 1)
        return;
    isRedeeming = true;
    // Ends an earlier run whose sparks may still fly; they would uncover cards that are covered
    // again below.
    effects->Cancel();
    chest->SetSequence(opens);
    chest->gotoAndPlay(0);
    for (const Ref<SeasonRewardPreviewBox>& card : cards)
        card->Init(nullptr);
    // Follows the change of isRedeeming, which it reads to disable the buttons.
    ShowTokens();
    Seasons().RedeemBonusTokens(seasonID, count, Bind<&SeasonBonusRewardsPanel::Redeemed>(this));
}

// The first reward goes to the card in the middle, the others to its right and left in turns.
void SeasonBonusRewardsPanel::Redeemed(const std::vector<std::int32_t>* rewardIDs)
{
    // Cleared before the test of isShown. Otherwise a panel hidden during a request would stay
    // locked when it is shown again.
    isRedeeming = false;
    if (!isShown)
        return;
    // Runs before the test for null, so that the buttons come back after a failure too.
    ShowTokens();
    if (!rewardIDs)
        return;
    // Indexes of cards from left to right. Two rewards fill cards 2 and 3, a third one goes to
    // card 1. The loop stops at the shorter of the two lists, so rewards beyond the fifth get no
    // card.
    constexpr std::array<std::size_t, 5> order{2, 3, 1, 4, 0};
    for (std::size_t i = 0; i < std::min(order.size(), rewardIDs->size()); ++i)
        effects->Enqueue(chest->Position(), *cards[order[i]],
            OstvarsGameDataSet::Instance().GetSeasonRewardDefByID((*rewardIDs)[i]));
    // With an empty list of rewards, Go calls ShowTokens at once.
    effects->Go(Bind<&SeasonBonusRewardsPanel::ShowTokens>(this));
}

// --- Offers

void SeasonBonusRewardsPanel::ShowOdds()
{
    // The text holds line breaks as a backslash and an n, two characters. They are replaced after
    // the lookup, so a translated text gets its breaks as well.
    GameDialogs::Instance().ShowFAQDialog(game::Text("season_bonus_odds_title"_sym, "Season Bonus Rewards Odds"),
        base::Replace(
            game::Text("season_bonus_odds_info"_sym,
                "A total of 15 unique rewards can be earned from the Season Bonus pool.Once a reward has been won, it "
                "cannot be won again until each type of reward has been won.Once all rewards are won, your odds "
                "reset.Your odds of a specific type of win when none have yet been won are approximately as "
                "follows:\\n- Gems: 13%\\n- Season Valdrun iLevels: 33%\\n- Blacksmithing Contracts: 6.5%\\n- Bounty "
                "Contracts: 6.5%\\n- Supply Chest: 6.5%\\n- Tikkor Component Chest: 13%\\n- Season Chest: 13%\\n- "
                "Support Pigment: 6.5%"),
            "\\n", "\n"));
}

void SeasonBonusRewardsPanel::ViewBoost()
{
    GameDialogs::Instance().ShowUnlockSeasonTierEarlyMessageBox(seasonID);
}

// --- Layout

void SeasonBonusRewardsPanel::Offer::Layout(const Rect& area) const
{
    constexpr float padding = 14;
    frame->SetPosition(area.Position());
    frame->SetWidth(area.width);
    frame->SetHeight(area.height);
    text->SetTextAreaWidth(area.width - 2 * padding);
    engine::Column(padding, {text, button}, engine::Across::Middle).PlaceInMiddleOf(area);
    // The column has moved the label by its own measure; its text area fills the width inside the
    // padding, so it goes back to that edge.
    text->SetX(area.x + padding);
}

void SeasonBonusRewardsPanel::Layout(std::int32_t width, std::int32_t height)
{
    // Stored first, because ShowTokens at the end places the lower row by it.
    size = {float(width), float(height)};
    description->SetTextAreaWidth(size.x - 2 * edge);
    description->SetPosition({edge, edge});
    const float count = float(cards.size());
    // The gaps lie only between cards: a width of 1000 gives (1000 - 48 - 4 * 18) / 5 = 176.
    const float cardWidth = std::floor((size.x - 2 * edge - (count - 1) * cardGap) / count);
    float x = edge;
    for (const Ref<SeasonRewardPreviewBox>& card : cards) {
        // The height of the description depends on how it wraps, so its width has to be set before
        // this.
        card->SetPosition({x, edge + description->TextHeight() + 12});
        card->Layout(cardWidth, cardHeight);
        x += cardWidth + cardGap;
    }
    // Counts the second button even while it is hidden, so that the offers keep their size when it
    // appears.
    const float forButtons = redeemButton->Width() + redeemMoreButton->Width() + 3 * cardGap;
    // The middle gets a third of the width, or more if the buttons need it. At 1000 wide with 304
    // for the buttons, the third wins, and each offer is 333 - 24 = 309 wide.
    const Vector2 offer{std::floor((size.x - std::max(size.x / 3, forButtons)) / 2) - edge, 130};
    odds.Layout({edge, size.y - edge - offer.y, offer.x, offer.y});
    boost.Layout({size.x - edge - offer.x, size.y - edge - offer.y, offer.x, offer.y});
    ShowTokens();
}

bool SeasonBonusRewardsPanel::OnGamepadOwnerButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // Blocks the offers as well while a request is under way.
    if (isRedeeming)
        return false;
    // The first button that accepts the press ends the search. Hidden and disabled ones are passed
    // over, so their prompts do nothing.
    for (engine::DrawableButton* const each :
        {redeemButton.Get(), redeemMoreButton.Get(), odds.button.Get(), boost.button.Get()})
        if (each->Visible() && each->Enabled() && each->OnGamepadButton(button, mode))
            return true;
    return false;
}

}
