/*
 * Sweeps a tilted line over a card, visible through a mask made of the frame and the loot picture.
 * Start puts the line above the card and waits, StartShine runs the sweep, and Shone waits again
 * before the next Start. The holder has a parent from Start until Stop, and Resume takes that as
 * the sign that the shine is still wanted.
 */
#include "game/widgets/high_tier_card_shine.h"

#include "base/random.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/text/uniform_scaled_graphic.h"

namespace game
{

namespace
{

constexpr float lineHeight = 52, lineRotation = 18, sweepTime = 0.5f;
constexpr Vector2 pictureBox{130, 100};

// Cards beside each other need different ones. In a list only the layer's last two bits count: 0 masks nothing, and 2
// is the picture's.
std::int32_t NextMaskLayer()
{
    // Gives 15, 17, 19, 21 and then 15 again. Their last two bits are 3, 1, 3, 1, so neighbours
    // differ, also where the row starts over, and 0 and 2 don't occur.
    constexpr std::int32_t first = 15, last = 21;
    static std::int32_t layer = last;
    return layer = layer == last ? first : layer + 2;
}

}

HighTierCardShine::HighTierCardShine()
    : holder(New<Drawable>()),
      mask(New<Drawable>()),
      borderShine(New<Drawable>("CardFront_ShineMask")),
      lootShine(New<engine::UniformScaledGraphic>(pictureBox.x, pictureBox.y)),
      brightLine(New<Drawable>("CardShine_Line"))
{
    SetMouseEnabled(false);
    SetMouseChildren(false);
    mask->SetAdditive(true);
    mask->addChild(borderShine);
    mask->addChild(lootShine);
    holder->addChild(mask);
    holder->addChild(brightLine);
    brightLine->SetRotation(lineRotation);
    SetShineMaskLayer(NextMaskLayer());
    Events().Activated.Add(Bind<&HighTierCardShine::Resume>(this));
}

void HighTierCardShine::SetShineMaskLayer(std::int32_t layer)
{
    mask->SetMask(layer);
    brightLine->SetMaskedBy(mask, engine::MaskType::Mask);
}

void HighTierCardShine::Show(bool onBorder, std::optional<std::int32_t> lootGraphic)
{
    borderShine->SetVisible(onBorder);
    lootShine->SetVisible(lootGraphic.has_value());
    if (lootGraphic)
        lootShine->SetGraphicByID(*lootGraphic);
    if (onBorder || lootGraphic)
        Start();
}

void HighTierCardShine::Start()
{
    const float width = borderShine->Width();
    lootShine->SetPosition({(width - pictureBox.x) / 2, 60});
    brightLine->SetX(width / 2);
    addChild(holder);
    // A sweep that is still running would move the line away from its start again.
    movement.Stop();
    MoveLine(0);
    // Between 1 and 2 seconds, at random, so that cards shown together don't shine in step. The
    // first sweep comes after half of it. Later ones wait the whole delay and then half of a new
    // one, 1.5 to 3 seconds in all.
    delay = 1 + float(base::SharedRandom().NextDouble());
    pause.Start(delay / 2, Bind<&HighTierCardShine::StartShine>(this));
}

void HighTierCardShine::Resume()
{
    // Only a round that StartShine broke off has neither a pause nor a sweep running. Otherwise
    // the round goes on by itself.
    if (holder->HasParent() && !pause.Active() && !movement.Active())
        Start();
}

void HighTierCardShine::StartShine()
{
    if (!AttachedToRoot())
        return; // its card was closed, or scrolled out of view
    movement.UseRealTime = true;
    movement.Init(Bind<&HighTierCardShine::MoveLine>(this), engine::SimpleTween::EaseLinear, 0, 1, sweepTime);
    movement.OnFinish = Bind<&HighTierCardShine::Shone>(this);
}

void HighTierCardShine::MoveLine(float part)
{
    // The line travels from just above the card to well below it. For a height of 300 the way is
    // 456, and y goes from -52 to 404.
    const float way = std::trunc(borderShine->Height() + 2 * lineHeight) + lineHeight;
    brightLine->SetY(part * way - lineHeight);
}

void HighTierCardShine::Shone()
{
    pause.Start(delay, Bind<&HighTierCardShine::Start>(this), engine::Repeat::Once, engine::FrameTime::Real);
}

void HighTierCardShine::Stop()
{
    // Without a parent for the holder, Resume won't start the shine again when the card comes
    // back.
    removeChild(holder);
    pause.Stop();
    movement.Stop();
}

}
