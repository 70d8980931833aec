#pragma once

#include "engine/display/node/display_tree.h"
#include "game/names.h"

namespace engine
{
class SplinePath;
}

namespace game
{

// Alpha as of any node.
class BeamLine : public engine::Drawable
{
public:
    explicit BeamLine(std::int32_t graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    explicit BeamLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    void SetLine(Vector2 line); // from its position
    std::optional<std::int32_t> EndcapGraphicId; // set it before SetLine
    void Clear(); // before it goes
    void SetFrameByPercentOfSequence(float, std::optional<std::int32_t> sequenceLength = {});
};

class SplineLine : public engine::Drawable
{
public:
    explicit SplineLine(std::int32_t graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    explicit SplineLine(std::vector<std::int32_t> graphicIDs, float lengthAdjust = 0, bool useFlippedX = false);
    void Clear();
    void SetFrameByPercentOfSequence(float, std::optional<std::int32_t> sequenceLength = {});
    void SetPath(engine::SplinePath&);
    void SetStartOffsetPercent(float);
    void SetEndOffsetPercent(float); // 0 to 1
    void Update(); // after moving points
    void SetFramerate(float);
    std::optional<float> OverrideSegementLength;
    bool StartAtRandomFrame = false;
    bool StartWithYRandomlyFlipped = false;
};

}
