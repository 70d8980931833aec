/*
 * Shows one ware with its pictures, texts and price, and lets the player buy or claim it. Init
 * fills the row and ends in ShowPrice, which picks between button, progress bar and checkmark from
 * the cost and from what the week has already sold. A press leads to AskToBuy, then to Buy once
 * the player agrees, and the purchase goes to the user's stream handler. The row can be filled
 * again with another ware at any time, so both steps carry the ware they began with. Layout has to
 * follow Init, because the number of additional pictures decides where the texts start.
 */
#include "game/dialogs/stream/stream_shop_item.h"

#include "base/text.h"
#include "engine/display/drawable_button.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/gamepad/console_button.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/kit.h"
#include "engine/ui/widgets/progress_bar.h"
#include "game/defs/cost.h"
#include "game/defs/features/stream_def.h"
#include "game/defs/features/stream_shop_item_def.h"
#include "game/defs/features/stream_week_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_stream_handler.h"
#include "game/visuals/effects/battle_text.h"
#include "game/visuals/effects/float_text.h"

namespace game
{

namespace
{

constexpr float edge = 10, tokenSize = 24;
constexpr Vector2 buttonSize{110, 48};

}

StreamShopItem::StreamShopItem()
    : frame(engine::AddPanel(*this, "ContainerBox1")),
      picture(engine::AddIcon(*this, "", {})),
      name(engine::AddLabel(*this, "", "Zhavarr20", {.outlined = true})),
      description(engine::AddLabel(*this, "", "Verdana14", {.color = Color::FromHex(0xCDBFE0)})),
      buyButton(engine::AddButton(*this, "Button_SimpleBlue", "", buttonSize)),
      token(engine::AddIcon(*this, "", {tokenSize, tokenSize})),
      progressBar(New<engine::ProgressBar>("QuestBar_QuestProgressBorder", "QuestBar_QuestProgressBar")),
      checkmark(engine::AddIcon(*this, "Collections_Checkmark", {44, 44})),
      plusOne(New<FloatText>())
{
    addChild(progressBar);
    progressBar->SetFont("Zhavarr16");
    token->SetMouseEnabled(false);
    token->SetMouseChildren(false);
    buyButton->OnClick = Bind<&StreamShopItem::AskToBuy>(this);
    // The prompt exists on consoles only, so each later use has to check it for null.
    if (engine::IsConsole()) {
        prompt = New<engine::ConsoleButton>();
        prompt->Init(engine::ConsoleButtonData(engine::GamepadButton::A));
        prompt->Layout();
        prompt->SetVisible(false);
        addChild(prompt);
    }
}

void StreamShopItem::Init(StreamShopItemDef& shown)
{
    item = &shown;
    picture->SetGraphicByID(shown.GraphicID);
    // The exchange empties the list while its old pictures are taken off the row. Without this a
    // row that is filled again would keep the pictures of the ware before.
    for (const Ref<engine::UniformScaledGraphic>& more : std::exchange(morePictures, {}))
        more->RemoveFromParent();
    for (const std::int32_t id : shown.AdditionalGraphicIDs) {
        morePictures.push_back(engine::AddIcon(*this, "", {}));
        morePictures.back()->SetGraphicByID(id);
        // Each one goes in at index 1, which pushes the earlier ones up, so the last lies deepest.
        // Layout also moves it furthest to the right, and the fan comes from both together.
        addChildAt(morePictures.back(), 1);
    }
    engine::ChangeText(*name, shown.Name);
    engine::ChangeText(*description, shown.Description);
    ShowPrice();
}

void StreamShopItem::ShowPrice()
{
    // A purchased ware has just the checkmark. One for votes has a button with a token, disabled
    // while the cost isn't met. One that comes with others has the progress bar until the cost is
    // met and a claim button after that. An unpurchased ware with another type of cost gets none
    // of these.
    const Cost& cost = item->GetCost();
    const bool isPurchased = item->Purchased(), isMet = cost.Met();
    const bool comesWithOthers = cost.Type == CostType::StreamClaimedRewards;
    checkmark->SetVisible(isPurchased);
    buyButton->SetVisible(!isPurchased && (cost.Type == CostType::StreamVotes || (comesWithOthers && isMet)));
    buyButton->SetEnabled(isMet);
    if (prompt)
        prompt->SetEnabled(buyButton->Visible() && isMet);
    token->SetVisible(!isPurchased && cost.Type == CostType::StreamVotes);
    token->SetGraphicByID(item->Week->Stream->VoteGraphicID);
    // Half of the token's width, 12, moves the text aside for the token that lies on the button.
    buyButton->TextOffsetX = token->Visible() ? std::int32_t(tokenSize / 2) : 0;
    buyButton->SetButtonText(
        comesWithOthers ? game::Text("claim"_sym, "Claim") : base::Concat("x", cost.GetAmountString()), "Zhavarr18");
    // Progress is counted in purchases of the whole week, not of this ware.
    const std::size_t collected = item->Week->PurchasedShopItems.size();
    progressBar->SetVisible(!isPurchased && comesWithOthers && !isMet);
    if (progressBar->Visible())
        progressBar->UpdateBar(Quad(collected), cost.Amount, false);
    // For a ware that comes with others, the count replaces the description set in Init, and it
    // goes once enough are collected: with an amount of 5 it is shown at 3 and hidden at 5.
    description->SetVisible(!comesWithOthers || Quad(collected) < cost.Amount);
    if (comesWithOthers)
        engine::ChangeText(*description,
            base::Concat(game::Text("stream_purchase_for_reward"_sym, "Collect $amount rewards to unlock",
                             {{"$amount", cost.GetAmountString()}}),
                ": ", collected, "/", cost.GetAmountString()));
}

// --- Buying

void StreamShopItem::AskToBuy()
{
    // The row may show another ware when the player answers.
    GameDialogs::Instance().Ask(
        game::Text("are_you_sure"_sym, "Are you sure?"), Bind(this, [this, asked = item] { Buy(*asked); }));
}

// With the answer the dialog fills itself anew; without one the player may try again.
void StreamShopItem::Buy(StreamShopItemDef& wanted)
{
    // The callback holds its own reference to the ware. The row may have been filled with another
    // by the time it runs, and then no +1 may rise from it.
    UserData::Instance().StreamHandler().BuyReward(wanted, Bind(this, [this, bought = Ref(&wanted)] {
        if (item == bought)
            plusOne->Play("+1", BattleText::Healing, buyButton->Position() + Vector2{buttonSize.x / 2, 0}, {}, *this);
    }));
}

void StreamShopItem::Layout(float width, float height)
{
    frame->SetWidth(width);
    frame->SetHeight(height);
    // The pictures are square and at most 110 high: a height of 140 gives a side of 110 and a top
    // of 15, a height of 100 gives 80 and 10.
    const float side = std::min(height - 2 * edge, 110.f), top = std::floor((height - side) / 2);
    picture->SetSize(side, side, 2);
    picture->SetPosition({edge, top});
    float x = edge;
    for (const Ref<engine::UniformScaledGraphic>& more : morePictures) {
        more->SetSize(side, side, 2);
        more->SetPosition({x += 8, top});
    }
    // By now x is where the last additional picture stands, so the texts start to the right of the
    // whole fan. At width 600 and height 140 with two additional pictures, x is 26, left is 156
    // and right is 480, which leaves a room of 314 without a prompt.
    const float left = x + side + 2 * edge, right = width - edge - buttonSize.x, middle = std::floor(height / 2);
    const float room = right - left - edge - (prompt ? prompt->Width() + edge : 0);
    name->SetTextAreaWidth(room);
    description->SetTextAreaWidth(room);
    engine::Column(4, {name, description}).PlaceInMiddleOf({left, 0, room, height});
    // Only the heights from the column are kept, as both texts have to start at the same left
    // edge.
    name->SetX(left);
    description->SetX(left);
    buyButton->SetPosition({right, middle - buttonSize.y / 2});
    token->SetPosition({right + 14, middle - tokenSize / 2 - 2});
    progressBar->Layout(std::int32_t(buttonSize.x), 26);
    progressBar->SetPosition({right, middle - 13});
    checkmark->SetPosition({right + (buttonSize.x - 44) / 2, middle - 22});
    if (prompt)
        prompt->SetPosition({right - edge - prompt->Width(), middle - std::floor(prompt->Height() / 2)});
}

bool StreamShopItem::OnGamepadSelectionChanged(bool selected)
{
    if (prompt)
        prompt->SetVisible(selected);
    return true; // the usual ring shows it
}

bool StreamShopItem::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The press is passed on only while the button could be clicked too. Otherwise false tells the
    // caller that it wasn't used here.
    return buyButton->Visible() && buyButton->Enabled() && buyButton->OnGamepadButton(button, mode);
}

}
