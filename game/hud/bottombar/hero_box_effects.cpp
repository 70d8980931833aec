/*
 * Runs three lights over a portrait: a steady outline, an upgrade pulse and a level-up flash.
 * Layout sizes them all whether or not they are in the tree, so one that is added later already
 * fits. The pulse is driven by Update, which turns elapsed time into an alpha; the flash drives
 * itself through a tween that brightens, a second tween that dims, and a timer that takes it down.
 * Pulse and flash each keep a flag, so that the shared count of unbakeable components goes up once
 * when the light starts and down once when it ends.
 */
#include "game/hud/bottombar/hero_box_effects.h"

#include "engine/display/sprite/simple_sprite.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

// The size at which the two glow graphics are drawn unscaled; a box of 85 by 80 shows them at half
// scale.
constexpr Vector2 designSize{170, 160};

Ref<engine::Drawable> MakeOutline(std::string_view graphic)
{
    const auto outline = New<engine::Drawable>(graphic);
    // Only the middle stretches, so the corners of the line keep their shape at any box size.
    outline->SetNineRect({0.2f, 0.2f, 0.8f, 0.8f});
    return outline;
}

void PlaceAround(engine::Drawable& outline, Vector2 size, float distance)
{
    // With a distance of 2, a box 162 wide gets an outline from -2 to 164, which is 166 wide.
    outline.SetPosition({-distance, -distance});
    outline.SetWidth(size.x + 2 * distance);
    outline.SetHeight(size.y + 2 * distance);
}

}

HeroBoxEffects::HeroBoxEffects(OstvarsGameController* controller)
    : controller(controller),
      highlightOutline(MakeOutline("BottomBar_HeroContainerTopHighlighted")),
      upgradeOutline(MakeOutline("BottomBar_UpgradeHighlight")),
      upgradePortraitGlow(New<engine::Drawable>("HeroContainerTop_UpgradeGlow")),
      upgradeBottomGlow(New<engine::Drawable>()),
      levelUpOutline(MakeOutline("BottomBar_LevelUpHighlight")),
      levelUpGlow(New<engine::Drawable>("HeroContainerTop_LevelUpGlow"))
{
    highlightOutline->SetName("in the formation");
    // The lights lie over the portrait, which has pointer actions of its own, so they must not
    // catch the pointer.
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void HeroBoxEffects::Layout(std::int32_t width, std::int32_t height)
{
    const Vector2 size{float(width), float(height)};
    PlaceAround(*highlightOutline, size, 1);
    PlaceAround(*upgradeOutline, size, 2);
    PlaceAround(*levelUpOutline, size, 2);
    upgradeBottomGlow->Sprite().SetAsBox(width, height, UIConstants::ButtonColors::Green, Color::Clear);
    for (engine::Drawable* const glow : {upgradePortraitGlow.Get(), levelUpGlow.Get()}) {
        glow->SetScaleX(size.x / designSize.x);
        glow->SetScaleY(size.y / designSize.y);
    }
}

float HeroBoxEffects::RealTime() const
{
    // At a party speed of 4 this gives 0.25. The lower bound avoids a division by zero and caps
    // the result at 100.
    return 1 / std::max(controller->GameInstance().CurrentTimeScaleMultiplier(), 0.01f);
}

// --- An upgrade can be bought

void HeroBoxEffects::AddUpgradeGlow()
{
    // A repeated call restarts the pulse but must not raise the count again, as removal lowers it
    // only once.
    if (!std::exchange(upgradeGlows, true))
        IncrementUnbakeableComponents();
    for (engine::Drawable* const part : {upgradeBottomGlow.Get(), upgradePortraitGlow.Get(), upgradeOutline.Get()})
        addChild(part);
    ShowUpgradeGlow(0);
}

void HeroBoxEffects::RemoveUpgradeGlow()
{
    for (engine::Drawable* const part : {upgradeBottomGlow.Get(), upgradePortraitGlow.Get(), upgradeOutline.Get()})
        part->RemoveFromParent();
    if (std::exchange(upgradeGlows, false))
        DecrementUnbakeableComponents();
}

void HeroBoxEffects::RestartUpgradeGlow()
{
    if (upgradeGlows)
        ShowUpgradeGlow(0);
}

void HeroBoxEffects::Update(float elapsed)
{
    // Wrapping keeps the remainder, so the rhythm holds: 1.9 plus 0.3 goes on at 0.2.
    if (upgradeGlows)
        ShowUpgradeGlow(std::fmod(upgradeGlowTime + elapsed, 2.f));
}

// A second up, a second down.
void HeroBoxEffects::ShowUpgradeGlow(float time)
{
    upgradeGlowTime = time;
    // Times 0, 0.5, 1 and 1.5 give alphas 0, 0.5, 1 and 0.5.
    const float alpha = 1 - std::abs(1 - time);
    upgradeOutline->SetAlpha(alpha);
    upgradePortraitGlow->SetAlpha(alpha);
    upgradeBottomGlow->SetAlpha(alpha * 0.15f); // it may last for days, and the face behind it stays clear
}

// --- The hero has gained levels

void HeroBoxEffects::LevelUpGlow()
{
    if (!std::exchange(levelUpGlows, true))
        IncrementUnbakeableComponents();
    // A timer left from an earlier flash would take this new one out of the tree halfway.
    levelUpFlareStopTimer.Stop();
    ShowLevelUpGlow(0);
    addChildAt(levelUpGlow, 0);
    addChildAt(levelUpOutline, 0);
    levelUpGlowTween.Init(Bind<&HeroBoxEffects::ShowLevelUpGlow>(this), engine::SimpleTween::EaseLinear, 0, 1, 0.1f);
    levelUpGlowTween.SetTimeScale(RealTime());
    levelUpGlowTween.OnFinish = Bind<&HeroBoxEffects::DimLevelUpGlow>(this);
}

void HeroBoxEffects::ShowLevelUpGlow(float alpha)
{
    levelUpGlow->SetAlpha(alpha);
    // The line is at full strength from half the glow's alpha on, so it comes up sooner and fades
    // later than the glow.
    levelUpOutline->SetAlpha(std::clamp(2 * alpha, 0.f, 1.f));
}

void HeroBoxEffects::DimLevelUpGlow()
{
    levelUpGlowTween.Init(
        Bind<&HeroBoxEffects::ShowLevelUpGlow>(this), engine::SimpleTween::EaseLinear, levelUpGlow->Alpha(), 0, 1);
    // Otherwise the end of the fade would call this method again and start another fade.
    levelUpGlowTween.OnFinish = nullptr;
    levelUpFlareStopTimer.SetTimeScale(RealTime());
    // Runs as long as the fade, so the parts leave the tree when they have become invisible.
    levelUpFlareStopTimer.Start(1, Bind<&HeroBoxEffects::LevelUpFlareComplete>(this));
}

void HeroBoxEffects::LevelUpFlareComplete()
{
    levelUpGlow->RemoveFromParent();
    levelUpOutline->RemoveFromParent();
    if (std::exchange(levelUpGlows, false))
        DecrementUnbakeableComponents();
}

}
