#pragma once

#include "engine/display/effects/filter.h"

namespace engine
{

// Averages neighbouring pixels, first along rows, then along columns. Opaque pixels stay opaque, so the blur forms a
// glow around them.
class FilterBlur : public Filter
{
public:
    void Init(std::int32_t newRadius, std::int32_t newIterations)
    {
        radius = newRadius;
        iterations = newIterations;
    }

    std::string GetName() const override;
    std::int32_t GetAddedWidth() const override { return radius * iterations * 2; }
    std::int32_t GetAddedHeight() const override { return radius * iterations * 2; }
    void ApplyFilter(platform::Picture& picture) const override;

private:
    void BlurLine(base::Color32* line, int length, int step) const;

    std::int32_t radius = 2;
    std::int32_t iterations = 1;
};

}
