#pragma once

#include "base/log.h"

namespace engine
{

// Interpolates between values at positions from 0 to 1, such as a particle's colour over its life. Add the positions in
// ascending order.
template <class T>
class LerpSet
{
public:
    virtual ~LerpSet() = default;

    bool Loop = false; // positions above 1 wrap around
    T DefaultValue{}; // used without keyframes

    std::int32_t Count() const { return static_cast<std::int32_t>(keyframes.size()); }

    void Add(T keyframe, float percent)
    {
        if (keyframes.size() > 100)
            base::Log::Info("Too many keyframes...");
        keyframes.push_back(std::move(keyframe));
        percents.push_back(percent);
    }

    // Distributes all keyframes evenly, ignoring earlier positions.
    void Add(T keyframe)
    {
        keyframes.push_back(std::move(keyframe));
        const std::size_t count = keyframes.size();
        const float step = count > 1 ? 1 / static_cast<float>(count - 1) : 0;
        percents.resize(count);
        for (std::size_t i = 0; i < count; ++i)
            percents[i] = step * static_cast<float>(i);
        if (count > 1)
            percents.back() = 1;
    }

    T Get(float percent) const
    {
        if (hasOverride)
            return overrideValue;
        if (keyframes.empty())
            return DefaultValue;
        if (keyframes.size() == 1)
            return keyframes.front();
        float p = percent < 0 ? 0 : percent;
        if (p > 1)
            p = Loop ? p - std::floor(p) : 1;
        for (std::size_t i = 0; i < percents.size(); ++i) {
            if (percents[i] == p || (percents[i] > p && i == 0))
                return keyframes[i];
            if (percents[i] > p)
                return Lerp(keyframes[i - 1], keyframes[i], (p - percents[i - 1]) / (percents[i] - percents[i - 1]));
        }
        return keyframes.back();
    }

    // Returns this value for every position, until it is cleared.
    void SetOverride(T value)
    {
        overrideValue = std::move(value);
        hasOverride = true;
    }
    void ClearOverride() { hasOverride = false; }
    void ClearKeyframes()
    {
        keyframes.clear();
        percents.clear();
    }

protected:
    virtual T Lerp(const T& a, const T& b, float t) const = 0;

private:
    std::vector<T> keyframes;
    std::vector<float> percents;
    bool hasOverride = false;
    T overrideValue{};
};

}
