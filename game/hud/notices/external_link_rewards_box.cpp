/*
 * Builds the strip that names a reward: a message, the reward's picture and, for more than one, an
 * amount. Init reads the properties of the link, decides whether there is anything to show and
 * fills the children. Layout then places them by the measured text, so it has to run after the
 * texts change. The width it computes is what Width() reports.
 */
#include "game/hud/notices/external_link_rewards_box.h"

#include "base/text.h"
#include "engine/core/util/utils_text.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/game_text.h"

namespace game
{

namespace
{

constexpr Rect backgroundNine{0.8f, 0.4f, 0.9f, 0.6f};
constexpr float padding = 15, rewardSize = 40, gap = 10;
constexpr std::int32_t longestMessage = 32;

std::int32_t RewardGraphic(const Json& properties)
{
    const std::int32_t chestID = SafeRead::Int(properties, "chest_id"_sym);
    // A positive chest ID takes precedence over a graphic ID given alongside it. A chest without a
    // definition gives -1, which hides the strip; graphic_id is not tried then.
    if (chestID <= 0)
        return SafeRead::Int(properties, "graphic_id"_sym, -1);
    const ChestTypeDef* const chest = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestID);
    return !chest ? -1 : chest->StreamRewardGraphicID == -1 ? chest->GraphicID : chest->StreamRewardGraphicID;
}

std::string RewardMessage(const Json& properties)
{
    const std::string text = SafeRead::GetString(properties, "reward_message"_sym, "");
    if (text.empty())
        return "Tune in and get a code for: ";
    return engine::Utils::TuncateString(
        base::ToLower(text) == "claim a free" ? game::Text("claim_a_free"_sym, "CLAIM A FREE") : text, longestMessage);
}

}

ExternalLinkRewardsBox::ExternalLinkRewardsBox()
    : background(engine::AddPanel(*this, "Stream_RewardsBox")),
      message(engine::AddLabel(*this, "", "Verdana10", {.color = Color::White})),
      reward(engine::AddIcon(*this, "", {rewardSize, rewardSize})),
      amountBox(engine::AddGraphic(*this, "Stream_RewardsAmountContainer")),
      amount(engine::AddLabel(*this, "", "Zhavarr10", {.color = Color::White}))
{
    background->SetNineRect(backgroundNine);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void ExternalLinkRewardsBox::Init(const Json& properties)
{
    const std::int32_t graphic = RewardGraphic(properties), count = SafeRead::Int(properties, "amount"_sym, 1);
    // Graphic 0 counts as a picture and a missing amount as 1. When the strip is hidden, the early
    // return leaves the texts and the width as they were.
    SetVisible(graphic >= 0 && count >= 1);
    if (!Visible())
        return;
    engine::ChangeText(*message, RewardMessage(properties));
    reward->SetGraphicByID(graphic);
    engine::ChangeText(*amount, base::Concat('x', count));
    amountBox->SetVisible(count > 1);
    amount->SetVisible(count > 1);
    Layout();
}

void ExternalLinkRewardsBox::Layout()
{
    message->SetPosition({padding, (FixedHeight - message->TextHeight()) / 2});
    // The picture is 40 high and the strip 30, so its Y is -10 and it stands out above the strip.
    reward->SetPosition({padding + message->TextWidth() + gap, FixedHeight - rewardSize});
    amountBox->SetPosition({reward->X() + rewardSize - amountBox->Width() / 2, FixedHeight - amountBox->Height() - 2});
    amount->SetPosition(
        amountBox->Position() + (amountBox->Size() - Vector2{amount->TextWidth(), amount->TextHeight()}) / 2);
    // A message 120 wide gives 120 + 40 + 10 + 30 = 200.
    width = message->TextWidth() + rewardSize + gap + 2 * padding;
    background->SetWidth(width);
    background->SetHeight(FixedHeight);
}

}
