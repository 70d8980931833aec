/*
 * Light plays an impact and sends sparks to random points of the circle; where one lands,
 * SparkLands adds a puff of smoke and a lasting flame. Update then shifts puffs and flames with
 * the ground and scales the flames by the time left. GoOut takes everything away and makes sparks
 * still in the air land without effect.
 */
#include "game/effects/heroes/ophri/ophri_flames.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/display/node/drawable.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/visuals/effects/one_time_clip.h"
#include "game/visuals/projectiles/projectile_manager.h"

namespace game
{

using engine::Drawable;
using engine::DrawableAnimator;
using engine::LooksPart;

namespace
{

constexpr std::int32_t impactGraphic = 683, smokeGraphic = 446, flameGraphic = 2921;

}

void OphriFlames::Light(Vector2 middle, float radius, const Json& sparks)
{
    Drawable& layer = party.GameScreen().CharacterLayer();
    puffs.emplace_back(&PlayOneTimeClip(impactGraphic, middle, layer));
    const auto share = static_cast<float>(GameSettings::Instance().PercentOfParticlesSpawned) / 100;
    // The particle setting can at most halve the count. If LooksPart gives 0.5, there are 15
    // sparks at 100 percent and 7 at 20 percent, which is raised to 50.
    const auto count = static_cast<std::int32_t>((10 + 10 * LooksPart()) * std::max(share, 0.5f));
    for (std::int32_t i = 0; i < count; ++i)
        ProjectileManager::Instance().FireProjectile(party, "pd_generic_projectile"_sym, middle, layer,
            *New<Target>(middle + engine::LooksInCircle(radius)),
            {.Details = sparks, .OnComplete = Bind(this, [this](Target* at) { SparkLands(at->Position()); })});
}

void OphriFlames::SparkLands(Vector2 at)
{
    // Sparks fly for a while and may land after GoOut; a flame added then would have nobody left
    // to remove it.
    if (out)
        return;
    Drawable& layer = party.GameScreen().CharacterLayer();
    puffs.emplace_back(&PlayOneTimeClip(
        smokeGraphic, at, layer, {.Scale = 0.25f + 0.5f * LooksPart(), .Mirrored = LooksPart() < 0.5f}));
    const auto node = New<Drawable>(flameGraphic);
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(at);
    node->SetZ(at.y);
    layer.addChild(node);
    const float size = 0.5f + 0.75f * LooksPart();
    // The size at full strength is stored apart from the scale. A spark that lands in the last
    // second starts as small as the other flames are by then.
    node->SetScale(size * part);
    if (LooksPart() < 0.5f)
        node->SetScaleX(-node->ScaleX());
    node->gotoAndPlay(0);
    flames.push_back({node, size});
}

void OphriFlames::Update(float scrolled, float secondsLeft)
{
    const auto scroll = [scrolled](Drawable& node) { node.SetXYUnrounded(node.X() - scrolled, node.Y()); };
    // Puffs play once and are held weakly, so those already gone are skipped.
    for (const Weak<DrawableAnimator>& puff : puffs)
        if (puff)
            scroll(puff->GetDrawable());
    // Above one second the flames have full size; with 0.25 seconds left they have a quarter of
    // it, and below zero none.
    const float before = std::exchange(part, std::clamp(secondsLeft, 0.f, 1.f));
    for (const Flame& flame : flames) {
        scroll(*flame.node);
        if (part != before) {
            // A mirrored flame has a negative x scale, and copysign keeps it mirrored while it
            // shrinks.
            flame.node->SetScaleX(std::copysign(flame.size * part, flame.node->ScaleX()));
            flame.node->SetScaleY(flame.size * part);
        }
    }
}

void OphriFlames::GoOut()
{
    out = true;
    // Emptying the lists first leaves a later Update or a second GoOut nothing to touch.
    for (const Weak<DrawableAnimator>& puff : std::exchange(puffs, {}))
        if (puff) {
            puff->ForceFinish();
            puff->ForceRemoveFromParent();
        }
    for (const Flame& flame : std::exchange(flames, {}))
        flame.node->RemoveFromParent();
}

}
