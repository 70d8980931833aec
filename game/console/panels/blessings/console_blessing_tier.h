#pragma once

#include "game/console/menu/console_sections.h"
#include "game/defs/forward.h"

namespace game
{

class ConsoleBlessingRow;

// The blessings that open together, below what is missing for it.
class ConsoleBlessingTier : public ConsoleSection
{
public:
    ConsoleBlessingTier(const ResetTierDef& tier, const Callback<void(ResetUpgradeDef&)>& onBuy);
    void Layout(std::int32_t width) override;
    float Height() const override { return height; }
    void Refresh(); // after amounts or levels changed
    void Animate(float elapsed);

private:
    const ResetTierDef& tier;
    const Ref<engine::Drawable> icon, title, requirements;
    std::vector<Ref<ConsoleBlessingRow>> rows;
    float height = 0;
};

}
