/*
 * Keeps two imps beside the hero, lets them attack, and flies one of them into a monster. Summon
 * brings Zibbet and the imp whose turn it is. SacrificeOtherImp starts a Flight, which Update
 * moves on until it explodes; EndFlight then removes that imp and starts the cooldown of the
 * summoning. The imps present are in out, and its changes fire the summoned and unsummoned events.
 * The flag summoned differs from it: it turns false when a sacrifice starts, though Zibbet stays
 * out for a while.
 */
#include "game/effects/heroes/tazrani/tazrani_imp_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/looks_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/character_target.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/overlay.h"
#include "game/battle/heroes/queued_damage_helper.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"
#include "game/visuals/characters/heroes/leap.h"

#include <numbers>

namespace game
{

namespace
{

constexpr std::int32_t impAttack = 267, summonUltimate = 268, sacrificeUltimate = 269;
constexpr std::int32_t slowEffect = 550, switchEffect = 558;

}

// The state of one sacrifice, from SacrificeOtherImp to EndFlight. The damage is fixed at the
// start. passed stays 0 until the imp takes off, by which Fly tells waiting from flying.
struct TazraniImpHandler::Flight : base::Object {
    Sacrifice order;
    Quad damage;
    Ref<QueuedDamageToken> token;
    Vector2 start;
    Vector2 ground; // below the imp
    float wait = 1.6f; // seconds, in which the imp still attacks
    float passed = 0; // seconds on its way
};

void TazraniImpHandler::AddEffect()
{
    using H = TazraniImpHandler;
    if (!hero)
        return;
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::SlotChanged>(this));
    listen(hero->OnHeroAliveStatusChanged, Bind<&H::AliveChanged>(this));
    listen(hero->EffectKeys(), "tazrani_speedy_sacrifice"_sym, Bind<&H::UpdateSummonCooldown>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
    Summon(Way::AtOnce);
    UpdateSummonCooldown();
}

void TazraniImpHandler::RemoveEffect()
{
    if (!hero)
        return;
    Dismiss(Way::AtOnce);
    UpdateSummonCooldown();
}

// --- Coming and going

void TazraniImpHandler::SetScale(std::int32_t imp, float factor)
{
    const std::vector<game::Companion>& defined = hero->Def().CompanionGraphics;
    const auto index = static_cast<std::size_t>(imp);
    // A companion without a definition gets the bare factor. A defined scale of 0.8 and a factor
    // of 1.2 give 0.96.
    Figure(imp)->SetScaleMod(index < defined.size() ? defined[index].Scale * factor : factor, true);
}

FormationCharacter* TazraniImpHandler::Figure(std::int32_t imp) const
{
    return hero->Slot() ? hero->Slot()->GetCompanion(imp) : nullptr;
}

// Goes by a timer and not by the animation, which may be interrupted.
void TazraniImpHandler::SummonImpsSoon()
{
    StartTimer(0.8f, Bind(this, [this] { Summon(Way::Leaping); }));
}

void TazraniImpHandler::Summon(Way way)
{
    if (!sacrificeIsNext)
        sacrificeIsNext = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(switchEffect), *hero, {.Source = hero});
    // Imps that are already summoned are shown again only for AtOnce, as after a change of slot,
    // and with the same other imp. The turn passes to next only on a fresh summoning.
    if (std::exchange(summoned, true)) {
        if (way == Way::Leaping)
            return;
    } else
        other = next;
    Appear(Zibbet, way);
    Appear(other, way);
}

void TazraniImpHandler::Dismiss(Way way)
{
    EndFlight();
    End(sacrificeIsNext);
    summoned = false;
    // Vanish takes imps out of the set, so the loop runs over a copy.
    for (const std::int32_t imp : Set(out))
        if (way == Way::AtOnce)
            Vanish(imp);
        else
            Leave(imp);
}

void TazraniImpHandler::Appear(std::int32_t imp, Way way)
{
    // Without a slot no imp appears, but summoned is already set, so SlotChanged brings them once
    // she has one.
    if (!hero->Slot())
        return;
    leaving.Remove(imp);
    if (FormationCharacter* const figure = Figure(imp))
        ShowCompanion(*figure, way);
    if (out.Add(imp))
        campaignEvents->FireTazraniImpSummoned(imp);
}

void TazraniImpHandler::Leave(std::int32_t imp)
{
    FormationCharacter* const figure = Figure(imp);
    if (!figure)
        return Vanish(imp);
    if (!leaving.Add(imp))
        return;
    // The imp stays in out until its figure is gone. Appear may have called it back meanwhile by
    // taking it from leaving, and then the callback must not remove it.
    SendCompanionAway(*figure, Bind(this, [this, imp](bool) {
        if (leaving.Contains(imp))
            Vanish(imp);
    }));
}

void TazraniImpHandler::Vanish(std::int32_t imp)
{
    leaving.Remove(imp);
    if (FormationCharacter* const figure = Figure(imp)) {
        // Fly may have left the figure at some size of its pulse.
        SetScale(imp, 1);
        HideCompanion(*figure);
    }
    if (out.Remove(imp))
        campaignEvents->FireTazraniImpUnsummoned(imp);
}

void TazraniImpHandler::AliveChanged()
{
    if (flight)
        return; // that imp strikes all the same
    if (hero->Alive())
        Summon(Way::Leaping);
    else if (summoned)
        Dismiss(Way::Leaping);
}

void TazraniImpHandler::SlotChanged(ActiveCampaignData&, Hero& moved, FormationSlot*, FormationSlot* to)
{
    if (&moved != hero)
        return;
    // If she loses her slot while the imps are summoned, nothing is done here, and they reappear
    // with her next slot. After a sacrifice has begun, any move dismisses Zibbet and ends a flight
    // that is still under way.
    if (summoned && to)
        Summon(Way::AtOnce);
    else if (!summoned && out.Contains(Zibbet))
        Dismiss(Way::AtOnce);
}

void TazraniImpHandler::AdventureReset()
{
    Dismiss(Way::AtOnce);
    next = First;
}

// --- The ultimates

void TazraniImpHandler::ResetCooldown(std::int32_t ultimate)
{
    if (AttackDef* const attack = hero->OwnAttack(ultimate)) {
        attack->Dequeue();
        attack->SetCooldownTimer(attack->CooldownTime());
    }
}

void TazraniImpHandler::SetSacrificeUltimate()
{
    // Summon may have begun this effect already; a second one would be lost track of.
    if (!sacrificeIsNext)
        sacrificeIsNext = Begin(OstvarsGameDataSet::Instance().GetEffectDefByID(switchEffect), *hero, {.Source = hero});
    ResetCooldown(sacrificeUltimate);
}

// Other keys of the hero may give the summoning a shorter cooldown. They may come while she is dead or benched.
void TazraniImpHandler::UpdateSummonCooldown()
{
    AttackDef* const attack = hero->OwnAttack(summonUltimate);
    if (!attack)
        return;
    const auto seconds = static_cast<float>(hero->EffectKeys().GetEffectKeyValue("tazrani_speedy_sacrifice"_sym, {}, 0,
        EffectKeyCombineMode::Additive, {.Controller = controller, .AlwaysAllowFrom = hero}));
    // The shorter time is written to her own attack, so the usual one has to be fetched from the
    // definition when the key no longer gives any.
    attack->BaseCooldownTime = Active() && seconds > 0
        ? seconds
        : OstvarsGameDataSet::Instance().GetAttackDefByID(summonUltimate)->BaseCooldownTime;
    hero->CalculateUltimateCooldownReduction();
}

// --- Each pass

void TazraniImpHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    // Stands still while the game timers do, so pauses do not count for CountSacrifice.
    now += elapsed;
    if (flight)
        Fly(elapsed);
    const AttackDef* const ultimate = hero->UltimateAttack();
    const FormationCharacter* const zibbet = Figure(Zibbet);
    const bool isBusy = zibbet && zibbet->ActiveAnimation();
    // After the sacrifice Zibbet stays until CooldownPercent of the ultimate is at least 0.5, and
    // does not leave in the middle of an animation.
    if (!summoned && !flight && !isBusy && out.Contains(Zibbet) && ultimate && ultimate->CooldownPercent() >= 0.5f)
        Leave(Zibbet);
    // The sacrificed imp goes on attacking during its wait and starts no new attack after that, so
    // that Fly can let the last animation finish.
    for (const std::int32_t imp : Set(out))
        if (!leaving.Contains(imp) && !(flight && flight->wait <= 0 && imp == other))
            LetAttack(imp, elapsed);
}

void TazraniImpHandler::LetAttack(std::int32_t imp, float elapsed)
{
    FormationCharacter* const figure = Figure(imp);
    AttackDef* const attack = hero->OwnAttack(impAttack);
    if (!figure || !attack || !hero->BaseAttack() || figure->ActiveAnimation())
        return;
    float& cooldown = cooldowns[imp];
    cooldown -= elapsed * Hero::AdminBaseAttackCooldownMultiplier;
    const FormationCharacter* const mate = Figure(imp == Zibbet ? other : Zibbet);
    // The cooldown has run on by now even if she cannot attack or the other imp is attacking, so
    // the attack follows as soon as that is over. An imp never starts while its mate attacks.
    if (cooldown > 0 || !hero->Alive() || !hero->AttacksEnabled() || (mate && mate->IsAttacking()))
        return;
    // The amount is a percentage: 1000 damage, a modifier of 1 and an amount of 50 give 500.
    const Quad damage = hero->AttackDamage(*hero->BaseAttack()) * attack->DamageModifier
        * effectKey->GetDefaultComputedAmount() / 100;
    // An attack that fails leaves the cooldown used up and is tried again in the next pass.
    if (figure->Attack(*hero, *attack, false, {}, damage))
        cooldown = attack->CooldownTime();
}

// --- The sacrifice

void TazraniImpHandler::SacrificeOtherImp(const Sacrifice& order)
{
    // Comes before the checks, so the summoning is used up even if no imp can fly. In that case
    // Done is called at once and the turn does not pass on.
    summoned = false;
    HeroAttackInstance* const attack = order.Attack.Get();
    if (flight || !attack || !order.Target || !out.Contains(other) || !hero->Slot())
        return order.Done();
    // The turns go 1, 2, 3 and back to 1.
    next = other < Last ? other + 1 : First;
    FormationCharacter* const figure = Figure(other);
    flight = New<Flight>();
    flight->order = order;
    flight->damage = attack->OriginalBaseAttackDamage()
        * hero->EffectKeys().GetEffectKeyValue("increase_heroic_sacrifice_damage"_sym, {}, 1,
            EffectKeyCombineMode::Multiplicative, controller->ControllerQueryParams());
    flight->token = attack->QueueDamage(order.Target.Get(), flight->damage, 1, nullptr);
    flight->start = flight->ground = figure ? figure->DefaultPosition : hero->Slot()->SlotPosition();
}

void TazraniImpHandler::Fly(float elapsed)
{
    constexpr float pulse = 0.6f, height = 80;
    // EndFlight clears flight, and this reference keeps the order valid until the pass is over.
    const Ref<Flight> flying = flight;
    const Sacrifice& order = flying->order;
    FormationCharacter* const figure = Figure(other);
    flying->wait -= elapsed;
    if (flying->wait > 0 || (flying->passed == 0 && figure && figure->ActiveAnimation()))
        return;
    flying->passed += elapsed;
    order.Target->UpdatePosition();
    const Vector2 goal = order.Target->Position(), way = goal - flying->ground;
    // A speed of 8 and 0.05 seconds make a step of 40 units. The goal is read anew in each pass,
    // as the monster may move. A speed of zero puts the imp there at once, or the flight would
    // never end.
    const float distance = way.Length(), step = order.Speed * 100 * elapsed;
    flying->ground = step <= 0 || step >= distance ? goal : flying->ground + way * (step / distance);
    if (figure) {
        const float whole = goal.x + 10 - flying->start.x;
        // The share of the horizontal way shapes the arc. From x 100 to a goal at 490 the whole is
        // 400; at 300 the part is 0.5, and the sine lifts the figure by the full 80.
        const float part = whole == 0 ? 1 : std::clamp((flying->ground.x - flying->start.x) / whole, 0.f, 1.f);
        figure->SetXYUnrounded(
            flying->ground.x, flying->ground.y - height * std::sin(part * std::numbers::pi_v<float>));
        // Depth follows the ground below the imp, not its height in the arc.
        figure->SetZ(flying->ground.y);
        const float beat = std::fmod(flying->passed, pulse) / pulse;
        // Swells from 1 to 1.2 and shrinks back within each pulse.
        SetScale(other, 1.2f - 0.4f * std::abs(beat - 0.5f));
    }
    if ((goal - flying->ground).Length() > order.ExplodeDistance)
        return;
    // Explode reads the flight, so it has to come before EndFlight. A flight that Dismiss breaks
    // off does not get here and is not counted.
    Explode(flying->ground);
    EndFlight();
    CountSacrifice();
}

void TazraniImpHandler::Explode(Vector2 center)
{
    const Ref<Flight> flying = flight;
    // The queued damage is taken back before the real damage is dealt. EndFlight does this too,
    // for flights that end without an explosion.
    flying->order.Target->UnqueueDamage(flying->token);
    EffectDef* const slow = OstvarsGameDataSet::Instance().GetEffectDefByID(slowEffect);
    const Ref<AttackSource> source = flying->order.Attack.Get() ? flying->order.Attack->GetSourcePostAttack() : nullptr;
    for (Monster* const monster : controller->GetArea().GetMonstersInRange(center, flying->order.Radius)) {
        if (!monster->Active())
            continue;
        monster->DamageMonster(flying->damage, MonsterDamageCategory::DPS, source, {.PopDamage = true});
        // A monster that the blow has killed, or that already has the slow, gets no new one.
        if (!slow || !monster->IsAlive()
            || monster->EffectKeys().GetEffectKeysFromEffectDef(*slow, ParentMode::IncludeParents).FirstOrDefault())
            continue;
        Begin(slow, *monster, {.Source = hero});
        OverlayDef look;
        look.GraphicID = SafeRead::Int(slow->DescriptionData, "overlay_graphic_id"_sym);
        look.OffsetY = SafeRead::Int(slow->DescriptionData, "overlay_offset_y"_sym);
        if (look.GraphicID > 0 && !gameInstance->IsHeadless())
            monster->AddOverlay(look);
    }
    if (!gameInstance->IsHeadless())
        ShowExplosion(center);
}

void TazraniImpHandler::ShowExplosion(Vector2 center)
{
    controller->GameScreen().ShakeScreen(10, 0.2f);
    float delay = 0;
    // The delay adds up over the loop, so the bursts are staggered and the first one does not
    // wait.
    for (int i = 0; i < 5; ++i) {
        const auto burst = New<engine::DrawableAnimator>();
        burst->AppendActionLoadGraphic(2615);
        burst->AppendActionWaitDelay(delay);
        burst->AppendActionSetScale(1.2f);
        burst->AppendActionSetPosition(center + Vector2{engine::LooksJitter(192), 72 * engine::LooksPart()});
        burst->AppendActionSetZ(center.y + 10);
        burst->AppendActionSetParent(&controller->GameScreen().CharacterLayer());
        burst->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
        burst->StartAnimation();
        delay += 0.08f + 0.08f * engine::LooksPart();
    }
}

// The imp has come along, and flies from its place again.
void TazraniImpHandler::AreaChanged()
{
    // wait and passed keep their values, so an imp already on its way does not wait again.
    if (flight)
        flight->ground = flight->start;
}

void TazraniImpHandler::EndFlight()
{
    // Cleared first, so that a further call, even one from within Done, finds no flight and Done
    // runs only once.
    const Ref<Flight> ended = std::exchange(flight, nullptr);
    if (!ended)
        return;
    ended->order.Target->UnqueueDamage(ended->token);
    ended->order.Done(); // the attack ends before the other ultimate follows
    End(sacrificeIsNext);
    ResetCooldown(summonUltimate);
    Vanish(other);
}

void TazraniImpHandler::CountSacrifice()
{
    constexpr double together = 50; // seconds
    sacrificed[other] = now;
    // All three imps must have exploded within 50 seconds. After sacrifices at 10 and 35 a third
    // at 59 counts, since 49 is below 50; at 60 it is too late.
    for (std::int32_t imp = First; imp <= Last; ++imp)
        if (const double* const when = sacrificed.Find(imp); !when || now - *when >= together)
            return;
    if (StatHandler().TazraniFeelingImpish > 0)
        return;
    StatHandler().TazraniFeelingImpish = 1;
    StatHandler().StatChanged("TazraniFeelingImpish"_sym);
}

}
