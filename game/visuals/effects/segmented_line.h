#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace game
{

class SegmentedLine : public engine::Drawable
{
public:
    void Init(std::span<const std::string> graphicNames);
    void SetLine(Vector2 line); // from its place
    void SetLine(Vector2 end, Vector2 start);
    void Flash(float in, float hold, float out);
    void FlashIn(float);
    void FlashOut(float);
    void Fade();
    bool SegmentOriginRightSide = false;
    float DistanceAdjustment = -5;
    float SegmentScaleY = 1;
    float MinDistanceKludge = 50;
    float SegmentWidth = -1;
};

}
