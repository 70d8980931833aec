/*
 * Animates one chest by moving an inner holder, so the position its owner gives this node stays
 * untouched. SetChestGraphic comes first, as it empties the holder and sets the scale that the
 * banner reads; then a fall, or its end state, is chosen. A second, undisplayed copy of the
 * graphic supplies the bounds for centring and the image for the flash.
 */
#include "game/dialogs/shop/drop_chest_animation.h"

#include "base/random.h"
#include "engine/display/effect_generic_flash.h"

namespace game
{

namespace
{

using Keyframe = engine::MultiTransformTweener::Transform;

Keyframe At(float time, float y, float scaleX, float scaleY)
{
    return {.Time = time, .X = 0, .Y = y, .ScaleX = scaleX, .ScaleY = scaleY};
}

const std::array<Keyframe, 9>& Bouncing()
{
    // The last frame rests at y 25, not 0. GoToEnd takes the same frames, so a chest shown at rest
    // lies exactly where a fallen one stops.
    static const std::array frames{At(0, -178, 0.76f, 1.22f), At(0.1f, -79, 0.77f, 1.26f), At(0.2f, 20, 1, 1),
        At(0.267f, 26, 1, 0.875f), At(0.367f, 11, 0.9f, 1.06f), At(0.533f, 12, 0.95f, 1.02f), At(0.633f, 26, 1, 1),
        At(0.667f, 21, 1, 1), At(0.7f, 25, 1, 1)};
    return frames;
}

}

DropChestAnimation::DropChestAnimation()
    : chestHolder(New<Drawable>()),
      chest(New<Drawable>()),
      banner(New<Drawable>()),
      flashChest(New<Drawable>()),
      flash(New<engine::EffectGenericFlash>())
{
    addChild(chestHolder);
    fall.UseRealTime = true;
    flash->OnFinish = Bind<&DropChestAnimation::Flashed>(this);
    flashChest->OnGraphicLoaded.Add(Bind<&DropChestAnimation::FlashChestLoaded>(this));
}

void DropChestAnimation::SetChestGraphic(std::int32_t graphicID, float scale, Turn turn)
{
    // Also removes a banner or flash from earlier use, so a pooled chest starts bare.
    chestHolder->RemoveAllChildren();
    chestHolder->SetRotation(turn == Turn::Anyhow ? float(base::SharedRandom().NextDouble()) * 360 : 0);
    chestHolder->addChild(chest);
    for (const Ref<Drawable>& node : {chest, flashChest}) {
        node->SetScale(scale);
        node->LoadFromGraphicID(graphicID);
    }
    // A graphic that is loaded already is handled at once instead of waiting for the load event.
    if (flashChest->Loaded())
        FlashChestLoaded();
}

void DropChestAnimation::FlashChestLoaded()
{
    constexpr Color violet{0.624f, 0, 1, 1};
    const Rect drawn = flashChest->GetBounds(); // its middle stands at this node's place
    // Shifts the chest so that the middle of its picture, not its origin, is at zero. Bounds from
    // -10 with width 100 have their middle at 40, so at scale 0.5 x becomes -20.
    chest->SetPosition(
        {-(drawn.x + drawn.width / 2) * chest->ScaleX(), -(drawn.y + drawn.height / 2) * chest->ScaleY()});
    flash->Init(*flashChest, 0.7f, violet);
}

void DropChestAnimation::SetBannerGraphic(std::int32_t graphicID)
{
    // Follows the chest's scale: a chest at 1 gives 1.4, and an offset of 33.6 right and up.
    const float scale = chest->ScaleX() * 1.4f;
    banner->LoadFromGraphicID(graphicID);
    banner->SetScale(scale);
    banner->SetPosition({24 * scale, -24 * scale});
    chestHolder->addChild(banner);
}

void DropChestAnimation::Go()
{
    fall.Init(chestHolder, Bouncing());
}

void DropChestAnimation::GoNoBounce()
{
    // Unlike the bouncing fall this one ends at y 0, so the two come to rest 25 apart.
    static const std::array frames{At(0, -450, 1, 1), At(0.2f, 0, 1, 1), At(0.25f, -5, 1, 1), At(0.3f, 0, 1, 1)};
    fall.Init(chestHolder, frames);
}

void DropChestAnimation::GoToEnd()
{
    fall.GoToEnd(chestHolder, Bouncing());
}

void DropChestAnimation::Flash(Callback<void(DropChestAnimation&)> done)
{
    whenFlashed = std::move(done);
    chestHolder->addChild(flash);
    // The chest was moved off zero for centring, and the flash has to follow it.
    flash->SetPosition(chest->Position());
    flash->Go();
}

void DropChestAnimation::Flashed()
{
    // Detached before the callback runs, so the callback may start another flash on this chest.
    flash->RemoveFromParent();
    whenFlashed.CallOnce(*this);
}

void DropChestAnimation::Clear()
{
    fall.Stop();
    // A caller still waiting for a flash is dropped and not told. SetChestGraphic has to run
    // before the chest can be seen again.
    whenFlashed = {};
    chestHolder->RemoveAllChildren();
}

}
