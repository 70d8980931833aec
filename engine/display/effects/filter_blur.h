#pragma once

#include "engine/display/effects/filter.h"

namespace engine
{

// Each pixel becomes the average of its neighbours, first along the rows and then along the columns. What was opaque
// stays so: the blur grows outward, as a glow.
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
