/*
 * Builds an adventure's restrictions and additions for heroes from Json: blocked seats or heroes,
 * heroes to use and their slots, slot offsets, and effects by seat or hero. Most constructors fill
 * a list of entries, each with its own range of areas, from which the one for a level is looked up
 * later. Blocking in random mode is instead drawn from the party's seed at the first question and
 * then kept. The forced heroes can still change after loading, through AddOverrideHero and the
 * saved adventure data.
 */
#include "game/rules/byarea/hero_changes_by_area.h"

#include "base/log.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/core/util/utils_collections.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/heroes/hero_def.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"
#include "game/user/party/user_instance_objective_handler.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t levelsWithDraws = 500; // later levels repeat the draws

// "effect_id" and "effect_ids" for each of some seats or heroes
void ReadEffects(
    const Json& details, Symbol key, Symbol receivers, Dictionary<std::int32_t, std::vector<std::int32_t>>& effects)
{
    for (const Json* group : SafeRead::ListDictStrObj(details, key)) {
        std::vector<std::int32_t> ids;
        if (group->Has("effect_id"_sym))
            ids.push_back(SafeRead::Int(group, "effect_id"_sym));
        for (const std::int32_t id : SafeRead::ListInt(group, "effect_ids"_sym))
            ids.push_back(id);
        for (const std::int32_t receiver : SafeRead::ListInt(group, receivers)) {
            // Turns the grouping round, from receivers by effect to effects by receiver. With
            // effect 7 for seats 1 and 2 and effect 9 for seat 2, seat 1 gets 7 and seat 2 gets 7
            // and 9.
            std::vector<std::int32_t>& all = effects[receiver];
            all.insert(all.end(), ids.begin(), ids.end());
        }
    }
}

}

BlockedSlotInfo::BlockedSlotInfo(const Json& details)
    : EffectGraphic(SafeRead::NullableInt(details, "effect_graphic"_sym)),
      FormationReplaceGraphic(SafeRead::NullableInt(details, "replace_with_doodad"_sym)),
      PortraitReplaceGraphic(SafeRead::NullableInt(details, "replace_portrait_with_graphic"_sym)),
      BlockedPortraitGraphic(SafeRead::NullableInt(details, "blocked_portrait"_sym)),
      GreyscaleBlocked(SafeRead::Bool(details, "greyscale_blocked"_sym))
{
}

// --- Blocked heroes

HeroesByArea::HeroesByArea(const Json& details) : MinAreaChange(details), Seats(SafeRead::ListInt(details, "seats"_sym))
{
}

// The mere presence of "random_available_per_seat" turns on the random mode; its value is not
// read. HeroBlockedAtArea then ignores the "blocked_heroes" entries.
AreaHeroesBlocked::AreaHeroesBlocked(const Json& details)
    : BlockInfo(details),
      CanFieldBlockedOstvars(SafeRead::Bool(details, "can_field_ostvars"_sym, true)),
      BlockedHeroEffects(SafeRead::ListInt(details, "blocked_hero_effects"_sym)),
      random(details.Has("random_available_per_seat"_sym)),
      levelsPerDraw(SafeRead::Int(details, "random_level_step_size"_sym))
{
    ReadLoopAt(details);
    for (const Json* entry : SafeRead::ListDictStrObj(details, "blocked_heroes"_sym))
        AddChange(New<HeroesByArea>(*entry));
}

bool AreaHeroesBlocked::HeroBlockedAtArea(OstvarsGameController& controller, const Hero& hero)
{
    const AreaLevel* const area = controller.GetArea().GetAreaLevel();
    if (!area)
        return false;
    // The two modes work in opposite ways: the entries name seats whose heroes are all blocked,
    // while the draws name the heroes that remain allowed.
    if (!random) {
        const HeroesByArea* const blocked = GetChangeAtArea(area->Level());
        return blocked && engine::Utils::Contains(blocked->Seats, hero.Def().SeatID);
    }
    if (drawnHeroes.empty())
        DrawHeroes(controller);
    const std::int32_t level = area->Level() % levelsWithDraws;
    // With 50 levels per draw, levels 1 to 50 use draw 0 and 51 to 100 use draw 1. Level 500
    // becomes 0 and uses draw 0 as well. The highest index, 498 / 50 = 9, fits the 10 draws that
    // DrawHeroes makes. Without a step size there is one draw for all levels.
    const std::int32_t draw = level > 0 && levelsPerDraw > 0 ? (level - 1) / levelsPerDraw : 0;
    return !drawnHeroes[static_cast<std::size_t>(draw)].Contains(hero.Def().ID);
}

// The same party gets the same heroes after each start.
void AreaHeroesBlocked::DrawHeroes(OstvarsGameController& controller)
{
    const UserHeroHandler& account = controller.GetUserData().HeroHandler();
    base::SeededRandom lots(controller.GameInstance().StatHandler().StaticRandomSeed);
    const std::int32_t draws = levelsPerDraw > 0 ? (levelsWithDraws - 1) / levelsPerDraw + 1 : 1;
    // The order of these loops is part of the result: the numbers come from one seeded sequence,
    // so another order would give running parties other heroes.
    for (std::int32_t draw = 0; draw < draws; ++draw) {
        Set<std::int32_t>& drawn = drawnHeroes.emplace_back();
        for (std::int32_t seat = UserHeroHandler::MinSeat; seat <= account.MaxSeat(); ++seat) {
            const std::vector<Hero*>& owned = account.GetHeroesOwnedBySeatID(seat);
            // Drawn even for a seat without heroes, so that each seat keeps its place in the
            // sequence whatever the others hold.
            const double lot = lots.NextDouble();
            if (!owned.empty())
                drawn.Add(owned[static_cast<std::size_t>(lot * double(owned.size()))]->Def().ID);
        }
    }
}

// --- Heroes that the adventure brings

ForcedSlots::ForcedSlots(std::span<const std::int32_t> heroIDs, const Json& details) : MinAreaChange(details)
{
    const std::vector<std::int32_t> slots = SafeRead::ListInt(details, "slots"_sym);
    // Heroes and slots are paired by index, and what the longer list has beyond the shorter one is
    // ignored.
    for (std::size_t i = 0; i < std::min(heroIDs.size(), slots.size()); ++i)
        if (!Forced.Add(heroIDs[i], slots[i]))
            base::Log::Warning(base::Concat("Hero ", heroIDs[i], " is forced on two slots"));
}

ForcedSlots::ForcedSlots(std::int32_t heroID, std::int32_t slotID) : Forced{{heroID, slotID}} { }

ForceUseHeroes::ForceUseHeroes(const Json& details)
    : StartLevels(SafeRead::ListInt(details, "start_levels"_sym)),
      heroIDs(SafeRead::ListInt(details, "hero_ids"_sym))
{
    ReadLoopAt(details);
    // Each entry brings its own slots but shares the one list of heroes, which therefore has to be
    // read before.
    for (const Json* slots : SafeRead::ListDictStrObj(details, "forced_slots"_sym))
        AddChange(New<ForcedSlots>(heroIDs, *slots));
}

std::vector<std::int32_t> ForceUseHeroes::GetHeroIDs(QuellaneGameInstance* party)
{
    // Without a party, or as long as no override hero was added, the list stays as it is.
    if (!party || !overrideHeroes)
        return heroIDs;
    const Json& saved = party->ObjectiveHandler().AdventureSpecificData()["dict_str_int"_sym];
    if (saved.Has("override_forced_valdruns"_sym)) {
        // Replaces the stored list as well, not just the returned copy, so that it agrees with the
        // rewritten slots.
        heroIDs = {SafeRead::Int(saved, "override_forced_valdruns"_sym)};
        OverwriteForced(heroIDs.front());
    }
    return heroIDs;
}

void ForceUseHeroes::OverwriteForced(std::int32_t heroID)
{
    // Each slot gets an entry of its own, because Forced holds one slot per hero and all of them
    // now belong to the same hero. They are collected before Clear, which would drop the entries
    // still being read.
    std::vector<Ref<ForcedSlots>> overwritten;
    for (const Ref<ForcedSlots>& entry : GetAll())
        for (const auto& [hero, slot] : entry->Forced)
            overwritten.push_back(New<ForcedSlots>(heroID, slot));
    Clear();
    AddChanges(std::move(overwritten));
}

void ForceUseHeroes::AddOverrideHero(std::int32_t heroID, std::int32_t slotID, bool forceSlot)
{
    heroIDs.push_back(heroID);
    if (forceSlot)
        AddChange(New<ForcedSlots>(heroID, slotID));
    overrideHeroes = true;
}

TryUseHeroes::TryUseHeroes(const Json& details)
{
    for (const Json* hero : SafeRead::ListDictStrObj(details, "hero_info"_sym)) {
        const Info info{SafeRead::Int(hero, "id"_sym, -1), SafeRead::Int(hero, "slot_id"_sym, -1)};
        // A missing id or slot reads as -1 and drops the entry. For a hero listed twice, the first
        // entry counts.
        if (info.HeroId >= 0 && info.SlotId >= 0
            && std::ranges::find(heroes, info.HeroId, &Info::HeroId) == heroes.end())
            heroes.push_back(info);
    }
}

// --- Slots

SlotOffsetData::SlotOffsetData(const Json& details)
{
    AddData(details);
}

void SlotOffsetData::AddData(const Json& details)
{
    // Runs again when SlotOffsetSet adds more data to an existing object, so the range comes from
    // the latest data while the offsets pile up.
    SetAreaRangeFrom(details);
    const auto add = [this](std::int32_t slot, double x, double y) {
        if (!Offsets.Add(slot, {static_cast<float>(x), static_cast<float>(y)}))
            base::Log::Warning(base::Concat("Slot ", slot, " has two offsets, the first one counts"));
    };
    if (details.Has("slot_id"_sym))
        add(SafeRead::Int(details, "slot_id"_sym), SafeRead::Double(details, "x"_sym),
            SafeRead::Double(details, "y"_sym));
    const std::vector<std::int32_t> slots = SafeRead::ListInt(details, "slot_ids"_sym);
    const std::vector<double> xs = SafeRead::ListDouble(details, "x_offsets"_sym);
    const std::vector<double> ys = SafeRead::ListDouble(details, "y_offsets"_sym);
    // Stops at the shortest of the three lists, so a slot without both coordinates gets no offset.
    for (std::size_t i = 0; i < std::min({slots.size(), xs.size(), ys.size()}); ++i)
        add(slots[i], xs[i], ys[i]);
}

void SlotOffsetSet::AddData(const Json& details)
{
    // Data without "min_area" is merged into one entry that is created at first need; data with it
    // gets a new entry each time.
    if (!details.Has("min_area"_sym) && offsetsForAllAreas)
        return offsetsForAllAreas->AddData(details);
    const auto added = New<SlotOffsetData>(details);
    AddChange(added);
    if (!details.Has("min_area"_sym))
        offsetsForAllAreas = added;
}

HeroDeathWipeData::HeroDeathWipeData(const Json& details)
    : MinAreaChange(details),
      SlotIDs(SafeRead::ListInt(details, "slot_ids"_sym, "slot_id"_sym))
{
    const std::string graphic = SafeRead::GetString(details, "kill_graphic"_sym);
    // One graphic is known by two names, which are brought to the short one; others pass
    // unchanged.
    OverlayDef.GraphicName = graphic == "Animations.EffectExplosion" ? "EffectExplosion" : graphic;
}

SlotFormationAbilities::SlotFormationAbilities(const Json& details)
    : FormationAbilityID(SafeRead::Int(details, "formation_ability_id"_sym)),
      SlotIDs(SafeRead::ListInt(details, "slots"_sym)),
      IsUserActionEffect(SafeRead::Bool(details, "is_user_action_effect"_sym))
{
}

// --- Effects on heroes

HeroEffects::HeroEffects(const Json& details) : MinAreaChange(details)
{
    ReadEffects(details, "seats_by_effect"_sym, "seats"_sym, EffectsBySeat);
    ReadEffects(details, "heroes_by_effect"_sym, "heroes"_sym, EffectsByHero);
}

HeroEffectsByArea::HeroEffectsByArea(const Json& details, bool recheckEveryArea)
    : FromName(SafeRead::GetString(details, "from_name_override"_sym)),
      PortraitOverlay(SafeRead::Bool(details, "portrait_overlay"_sym)),
      OwnedByHero(SafeRead::Bool(details, "owned_by_hero"_sym, true))
{
    ReadLoopAt(details);
    // The caller can turn the recheck on, but can't turn it off if it is already set.
    RecheckEveryArea |= recheckEveryArea;
    for (const Json* effects : SafeRead::ListDictStrObj(details, "effects"_sym))
        AddChange(New<HeroEffects>(*effects));
}

}
