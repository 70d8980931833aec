#pragma once

#include "game/battle/forward.h"
#include "game/hud/bottombar/hero_box.h"
#include "game/names.h"

namespace engine
{
class ConsoleButton;
}

namespace game
{

class ConsoleHeroEffectDisplay;

// A hero over the console's whole bottom bar: name, level, next upgrade, equipment and abilities. It sells nothing.
// Only ConsoleHeroPanel makes one.
class DisplayHeroBox : public HeroBox
{
public:
    explicit DisplayHeroBox(OstvarsGameController* controller);
    void Init(OstvarsGameController* controller, Hero&, Quad gold) override;
    void UpdateHero(Hero*, Quad gold) override;
    void Layout(std::int32_t width, std::int32_t height) override;

private:
    std::string HeroLvlFont() const override { return "Zhavarr16"; }
    void HeroUpgradeAdded(ActiveCampaignData&, Hero&, UpgradeDef&);
    void PlaceTexts(const Rect& area, float scale);

    const Ref<engine::DropShadowText> heroName;
    const Ref<engine::ConsoleButton> detailsHint;
    const Ref<engine::Drawable> swordIcon;
    const Ref<engine::DropShadowText> upgradeTitle;
    const Ref<engine::DropShadowText> upgradeText;
    const Ref<ConsoleHeroEffectDisplay> effects;
};

}
