#pragma once

#include "engine/core/lerp_sets.h"
#include "engine/data/data_def.h"
#include "game/names.h"

namespace game
{

enum class OverlayPlayMode { Normal, PlayOnce, PlayAlways, Stopped };

enum class SlotOverlayLocation { Hero, Slot };

// A value, also the key of an overlay on a slot or monster: two with one Name() are the same overlay.
class OverlayDef : public engine::DataDef
{
public:
    std::int32_t GraphicID = 0;
    std::string GraphicName;
    std::string ManualGraphic;
    double OffsetX = 0;
    double OffsetY = 0;
    double SortOffset = 0;
    std::optional<Vector2> Scale;
    OverlayPlayMode PlayMode{};
    SlotOverlayLocation Location = SlotOverlayLocation::Hero;
    bool SortBottom = false; // under the hero
    bool Additive = false;
    bool RespectDisableFlashingEffects = false;
    bool AlwaysShowOnSlot = false;
    bool SyncAnimations = false; // in step with the hero's graphic
    bool SequenceFromCount = false;
    bool UseStackAsFrame = false;
    bool AlphaFromStackPercent = false;
    std::optional<std::int32_t> Sequence;
    std::optional<std::int32_t> Frame;
    std::optional<double> SequencePercent;
    std::optional<double> FramePercent;
    std::optional<double> StackPercent;
    std::int32_t StackAsFrameOffset = 0;
    std::int32_t SequenceOffset = 0;
    std::optional<engine::ColorLerpSet> TintFromCount;
    std::optional<std::int64_t> MaxCount;
    void ReadData(const Json&) override; // only what the data has
    void Clear();
    std::string Name() const; // manual graphic, else graphic name, else the graphic's
};

}
