#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// The lights over a hero's portrait: a line round him while he stands in the formation, a pulse while an upgrade can be
// bought, a flash when he gains levels. Only what shines is in the tree.
class HeroBoxEffects : public engine::Drawable
{
public:
    explicit HeroBoxEffects(OstvarsGameController* controller);
    void Layout(std::int32_t width, std::int32_t height);
    void Update(float elapsed); // in real seconds, while it is seen

    void AddHighlightOutline() { addChildAt(highlightOutline, 0); }
    void RemoveHighlightOutline() { highlightOutline->RemoveFromParent(); }
    void AddUpgradeGlow(); // pulses from the beginning
    void RemoveUpgradeGlow();
    void RestartUpgradeGlow(); // if it shines
    void LevelUpGlow();

private:
    void ShowUpgradeGlow(float time);
    void DimLevelUpGlow();
    void ShowLevelUpGlow(float alpha);
    void LevelUpFlareComplete();
    float RealTime() const; // time scale that undoes the party's

    OstvarsGameController* controller;
    Ref<engine::Drawable> highlightOutline;
    Ref<engine::Drawable> upgradeOutline;
    Ref<engine::Drawable> upgradePortraitGlow;
    Ref<engine::Drawable> upgradeBottomGlow;
    Ref<engine::Drawable> levelUpOutline;
    Ref<engine::Drawable> levelUpGlow;
    engine::SimpleTween levelUpGlowTween;
    engine::SimpleTimer levelUpFlareStopTimer;
    bool upgradeGlows = false;
    float upgradeGlowTime = 0;
    bool levelUpGlows = false;
};

}
