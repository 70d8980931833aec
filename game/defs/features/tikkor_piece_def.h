#pragma once

#include "engine/data/data_def.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

enum class PipeDir { Left, Up, Right, Down };

enum class PlugType { Not, Input, Output };

enum class TikkorAutoTask { Formation, Reset, Buff };

// New<TikkorPieceDef>() is the blank piece.
class TikkorPieceDef : public engine::DataDef, public IChestCardSource
{
public:
    ChestCardDef* GetChestCardDef() const override;
    void ReadData(const Json& record) override;
    std::string Name;
    std::string GraphicOverlay;
    std::int32_t GraphicID = 0;
    std::int32_t Order = 0;
    std::int32_t PortCount = 0;
    std::int32_t UpgradeCost = 0;
    Rarity RarityValue{};
    std::array<bool, 4> Ports;
    std::array<bool, 4> InputPorts; // by PipeDir
    float Modifier = 0; // 0.25: +25 %
    std::int32_t InputPower = -1;
    std::vector<TikkorAutoTask> Automations;
    std::vector<Ref<EffectDef>> EffectsByTier;
    std::vector<float> MultiBonuses;
    bool AllowTikkorBuff = false;
    bool Superchargeable = false;
    Symbol EffectType;
    std::int32_t InputPortsCount() const;
    bool HasEffects() const;
    bool IsAutomationPiece() const;
    bool IsOutputPiece() const;
    bool IsOneWay() const;
    bool IsOutputDir(PipeDir) const;
    bool IsStraightUp() const;
    bool IsStraightHorizontal() const;
};

}
