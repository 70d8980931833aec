#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class HeroInfoDamageBoxItem;

// A summary of a hero, beside the battle: name, attacks, and what its upgrades do. The owner adds and removes it; it
// also leaves with the area, unless the bar has opened it: the pointer still rests there.
class HeroSummaryPopup : public engine::Drawable
{
public:
    explicit HeroSummaryPopup(UIController&);
    void Init(Hero*); // none or an escort: the last one stays
    void Layout(std::int32_t width, std::int32_t height);
    std::int32_t GetHeight() const;
    void FadeIn();
    void FadeOut(Callback<void()> done); // never calls back when it isn't shown
    bool IsOfBar = false;
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

private:
    bool HasContents() const;
    void ShowTips();
    void RefreshTips();
    void PlaceTips();
    void AreaChanged();
    void AreaCompleted();
    void FadeTo(float alpha, Callback<void()> done);

    UIController& ui;
    Weak<Hero> hero;
    Ref<engine::Drawable> backgroundTop;
    Ref<engine::Drawable> backgroundBottom;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> kind; // gender, race, class, alignment
    Ref<HeroInfoDamageBoxItem> baseAttack;
    Ref<HeroInfoDamageBoxItem> ultimateAttack;
    Ref<engine::Drawable> leftGarnish;
    Ref<engine::Drawable> rightGarnish;
    std::vector<Ref<UpgradeTip>> tips;
    std::size_t nextTip = 0; // the first that isn't bought
    Vector2 size;
    bool showing = false;
    engine::SimpleTween fade;
    base::Subscriptions listen;
};

}
