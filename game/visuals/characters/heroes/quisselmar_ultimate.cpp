/*
 * Carries out a leap to the front, a shining pose and a leap back, and on the way releases an arc
 * that does the damage. The leaps belong to another animation of the character, so pausing,
 * resuming and ending this one must be passed on to it. The arc copies its start and damage, and
 * the animation keeps no reference to it; the end of the attack does not stop it from here. On
 * each update the arc moves on, takes the monsters it has passed off its list and strikes them.
 */
#include "game/visuals/characters/heroes/quisselmar_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

namespace game
{

namespace
{

// The effect has its own duration, also when the attack is over.
void PutOn(IEffectOwner& on, HeroAttackInstance& attack, EffectDef* def)
{
    // ReadEffect gives null when the data names no effect, so callers need not check.
    if (!def)
        return;
    const auto effect = New<Effect>(&attack.Controller(), attack.GetHero(), def, &on, true);
    effect->SetOwner(attack.GetHero());
    // Arranged before the effect is applied, since nobody here keeps it to remove it later.
    effect->RemoveOnFinish();
    effect->CheckRequirementsAndApply();
}

Ref<EffectDef> ReadEffect(const HeroAttackInstance& attack, Symbol name)
{
    const std::string text = SafeRead::GetString(attack.GetAttackDef()->AnimationInfo()->AllData, name);
    return text.empty() ? nullptr : EffectDef::GetEffectDefFromString(text);
}

}

void FormationCharacterAnimationQuisselmarUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Straight ahead to the right edge of the formation, at her present height on the field.
    Leap({character->GameController().GetFormation().FormationBounds().Right(), character->Y()}, 2000,
        &FormationCharacterAnimationQuisselmarUltimate::Shine);
    if (Hero* const hero = attackInstance->GetHero())
        PutOn(*hero, *attackInstance, ReadEffect(*attackInstance, "start_effect_string"_sym));
    if (const Symbol show = SafeRead::GetSymbol(attackDef->AnimationInfo()->AllData, "start_visual_effect"_sym);
        !show.IsEmpty())
        ApplyVisualEffectInternal(show, {}, nullptr);
}

void FormationCharacterAnimationQuisselmarUltimate::Leap(
    Vector2 to, float speed, void (FormationCharacterAnimationQuisselmarUltimate::*then)())
{
    character->GetAnimation<FormationCharacterAnimationLeap>()->Start(to, speed, 50,
        Bind(this,
            [this, then](bool arrived) {
                // A leap broken off by Deactivate must not start the next step.
                if (arrived && Active())
                    (this->*then)();
            }),
        {.JumpSequence = character->AniFrames().Charge(), .FollowAnimation = 2, .ShowDust = true});
}

void FormationCharacterAnimationQuisselmarUltimate::Shine()
{
    PlayWithManagedCallback(Graphic(), character->AniFrames().Ultimate(), Bind(this, [this](bool) {
        // The slot is asked only now, so she lands where it is at this moment. Without a slot she
        // goes to her default position.
        const FormationSlot* const slot = character->ParentSlot();
        Leap(slot ? slot->SlotBasePosition() : character->DefaultPosition, 3000,
            &FormationCharacterAnimationQuisselmarUltimate::Land);
    }));
    // The sequence is started first, and the arc leaves at once and not at its end. If the attack
    // instance is gone, she only plays the pose.
    if (attackInstance)
        New<QuisselmarArc>(*attackInstance, character->Position() + Vector2{75, -100}, dmg)->Go();
}

void FormationCharacterAnimationQuisselmarUltimate::Pause()
{
    FormationCharacterAnimationAttack::Pause();
    character->GetAnimation<FormationCharacterAnimationLeap>()->Pause();
}

void FormationCharacterAnimationQuisselmarUltimate::Resume()
{
    FormationCharacterAnimationAttack::Resume();
    character->GetAnimation<FormationCharacterAnimationLeap>()->Resume();
}

void FormationCharacterAnimationQuisselmarUltimate::StopInternal()
{
    // A stop in mid-leap would otherwise leave the charge or ultimate sequence on the graphic.
    Graphic().SetSequence(character->AniFrames().Idle());
    FormationCharacterAnimationAttack::StopInternal();
}

void FormationCharacterAnimationQuisselmarUltimate::Deactivate(bool finished)
{
    // Stopped before her position is restored, so that the leap cannot move her again.
    if (auto* const leap = character->GetAnimation<FormationCharacterAnimationLeap>(); leap->Active())
        leap->Stop();
    if (attackDef->AnimationInfo()->ReturnToFormation)
        character->RestoreDefaultPosition();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- The arc

namespace
{

constexpr float speed = 3000;

}

QuisselmarArc::QuisselmarArc(HeroAttackInstance& attack, Vector2 from, Quad damage)
    : Aftermath(attack),
      from(from),
      damage(damage),
      burn(ReadEffect(attack, "hit_effect_string"_sym)),
      x(from.x)
{
    // The list is made once; monsters that appear later are not struck.
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        if (monster->IsAlive() && !monster->NoMonsterActiveEffects())
            ahead.push_back(&monster->TargetReference());
    // The partition in Update keeps this order within each group.
    std::ranges::reverse(ahead); // of those passed at once the last to come is struck first
    for (int i = 0; IsDrawn() && i < 3; ++i) { // one alone is too pale
        const auto light = New<engine::Drawable>(4862);
        light->SetMouseEnabled(false);
        light->SetPosition(from);
        light->SetZ(from.y + 1);
        // The size starts at 0 and grows with the way travelled.
        light->SetScale(0);
        Show(*light, Party().GameScreen().CharacterLayer());
        lights.push_back(light);
    }
}

void QuisselmarArc::Go()
{
    const Rect field = Party().PlayAreaRect().PlayArea();
    // The time to reach 50 beyond the right edge: from 400 to 1500 it is 1100 / 3000 = 0.37 s. The
    // lower limit keeps it positive when the start already lies beyond.
    Begin(std::max(0.01f, (field.x + field.width + 50 - from.x) / speed));
}

void QuisselmarArc::Update(float elapsed)
{
    constexpr float fullSize = 4.5f, growWay = 600;
    x += speed * elapsed;
    for (const Ref<engine::Drawable>& light : lights) {
        light->SetX(x);
        // Grows over the first 600 units, which take 0.2 s: after 300 the scale is 2.25, from 600
        // on it stays 4.5.
        light->SetScale(fullSize * std::min(1.f, (x - from.x) / growWay));
    }
    // Those still ahead go to the front, and the returned range holds the rest: monsters left of
    // the arc, and targets whose monster is gone, which are dropped without a blow.
    const auto passed = std::ranges::stable_partition(ahead, [this](const Ref<MonsterTarget>& target) {
        const Monster* const monster = target->GetMonster();
        return monster && monster->X() >= x;
    });
    // Copied because the erase ends the range. The list is in order before the first blow, so no
    // monster can be struck twice.
    const std::vector struck(passed.begin(), passed.end());
    ahead.erase(passed.begin(), passed.end());
    for (const Ref<MonsterTarget>& target : struck)
        if (Monster* const monster = target->GetMonster(); monster && Running())
            Strike(*monster);
}

void QuisselmarArc::Strike(Monster& monster)
{
    monster.DamageMonster(damage, MonsterDamageCategory::DPS, Attack().Source(), {.PopDamage = true});
    // Looked at after the damage, so a monster killed by the blow gets no effect.
    if (burn && monster.IsAlive() && (monster.Def().HasTag("fiend"_sym) || monster.Def().HasTag("undead"_sym)))
        Burn(monster);
}

// Needs burn to be set, which Strike has checked. The overlay is extra: without a graphic id above
// 0 the effect still applies, only unmarked.
void QuisselmarArc::Burn(Monster& monster)
{
    PutOn(monster, Attack(), burn);
    OverlayDef mark;
    mark.GraphicID = SafeRead::Int(burn->DescriptionData, "overlay_graphic_id"_sym);
    mark.OffsetY = SafeRead::Int(burn->DescriptionData, "overlay_offset_y"_sym);
    if (mark.GraphicID > 0)
        monster.AddOverlay(mark);
}

}
