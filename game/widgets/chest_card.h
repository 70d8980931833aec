#pragma once

#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/widgets/chest_item.h"

namespace game
{

class ChestCard : public ChestItem, public engine::IGamepadElement
{
public:
    void Init(OstvarsGameController* controller, ChestCardDef&, bool faceUp,
        std::optional<double> enchantmentLevel = {}, bool overrideDuplicateShinyStamp = false,
        bool removeAllText = false);
    void Clear();
    void Layout(std::int32_t width = 0); // 0 keeps the scale
    // 1: 200 × 280.
    float CardScale() const;
    void SetCardScale(float to);
    std::int32_t CardWidth() const;
    std::int32_t CardHeight() const;
    std::int32_t FullWidth() const;
    std::int32_t FullHeight() const; // the frame
    ChestCardDef* GetLootDef() const;
    OstvarsGameController* Controller() const;
    bool Flipped() const;
    void CardBackClicked(); // turns it, when CanShow
    void PerformNextAction(); // turns it or dismisses it
    Callback<void(ChestCard&)> OnStartFlip;
    Callback<void(ChestCard&)> OnFlip;
    ChestLootList OtherChests; // what came with it
    void SetEffectDescription(LootDef*);
    void SetEnchantmentValue(std::optional<double>);
    void SetEnchantmentProgress(std::optional<double> level, std::optional<double> max);
    void ShowEquippedHero(std::optional<std::int32_t> maskLayer = {});
    void ShowDuplicateStamp(bool instant);
    void ShowUpgradedStamp(bool instant);
    void Flash(float seconds, const Color&);
    void ShowShopGlow(float intensity);
    void HideShopGlow();
    void StartCardSheen();
    void StopCardSheen();
    void SetShineMaskLayer(std::int32_t);

    // Pool: SharedPool<ChestCard>, name the user.
};

}
