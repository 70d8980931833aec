/*
 * The strike is a chain in which the end of each step starts the next. Start holds the monster and
 * fades the figure out, Strike puts it beside the monster and plays the attack, and the damage
 * frame calls DoDamage. The end of that sequence calls GoBack, which fades the figure in at home
 * and completes the run. Deactivate undoes the hold, the icon, the alpha and the mirrored scale
 * from whichever step the run has reached.
 */
#include "game/visuals/characters/heroes/belvan_ultimate.h"

#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::SimpleTween;

void FormationCharacterAnimationBelvanUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    // Without a monster the run completes here, before any damage is announced or a fade begins.
    if (!Victim())
        return Complete();
    // Later steps read only the front target. Victim has just shown that there is one, so this can
    // only shorten the list.
    targets.resize(1);
    const std::vector<Hero*> heroes = character->GameController().GetFormation().GetHeroes();
    const auto neighbours = std::ranges::count_if(
        heroes, [](const Hero* hero) { return hero->ParseTagExpression("korvenholt", false, false); });
    // The factor is 3 to the power of the matching heroes, less 1: one gives 2, two give 8, three
    // give 26, and none gives 0.
    dmg *= std::pow(3, static_cast<double>(neighbours)) - 1;
    AnnounceDamage(*targets.front());
    Hold(true);
    Graphic().SetSequence(sequencesDef->Charge());
    Fade(0, WhileRunning([this] { Strike(); }));
}

// Each step asks anew, because the monster can vanish during a fade while its target object
// remains.
Monster* FormationCharacterAnimationBelvanUltimate::Victim() const
{
    return targets.empty() || !targets.front()->Target ? nullptr : targets.front()->Target->GetMonster();
}

// Meanwhile it stands still, and turns round to him if it can.
void FormationCharacterAnimationBelvanUltimate::Hold(bool held)
{
    Monster* const monster = Victim();
    if (!monster)
        return;
    // Holding and releasing use the same key, so the release lifts just this hold.
    monster->SetManuallyMovingMonster("belvanult"_sym, held);
    if (held)
        monster->SetAnimation("idle"_sym);
    else if (!monster->Def().Boss && !monster->Def().StaticMonster)
        monster->MonsterGraphic().SetScaleX(-std::abs(monster->MonsterGraphic().ScaleX()));
}

// Runs from the opposite value to the given one: 0 fades from 1 to 0, and 1 fades from 0 to 1.
void FormationCharacterAnimationBelvanUltimate::Fade(float to, Callback<void()> then)
{
    Graphic().SetAlpha(1 - to); // the tween shows nothing before the next pass
    fading.Init(Bind<&engine::Drawable::SetAlpha>(&Graphic()), SimpleTween::EaseLinear, 1 - to, to, 0.25f);
    fading.OnFinish = std::move(then);
}

void FormationCharacterAnimationBelvanUltimate::Strike()
{
    const AttackAnimationInfo& info = *attackDef->AnimationInfo();
    // The place comes from the target and not from the monster, so he also appears and strikes
    // when the monster has gone meanwhile.
    character->SetHeroPos(targets.front()->Target->Position()
            + Vector2{static_cast<float>(info.TargetOffsetX()), static_cast<float>(info.TargetOffsetY() + 1)},
        true);
    // Mirrors the figure while it is away. GoBack and Deactivate set the scale back to 1.
    character->SetBaseScale(-1, {});
    Graphic().SetAlpha(1);
    if (Monster* const monster = Victim())
        Startle(*monster);
    const std::int32_t sequence = character->AniFrames().Ultimate();
    // Cleared first, so that the graphic carries no frame event but the one set next.
    Graphic().ClearFrameEvents();
    Graphic().SetFrameEvent(sequence, info.DamageFrame(), WhileRunning([this] { DoDamage(targets); }));
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { GoBack(); }));
}

void FormationCharacterAnimationBelvanUltimate::Startle(Monster& monster)
{
    // The absolute value keeps the size and fixes the direction whatever the sign was: -1.5 and
    // 1.5 both become 1.5. Hold sets the opposite sign on release.
    if (!monster.Def().Boss && !monster.Def().StaticMonster)
        monster.MonsterGraphic().SetScaleX(std::abs(monster.MonsterGraphic().ScaleX()));
    if (character->GameController().GameInstance().IsHeadless())
        return;
    // For a monster 100 high the icon starts 90 above its position. As part goes from 0 to 1 it
    // rises 20 more and its scale grows from 2 to 3.
    const Vector2 place = monster.Position() - Vector2{0, monster.Height() - 10};
    startled = New<engine::DrawableAnimator>();
    startled->AppendActionLoadGraphic("AdventureQuestIcon");
    startled->AppendActionSetZ(monster.Y());
    startled->AppendActionSetParent(character->CharacterLayer());
    startled->AppendActionTween(Bind(startled,
                                    [place](engine::Drawable& node, float part) {
                                        node.SetScale(2 + part);
                                        node.SetXYUnrounded(place - Vector2{0, 20 * part});
                                    }),
        0.25f);
    startled->StartAnimation({}, {}, false);
}

void FormationCharacterAnimationBelvanUltimate::EndStartle()
{
    // The field is emptied first, so the second call, from Deactivate after DoDamage, finds
    // nothing to end.
    if (const Ref<engine::DrawableAnimator> ended = std::exchange(startled, nullptr)) {
        ended->ForceFinish(false);
        ended->ForceRemoveFromParent();
    }
}

void FormationCharacterAnimationBelvanUltimate::DoDamage(TargetList& struck)
{
    FormationCharacterAnimationAttack::DoDamage(struck);
    DealDamage(*struck.front());
    ShakeScreen(20, 0.4f);
    EndStartle();
    // Tested after the hit, since a hit can end the run and leave no attack to finish.
    if (attackInstance)
        DoDamageFinished();
}

void FormationCharacterAnimationBelvanUltimate::GoBack()
{
    Graphic().SetSequence(sequencesDef->Charge());
    // The move home and the turn come before Fade sets the alpha to 0, all in one call, so he
    // vanishes beside the monster and appears at home.
    character->RestoreDefaultPosition();
    character->SetBaseScale(1, {});
    Fade(1, WhileRunning([this] { Complete(); }));
}

void FormationCharacterAnimationBelvanUltimate::Deactivate(bool finished)
{
    // The tween stops before the alpha is reset, or it could go on changing it. Hold finds the
    // monster through targets, so it runs before the base class ends the run.
    fading.Stop();
    EndStartle();
    Hold(false);
    Graphic().SetAlpha(1);
    Graphic().ClearFrameEvents();
    character->SetBaseScale(1, {});
    ReturnToNormalGraphicState();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
