/*
 * A counter keeps the run alive until the figure's sequence, the void's sequence, the choice of
 * monsters and each pull are done. Start leads by timer to Open, and Open by timer to
 * ChooseMonsters, which gives each chosen monster its own short delay before Pull. Places are
 * measured as parts of the way from the right edge of the play area to the right edge of the
 * formation. Pulled monsters stay paused in held until Deactivate resumes them.
 */
#include "game/visuals/characters/heroes/brathe_ultimate.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/animation_sequences_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/heroes/brathe/brathe_accursed_specter_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

// The void is shown at this height, and the pulls and the specters aim at it too.
constexpr float voidY = 550;

}

FormationCharacterAnimationBratheUltimate::FormationCharacterAnimationBratheUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character),
      running(engine::CountWaiterMode::WaitForGo)
{
}

float FormationCharacterAnimationBratheUltimate::PartOfWay(Symbol name, double usual) const
{
    // The data holds percents. The usual value is multiplied by 100 so that both go through the
    // same division: 0.95 becomes 95 and then 0.95 again.
    return static_cast<float>(SafeRead::Double(attackDef->AnimationInfo()->AllData, name, 100 * usual) / 100);
}

float FormationCharacterAnimationBratheUltimate::PlaceOnWay(float part) const
{
    const OstvarsGameController& party = character->GameController();
    // Part 0 is the right edge of the field and part 1 the edge of the formation. With edges at
    // 1200 and 200, 0.95 gives 250.
    return std::lerp(
        static_cast<float>(party.PlayAreaRect().PlayAreaRight()), party.GetFormation().FormationBounds().Right(), part);
}

void FormationCharacterAnimationBratheUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    running.Init(Bind(this, [this] { Complete(); }));
    // One each for the figure's sequence, the void's sequence and ChooseMonsters. Each must report
    // exactly once, or the run ends early or not at all.
    running.WaitMany(3);
    PlayWithManagedCallback(Graphic(), sequencesDef->Ultimate(), WhileRunning([this] {
        ReturnToNormalGraphicState();
        running.WaitDone();
    }));
    StartTimer(0.4f, Bind<&FormationCharacterAnimationBratheUltimate::Open>(this));
    running.Go();
}

void FormationCharacterAnimationBratheUltimate::Open()
{
    shownVoid = New<engine::Drawable>("Effect_HungerOfVhurl");
    shownVoid->SetMouseEnabled(false);
    shownVoid->SetPosition({PlaceOnWay(PartOfWay("percent_to_formation_void"_sym, 0.95)), voidY});
    shownVoid->SetZ(9999999);
    shownVoid->SetAlpha(0.86f);
    shownVoid->SetScale(2.4f);
    character->GameController().GameScreen().CharacterLayer().addChild(shownVoid);
    PlayWithManagedCallback(*shownVoid, 0, WhileRunning([this] {
        shownVoid->RemoveFromParent();
        running.WaitDone();
    }));
    StartTimer(0.65f, Bind<&FormationCharacterAnimationBratheUltimate::ChooseMonsters>(this));
}

void FormationCharacterAnimationBratheUltimate::ChooseMonsters()
{
    constexpr float longest = 0.5f; // until one is drawn in
    const float start = PartOfWay("percent_to_formation_start"_sym, 0.75);
    for (const Ref<Monster>& monster : character->GetArea()->ActiveMonsters()) {
        // With the usual start of 0.75, a monster at 0.8 is taken and one at exactly 0.75 is not.
        if (!monster->IsOnScreen() || monster->IsStaticMonster() || monster->NoMonsterActiveEffects()
            || monster->PercentDistanceToFormationEdge() <= start)
            continue;
        // Counted before its timer starts, so the run cannot complete while a pull is still due.
        running.Wait();
        // Without the party's condition: the last monsters are also drawn in when a boss has fallen.
        New<engine::SimpleTimer>(
            longest * engine::Utils::RandomFloat(), WhileRunning([this, chosen = Weak<Monster>(monster)] {
                // Checked again because up to half a second has passed and the monster may be
                // gone. The wait is reported done either way.
                if (chosen && chosen->IsOnScreen() && !chosen->IsStaticMonster())
                    Pull(*chosen);
                running.WaitDone();
            }));
    }
    // The specters rush to the very point where the void is shown.
    if (auto* const specters = attackInstance
            ? ActiveEffectKeyHandler::GetHandler<BratheAccursedSpecterHandler>(attackInstance->GetHero())
            : nullptr)
        specters->RushSpectersUlt({PlaceOnWay(PartOfWay("percent_to_formation_void"_sym, 0.95)), voidY});
    // Gives back the count that Start took for this step. It comes after the loop, when all pulls
    // have been counted.
    running.WaitDone();
}

void FormationCharacterAnimationBratheUltimate::Pull(Monster& monster)
{
    const float x = PlaceOnWay(PartOfWay("percent_to_formation_target"_sym, 0.95));
    // The push is the distance to the target place, spread by up to 15 either way. The last value
    // is 0.4 of the height difference: for a monster at 450, before the spread of up to 50, it is
    // 40.
    monster.PushBack(x - monster.X() + engine::Utils::RandomFloatInRange(-15, 15), true,
        0.4f * (voidY - monster.Y() + engine::Utils::RandomFloatInRange(-50, 50)));
    monster.DamageMonster(
        dmg, MonsterDamageCategory::DPS, attackInstance ? attackInstance->Source() : nullptr, {.PopDamage = true});
    // The damage may have ended the run, and then Deactivate has already emptied held. A monster
    // paused now would not be resumed by this run.
    if (!Active() || !monster.IsAlive())
        return;
    monster.Pause();
    held.push_back(&monster);
}

void FormationCharacterAnimationBratheUltimate::Deactivate(bool finished)
{
    running.Clear();
    // The list is taken out of the field before the monsters resume, and those that no longer
    // exist are skipped.
    for (const Weak<Monster>& monster : std::exchange(held, {}))
        if (monster)
            monster->Resume();
    if (const Ref<engine::Drawable> shown = std::exchange(shownVoid, nullptr))
        shown->RemoveFromParent();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

}
