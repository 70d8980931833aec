#pragma once

#include "game/names.h"
#include "game/visuals/drops/goober_payload.h"
#include "game/visuals/forward.h"

namespace game
{

enum class ActivateType { MouseOver, Click };

enum class AnimationType { PopOut, Drop, Hop, None };

enum class FinishAnimationType { Fly, Fade, OpenFrameFade };

// A drop's looks and what it credits.
class GooberData : public base::Object
{
public:
    bool FromBoss = false; // from a boss's sack
    bool FlashOnPickup = false;
    bool PickupAnimationOnGooberGraphic = false; // plays the pickup graphic instead of turning it
    ActivateType ActivationType{};
    AnimationType Animation{};
    FinishAnimationType FinishAnimation{};
    std::int32_t DropGraphicID = 0;
    std::int32_t PickupGraphicID = 0;
    std::int32_t XRange = 5;
    std::int32_t YRange = 5;
    std::int32_t FlyX = -1;
    std::int32_t FlyY = -1;
    std::int32_t InitWidth = 24; // −1: the graphic's, like the height
    std::int32_t InitHeight = 24;
    float DropTime = 0.5f;
    float PopTime = 0.5f;
    float FlipTime = 0.3f;
    float FlipCount = 1;
    float PickupPopScaleStart = 1;
    float PickupPopScaleEnd = 1;
    float FlyTime = 0.5f;
    float TTL = 15; // seconds that it may lie while the ground stands still
    std::string Text; // "%AMOUNT%" stands for the amount
    Color TextColor = Color::White;
    Symbol GooberType = "generic"_sym; // for the sound
    Callback<Vector2()> GooberFlyLocation; // screen; wins over FlyX
    Callback<void()> Clicked;
    Ref<GooberPayload> Payload = New<GooberPayload>();
};

}
