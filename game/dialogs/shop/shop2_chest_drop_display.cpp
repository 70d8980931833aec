#include "game/dialogs/shop/shop2_chest_drop_display.h"

#include "game/defs/items/chest_type_def.h"
#include "game/defs/ostvars_game_data_set.h"

namespace game
{

namespace
{

constexpr float chestScale = 1.4f, stepX = 50, stepY = 35, aboveGround = 80; // unscaled
constexpr float fallHeight = 450, reboundHeight = 5;
constexpr float landsAfter = 0.2f, settlesAfter = 0.3f, interval = 0.02f; // seconds
constexpr std::int32_t mostShown = 60;
constexpr float bannerScale = 1.4f; // of the chest it is on, like its place
constexpr Vector2 bannerPlace{24 * bannerScale, -24 * bannerScale};

// How far above its place a chest is, so long after its turn came.
float HeightAt(float seconds)
{
    if (seconds < landsAfter) {
        const float part = seconds / landsAfter;
        return fallHeight * (1 - part * part);
    }
    const float part = std::min(1.f, (seconds - landsAfter) / (settlesAfter - landsAfter));
    return reboundHeight * 4 * part * (1 - part);
}

}

// One chest goes to each row from the bottom up. A row above is begun when the top one is long enough to carry it.
std::vector<std::int32_t> Shop2ChestDropDisplay::GetRowAmounts(std::int32_t count)
{
    std::vector<std::int32_t> rows;
    for (std::size_t row = 0; count > 0;) {
        if (row < rows.size()) {
            ++rows[row++];
            --count;
        } else if (!rows.empty() && rows.back() < std::ssize(rows) + 2) {
            row = 0;
        } else {
            const std::int32_t begun = rows.empty() ? 1 : std::min(rows.back() - 1, count);
            rows.push_back(begun);
            count -= begun;
            row = 0;
        }
    }
    return rows;
}

void Shop2ChestDropDisplay::InitWithChestType(
    std::int32_t id, std::int32_t count, std::int32_t bonus, std::int32_t bannerGraphicID)
{
    Clear();
    const ChestTypeDef* const type = OstvarsGameDataSet::Instance().GetChestTypeDefByID(id);
    if (!type)
        return;
    InitWithGenericGraphic(type->StoreGraphicID, count + bonus, 0.4f);
    chestTypeID = id;
    if (bannerGraphicID <= 0 || bonus <= 0)
        return;
    const std::int32_t withBanner = Count() * bonus / (count + bonus); // large piles show only some of their chests
    for (std::int32_t i = Count() - withBanner; i < Count(); ++i) {
        banners.push_back(New<engine::Drawable>(bannerGraphicID));
        banners.back()->SetScale(bannerScale);
        banners.back()->SetPosition(bannerPlace);
        chests[std::size_t(i)]->addChild(banners.back());
    }
}

void Shop2ChestDropDisplay::InitWithGenericGraphic(std::int32_t graphicID, std::int32_t count, float size)
{
    const float laidOut = scale;
    Clear();
    graphicSize = size;
    for (std::int32_t i = 0; i < std::min(count, mostShown); ++i) {
        chests.push_back(GetPoolDrawableByGraphicID(graphicID));
        chests.back()->SetMouseEnabled(false);
    }
    if (laidOut > 0)
        Layout(area.x, area.y, laidOut);
}

void Shop2ChestDropDisplay::Layout(float width, float height, float toScale)
{
    area = {width, height};
    scale = toScale;
    places.clear();
    const std::vector<std::int32_t> rows = GetRowAmounts(Count());
    const float step = stepX * chestScale * scale;
    float y = height - aboveGround * scale;
    for (const std::int32_t row : rows) {
        for (std::int32_t i = 0; i < row; ++i)
            places.push_back({width / 2 + step * (float(i) - float(row - 1) / 2), y});
        y -= stepY * chestScale * scale;
    }
    DropChests();
}

void Shop2ChestDropDisplay::DropChests()
{
    if (chests.empty() || scale <= 0)
        return;
    flash.Stop();
    for (const Ref<engine::Drawable>& chest : chests) {
        chest->RemoveFromParent();
        chest->SetScale(chestScale * scale * graphicSize);
        chest->SetAlpha(1);
        chest->SetHighlight(false);
    }
    const float whole = interval * float(chests.size()) + settlesAfter;
    fall.UseRealTime = true;
    fall.Init(Bind<&Shop2ChestDropDisplay::Fall>(this), engine::SimpleTween::EaseLinear, 0, whole, whole);
}

void Shop2ChestDropDisplay::Fall(float seconds)
{
    for (std::size_t i = 0; i < chests.size(); ++i) {
        const float since = seconds - interval * float(i);
        if (since < 0)
            break;
        addChild(chests[i]);
        chests[i]->SetPosition({places[i].x, places[i].y - HeightAt(since) * scale});
    }
}

void Shop2ChestDropDisplay::FlashChests(Callback<void()> done)
{
    fall.Stop();
    for (const Ref<engine::Drawable>& chest : chests)
        chest->SetHighlight(true);
    flash.UseRealTime = true;
    flash.Init(Bind(this,
                   [this](float alpha) {
                       for (const Ref<engine::Drawable>& chest : chests)
                           chest->SetAlpha(alpha);
                   }),
        engine::SimpleTween::QuadEaseIn, 1, 0, 0.4f);
    flash.OnFinish = std::move(done);
}

void Shop2ChestDropDisplay::Clear()
{
    fall.Stop();
    flash.Stop();
    for (const Ref<engine::Drawable>& banner : std::exchange(banners, {}))
        banner->RemoveFromParent();
    for (const Ref<engine::Drawable>& chest : std::exchange(chests, {})) {
        chest->SetAlpha(1);
        chest->SetHighlight(false);
        chest->RemoveFromParent();
        ReturnPoolDrawableByGraphicID(chest);
    }
    places.clear();
    chestTypeID = 0;
    scale = 0;
}

}
