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
    std::string UniqueKey;
};

class BackgroundDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    std::int32_t NearGraphicID = 0;
    std::int32_t MidGraphicID = 0;
    std::int32_t FarGraphicID = 0;
    std::int32_t ForeGraphicID = 0;
    std::int32_t FarNightGraphicID = -1;
    std::int32_t MusicID = 0;
    float SpawnAreaStart = 0;
    float SpawnAreaEnd = 0;
    bool ForegroundFixed = false;
    bool IsFixed = false;
    std::optional<float> FarParallaxSpeed;
    std::optional<float> MidParallaxSpeed;
    std::optional<float> MinNearParallaxSpeed;
    std::optional<float> MinMidParallaxSpeed;
    std::optional<float> MinFarParallaxSpeed;
    GroundTypes GroundType{};
    Set<Symbol> Tags;
    bool HasTag(Symbol) const;
    std::vector<Ref<BackgroundEffectRegionDef>> EffectRegions;
    std::vector<std::int32_t> DarkeningPositions;
    std::vector<double> DarkeningAmounts;
    float MinOverlayAlpha = 0;
    float MaxOverlayAlpha = 0;
    float TransitionTime = 0;
    float FadedTime = 0;
    float UnfadedTime = 0;
    std::vector<BackgroundDistractionDef> Distractions;
};

}
