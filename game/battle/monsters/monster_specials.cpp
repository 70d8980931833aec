/*
 * Borrows handlers for a monster's special spawn, ability and attacks by their type, and gives
 * them back when they end or are cancelled. ReadSpecials sets up what the def names;
 * StartOverrideAttack and StartSpecialAttack add handlers during play, which report their end
 * through OnDone. Fields are emptied before a handler is cancelled or given back, so that a nested
 * or repeated report finds nothing to do. The last part creates further monsters, which take over
 * traits from a Legacy copy of their parent.
 */
#include "base/scoped.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/monsters/monster_generator.h"
#include "game/battle/monsters/specials/monster_override_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_ability_handler.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/battle/monsters/specials/monster_special_handler_overrides.h"
#include "game/battle/monsters/specials/monster_special_spawn_handler.h"
#include "game/battle/monsters/specials/monster_special_types.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_def.h"

// Behaviour that single kinds of monsters have, and the monsters that they call.
namespace game
{

namespace
{

template <class Handler>
void GiveBack(Symbol type, const Ref<Handler>& handler)
{
    // Decided at compile time, so that handler classes without an OnDone can use this too.
    // Clearing it keeps a returned handler from calling this monster again.
    if constexpr (requires { handler->OnDone; })
        handler->OnDone = nullptr;
    MonsterSpecialTypes<Handler>::Instance().ReturnHandler(type, handler);
}

template <class Special>
void CancelSpecial(Special& running)
{
    // The field is empty before Cancel runs: should Cancel report the end, OverrideAttackDone
    // finds no handler and doesn't end the attack.
    if (const auto ended = std::exchange(running, {}); ended.handler) {
        ended.handler->Cancel();
        GiveBack(ended.type, ended.handler);
    }
}

}

template <class Handler>
void Monster::AddOverrides(Symbol type, Overrides& overrides)
{
    // The prototype is asked, so the overrides are known without taking a handler out, which for
    // attacks happens only when one starts.
    if (const Handler* prototype = MonsterSpecialTypes<Handler>::Instance().GetPrototype(type))
        if (Ref<MonsterSpecialHandlerOverrides> link = prototype->GetOverrides(*this, controller))
            overrides.push_back(std::move(link));
}

void Monster::ReadSpecials()
{
    // Emptied first, or a second reading would add the same overrides again.
    generalOverrides.clear();
    attackOverrides.Clear();
    for (const MonsterAttack* entry : def->AvailableAttacks()) {
        AttackDef& attack = entry->GetAttackDef();
        const Json& special = SequenceData(&attack)["special_attack_handler"_sym];
        attack.HasSpecialAttackOverride = special.AsDictionary();
        // An attack with special data but no type gets no list of its own here;
        // OverridesOfCurrentAttack then falls back to the general one.
        if (special.Has("type"_sym))
            AddOverrides<MonsterSpecialAttackHandler>(
                SafeRead::GetSymbol(special, "type"_sym), attackOverrides[entry->AttackID]);
    }
    if (def->SpecialSpawn.Has("type"_sym)) {
        const Symbol type = SafeRead::GetSymbol(def->SpecialSpawn, "type"_sym);
        AddOverrides<MonsterSpecialSpawnHandler>(type, generalOverrides);
        specialSpawn = {type, MonsterSpecialTypes<MonsterSpecialSpawnHandler>::Instance().GetNewHandler(type)};
        if (specialSpawn.handler)
            specialSpawn.handler->Setup(controller, *this);
    }
    if (def->SpecialAbility.Has("type"_sym))
        TakeSpecialAbility(SafeRead::GetSymbol(def->SpecialAbility, "type"_sym));
}

MonsterSpecialAbilityHandler* Monster::TakeSpecialAbility(Symbol type)
{
    // The former handler goes back before its field is overwritten, even if the new type turns out
    // to have no handler.
    ReturnSpecialAbility();
    AddOverrides<MonsterSpecialAbilityHandler>(type, generalOverrides);
    specialAbility = {type, MonsterSpecialTypes<MonsterSpecialAbilityHandler>::Instance().GetNewHandler(type)};
    if (specialAbility.handler)
        specialAbility.handler->Setup(controller, *this);
    return specialAbility.handler;
}

MonsterSpecialAbilityHandler* Monster::AddSpecialAbility(Symbol type)
{
    // TakeSpecialAbility gives the old handler back without deactivating it, so that has to happen
    // before.
    if (specialAbility.handler)
        specialAbility.handler->Deactivate();
    MonsterSpecialAbilityHandler* const handler = TakeSpecialAbility(type);
    if (handler) {
        // This ability doesn't come from the def, so Activate gets data that holds nothing but the
        // type.
        Json details;
        details.Set("type"_sym, type.Text());
        handler->Activate(details);
    }
    return handler;
}

void Monster::ReturnSpecialAbility()
{
    if (const auto ended = std::exchange(specialAbility, {}); ended.handler)
        GiveBack(ended.type, ended.handler);
}

// Null means that the attack has no special data and nothing is overridden. Otherwise the attack's
// own list wins, and the general one, from the spawn and the ability, is used only if there is
// none.
const Monster::Overrides* Monster::OverridesOfCurrentAttack() const
{
    if (!currentAttack->HasSpecialAttackOverride)
        return nullptr;
    const Overrides* own = attackOverrides.Find(currentAttack->ID);
    return own ? own : &generalOverrides;
}

// --- Handlers that end by themselves

bool Monster::ReturnSpecialSpawn()
{
    // The result tells whether a handler was still there, which lets SpecialSpawnDone take its
    // closing steps just once.
    const auto ended = std::exchange(specialSpawn, {});
    if (!ended.handler)
        return false;
    GiveBack(ended.type, ended.handler);
    SetManuallyMovingMonster("specialspawn"_sym, false);
    return true;
}

void Monster::SpecialSpawnDone()
{
    if (!ReturnSpecialSpawn())
        return;
    DoneTransitioning();
    SetDefaultWalkTarget();
}

MonsterOverrideAttackHandler* Monster::StartOverrideAttack(Symbol type, Hero* hero)
{
    const auto handler = MonsterSpecialTypes<MonsterOverrideAttackHandler>::Instance().GetNewHandler(type);
    if (!handler)
        return nullptr;
    // Comes after the null check, so a type without a handler leaves the running override alone.
    CancelSpecial(specialOverride); // one that an interrupted attack has left
    // The callback and the field are set before Setup, so that a handler which ends during Setup
    // is found by OverrideAttackDone.
    handler->OnDone = Bind<&Monster::OverrideAttackDone>(this);
    specialOverride = {type, handler};
    handler->Setup(controller, *this, hero);
    return handler;
}

void Monster::OverrideAttackDone()
{
    // After a cancel or an earlier report the field is empty, and the attack isn't ended a second
    // time.
    const auto ended = std::exchange(specialOverride, {});
    if (!ended.handler)
        return;
    GiveBack(ended.type, ended.handler);
    CurrentAnimationCompleted(true);
    EndAttack();
}

MonsterSpecialAttackHandler* Monster::StartSpecialAttack(Symbol type, Hero* hero)
{
    const auto handler = MonsterSpecialTypes<MonsterSpecialAttackHandler>::Instance().GetNewHandler(type);
    if (!handler)
        return nullptr;
    // The callback is stored in the handler itself, so a strong reference in it would make the
    // handler keep itself alive.
    handler->OnDone = Bind(this, [this, running = Weak<MonsterSpecialAttackHandler>(handler)] {
        if (running)
            SpecialAttackDone(*running);
    });
    // Listed before Setup, so that SpecialAttackDone can find a handler which ends at once.
    specialAttacks.push_back({type, handler});
    handler->Setup(controller, *this, hero);
    Events().FireSpecialAttackCreated(*this, *handler, hero);
    return handler;
}

void Monster::SpecialAttackDone(MonsterSpecialAttackHandler& handler)
{
    // Several special attacks may run together, even of one type, so the handler is found by its
    // address.
    const auto found
        = std::ranges::find(specialAttacks, &handler, [](const auto& special) { return special.handler.Get(); });
    if (found == specialAttacks.end())
        return; // all are being cancelled
    // Taken out before the erase, which would otherwise drop the list's reference while the
    // handler is still to be given back.
    const auto ended = std::move(*found);
    specialAttacks.erase(found);
    GiveBack(ended.type, ended.handler);
}

void Monster::RemoveAllSpecialAttackHandlers()
{
    // The loop runs over a list that has been moved away, so a handler that reports its end from
    // Cancel can't erase entries under it.
    for (const auto& special : std::exchange(specialAttacks, {})) {
        special.handler->Cancel();
        GiveBack(special.type, special.handler);
    }
    CancelSpecial(specialOverride);
}

// --- Other monsters

Monster* Monster::SpawnMonster(
    std::int32_t monsterID, const Json& properties, bool randomizePosition, bool useAreaSpawner, float staggerTime)
{
    return SpawnMonster(
        *parentArea, {monsterID, properties, randomizePosition, useAreaSpawner, staggerTime}, GetLegacy());
}

Monster::Legacy Monster::GetLegacy() const
{
    // The values are copied here, so the static SpawnMonster works without the parent. PowerStacks
    // is empty if the parent isn't boosting, which differs from boosting with 0 stacks.
    return {.Place = Position(),
        .Generator = generator,
        .IsTracked = generator && generator->Tracks(*this),
        .Boss = def->Boss,
        .PowerBoosts = def->PowerBoosts,
        .PowerStacks = isPowerBoosting ? std::optional(powerBoostStacks) : std::nullopt};
}

Monster* Monster::SpawnMonster(Area& area, const SpawnOrder& order, const Legacy& from)
{
    AreaLevel* const level = area.GetAreaLevel();
    if (order.MonsterID < 1 || !level)
        return nullptr;
    const Ref<MonsterDef> added = level->CreateMonsterDef(order.MonsterID, order.Properties);
    if (!added)
        return nullptr;
    // Set before the way is chosen, so monsters from the area's spawner are bosses too. Place,
    // power and tracking are passed on only by the direct way below.
    added->Boss = added->Boss || from.Boss;
    if (order.UseAreaSpawner) {
        if (order.StaggerTime > 0)
            area.SpawnMonsterStagger(added, order.StaggerTime);
        else
            area.SpawnMonster(added);
        // Null here doesn't mean failure: the order has gone to the area, and there is no monster
        // to return yet.
        return nullptr;
    }
    Vector2 place = {std::trunc(from.Place.x), std::trunc(from.Place.y)};
    if (order.RandomizePosition) {
        const Rect& field = area.GameController().PlayAreaRect().PlayArea();
        // A random value of 0.25 gives 0.25 * 150 - 75 = -37.5, cut to -37, so x goes from 400 to
        // 363. Only the left edge limits x; y is kept between both edges. The inner max keeps the
        // upper limit from falling below the lower one, which std::clamp doesn't allow.
        place.x = std::max(place.x + std::trunc(engine::Utils::RandomFloat() * 150 - 75), field.x);
        place.y = std::clamp(
            place.y + std::trunc(engine::Utils::RandomFloat() * 300 - 150), field.y, std::max(field.y, field.Bottom()));
    }
    added->PowerBoosts = added->PowerBoosts || from.PowerBoosts;
    Monster* const monster = area.ActivateMonster(added, from.Generator, place, false);
    if (!monster)
        return nullptr;
    if (from.IsTracked && from.Generator)
        from.Generator->Track(*monster);
    monster->DoneTransitioning();
    if (from.PowerStacks) {
        // The parent's count is copied and then raised by one, so 3 stacks become 4. IncreasePower
        // also works out the damage from that count and starts the timer for the next stack.
        monster->powerBoostStacks = *from.PowerStacks;
        monster->IncreasePower();
    }
    return monster;
}

}
