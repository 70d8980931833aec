/*
 * Moves a card's picture in a straight line while it grows, fades in and flashes. Init starts
 * three tweens and the flash; the end of the movement marks the card as free and then calls
 * OnComplete. Stop ends a flight early and takes the card off its parent.
 */
#include "game/dialogs/multi_chest/multi_chest_slot_fly_card.h"

#include "engine/display/effect_glow_box_flash.h"

namespace game
{

using engine::SimpleTween;

MultiChestSlotFlyCard::MultiChestSlotFlyCard() : card(New<Drawable>()), flash(New<engine::EffectGlowBoxFlash>())
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    addChild(card);
    flash->OnFinish = Bind<&MultiChestSlotFlyCard::Flashed>(this);
}

void MultiChestSlotFlyCard::Init(std::string_view picture, Vector2 from, Vector2 to, float seconds, Vector2 cardSize)
{
    InUse = true;
    // Set before UpdateBitmapData, which centres the picture by it.
    size = cardSize;
    UpdateBitmapData(picture);
    start = from;
    way = to - from;
    MoveTo(0);
    movement.Init(Bind<&MultiChestSlotFlyCard::MoveTo>(this), SimpleTween::EaseLinear, 0, 1, seconds);
    movement.OnFinish = Bind<&MultiChestSlotFlyCard::Arrived>(this);
    // Starts 20 wide: a card of 200 begins at scale 0.1. One of 20 or less starts at full scale.
    const float smallest = 20 / std::max(size.x, 20.f);
    SetScale(smallest);
    SetAlpha(0);
    // In a flight of 0.3 s the card reaches full size after 0.12 s and is opaque after 0.06 s.
    growth.Init(Bind<&Drawable::SetScale>(this), SimpleTween::EaseLinear, smallest, 1, 0.4f * seconds);
    fadeIn.Init(Bind<&Drawable::SetAlpha>(this), SimpleTween::EaseLinear, 0, 1, 0.2f * seconds);
    flash->Init(0.2f, std::int32_t(size.x), std::int32_t(size.y), Color::White);
    flash->SetPosition(size * -0.5f);
    addChild(flash);
    flash->Go();
}

void MultiChestSlotFlyCard::UpdateBitmapData(std::string_view picture)
{
    card->LoadFromGraphicName(picture);
    card->SetPosition(size * -0.5f);
}

void MultiChestSlotFlyCard::MoveTo(float part)
{
    SetXYUnrounded(start + way * part);
}

void MultiChestSlotFlyCard::Arrived()
{
    InUse = false;
    OnComplete(*this);
}

void MultiChestSlotFlyCard::Flashed()
{
    flash->RemoveFromParent();
}

void MultiChestSlotFlyCard::Stop()
{
    InUse = false;
    for (SimpleTween* const tween : {&movement, &growth, &fadeIn})
        tween->Stop();
    RemoveFromParent();
}

}
