/*
 * Builds a pile of chests row by row from the bottom, either falling or already at rest, and adds
 * bonus chests above it after a delay. Layout must give the box its size first, since the rows are
 * spaced from it. Chest nodes are kept in a pool: clearing detaches them, and the next pile takes
 * them again from the start.
 */
#include "game/dialogs/shop/chest_drop_display.h"

#include "engine/ui/kit.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/drop_chest_animation.h"

namespace game
{

ChestDropDisplay::ChestDropDisplay(Callback<void()> resetShake, Callback<void(float strength)> shake)
    : background(engine::AddPanel(*this, "ContainerBox2")),
      description(engine::AddLabel(*this, "", "Verdana14", {.align = "center"})),
      chestLayer(New<Drawable>()),
      resetShake(std::move(resetShake)),
      shake(std::move(shake))
{
    addChild(chestLayer);
}

void ChestDropDisplay::Layout(std::int32_t toWidth, std::int32_t toHeight, bool showBackground)
{
    width = float(toWidth);
    height = float(toHeight);
    background->SetVisible(showBackground);
    background->SetWidth(width);
    background->SetHeight(height);
    PlaceText();
}

void ChestDropDisplay::UpdateText(std::string_view text, std::string_view font)
{
    description->SetText(text, font, "center", 0.85f);
    PlaceText();
}

void ChestDropDisplay::PlaceText()
{
    // The width is set before the height is read, because wrapping decides how tall the text is;
    // the text then stands 5 above the lower edge.
    description->SetTextAreaWidth(width - 20);
    description->SetPosition({10, height - std::ceil(description->TextHeight()) - 5});
}

void ChestDropDisplay::ClearChests()
{
    // Stopping the timers keeps bonus chests or a shake of the old pile from reaching the next
    // one.
    bonusTimer.Stop();
    shakeTimer.Stop();
    used = 0;
    for (const Ref<DropChestAnimation>& chest : chests)
        chest->RemoveFromParent();
}

void ChestDropDisplay::DropChests(std::int32_t chestTypeID, std::int32_t count, const BonusChests& more)
{
    Show(chestTypeID, count, more, Arrival::Falling);
    // Started after Show, which stops this timer through ClearChests. The division is whole: 10
    // chests give strength 2, fewer than 4 give 0.
    if (shake)
        shakeTimer.Start(0.2f, Bind(this, [this, strength = float(count / 4)] { shake(strength); }));
}

void ChestDropDisplay::DisplayChests(std::int32_t chestTypeID, std::int32_t count, const BonusChests& more)
{
    Show(chestTypeID, count, more, Arrival::Lying);
}

// A pyramid: each row has one chest less than that below it.
void ChestDropDisplay::Show(std::int32_t chestTypeID, std::int32_t count, const BonusChests& more, Arrival how)
{
    ClearChests();
    resetShake();
    const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(chestTypeID);
    if (!type)
        return;
    graphicID = type->StoreGraphicID; // small and closed
    bonus = more;
    arrival = how;
    // The longest row whose threshold is met wins, whatever the order of the table. With the
    // default table 45 chests start at 12 and fill rows of 12, 11, 10, 9 and 3; 39 start at 8, and
    // the pyramid is full at 36.
    std::int32_t rowSize = 1;
    for (const auto& [least, size] : StartDropSizeForNumChests)
        if (count >= least)
            rowSize = std::max(rowSize, size);
    const float step = (height - 100) / 7;
    // Also the running height of the loop: it ends one step above the last row, where the bonus
    // chests go.
    bonusY = height - 100;
    for (; count > 0 && rowSize > 0; --rowSize) {
        ShowRow(std::min(count, rowSize), bonusY, {});
        count -= std::min(count, rowSize);
        bonusY -= step;
    }
    if (bonus.count > 0)
        bonusTimer.Start(0.5f, Bind<&ChestDropDisplay::ShowBonus>(this));
}

void ChestDropDisplay::ShowRow(std::int32_t count, float y, std::optional<std::int32_t> banner)
{
    constexpr std::int32_t margin = 60;
    // The row is divided into count + 1 gaps between the margins: width 700 and 4 chests give a
    // spacing of 116 and places at 176, 292, 408 and 524.
    const std::int32_t whole = std::int32_t(width), spacing = (whole - 2 * margin) / (count + 1);
    for (std::int32_t i = 0; i < count; ++i) {
        if (used == chests.size())
            chests.push_back(New<DropChestAnimation>());
        DropChestAnimation& chest = *chests[used++];
        chest.SetChestGraphic(graphicID, 1);
        // The banner comes after the chest graphic, because SetChestGraphic empties the holder and
        // takes the scale that the banner uses.
        if (banner)
            chest.SetBannerGraphic(*banner);
        chestLayer->addChild(&chest);
        chest.SetPosition({float(count == 1 ? whole / 2 : margin + spacing * (i + 1)), y});
        if (arrival == Arrival::Falling)
            chest.Go();
        else
            chest.GoToEnd();
    }
}

// In rows of at most ten, the fullest on top.
void ChestDropDisplay::ShowBonus()
{
    // Rounds the rows up and gives the remainder to the top one: 23 make three rows of 9, 7 and 7,
    // at 50, 25 and 0 above bonusY. The count must be above zero, which Show checks before it
    // starts the timer.
    const std::int32_t rows = (bonus.count + 9) / 10, each = bonus.count / rows;
    for (std::int32_t i = 0; i < rows; ++i)
        ShowRow(i == 0 ? bonus.count - (rows - 1) * each : each, bonusY - float(rows - 1 - i) * 25, bonus.banner);
}

}
