#pragma once

#include "engine/data/data_def.h"
#include "game/defs/effects/i_effect_source.h"
#include "game/defs/forward.h"
#include "game/defs/items/i_chest_card_source.h"
#include "game/names.h"

namespace game
{

// The sides of a piece, in the order of its ports.
enum class PipeDir { Left, Up, Right, Down };

enum class PlugType { Not, Input, Output };

enum class TikkorAutoTask { Formation, Reset, Buff };

// New<TikkorPieceDef>() is the blank piece.
class TikkorPieceDef : public engine::DataDef, public IChestCardSource, public IEffectSource
{
public:
    TikkorPieceDef();

    ChestCardDef* GetChestCardDef() const override;
    ChestLootDetails* GetChestLootDetails() const override { return nullptr; }
    base::Object& AsObject() override { return *this; }
    void ReadData(const Json& record) override;
    std::string Name = "UNNAMED PIECE";
    std::string GraphicName = "TikkorPieceEmpty";
    std::string GraphicOverlay;
    std::int32_t GraphicID = 0;
    std::int32_t Order = 1;
    std::int32_t PortCount = 1;
    std::int32_t UpgradeCost = std::numeric_limits<std::int32_t>::max(); // components; the greatest number: never
    Rarity RarityValue;
    std::array<bool, 4> Ports{};
    std::array<bool, 4> InputPorts{}; // by PipeDir
    float Modifier = 0; // 0.25: +25 %
    std::int32_t InputPower = -1; // above 0: the core's source, and what flows from it
    std::vector<TikkorAutoTask> Automations;
    std::vector<Ref<EffectDef>> EffectsByTier;
    std::vector<float> MultiBonuses; // added to Modifier for 2, 3 … inputs with flow
    bool AllowTikkorBuff = true;
    bool Superchargeable = false;
    Symbol EffectType = "None"_sym;
    std::int32_t InputPortsCount() const;
    bool HasEffects() const;
    bool IsAutomationPiece() const;
    bool IsOutputPiece() const;
    bool IsOneWay() const;
    bool IsOutputDir(PipeDir) const;
    bool IsStraightUp() const;
    bool IsStraightHorizontal() const;
    std::string GenerateDescription() const;
    std::string GenerateCardName() const; // of its shape: "Directed J Component"

private:
    void ReadProperties(const Json& properties);
    void AddAutomation(std::string_view name);

    mutable Ref<ChestCardDef> chestCard;
};

}
