#pragma once

#include "game/app/platform/lighting_device.h"

namespace game
{

// Drives the lamps that belong to none of the other lighting devices: all together, or one after another. Owned by the
// EffectManager.
class ChromaLinkManager : public base::Object
{
public:
    enum class Cycling { None, One, Several }; // one wanders, or they are lit until all are
    enum class End { Stop, Loop };

    explicit ChromaLinkManager(Ref<LightingDevice> device) : device(std::move(device)) { }
    // Without a colour they have the one that all devices show.
    void Cycle(Cycling, float secondsPerLamp, std::optional<Color32>, End);
    void EndEffects() { cycling = Cycling::None; }
    void Update(float elapsed, Color32 shownElsewhere);

private:
    Ref<LightingDevice> device;
    Cycling cycling{};
    End end{};
    std::optional<Color32> color;
    std::int32_t lamp = 1;
    float secondsOnLamp = 0;
    float secondsPerLamp = 0;
};

}
