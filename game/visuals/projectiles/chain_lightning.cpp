/*
 * Strikes a target and passes the lightning on as new shots of the same kind. A bolt is a flying
 * ball if its details name an initial graphic, otherwise a line that is drawn at once.
 * MoveComplete deals the damage, then forks to other heroes if a hero was struck, or jumps to one
 * more monster. The state of a monster chain travels in the details: each jump hands them on with
 * one target fewer and a new damage factor. FireBolt raises boltsLeft and BoltEnded lowers it, so
 * that a bolt outlasts those it has fired.
 */
#include "game/visuals/projectiles/chain_lightning.h"

#include "base/random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/characters/blur_line.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/effects/particle_system.h"
#include "game/visuals/effects/segmented_line.h"
#include "game/visuals/projectiles/projectile_manager.h"
#include "game/visuals/projectiles/tinted_missile.h"

namespace game
{

namespace
{

const std::vector<std::string> usualSegments
    = {"Effect_WitchBolt_Segment1", "Effect_WitchBolt_Segment2", "Effect_WitchBolt_Segment3"};
constexpr std::string_view usualHit = "Effect_WitchBolt_Hit";

}

ChainLightning::ChainLightning() : LightningBolt({.Segments = usualSegments, .Hit = std::string(usualHit)}) { }

void ChainLightning::SetDetails(const Json& data)
{
    LightningBolt::SetDetails(data);
    speed = std::max(1.f, SafeRead::Float(data, "speed"_sym, 1200));
    hasTrail = SafeRead::Bool(data, "has_trail"_sym, true);
    look.Hit = SafeRead::GetString(data, "hit_effect_graphic"_sym, usualHit);
    look.Segments = SafeRead::ListString(data, "segment_graphics"_sym);
    // An empty or absent list would leave the line without segments.
    if (look.Segments.empty())
        look.Segments = usualSegments;
    if (Flies())
        SetGraphicName(SafeRead::GetString(data, "initial_projectile_graphic"_sym));
    else
        SetGraphicID(-1);
}

bool ChainLightning::Flies() const
{
    return details.Has("initial_projectile_graphic"_sym);
}

float ChainLightning::ComputeTimeToTarget(Vector2 start, Vector2 end)
{
    if (Flies())
        return LightningBolt::ComputeTimeToTarget(start, end);
    // A line has no flight, so this is just the delay before the damage. The last jump still takes
    // 0.6, since its chain_targets is 0 but present; forks are fired with empty details.
    return details.Has("chain_targets"_sym) ? 0.6f : 0.4f;
}

float ChainLightning::Depth() const
{
    // A bolt from a hero in the formation takes the depth of that hero's graphic. Others take the
    // larger of two values: with the target at 300, the start at 290 and the usual offset, 310
    // wins over 305.
    if (const Hero* const hero = OstvarsObjects::GetThisAs<Hero>(Source()); hero && hero->Slot())
        return hero->Slot()->HeroGraphic().Z();
    return std::max(target->Y() + 5, startPos.y + static_cast<float>(SafeRead::Int(details, "z_offset"_sym, 20)));
}

void ChainLightning::Show()
{
    SetZ(Depth());
    if (Flies())
        return;
    ShowLine();
    line->SetZ(Depth());
    line->FlashIn(0.2f * timeToTarget);
    ShowHit();
}

void ChainLightning::UpdateMove(float val)
{
    LightningBolt::UpdateMove(val);
    // The line is relative to the start and ends 60 above the target's position.
    if (line)
        line->SetLine(target->Position() - startPos - Vector2{0, 60});
}

Ref<ParticleSystem> ChainLightning::MakeTrail() const
{
    return MakeMagicSparks(std::array<std::string, 1>{"GlowBall01"});
}

Vector2 ChainLightning::HitPlace() const
{
    return target->Position() + impactOffset;
}

// --- The chain

void ChainLightning::MoveComplete()
{
    HideGraphic();
    // A line has shown its hit in Show already; only a ball does it on arrival.
    if (Flies() && IsDrawn())
        ShowHit();
    target->AddHitEffect();
    DealDamage(*target, SafeRead::Float(details, "this_chain_dmg_mod"_sym, 1));
    // Must be cleared before the chain goes on, because FireBolt counts up from here.
    boltsLeft = 0;
    if (const auto* const struck = dynamic_cast<CharacterTarget*>(target.Get()))
        ForkToHeroes(*struck);
    else if (dynamic_cast<const MonsterTarget*>(target.Get()))
        JumpToMonster();
    // With no bolt fired, BoltEnded will never be called, so the bolt has to go out by itself.
    if (boltsLeft == 0)
        GoOut(0.2f, 0.3f);
}

void ChainLightning::ForkToHeroes(const CharacterTarget& struck)
{
    const FormationCharacter* const figure = struck.GetCharacter();
    std::vector<FormationSlot*> others;
    // Leaves out the slot of the struck hero; if the target has no figure, every occupied slot
    // counts.
    for (FormationSlot* const slot : controller->GetFormation().Slots())
        if (slot->GetHero() && (!figure || slot != figure->ParentSlot()))
            others.push_back(slot);
    // Forks are drawn from a copy without repeats. The full list is still needed below, where a
    // hero who gets a fork is damaged as well.
    std::vector<FormationSlot*> left = others;
    for (std::int32_t forks = SafeRead::Int(details, "chain_targets"_sym); forks > 0 && !left.empty(); --forks) {
        const auto chosen = left.begin() + base::SharedRandom().Next(0, static_cast<std::int32_t>(left.size()));
        // With empty details a fork carries neither chain_targets nor damage_all_valdruns onward.
        FireBolt(*New<CharacterTarget>((*chosen)->HeroGraphic()), {});
        left.erase(chosen);
    }
    if (SafeRead::Bool(details, "damage_all_valdruns"_sym))
        for (FormationSlot* const slot : others)
            DealDamage(*New<CharacterTarget>(slot->HeroGraphic()));
}

// The first of the area that the attack hasn't hit, not the nearest.
void ChainLightning::JumpToMonster()
{
    const HeroAttackInstance* const attack = Shot().Attack;
    const std::int32_t jumps = SafeRead::Int(details, "chain_targets"_sym);
    // Without an attack there is no record of which monsters were hit, and the chain could not
    // avoid them.
    if (!attack || jumps <= 0)
        return;
    const float reach = SafeRead::Float(details, "max_chain_distance"_sym, std::numeric_limits<float>::infinity());
    const auto canReach = [&](const Ref<Monster>& monster) {
        MonsterTarget& aim = monster->TargetReference();
        // The distance below is measured from this position, so it has to be fresh.
        aim.UpdatePosition();
        return monster->IsAlive() && !attack->HasAttackHit(aim) && (aim.Position() - Position()).Length() < reach;
    };
    const std::vector<Ref<Monster>>& monsters = controller->GetArea().ActiveMonsters();
    const auto next = std::ranges::find_if(monsters, canReach);
    if (next == monsters.end())
        return;
    Json data = details;
    // Later bolts of the chain are lines, even if the first one flew as a ball.
    data.AsDictionary()->Remove("initial_projectile_graphic"_sym);
    data.Set("chain_targets"_sym, jumps - 1);
    // The change is added at each jump, not multiplied: with -0.25 the bolts deal 1, 0.75, 0.5 and
    // so on. Without chain_dmg_mod the factor stays as it is.
    if (data.Has("chain_dmg_mod"_sym))
        data.Set("this_chain_dmg_mod"_sym,
            SafeRead::Float(data, "this_chain_dmg_mod"_sym, 1) + SafeRead::Float(data, "chain_dmg_mod"_sym));
    FireBolt((*next)->TargetReference(), data);
}

void ChainLightning::FireBolt(Target& aim, const Json& data)
{
    if (!parentClip)
        return; // the party has ended
    ProjectileShot bolt = Shot();
    bolt.Details = data;
    // The token and the area callback stay with this shot; the new bolt reports only to BoltEnded.
    bolt.DamageToken = nullptr;
    bolt.AOETargetCallback = {};
    bolt.OnComplete = Bind<&ChainLightning::BoltEnded>(this);
    // Counted before firing, so that a bolt that ended within the call would not bring the count
    // below zero.
    ++boltsLeft;
    ProjectileManager::Instance().FireProjectile(
        *controller, "chain_lightning"_sym, Position(), *parentClip, aim, bolt);
}

void ChainLightning::BoltEnded()
{
    if (--boltsLeft == 0)
        GoOut(0.1f, 0.1f);
}

void ChainLightning::GoOut(float fadeTime, float seconds)
{
    // A ball has no line to fade, but still waits before it ends.
    if (line)
        line->FlashOut(fadeTime);
    EndIn(seconds);
}

}
