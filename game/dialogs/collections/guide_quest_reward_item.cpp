/*
 * Draws one reward as a picture on a glowing panel, with its amount in the lower right corner and
 * its name in a tip. Init sets the content and Layout then places it, in that order, because the
 * layout depends on the amount's text and on whether the title is visible.
 */
#include "game/dialogs/collections/guide_quest_reward_item.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/game_text.h"
#include "game/user/features/chest_loot_details.h"

namespace game
{

namespace
{

constexpr float edge = 4;

}

GuideQuestRewardItem::GuideQuestRewardItem()
    : background(engine::AddPanel(*this, "ContainerBox1")),
      glow(engine::AddGraphic(*this, "GlowCircle20")),
      title(engine::AddLabel(*this, game::Text("collections_gq_reward"_sym, "Reward"), "Verdana13",
          {.color = CollectionColors::BoxItemHighlightBlue})),
      picture(engine::AddIcon(*this, "", {})),
      amountBox(engine::AddPanel(*this, "UI_NumberPlate")),
      amount(engine::AddLabel(*this, "", "Verdana14")),
      tip(*background, ToolTipPosition::Left)
{
    // Lets the pointer through to the background, which carries the tip.
    for (engine::Drawable* const part : GetAllChildren())
        if (part != background.Get()) {
            part->SetMouseEnabled(false);
            part->SetMouseChildren(false);
        }
    glow->SetTint(CollectionColors::BoxItemHighlightBlue);
    glow->SetAlpha(0.6f);
    amountBox->SetTint(CollectionColors::Ink);
    amountBox->SetAlpha(0.8f);
}

void GuideQuestRewardItem::Init(const ChestLootDetails& reward, Titled titled)
{
    title->SetVisible(titled == Titled::Yes);
    // An item from a pool may still hold the picture of another reward.
    picture->Clear();
    picture->SetGraphicByID(reward.CardGraphic);
    engine::ChangeText(*amount, base::Concat("x", engine::Utils::FormatBigNumber(reward.Amount)));
    tip.SetText(reward.CardName);
}

void GuideQuestRewardItem::Layout(float width, float height)
{
    DataSummaryUtils::ScaleFont(*title, "Verdana13");
    DataSummaryUtils::ScaleFont(*amount, "Verdana14");
    background->SetWidth(width);
    background->SetHeight(height);
    const Vector2 text{std::ceil(amount->TextWidth()), std::ceil(amount->TextHeight())};
    // The plate extends 3 beyond the text on both sides. In an item of 78 by 103, a text of 20 by
    // 16 stands at 51, 83, and its plate runs from 48 to 74, which is the edge away from the
    // right.
    amount->SetPosition({width - edge - 3 - text.x, height - edge - text.y});
    amountBox->SetPosition({amount->X() - 3, amount->Y()});
    amountBox->SetWidth(text.x + 6);
    amountBox->SetHeight(text.y);

    // A hidden title takes no room.
    const float top = title->Visible() ? std::ceil(title->TextHeight()) : 0;
    // The largest square that fits: in the same item min(62, 87) = 62, placed at 8, 16.
    const float side = std::floor(std::min(width - 4 * edge, height - top - text.y));
    title->SetPosition({std::floor((width - title->TextWidth()) / 2), edge});
    picture->SetSize(side, side, 2);
    picture->SetPosition({std::floor((width - side) / 2), std::floor(top + (height - top - text.y - side) / 2) + edge});
    glow->SetScale(width / 40);
    // Centres a square as wide as the item on the picture: 16 + (62 - 78) / 2 = 8.
    glow->SetPosition({0, picture->Y() + (side - width) / 2});
}

}
