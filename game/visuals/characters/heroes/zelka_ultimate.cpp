/*
 * Plays an ultimate in which a sword flies out, swings and sends arcs across the field. After
 * SendSword two chains run side by side: the hero repeats part of the sequence in Hover, and the
 * sword goes through MoveSword, Swing, SendArc and ReturnSword. settled waits for both, then the
 * sword is taken away and the hero plays to the end. Each arc is an object of its own, which moves
 * and deals its damage without the animation.
 */
#include "game/visuals/characters/heroes/zelka_ultimate.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/user/party/user_instance_stat_handler.h"
#include "game/visuals/characters/attack_run.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

using engine::Drawable;

namespace
{

enum SwordSequence { Floats, Swings };

// The hero's skin may have another one.
std::int32_t GraphicOf(const HeroAttackInstance& attack, const Json& look, Symbol ofSkin)
{
    const Hero* const hero = attack.GetHero();
    const std::int32_t usual = SafeRead::Int(look, "graphic_id"_sym);
    return hero ? hero->SkinGraphic(ofSkin, usual) : usual;
}

}

const Json& FormationCharacterAnimationZelkaUltimate::Data() const
{
    return attackDef->AnimationInfo()->AllData;
}

Quad FormationCharacterAnimationZelkaUltimate::GetBonus() const
{
    // The amount is in percent for each heart: 2 with 30 hearts gives 0.6, and Start then
    // multiplies the damage by 1.6.
    return SafeRead::Double(Data(), "monster_heart_buff_amount"_sym) / 100
        * character->GameController().GameInstance().StatHandler().ZelkaMonsterHearts;
}

void FormationCharacterAnimationZelkaUltimate::Start(const AttackRun& run)
{
    FormationCharacterAnimationAttack::Start(run);
    dmg *= 1 + GetBonus();
    PlayHero(0, SafeRead::Int(Data(), "sword_spawn_frame"_sym), WhileRunning([this] { SendSword(); }));
}

// --- The hero

void FormationCharacterAnimationZelkaUltimate::PlayHero(
    std::int32_t from, std::optional<std::int32_t> to, Callback<void()> then)
{
    PlayWithManagedCallback(Graphic(), character->AniFrames().Ultimate(),
        Bind(this, [then = std::move(then)](bool) { then(); }), Drawable::PlayMode::Forwards, from, to);
}

// Plays to the loop's end, then calls itself for the loop. With a spawn frame of 20 and a loop
// from 30 to 50 it runs 20 to 50 once, then 30 to 50 until hovers is false. As hovers is looked at
// between passes, the hero ends the pass under way before settled hears of it.
void FormationCharacterAnimationZelkaUltimate::Hover(std::int32_t from)
{
    const std::int32_t last = Graphic().GetSequenceLength(character->AniFrames().Ultimate()) - 1;
    const std::int32_t to = std::min(last, SafeRead::Int(Data(), "zelka_animation_loop_frame_end"_sym));
    const std::int32_t again = SafeRead::Int(Data(), "zelka_animation_loop_frame_start"_sym);
    // With no frames before the end there is nothing to repeat, and the hero counts as done at
    // once.
    if (!hovers || std::min(from, again) >= to)
        return settled.WaitDone();
    PlayHero(from < to ? from : again, to, WhileRunning([this, again] { Hover(again); }));
}

// --- The sword

void FormationCharacterAnimationZelkaUltimate::SendSword()
{
    if (!attackInstance)
        return Complete();
    const Json& data = Data();
    swordStart = character->Position()
        + Vector2{SafeRead::Float(data, "sword_spawn_offset_x"_sym), SafeRead::Float(data, "sword_spawn_offset_y"_sym)};
    sword = New<Drawable>(GraphicOf(*attackInstance, data["sword"_sym], "sword_graphic_id"_sym));
    sword->SetMouseEnabled(false);
    sword->SetXYUnrounded(swordStart);
    sword->SetZ(swordStart.y);
    character->CharacterLayer()->addChild(sword);
    sword->gotoAndPlay(0);

    settled.Init(WhileRunning([this] {
        sword->RemoveFromParent();
        PlayHero(SafeRead::Int(Data(), "sword_despawn_frame"_sym), {}, WhileRunning([this] { Complete(); }));
    }));
    // One for the hero's hovering, one for the sword's return. Go comes last, as Hover can report
    // its end at once.
    settled.WaitMany(2);
    hovers = true;
    Hover(SafeRead::Int(data, "sword_spawn_frame"_sym));
    MoveSword(BeforeFront(), WhileRunning([this] { EndFloating(&FormationCharacterAnimationZelkaUltimate::Swing); }));
    settled.Go();
}

Vector2 FormationCharacterAnimationZelkaUltimate::BeforeFront() const
{
    const Formation& formation = character->GameController().GetFormation();
    const Rect& field = character->GameController().PlayAreaRect().PlayArea();
    const auto column = formation.GetFrontmostTargetableColumn();
    // The sword stops as far above the middle of the field as the arc starts below it. For a field
    // from 0 to 800 and an offset of 100, the sword is at 350 and the arc at 450.
    return {column ? formation.GetSlotsForColumn(*column).front()->SlotBasePosition().x
                   : formation.FormationBounds().Right(),
        field.y + (field.height - SafeRead::Float(Data()["sword"_sym], "arc_spawn_offset_y"_sym)) / 2};
}

void FormationCharacterAnimationZelkaUltimate::MoveSword(Vector2 to, Callback<void()> arrived)
{
    way.Start(sword->Position(), to, SafeRead::Float(Data()["sword"_sym], "move_speed"_sym),
        engine::SimpleTween::QuadEaseInOut, std::move(arrived), Bind(this, [this] {
            sword->SetXYUnrounded(way.X(), way.Y());
            sword->SetZ(way.Y());
        }));
}

void FormationCharacterAnimationZelkaUltimate::EndFloating(Step then)
{
    // Finishes the float from its current frame, so the next step begins without a jump in the
    // picture.
    PlayWithManagedCallback(*sword, Floats, WhileRunning([this, then] { (this->*then)(); }),
        Drawable::PlayMode::Forwards, sword->CurrentFrame());
}

void FormationCharacterAnimationZelkaUltimate::Swing()
{
    const Json& data = Data()["sword"_sym];
    swingsLeft = std::max(1, SafeRead::Count(data, "number_of_swings"_sym));
    PlayWithManagedCallback(*sword, Swings, WhileRunning([this] { SendArc(); }), Drawable::PlayMode::Forwards, 0,
        SafeRead::Int(data, "arc_spawn_frame"_sym));
}

// Each swing but the first begins at this frame.
void FormationCharacterAnimationZelkaUltimate::SendArc()
{
    if (!attackInstance)
        return Complete();
    const Json& data = Data()["sword"_sym];
    const Vector2 offset{
        SafeRead::Float(data, "arc_spawn_offset_x"_sym), SafeRead::Float(data, "arc_spawn_offset_y"_sym)};
    New<ZelkaSwordArc>(*attackInstance, sword->Position() + offset, dmg)->Begin(0);
    // With three swings the frames up to the arc are played once, then the rest of the sequence
    // three times, each time after a new arc.
    --swingsLeft;
    PlayWithManagedCallback(*sword, Swings, WhileRunning([this] {
        if (swingsLeft > 0)
            SendArc();
        else
            ReturnSword();
    }),
        Drawable::PlayMode::Forwards, SafeRead::Int(data, "arc_spawn_frame"_sym));
}

void FormationCharacterAnimationZelkaUltimate::ReturnSword()
{
    sword->SetStopAtEnd(false);
    sword->SetSequence(Floats);
    sword->gotoAndPlay(0);
    MoveSword(swordStart, WhileRunning([this] {
        hovers = false;
        EndFloating(&FormationCharacterAnimationZelkaUltimate::SwordIsBack);
    }));
}

void FormationCharacterAnimationZelkaUltimate::SwordIsBack()
{
    settled.WaitDone();
}

void FormationCharacterAnimationZelkaUltimate::Deactivate(bool finished)
{
    settled.Clear();
    // Has to stop before the sword goes, since its updates use sword.
    way.Stop();
    if (const Ref<Drawable> gone = std::exchange(sword, nullptr))
        gone->RemoveFromParent();
    FormationCharacterAnimationAttack::Deactivate(finished);
}

// --- An arc

ZelkaSwordArc::ZelkaSwordArc(HeroAttackInstance& attack, Vector2 start, Quad damage)
    : Aftermath(attack),
      start(start),
      damage(damage),
      data(attack.GetAttackDef()->AnimationInfo()->AllData["sword_arc"_sym])
{
    // The arc can hit the monsters of this moment; later arrivals aren't in the list. This comes
    // before the check for drawing, since a headless party needs it as well.
    for (const Ref<Monster>& monster : Party().GetArea().ActiveMonsters())
        ahead.push_back(monster);
    Party().GameScreen().ShakeScreen(10, 0.4f);
    if (!IsDrawn())
        return;
    node = New<Drawable>(GraphicOf(attack, data, "arc_graphic_id"_sym));
    node->SetMouseEnabled(false);
    node->SetXYUnrounded(start);
    node->SetZ(start.y);
    Show(*node, Party().GameScreen().CharacterLayer());
}

void ZelkaSwordArc::Update(float elapsed)
{
    constexpr float beyondScreen = 300;
    const float way = Party().PlayAreaRect().PlayArea().Right() + beyondScreen - start.x;
    const float speed = std::max(1.f, SafeRead::Float(data, "move_speed"_sym));
    passed += elapsed;
    const float part = std::min(1.f, passed * speed / way);
    // Squared, so the arc starts slowly and speeds up, yet takes way / speed seconds in all. With
    // a way of 1200 and a speed of 800 that is 1.5 seconds, and after 0.75 it has gone 300.
    const float travelled = way * part * part;
    if (node) {
        const float fullAt = std::max(1.f, SafeRead::Float(data, "max_scale_distance"_sym));
        node->SetXYUnrounded(start.x + travelled, start.y);
        // Reaches max_scale at max_scale_distance and goes on growing beyond it: with 3 and 600,
        // the scale is 2 at 300 and 5 at 1200.
        node->SetScale(1 + (SafeRead::Float(data, "max_scale"_sym) - 1) * travelled / fullAt);
    }
    // Goes over a copy, because ahead is shortened inside. Taking the monster out before the hit
    // keeps this arc from striking it twice; other arcs have lists of their own. Running() is
    // asked again since a hit may end the arc.
    for (const Weak<Monster>& monster : std::vector(ahead))
        if (Running() && monster && monster->X() < start.x + travelled) {
            std::erase(ahead, monster);
            monster->DamageMonster(damage, MonsterDamageCategory::DPS, Attack().Source(), {.PopDamage = true});
        }
    if (part == 1)
        End();
}

}
