/*
 * Brings creatures from beyond the right edge of the field to a ring around the hero, keeps them
 * there while effects are applied, and sends them home again, damaging monsters on both ways. The
 * figure's own sequence is the clock: its frames drive the way in, the gathering, a repeated glow
 * and the way out, and its end completes the run. The timer only decides how long the glow
 * repeats. Creatures keep a position even without a picture, and the trampling is worked out from
 * those positions.
 */
#include "game/visuals/characters/heroes/oshvel_ultimate.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/utils_drawable.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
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
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/visuals/background/paralax_background.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

#include <numbers>

namespace game
{

namespace
{

// Their number also sets the spacing of the ring in CallCreatures, so adding one moves the posts
// of the others.
constexpr std::int32_t monsterIDs[] = {9, 91, 74, 1269, 137, 926};

// Frames of the figure's ultimate
constexpr std::int32_t arrived = 18, gathered = 19, glowBegins = 20, glowEnds = 60, leave = 81, gone = 105;

}

// A summoned creature. In an unseen party it has a place and no picture.
struct FormationCharacterAnimationOshvelUltimate::Creature : base::Object {
    MonsterDef* look = nullptr; // or none
    Ref<engine::Drawable> node; // or none
    Vector2 home;
    Vector2 post; // beside the hero
    Vector2 place;

    void Stand(Vector2 at)
    {
        // Kept before the test for a node, because Run takes the trampled range from it in undrawn
        // parties too.
        place = at;
        if (!node)
            return;
        node->SetXYUnrounded(at);
        node->SetZ(at.y);
    }
    void Pose(std::int32_t sequence, float direction)
    {
        if (!node)
            return;
        // Only the sign changes, whatever it was before: a scale of -2 becomes 2 with direction 1
        // and stays -2 with direction -1.
        node->SetScaleX(std::abs(node->ScaleX()) * direction);
        // Callers repeat this while the creatures move or wait. Starting a sequence that already
        // plays would hold it at frame 0.
        if (node->GetSequence() == sequence && node->isPlaying())
            return;
        node->SetSequence(sequence);
        node->gotoAndPlay(0);
    }
};

FormationCharacterAnimationOshvelUltimate::FormationCharacterAnimationOshvelUltimate(FormationCharacter& character)
    : FormationCharacterAnimationAttack(character)
{
    // Ties the wait to the game's timers, so it stands still while they do.
    wait.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(&character.GameController());
}

void FormationCharacterAnimationOshvelUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    CallCreatures();
    const std::int32_t sequence = sequencesDef->Ultimate();
    BindRun(Way::In, 0, arrived);
    BindRun(Way::Out, leave, gone);
    Graphic().SetFrameEvent(sequence, gathered, WhileRunning([this] { Gathered(); }), true);
    // While the timer is active the figure goes from frame 60 back to 20. Once it has run out, the
    // next arrival at 60 plays on to 81, where the way out begins, so the stay can outlast the
    // timer by up to one round of 40 frames. The timer starts at frame 19, before the first
    // arrival here.
    Graphic().SetFrameEvent(sequence, glowEnds, WhileRunning([this] {
        if (wait.Active())
            Graphic().gotoAndPlay(glowBegins);
    }),
        true);
    PlayWithManagedCallback(Graphic(), sequence, Bind(this, [this](bool) { Complete(); }));
}

void FormationCharacterAnimationOshvelUltimate::Deactivate(bool finished)
{
    // The timer and the subscription end before the creatures go, so neither is left to act on a
    // finished run.
    wait.Stop();
    whileWaiting.Clear();
    for (const Ref<Creature>& creature : std::exchange(creatures, {}))
        if (creature->node)
            creature->node->RemoveFromParent();
    trampled.Clear();
    Graphic().ClearFrameEvents();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

void FormationCharacterAnimationOshvelUltimate::CallCreatures()
{
    constexpr float distance = 75;
    const Rect field = character->GameController().PlayAreaRect().PlayArea();
    const bool isDrawn = !character->GameController().GameInstance().IsHeadless();
    // Half a step to begin with: six creatures stand at 30, 90, 150, 210, 270 and 330 degrees,
    // which leaves 0 and 180 free. The first post is about (65, 37.5) from the hero.
    float angle = std::numbers::pi_v<float> / std::size(monsterIDs); // none stands before or behind him
    for (const std::int32_t id : monsterIDs) {
        const auto creature = New<Creature>();
        // Between 50 and 150 beyond the right edge, so they come in unevenly, and at any height of
        // the field.
        creature->home.x = field.x + field.width + 50 + 100 * engine::Utils::RandomFloat();
        creature->home.y = field.y + field.height * engine::Utils::RandomFloat();
        creature->post = character->Position() + Vector2{std::cos(angle), std::sin(angle)} * distance;
        creature->look = OstvarsGameDataSet::Instance().GetMonsterDefByID(id);
        // A creature whose definition isn't found stays in the list without a picture, and still
        // moves and tramples.
        if (isDrawn && creature->look) {
            creature->node = New<engine::Drawable>(creature->look->Graphic);
            character->CharacterLayer()->addChild(creature->node);
        }
        creature->Stand(creature->home);
        creatures.push_back(creature);
        angle += 2 * std::numbers::pi_v<float> / std::size(monsterIDs);
    }
}

// --- Paths

void FormationCharacterAnimationOshvelUltimate::BindRun(Way way, std::int32_t first, std::int32_t last)
{
    engine::Utils::MapAnimationSubSequenceToCallback(Graphic(), sequencesDef->Ultimate(), first, last,
        Bind(this,
            [this, way](float part, bool) {
                // The callback is bound to the object and not through WhileRunning, so it has to
                // ask for itself whether a run is active.
                if (Active())
                    Run(way, part);
            }),
        true);
}

void FormationCharacterAnimationOshvelUltimate::Run(Way way, float part)
{
    float left = std::numeric_limits<float>::max(), right = std::numeric_limits<float>::lowest();
    for (const Ref<Creature>& creature : creatures) {
        // The old place counts as well as the new one, so a monster passed over between two frames
        // is still met. One creature going from 900 to 800 and another from 700 to 650 give one
        // range from 650 to 900.
        const float before = creature->place.x;
        creature->Stand(
            way == Way::In ? Lerp(creature->home, creature->post, part) : Lerp(creature->post, creature->home, part));
        if (creature->look)
            creature->Pose(creature->look->AnimationFrames.Run(), way == Way::In ? -1 : 1);
        left = std::min({left, before, creature->place.x});
        right = std::max({right, before, creature->place.x});
    }
    Trample(left, right);
}

void FormationCharacterAnimationOshvelUltimate::Trample(float left, float right)
{
    const OstvarsGameController& party = character->GameController();
    const Rect field = party.PlayAreaRect().PlayArea();
    // The range has the field's full height, so a creature's own y doesn't matter. Ranges of
    // successive frames overlap, and the set lets a monster be hit only once on each way.
    for (Monster* const monster : party.GetArea().GetActiveMonstersInArea({left, field.y, right - left, field.height}))
        if (attackInstance && trampled.Add(&monster->TargetReference())) {
            monster->DamageMonster(dmg, MonsterDamageCategory::Other, attackInstance->Source(), {.PopDamage = true});
            monster->FlashMonster();
        }
}

// --- Between them

void FormationCharacterAnimationOshvelUltimate::Gathered()
{
    constexpr float seconds = 15;
    FormationSlot* const slot = character->ParentSlot();
    // Entries that yield no definition are skipped. The effects take the attack as their source
    // and the hero in the slot, or null where there is none.
    for (const Json& given : attackDef->AnimationInfo()->AllData["effects"_sym].Items())
        if (const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(given)) {
            const auto effect = New<Effect>(&character->GameController(),
                attackInstance ? attackInstance->Source() : nullptr, def, slot ? slot->GetHero() : nullptr);
            effect->RemoveOnFinish();
            effect->CheckRequirementsAndApply();
        }
    wait.Start(seconds, WhileRunning([this] { WaitIsOver(); }));
    whileWaiting(
        engine::EnterFrameManager::Instance(), Bind<&FormationCharacterAnimationOshvelUltimate::ShowWaiting>(this));
}

void FormationCharacterAnimationOshvelUltimate::ShowWaiting()
{
    // Asked anew each time, so the creatures change between walking and idling as soon as the
    // background starts or stops moving.
    const bool walks = character->GameController().GetArea().GetParalaxBackground().Speed() != 0;
    for (const Ref<Creature>& creature : creatures)
        if (const MonsterDef* const look = creature->look)
            creature->Pose(walks ? look->AnimationFrames.Walk() : look->AnimationFrames.Idle(), 1);
}

void FormationCharacterAnimationOshvelUltimate::WaitIsOver()
{
    // The posing has to stop before the way out, where Run sets the sequence itself. Emptying the
    // set lets those trampled on the way in be hit once more.
    whileWaiting.Clear();
    trampled.Clear();
}

}
