/*
 * Gives a reward's box the colour of its rarity and fits it to a size. One colour per rarity goes
 * to the rim, the glow and, mixed into a dark violet, the fill.
 */
#include "game/dialogs/seasons/season_reward_ground.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/ui/kit.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/seasons/season_colors.h"

namespace game
{

SeasonRewardGround::SeasonRewardGround() : glow(engine::AddGraphic(*this, "RadialGlow"))
{
    // The glow is stretched over the whole box, so it must not take the mouse events that the fill
    // listens to.
    glow->SetMouseEnabled(false);
    setChildIndex(border, -1);
    fill->Events().MouseDown.Add(Bind<&SeasonRewardGround::Pressed>(this));
    fill->Events().MouseUp.Add(Bind<&SeasonRewardGround::Released>(this));
    // Leaving the fill while pressed also brings the rim back.
    fill->Events().MouseExit.Add(Bind<&SeasonRewardGround::Released>(this));
    SetPadding(4);
    SetRarity(Rarity::Common);
}

void SeasonRewardGround::SetRarity(Rarity rarity)
{
    const Color tone = SeasonColors::ForRarity(rarity);
    SetBorderColour(tone);
    SetFillColour(Lerp(Color::FromHex(0x2C2145), tone, 0.34f));
    glow->SetTint(tone);
    glow->SetAlpha(0.75f);
}

void SeasonRewardGround::SetSize(std::int32_t width, std::int32_t height)
{
    SimpleSquare::SetSize(width, height);
    constexpr float glowSize = 128;
    // A box of 140 by 98 gives scales of about 1.09 and 0.77.
    glow->SetScaleX(float(width) / glowSize);
    glow->SetScaleY(float(height) / glowSize);
    glow->SetPosition({float(width) / 2, float(height) / 2}); // its pivot is its middle
}

}
