/*
 * Builds the helpers of Semparra's ultimates and lets them go on without her. A summon gets a
 * figure of its own, dressed from the call's data, and strikes through it with her hero and the
 * damage fixed when she called. The animation notes whom it has summoned, so that Deactivate can
 * end them if it was broken off, while a finished one leaves them alone.
 */
#include "game/visuals/characters/heroes/semparra_summons.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

SemparraSummon::SemparraSummon(const Call& call)
    : Aftermath(call.Attack),
      figure(New<FormationCharacter>(Party())),
      attackDef(call.Attack.GetHero()->OwnAttack(SafeRead::Int(call.Data, "attack_id"_sym))),
      damage(call.Damage)
{
    figure->SetParentSlot(call.Attack.Character()->ParentSlot());
    figure->SetHeroGraphicByID(
        call.Attack.GetHero()->SkinGraphic(call.SkinGraphic, SafeRead::Int(call.Data, "graphic_id"_sym)), true);
    const auto poses = New<AnimationSequencesDef>();
    poses->ReadData(call.Data["animation_sequences"_sym]);
    figure->SetAnimationFrames(*poses);
    StandAt(call.Place);
    Show(*figure, Party().GameScreen().CharacterLayer());
}

void SemparraSummon::StandAt(Vector2 place)
{
    figure->SetHeroPos(place, true);
    figure->DefaultPosition = place; // where attacks return to
    figure->DefaultDepth = figure->Z();
}

bool SemparraSummon::Strike(TargetsCallback aim, AttackCallback done)
{
    // The guardian waits for `done` before its next bolt, so it must be told here too, or a strike
    // without hero or attack would leave him standing for ever.
    if (Hero* const hero = Attack().GetHero(); hero && attackDef)
        return figure->Attack(*hero, *attackDef, false, std::move(done), damage, std::move(aim));
    done(false, Attack());
    return false;
}

void SemparraSummon::Ended()
{
    figure->StopAnimation();
}

// --- She herself

const Json& FormationCharacterAnimationSemparraSummons::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

void FormationCharacterAnimationSemparraSummons::Play(std::int32_t sequence)
{
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationSemparraSummons::Summon(SemparraSummon& summon)
{
    // Only a weak reference is noted, so the list doesn't hold on to a summon that has left by
    // itself.
    summons.push_back(&summon);
    summon.Begin(0, AftermathLimit::Adventure);
    summon.Go();
}

void FormationCharacterAnimationSemparraSummons::Deactivate(bool finished)
{
    // The list is emptied before the first End, so nothing that End sets off can change it under
    // the loop.
    for (const Weak<SemparraSummon>& summon : std::exchange(summons, {}))
        if (summon && !finished)
            summon->End();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
