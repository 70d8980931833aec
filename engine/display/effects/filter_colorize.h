#pragma once

#include "engine/display/effects/filter.h"

namespace engine
{

// Replaces all colours by one and keeps alpha.
class FilterColorize : public Filter
{
public:
    void Init(float r, float g, float b, float a = 1) { color = {r, g, b, a}; }

    std::string GetName() const override;
    void ApplyFilter(platform::Picture& picture) const override;

private:
    base::Color color = base::Color::White;
};

}
