/*
 * Brings in three urchins who throw at monsters for up to twelve seconds and then leave by
 * themselves. They share one list of victims, into which each writes whom it has chosen, so that
 * the others can aim elsewhere. The end of the arrival sequence opens the time for throwing,
 * Update counts it down, and the end of the leaving sequence ends the summon.
 */
#include "game/visuals/characters/heroes/semparra_ultimate_urchin_pranks.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

void FormationCharacterAnimationSemparraUltimateUrchinPranks::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    const auto victims = New<Urchin::Victims>();
    for (const auto& [name, skinGraphic, y] : {std::tuple("lumm"_sym, "lumm_graphic_id"_sym, field.y + 100),
             {"mizzet"_sym, "mizzet_graphic_id"_sym, field.Center().y},
             {"wobbert"_sym, "wobbert_graphic_id"_sym, field.Bottom() - 100}})
        Summon(*New<Urchin>(SemparraSummon::Call{*attackInstance, Data()[name], skinGraphic, {20, y}, dmg}, *victims));
    Play(sequencesDef->Special());
}

Urchin::Urchin(const Call& call, Victims& victims)
    : SemparraSummon(call),
      victims(&victims),
      throwsLeft(SafeRead::Int(call.Data, "number_of_attacks"_sym))
{
}

void Urchin::Go()
{
    Play(figure->AniFrames().Charge(), &Urchin::Arrived);
}

void Urchin::Play(std::int32_t sequence, void (Urchin::*then)())
{
    playing = engine::PlayWithCallback::Play(figure->HeroGraphic(), sequence, Bind(this, [this, then](bool) {
        // A callback that comes after the urchin has ended must not start its next step.
        if (Running())
            (this->*then)();
    }));
}

void Urchin::Arrived()
{
    figure->SetNormalGraphicState();
    secondsLeft = 12;
}

void Urchin::Update(float elapsed)
{
    if (secondsLeft <= 0)
        return; // the urchin is arriving or leaving
    cooldown -= elapsed;
    secondsLeft -= elapsed;
    // This is reached once, as the test above stops later updates. Running out of throws doesn't
    // send the urchin away earlier.
    if (secondsLeft <= 0) {
        figure->StopAnimation();
        Play(figure->AniFrames().Special(), &Urchin::End);
    } else if (cooldown <= 0 && throwsLeft > 0 && Strike(Bind<&Urchin::Aim>(this))) {
        // Only a strike that began costs a throw and starts the cooldown; otherwise the next
        // Update tries again. With a cooldown of 5 seconds the throws come at about 0, 5 and 10
        // seconds, if `throwsLeft` allows three.
        --throwsLeft;
        cooldown = attackDef->CooldownTime();
    }
}

void Urchin::Aim(MonsterTargetSource& targets)
{
    std::vector<Monster*> aimedAt;
    for (const Weak<Monster>& monster : victims->monsters)
        if (monster)
            aimedAt.push_back(monster);
    targets.UpdateTargetList(aimedAt, true);
    // The choice exists only after UpdateTargetList. Noting it at once lets the next urchin's aim
    // take it into account.
    for (Monster* const monster : targets.GetMonsters())
        victims->monsters.push_back(monster);
}

void Urchin::Ended()
{
    playing(false);
    SemparraSummon::Ended();
}

}
