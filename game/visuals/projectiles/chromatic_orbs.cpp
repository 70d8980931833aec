/*
 * Throws orbs in one of three colours, where one index picks the graphics, the hit and the glow. A
 * monster's orb draws its colour evenly as its flight begins. A hero's orb looks up the streak
 * effect in GoToTarget, weighs the draw by the colour before, and updates the count; then a
 * casting flash plays, and Launch starts the real flight when the timer ends. The colour, streak
 * and multiplier chosen there must last until Impact, which marks the streak on the hero and deals
 * the damage.
 */
#include "game/visuals/projectiles/chromatic_orbs.h"

#include "base/random.h"
#include "engine/display/graphic_factory.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/heroes/target.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/overlay_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_data.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/effects/particle_system.h"

namespace game
{

namespace
{

struct OrbLook {
    std::string_view casting;
    std::string_view orb;
    std::string_view hit;
    Color glow;
};

// The position in this table is also what last_orb keeps between shots, so the order matters
// beyond the graphics.
constexpr std::array<OrbLook, 3> colors = {{
    {"Effect_ChromaticOrbBlue_Casting", "Effect_ChromaticOrbBlue_Projectile", "Effect_ChromaticOrbBlue_Hit",
        {0.2706f, 0.4275f, 1, 1}},
    {"Effect_ChromaticOrbRed_Casting", "Effect_ChromaticOrbRed_Projectile", "Effect_ChromaticOrbRed_Hit",
        {0.9176f, 0, 0, 1}},
    {"Effect_ChromaticOrbGreen_Casting", "Effect_ChromaticOrbGreen_Projectile", "Effect_ChromaticOrbGreen_Hit",
        {0.3098f, 0.8275f, 0.0941f, 1}},
}};

// The graphic on a hero after one, two and more orbs in a row.
OverlaySource StreakOverlay(std::size_t level)
{
    // One set of graphics serves all the colours, since ShowStreak tints it. The level must be 0
    // to 2.
    constexpr std::array<std::string_view, 3> names
        = {"Effect_ChromaticPowerRed1", "Effect_ChromaticPowerRed2", "Effect_ChromaticPowerRed3"};
    OverlaySource source{Json()};
    source.Graphic = engine::GraphicFactory::Instance().GetGraphicDefByName(names[level]);
    return source;
}

}

MonsterChromaticOrbs::MonsterChromaticOrbs() : SimpleProjectile({.Speed = 1200, .Trail = false, .ScaleTo = {2, 2}}) { }

void MonsterChromaticOrbs::SetColor(std::size_t color)
{
    SetImpactGraphicName(colors[color].hit);
    SetGraphicName(colors[color].orb);
}

void MonsterChromaticOrbs::GoToTarget(engine::SimpleTween::TweenFunction curve)
{
    // The upper bound is not drawn, so the result is a valid index of the table.
    SetColor(static_cast<std::size_t>(base::SharedRandom().Next(0, 3)));
    if (projectileGraphic)
        projectileGraphic->gotoAndPlay(0);
    SetPosition(Position() + Vector2{target->X() < X() ? -100.f : 100.f, 0}); // before whoever fires it
    SetZ(Y() + 100);
    SimpleProjectile::GoToTarget(curve);
}

// --- The hero's

EffectKey* RandomChromaticOrbs::StreakKey() const
{
    Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source());
    EffectKey* const key = hero && Shot().Attack
        ? hero->EffectKeys()
              .GetEffectsByKey("volsarin_stacking_damage_buff"_sym, ParentMode::DontIncludeParents,
                  &controller->ControllerQueryParams())
              .FirstOrDefault()
        : nullptr;
    // A key that is returned has an owner, and the shot has an attack. CountStreak, ChooseColor
    // and Impact rely on this and don't check again.
    return key && key->ParentEffect().Owner() ? key : nullptr;
}

std::size_t RandomChromaticOrbs::ChooseColor(const EffectKey* key) const
{
    std::array<double, 3> chances = {1 / 3., 1 / 3., 1 / 3.};
    if (key && key->Data().Has("last_orb"_sym)) {
        // Keeps the stored number within the three chances.
        const auto last = static_cast<std::size_t>(std::clamp(SafeRead::Int(key->Data(), "last_orb"_sym), 0, 2));
        const auto more = static_cast<double>(
            key->ParentEffect().Owner()->EffectKeys().GetEffectKeyValue("buff_volsarin_chance_same_orb"_sym, {}, 0,
                EffectKeyCombineMode::Additive, controller->ControllerQueryParams()));
        if (more > 0) {
            // The bonus is a percentage on top of the even third: 50 gives 1.5 / 3 = 0.5 for the
            // last colour and 0.25 for each of the others.
            const double again = (more / 100 + 1) / 3;
            chances.fill((1 - again) / 2);
            chances[last] = again;
        }
    }
    const double drawn = base::SharedRandom().NextDouble();
    // The chances are laid end to end. With 0.25, 0.5 and 0.25, a draw of 0.6 falls in the second
    // part and gives 1. The third takes whatever is left, so rounding can't leave a draw without a
    // colour.
    return drawn <= chances[0] ? 0 : drawn <= chances[0] + chances[1] ? 1 : 2;
}

void RandomChromaticOrbs::CountStreak(EffectKey& key)
{
    Effect& effect = key.ParentEffect();
    Hero& hero = *effect.Owner();
    // With no orb before, -1 matches no colour and the streak begins at 0.
    const bool again = SafeRead::Int(key.Data(), "last_orb"_sym, -1) == static_cast<std::int32_t>(color);
    // Counts repeats, not orbs: three of a colour in a row give 0, 1, 2.
    streak = again ? effect.Count() + 1 : 0;
    effect.SetCount(streak);
    key.ParentEffectKeyHandler().EnsureCopiedEffectData();
    key.ParentEffectKeyHandler().WritableEffectData().Set("last_orb"_sym, static_cast<std::int32_t>(color));
    // Read after SetCount, so that a value that depends on the count includes this orb.
    multiplier = static_cast<float>(
        key.GetEffectKeyValue(1, &controller->ControllerQueryParams(), EffectKeyCombineMode::Multiplicative, &hero));
    // Runs only when the streak has broken. It clears the old graphics at the cast; the new ones
    // come with the impact.
    for (std::size_t level = 0; streak == 0 && level < 3; ++level)
        if (const OverlaySource shown = StreakOverlay(level); hero.HasOverlayGraphic(shown))
            hero.RemoveOverlayGraphic(shown);
    // The event counts orbs, so the first of a colour reports 1.
    if (AttackDef* const attack = Shot().Attack->GetAttackDef())
        controller->ActiveCampaign().EventDispatcher().FireRandomOrbStackCount(*attack, streak + 1);
}

void RandomChromaticOrbs::GoToTarget(engine::SimpleTween::TweenFunction)
{
    constexpr float castTime = 24 / 30.f; // frames of the flash
    EffectKey* const key = StreakKey();
    color = ChooseColor(key);
    // Without a streak effect these stand, and the orb deals its plain damage.
    streak = 0;
    multiplier = 1;
    if (key)
        CountStreak(*key);
    SetColor(color);
    // The orb stays hidden during the 0.8 seconds of the cast; Launch brings it back.
    HideGraphic();
    SetPosition(Position() + Vector2{100, 0});
    SetZ(Y() + 100);
    Drawable::SetRotation(0); // of the flight before
    Aim();
    casting.Start(castTime, Bind<&RandomChromaticOrbs::Launch>(this));
}

void RandomChromaticOrbs::Launch()
{
    // The base flight was held back until now; the curve that GoToTarget was given is not used.
    SimpleProjectile::GoToTarget(engine::SimpleTween::EaseLinear);
    if (!projectileGraphic)
        return;
    addChild(projectileGraphic);
    projectileGraphic->gotoAndPlay(0);
}

void RandomChromaticOrbs::Show()
{
    flash = New<engine::Drawable>();
    // Needs the colour of this shot, so GoToTarget must have chosen it before.
    flash->LoadFromGraphicName(colors[color].casting);
    flash->SetPosition({-23, 54});
    flash->SetStopAtEnd(true);
    addChild(flash);
    flash->gotoAndPlay(0);
}

void RandomChromaticOrbs::Hide()
{
    if (flash)
        flash->RemoveFromParent();
    flash = nullptr;
}

void RandomChromaticOrbs::Impact()
{
    // Looked up again instead of kept from the cast, because the effect may be gone by the time
    // the orb lands.
    if (const EffectKey* const key = StreakKey())
        ShowStreak(*key->ParentEffect().Owner());
    target->AddHitEffect();
    DealDamage(*target, multiplier);
    DoImpactGraphic();
}

void RandomChromaticOrbs::ShowStreak(Hero& hero) const
{
    OverlayDef look;
    look.OffsetX = 10;
    look.OffsetY = -90;
    look.TintFromCount.emplace();
    // The factor brightens the glow but would also raise its alpha to 1.5, so that is set back to
    // 1.
    look.TintFromCount->Add((colors[color].glow * 1.5f).WithAlpha(1));
    look.AlphaFromStackPercent = true;
    look.StackPercent = 0.7;
    const std::vector<OverlayGraphic*> shown = hero.OverlayGraphics();
    for (std::size_t level = 0; level < 3; ++level) {
        const OverlaySource source = StreakOverlay(level);
        const auto known = std::ranges::find(shown, source.Graphic, &OverlayGraphic::Def);
        if (known == shown.end()) {
            // A streak of 0 shows one graphic, 1 shows two, and 2 or more show all three.
            if (static_cast<std::int32_t>(level) <= streak)
                hero.AddOverlayGraphic(source, false, false, look);
            continue;
        }
        OverlayDef& worn = (*known)->Properties;
        if (worn.TintFromCount && worn.TintFromCount->Get(0) == look.TintFromCount->Get(0))
            continue; // its animation plays on
        worn = look; // an orb of another colour was still on its way
        // The look was changed in place, so the hero has to be told.
        hero.OverlayUpdated(**known);
    }
}

}
