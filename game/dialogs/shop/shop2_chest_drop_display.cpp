/*
 * Stacks chests into a pile and lets them drop in one after another. The Init methods choose the
 * look and the number through Prepare, Layout supplies the area and the scale, and each of them
 * restarts the fall through DropChests, which shows nothing until there is both a count and a
 * scale. After a purchase FlashChests takes the pile away chest by chest and calls back after the
 * last one.
 */
#include "game/dialogs/shop/shop2_chest_drop_display.h"

#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/shop/drop_chest_animation.h"
#include "game/user/account/user_options.h"

namespace game
{

namespace
{

constexpr float chestScale = 1.4f, stepX = 50, stepY = 35, aboveGround = 80; // unscaled
constexpr float interval = 0.02f; // seconds from one chest to the next
// Filled by GetRowAmounts, 84 chests make seven full rows, from 15 at the bottom to 9 at the top;
// one more would begin an eighth.
constexpr std::int32_t mostShown = 84; // seven rows: more would cover the title

}

// One chest goes to each row from the bottom up. A row above is begun when the top one is long enough to carry it.
std::vector<std::int32_t> Shop2ChestDropDisplay::GetRowAmounts(std::int32_t count)
{
    // With 5 chests the first row grows to 3, long enough for a row on top, and the other two form
    // it: {3, 2}. Two more go one to each row: {4, 3}.
    std::vector<std::int32_t> rows;
    for (std::size_t row = 0; count > 0;) {
        if (row < rows.size()) {
            ++rows[row++];
            --count;
        } else if (!rows.empty() && rows.back() < std::ssize(rows) + 2) {
            row = 0;
        } else {
            // A new row is one shorter than the row below it, or takes what is left if that is
            // less: 4 chests give {3, 1}.
            const std::int32_t begun = rows.empty() ? 1 : std::min(rows.back() - 1, count);
            rows.push_back(begun);
            count -= begun;
            row = 0;
        }
    }
    return rows;
}

// --- Contents

void Shop2ChestDropDisplay::Prepare(std::int32_t graphicID, std::int32_t amount, float size)
{
    using Turn = DropChestAnimation::Turn;
    // A negative amount counts as none, and one above the limit is cut. The list of chests never
    // shrinks, so loops have to stop at count and not at its end.
    count = std::clamp(amount, 0, mostShown);
    while (std::ssize(chests) < count) {
        chests.push_back(New<DropChestAnimation>());
        chests.back()->SetMouseEnabled(false);
        chests.back()->SetMouseChildren(false);
    }
    for (std::int32_t i = 0; i < count; ++i)
        chests[std::size_t(i)]->SetChestGraphic(graphicID, size, chestTypeID == 0 ? Turn::Anyhow : Turn::Upright);
}

void Shop2ChestDropDisplay::InitWithChestType(
    std::int32_t id, std::int32_t amount, std::int32_t bonus, std::int32_t bannerGraphicID)
{
    const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(id);
    // Set before Prepare, which reads it to decide whether the chests stand upright. An unknown
    // type becomes 0 and gets an amount of 0 too.
    chestTypeID = type ? id : 0;
    Prepare(type ? type->StoreGraphicID : 0, type ? amount + bonus : 0, 0.4f);
    // The bonus chests are the last ones: 10 and 3 more put the banner on indices 10 to 12.
    // Counting back from the clamped count keeps this within the list, and max covers a bonus
    // larger than the count.
    if (bannerGraphicID > 0)
        for (std::int32_t i = std::max(count - bonus, 0); i < count; ++i)
            chests[std::size_t(i)]->SetBannerGraphic(bannerGraphicID);
    DropChests();
}

void Shop2ChestDropDisplay::InitWithGenericGraphic(std::int32_t graphicID, std::int32_t amount, float size)
{
    chestTypeID = 0;
    Prepare(graphicID, amount, size);
    DropChests();
}

void Shop2ChestDropDisplay::Clear()
{
    count = chestTypeID = 0;
    // Without a scale nothing falls after a later Init either, until Layout is called again.
    scale = 0;
    DropChests();
}

// --- The pile

void Shop2ChestDropDisplay::Layout(float width, float height, float toScale)
{
    area = {width, height};
    scale = toScale;
    DropChests();
}

void Shop2ChestDropDisplay::PlaceChests()
{
    const float step = stepX * chestScale * scale;
    float y = area.y - aboveGround * scale;
    auto next = chests.begin();
    // The row amounts add up to count, so next stays within the chests in use.
    for (const std::int32_t row : GetRowAmounts(count)) {
        // Centres each row on the area: three chests stand at -1, 0 and +1 steps from the middle,
        // two at -0.5 and +0.5, which puts an upper row over the gaps of the one below.
        for (std::int32_t i = 0; i < row; ++i) {
            DropChestAnimation& chest = **next++;
            chest.SetScale(chestScale * scale);
            chest.SetPosition({area.x / 2 + step * (float(i) - float(row - 1) / 2), y});
        }
        y -= stepY * chestScale * scale;
    }
}

void Shop2ChestDropDisplay::DropChests()
{
    // Drops whatever was under way. A pending purchase callback is discarded without being called,
    // and with flashing at 0 late reports from chests are ignored by Flashed.
    fall.Stop();
    whenFlashed = {};
    fallen = flashing = 0;
    RemoveAllChildren();
    if (count == 0 || scale <= 0)
        return;
    PlaceChests();
    // The tween runs from 0 to its own duration, so Fall receives plain seconds: 10 chests take
    // 0.2.
    const float whole = interval * float(count);
    fall.UseRealTime = true;
    fall.Init(Bind<&Shop2ChestDropDisplay::Fall>(this), engine::SimpleTween::EaseLinear, 0, whole, whole);
}

void Shop2ChestDropDisplay::Fall(float seconds)
{
    // Chest n is due at n * 0.02 seconds. The loop catches up after a slow frame: at 0.05 seconds
    // the chests 0, 1 and 2 have all been added.
    for (; fallen < count && interval * float(fallen) <= seconds; ++fallen) {
        DropChestAnimation& chest = *chests[std::size_t(fallen)];
        addChild(&chest);
        chest.GoNoBounce();
    }
}

// --- A purchase

void Shop2ChestDropDisplay::FlashChests(Callback<void()> done)
{
    // Without flashes the caller is answered at once and the pile stays as it is.
    if (UserOptions::Instance().DisableFlashingEffects)
        return done();
    fall.Stop();
    whenFlashed = std::move(done);
    // Set before the first Flash, so that the countdown is right even if a chest reports back
    // immediately.
    flashing = count;
    for (std::int32_t i = 0; i < count; ++i)
        chests[std::size_t(i)]->Flash(Bind<&Shop2ChestDropDisplay::Flashed>(this));
}

void Shop2ChestDropDisplay::Flashed(DropChestAnimation& chest)
{
    if (flashing == 0)
        return; // the pile has fallen anew meanwhile
    chest.RemoveFromParent();
    if (--flashing == 0)
        whenFlashed.CallOnce();
}

}
