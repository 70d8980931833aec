#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

// A fan of familiars, the tallest in the middle.
class FamiliarArcGraphicDisplay : public engine::Drawable
{
public:
    static constexpr std::int32_t MostBesideMainGraphic = 4;
    static std::int32_t GraphicOf(const ChestLootDetails& familiarOrSkin); // 0: unknown
    static std::int32_t FamiliarOf(const ChestLootDetails& skin); // the familiar who wears the skin; 0: unknown

    FamiliarArcGraphicDisplay();
    void Init(std::span<ChestLootDetails* const> familiars);
    void Layout(float scale);
    void Clear();
    std::int32_t Count() const { return std::int32_t(graphics.size()); }

private:
    Ref<Arc> arc;
    std::vector<Ref<engine::Drawable>> graphics;
};

}
