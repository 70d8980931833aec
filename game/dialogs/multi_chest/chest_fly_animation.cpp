/*
 * Moves a chest along a flattened arc by an angle that runs from -angleRange to angleRange, and
 * swaps the closed picture for the open one past the top. Init must come before each flight;
 * Update then advances it by the seconds elapsed and sends the callbacks.
 */
#include "game/dialogs/multi_chest/chest_fly_animation.h"

#include <numbers>

namespace game
{

namespace
{

constexpr Vector2 largest{100, 80};
constexpr std::int32_t openingSequence = 1, openFrame = 40; // of a chest's graphic

}

ChestFlyAnimation::ChestFlyAnimation(const Path& path)
    : path(path),
      holder(New<Drawable>()),
      closedChest(New<Drawable>()),
      openChest(New<Drawable>())
{
    addChild(holder);
    closedChest->OnGraphicLoaded.Add(Bind<&ChestFlyAnimation::FitGraphic>(this));
}

void ChestFlyAnimation::Init(std::int32_t graphicID)
{
    holder->RemoveAllChildren();
    closedChest->LoadFromGraphicID(graphicID);
    openChest->LoadFromGraphicID(graphicID);
    openChest->SetSequence(openingSequence);
    openChest->gotoAndStop(openFrame);
    FitGraphic();
    holder->addChild(closedChest);
    sentGlow = isOpen = sentOpen = false;
    angle = -path.angleRange;
    SetPosition();
}

void ChestFlyAnimation::FitGraphic()
{
    const float width = closedChest->OriginalWidth(), height = closedChest->OriginalHeight();
    // The tighter side decides: 200 by 100 gives min(0.5, 0.8) = 0.5. Without a size yet the scale
    // is 1, and OnGraphicLoaded brings a new fit.
    const float scale = width > 0 && height > 0 ? std::min(largest.x / width, largest.y / height) : 1;
    const Rect drawn = closedChest->GetBounds(); // its middle flies along the arc
    for (const Ref<Drawable>& chest : {closedChest, openChest}) {
        chest->SetScale(scale);
        chest->SetPosition({-(drawn.x + drawn.width / 2) * scale, -(drawn.y + drawn.height / 2) * scale});
    }
}

void ChestFlyAnimation::SetPosition()
{
    const float radians = angle * std::numbers::pi_v<float> / 180;
    // With the default path, y is -0.7 * 200 = -140 at the top; at -75 degrees x is about -193 and
    // y about -36.
    holder->SetXYUnrounded(path.radius * std::sin(radians), -path.vertScale * path.radius * std::cos(radians));
}

void ChestFlyAnimation::Update(float elapsed)
{
    angle = std::min(path.angleRange, angle + path.speed * elapsed);
    SetPosition();
    // The exchange sets the flag and returns its old value, so only the first step past -10 gets
    // through.
    if (angle > -10 && !std::exchange(sentGlow, true))
        OnGlow(*this);
    if (angle > 0 && !std::exchange(isOpen, true)) {
        holder->removeChild(closedChest);
        holder->addChild(openChest);
    }
    if (angle > 5 && !std::exchange(sentOpen, true))
        OnOpen(*this);
    if (angle >= path.angleRange)
        OnComplete(*this);
}

}
