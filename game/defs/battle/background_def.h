/*
 * Holds what a battle needs to know of its scenery: layers, scrolling, spawn area, regions and
 * distractions. ReadData fills it from JSON, and AreaDef falls back on its spawn area and fixed
 * flag where an area sets none of its own.
 */
#pragma once

#include "engine/data/data_def.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class GroundTypes { Dirt, Stone, Grass };

struct BackgroundDistractionDef {
    std::int32_t Distraction_ID = 0;
    std::int32_t X = 0;
    std::int32_t Y = 0;
    // Made from the three numbers above, so it is unique only as long as no two entries agree in
    // all of them.
    std::string UniqueKey;
};

class BackgroundDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t NearGraphicID = 1;
    std::int32_t MidGraphicID = 1;
    std::int32_t FarGraphicID = 1;
    std::int32_t ForeGraphicID = 1;
    std::int32_t FarNightGraphicID = -1;
    std::int32_t MusicID = 143;
    float SpawnAreaStart = 0;
    float SpawnAreaEnd = 1;
    bool ForegroundFixed = false;
    bool IsFixed = false;
    // These speeds are optional so that one that was never given can be told from a speed of 0.
    std::optional<float> FarParallaxSpeed;
    std::optional<float> MidParallaxSpeed;
    std::optional<float> MinNearParallaxSpeed;
    std::optional<float> MinMidParallaxSpeed;
    std::optional<float> MinFarParallaxSpeed;
    GroundTypes GroundType = GroundTypes::Stone;
    Set<Symbol> Tags;
    bool HasTag(Symbol tag) const { return Tags.Contains(tag); }
    std::vector<Ref<BackgroundEffectRegionDef>> EffectRegions;
    std::vector<std::int32_t> DarkeningPositions; // pairs
    std::vector<double> DarkeningAmounts;

    // For areas that fade it in and out over their own background
    float MinOverlayAlpha = 0;
    float MaxOverlayAlpha = 1;
    // ReadData does not touch the fade values; AreaDef sets them on its own copy of a background.
    float TransitionTime = 1;
    float FadedTime = 1;
    float UnfadedTime = 1;

    std::vector<BackgroundDistractionDef> Distractions;

private:
    void ReadProperties(const Json& properties);
};

}
