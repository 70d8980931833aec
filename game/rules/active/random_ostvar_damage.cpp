/*
 * A timer and a visual effect take turns here: the timer runs out, Strike chooses slots and sends
 * an effect at each, and strikeWaiter starts the next timer once all of them are done. Damage is
 * dealt when an effect lands, not when targets are chosen, so the slot is looked at again then and
 * the settings are read from the strike member. A path through Strike that neither schedules the
 * next strike nor ends in strikeWaiter.Go would stop the chain for good. ApplyEffects has to come
 * first, as the rest relies on the controller it stores.
 */
#include "game/rules/active/random_ostvar_damage.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/core/util/utils_text.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/area.h"
#include "game/battle/area_level.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/instrumentation/instrumentation_handler.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/campaigns/adventure_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/collection/effect_key_range.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/effects/keys/effect_target_params.h"
#include "game/effects/keys/simple_effect_source.h"
#include "game/rules/active/damage_effect.h"
#include "game/rules/game_rules.h"

namespace game
{

namespace
{

// The slot itself must not be null, but it may be empty. Escorts and dead heroes count as nobody.
bool IsAvailable(const FormationSlot* slot)
{
    const Hero* const hero = slot->GetHero();
    return hero && hero->Alive() && !hero->IsEscort();
}

// "3-5", "6+", "<3" or ">5"
bool IsInRange(std::int32_t value, std::string_view range)
{
    // Text that gives no number falls back to a limit that makes the comparison fail: no value is
    // below the minimum or above the maximum, and for "+" just the maximum itself would pass.
    const auto number = [](std::string_view text) { return Json(text).As<std::int32_t>(); };
    if (range.starts_with('<'))
        return value < number(range.substr(1)).value_or(std::numeric_limits<std::int32_t>::min());
    if (range.starts_with('>'))
        return value > number(range.substr(1)).value_or(std::numeric_limits<std::int32_t>::max());
    if (range.ends_with('+'))
        return value >= number(range.substr(0, range.size() - 1)).value_or(std::numeric_limits<std::int32_t>::max());
    // A lone "4" gives one part and matches nothing; an exact value has to be written "4-4".
    const std::vector<std::string_view> ends = base::Split(range, "-");
    if (ends.size() != 2)
        return false;
    // Both ends belong to the range: "3-5" takes 3, 4 and 5, while "5-3" takes nothing.
    const auto least = number(ends[0]), most = number(ends[1]);
    return least && most && value >= *least && value <= *most;
}

}

// The share of health is a lower bound, not an addition. With an attack DPS of 10 and a multiplier
// of 2 the first part is 10 * 5 * 2 = 100; a hero of 1000 health and a MinPercent of 0.25 raises
// that to 250. MinPercent is thus a fraction, not a number out of 100. Without rules or an area
// level the first part is 0.
double DamageAmount::GetDamage(const Hero& hero, OstvarsGameController& controller) const
{
    double damage = 0;
    const GameRules* const rules = controller.CurrentRules();
    AreaLevel* const area = controller.GetArea().GetAreaLevel();
    if (MonsterDamageMult && rules && area)
        damage = area->ComputeMonsterAttackDPS(
                     nullptr, rules->MonsterLevelOffsets.Damage, rules->MonsterLevelOffsets.LevelMultiplier)
            * 5 * *MonsterDamageMult;
    return MinPercent ? std::max(damage, hero.MaxHealth() * *MinPercent) : damage;
}

// The controller and the active flag are set before scheduling, which reads both and would
// otherwise start no timer.
void RandomOstvarDamage::ApplyEffects(OstvarsGameController& to)
{
    controller = &to;
    active = true;
    timer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    ScheduleNextStrike();
}

// Effects in flight still end in ScheduleNextStrike, and the cleared flag makes it return there.
// The controller is kept because their damage still needs it.
void RandomOstvarDamage::RemoveEffects()
{
    active = false;
    timer.Stop();
}

void RandomOstvarDamage::ScheduleNextStrike()
{
    const RandomOstvarDamageInfo* const now = CurrentChange();
    if (!active || !now)
        return;
    // With an interval of 30, a range of 10 and a random number of 0.5 the wait is 35. The range
    // can only lengthen the interval.
    const float delay = GetInterval(*now) + engine::Utils::RandomFloat() * static_cast<float>(now->TimeRandomRange);
    timer.Start(delay, Bind<&RandomOstvarDamage::Strike>(this), engine::Repeat::Once,
        now->UseRealTime ? engine::FrameTime::Real : engine::FrameTime::Game);
}

// The interval shrinks in steps as the party gets further. With 30 usual, a reduction of 5 per 50
// areas and level 120, there are floor(120 / 50) = 2 full steps, so 30 - 10 = 20. "min_time" keeps
// it from reaching zero or less at high levels, but does not touch the usual interval when no
// reduction is set.
float RandomOstvarDamage::GetInterval(const RandomOstvarDamageInfo& now) const
{
    const auto usual = static_cast<float>(now.Every);
    const Json& shorter = now.Details["reduce_timer_per_area"_sym];
    const AreaLevel* const area = controller->GetArea().GetAreaLevel();
    const float areas = SafeRead::Float(shorter, "area_interval"_sym, 50);
    // An "area_interval" of 0 means no reduction, as it would be divided by below.
    if (!area || !shorter.AsDictionary() || areas == 0)
        return usual;
    const float steps = std::floor(static_cast<float>(area->Level()) / areas);
    const float interval = std::max(
        SafeRead::Float(shorter, "min_time"_sym, 1), usual - SafeRead::Float(shorter, "time_reduction"_sym) * steps);
    // With nobody to hit, two flights are added: an interval of 20 and a flight of 1.5 give 23.
    // Before the first flight the duration is 0 and adds nothing.
    return GetAvailableSlots().empty() ? interval + 2 * flyByDuration : interval;
}

// --- A strike

void RandomOstvarDamage::Strike()
{
    // Kept in a member because ApplyDamage reads the damage and the dodge chance from it after
    // this method has returned.
    strike = CurrentChange();
    if (!strike || !StrikesNow(*strike))
        return ScheduleNextStrike();
    const Json& details = strike->Details;
    // This comes before the choice of targets, so the graphic passes even when nobody can be hit.
    FlyBy(details["fly_by_details"_sym]);
    const std::vector<FormationSlot*> available = GetAvailableSlots();
    // ChooseTargets is not called with an empty list, since the highest damage of no slots cannot
    // be taken.
    const std::vector<FormationSlot*> targets
        = available.empty() ? std::vector<FormationSlot*>() : ChooseTargets(details, available);
    if (targets.empty())
        return ScheduleNextStrike();
    // Each effect adds one Wait and pays it back with WaitDone. Go follows the loop, so that an
    // effect that is done at once cannot schedule the next strike while others are still being
    // sent.
    strikeWaiter.Init(Bind<&RandomOstvarDamage::ScheduleNextStrike>(this));
    for (FormationSlot* const target : targets) {
        const Ref<DamageEffect> effect = DamageEffect::Make(strike->VisualEffect.Text(), details);
        // Without a visual effect the hit falls at once. It is not counted in the waiter, as
        // nothing would report it done.
        if (!effect) {
            ApplyDamage(*target);
            continue;
        }
        strikeWaiter.Wait();
        // The captured Ref keeps this object alive for as long as the effect holds the callback.
        effect->OnDamage = Bind(this, // also if the area and its rules have changed meanwhile
            [self = Ref<RandomOstvarDamage>(this)](FormationSlot& hit) { self->ApplyDamage(hit); });
        effect->OnDone = Bind<&engine::CountWaiter::WaitDone>(&strikeWaiter);
        effect->Go(*controller, *target);
    }
    strikeWaiter.Go();
}

// A strike that may not happen now is skipped, not put off: Strike then waits a whole new
// interval. No tag list allows every area, but an empty one allows none.
bool RandomOstvarDamage::StrikesNow(const RandomOstvarDamageInfo& now) const
{
    const Area& area = controller->GetArea();
    const AreaLevel* const level = area.GetAreaLevel();
    if (!level || controller->Transitioning() || area.InCinematic() || (!now.ActiveOnBossLevels && level->IsBossArea()))
        return false;
    return !now.ForAreaTags
        || std::ranges::any_of(*now.ForAreaTags, [level](Symbol tag) { return level->GetAreaDef().HasTag(tag); });
}

// Without a graphic the duration of the former flight stays, and GetInterval goes on using it. One
// Drawable serves all flights.
void RandomOstvarDamage::FlyBy(const Json& details)
{
    const std::int32_t graphicID = SafeRead::Int(details, "graphic_id"_sym, -1);
    if (graphicID == -1)
        return;
    flyByDuration = SafeRead::Float(details, "duration"_sym, 1);
    flyByStart = SafeRead::Vector2(details, "start_pos"_sym);
    flyByEnd = SafeRead::Vector2(details, "end_pos"_sym);
    if (!flyBy)
        flyBy = New<engine::Drawable>();
    flyBy->LoadFromGraphicID(graphicID);
    flyBy->SetSequence(SafeRead::Int(details, "sequence"_sym));
    flyBy->gotoAndPlay(0);
    controller->GameScreen().AreaForegroundLayer().addChild(flyBy);
    flyByTween.Init(Bind<&RandomOstvarDamage::MoveFlyBy>(this), engine::SimpleTween::EaseLinear, 0, 1, flyByDuration);
    // Puts the graphic at its start before the first regular update, or it could show for a moment
    // where it last was.
    flyByTween.ForceUpdateCall();
    flyByTween.OnFinish = Bind(this, [this] { flyBy->RemoveFromParent(); });
}

// From (0, 100) to (200, 300), a part of 0.25 gives (50, 150) and a depth of 250. The depth
// follows the height on the screen.
void RandomOstvarDamage::MoveFlyBy(float part)
{
    flyBy->SetPosition(flyByStart + (flyByEnd - flyByStart) * part);
    flyBy->SetZ(flyBy->Y() + 100);
}

// --- Targets

std::vector<FormationSlot*> RandomOstvarDamage::GetAvailableSlots() const
{
    // This is a copy, so erasing from it leaves the formation as it is.
    std::vector<FormationSlot*> slots = controller->GetFormation().Slots();
    std::erase_if(slots, [](const FormationSlot* slot) { return !IsAvailable(slot); });
    return slots;
}

// Expects at least one available slot. An unknown kind of target gives an empty list, which Strike
// treats as nobody to hit.
std::vector<FormationSlot*> RandomOstvarDamage::ChooseTargets(
    const Json& details, std::vector<FormationSlot*> available)
{
    const Symbol targets = SafeRead::GetSymbol(details, "targets"_sym, "random"_sym);
    if (targets == "all"_sym)
        return available;
    if (targets == "random"_sym)
        return ChooseRandomTargets(details, std::move(available));
    if (targets == "highest_dps"_sym)
        return {GetHighestDamage(available, SafeRead::Float(details, "window"_sym, 5))};
    // One of the listed slots is hit, not all of them. With ids 1 and 4 and heroes in 2, 4 and 5,
    // it is slot 4.
    if (targets == "slots"_sym) {
        const std::vector<std::int32_t> ids = SafeRead::ListInt(details, "target_slots"_sym);
        std::erase_if(available,
            [&ids](const FormationSlot* slot) { return std::ranges::find(ids, slot->SlotID()) == ids.end(); });
        if (!available.empty())
            return {*engine::Utils::GetRandom(available)};
    }
    std::vector<FormationSlot*> chosen;
    // Only the first entry is used. These slots do not come from the available ones, so they may
    // be empty; ApplyDamage sorts that out.
    if (targets == "specific"_sym)
        if (const auto all = details["specific_targets"_sym].Items(); !all.empty())
            for (IEffectOwner* const owner : New<EffectTargetParams>(all.front())->GetTargets(nullptr, controller))
                if (FormationSlot* const slot = OstvarsObjects::GetThisAs<FormationSlot>(owner))
                    chosen.push_back(slot);
    return chosen;
}

std::vector<FormationSlot*> RandomOstvarDamage::ChooseRandomTargets(
    const Json& details, std::vector<FormationSlot*> available)
{
    std::size_t count = 1;
    // The list [2, 4] gives 2, 3 or 4 targets; the + 1 lets the largest number come up. A negative
    // count becomes 0.
    if (const std::vector<std::int32_t> range = SafeRead::ListInt(details, "targets_count"_sym); !range.empty()) {
        const auto [least, most] = std::ranges::minmax(range);
        count = static_cast<std::size_t>(std::max(0, engine::Utils::GetRandom(least, most + 1)));
    } else {
        count = static_cast<std::size_t>(std::max(0, SafeRead::Int(details, "targets_count"_sym, 1)));
    }
    // Leaving one hero out still leaves enough: with 3 available and 2 wanted, 2 remain. With 3
    // wanted all are needed, and the last one may be hit again.
    if (count < available.size()) // not the same hero twice in a row
        if (const auto last = std::ranges::find(
                available, lastHeroIDTargeted, [](const FormationSlot* slot) { return slot->GetHero()->Def().ID; });
            last != available.end())
            available.erase(last);
    engine::Utils::Shuffle(available);
    available.resize(std::min(count, available.size()));
    // Of several targets just the last in the list is remembered, so the others may be hit again
    // next time. No targets leave the former ID in place.
    if (!available.empty())
        lastHeroIDTargeted = available.back()->GetHero()->Def().ID;
    return available;
}

// The slots must not be empty and each must hold a hero. Of equal heroes the first is taken.
FormationSlot* RandomOstvarDamage::GetHighestDamage(const std::vector<FormationSlot*>& slots, float seconds) const
{
    const InstrumentationHandler& measured = controller->ActiveCampaign().GetInstrumentationHandler();
    return *std::ranges::max_element(
        slots, {}, [&](const FormationSlot* slot) { return measured.GetRecentDamage(slot->GetHero(), seconds); });
}

// --- Damage

void RandomOstvarDamage::ApplyDamage(FormationSlot& slot)
{
    // The hero may have died or left while the effect was on its way. The hit takes whoever stands
    // in the slot now, even if it was aimed at another.
    if (!IsAvailable(&slot))
        return;
    // The Ref keeps the hero in existence through the loss of health, as he is asked afterwards
    // whether he lives.
    const Ref<Hero> hero = slot.GetHero();
    // A hero whose attacks are disabled cannot dodge. A dodge spares him the effects below as well
    // as the damage.
    if (hero->AttacksEnabled() && engine::Utils::RandomDouble() < GetDodgeChance(*hero, strike->DodgeChance))
        return hero->PopSlotText(PopTextInfo::DefaultDodge());
    hero->ChangeHealthBy(-strike->Damage.GetDamage(*hero, *controller), false, nullptr, true);
    if (hero->Alive())
        ApplyEffectsWhenHit(*hero);
}

// With the ranges "<10": 5 and "10-14": 20, a stat of 12 gives 0.2. The first match in the
// dictionary's order wins, so overlapping ranges depend on that order. Entries without a number
// are passed over, and a stat outside all ranges gives no chance.
double RandomOstvarDamage::GetDodgeChance(const Hero& hero, const Json& dodge)
{
    const Json::Dictionary* const ranges = dodge["ranges"_sym].AsDictionary();
    if (SafeRead::GetSymbol(dodge, "type"_sym) != "by_stat"_sym || !dodge.Has("stat"_sym) || !ranges)
        return 0;
    const std::int32_t value = hero.StatFromString(SafeRead::GetSymbol(dodge, "stat"_sym));
    for (const auto& [range, percent] : *ranges)
        if (const auto chance = percent.As<double>(); chance && IsInRange(value, range.Text()))
            return *chance / 100;
    return 0;
}

void RandomOstvarDamage::ApplyEffectsWhenHit(Hero& hero)
{
    const AdventureDef* const adventure = controller->ActiveCampaign().CurrentObjective();
    const std::string name = adventure ? adventure->Name : "";
    std::vector<std::pair<Json, Quad>> toApply; // first, as they may change the keys
    for (const EffectKey* const key : hero.EffectKeys().GetEffectsByKey("effect_when_hit_random_ostvar_damage"_sym,
             ParentMode::IncludeParents, &controller->ControllerQueryParams()))
        if (key->Data()["effect_details"_sym].AsDictionary())
            toApply.emplace_back(key->Data()["effect_details"_sym], key->GetDefaultComputedAmount());
    for (auto& [details, amount] : toApply) {
        // Both spellings are filled in: with an amount of 5, "$amount" and "$(amount)" each become
        // 5. The first replacement leaves the second spelling alone because of its bracket.
        if (const auto text = SafeRead::FindString(details, "effect_string"_sym))
            details.Set("effect_string"_sym,
                engine::Utils::Replace(engine::Utils::Replace(*text, "$amount", amount), "$(amount)", amount));
        const Ref<EffectDef> def = EffectDef::GetEffectDefFromJSONObject(details);
        // Details that make no definition drop just this effect; the others are still applied.
        if (!def)
            continue;
        const auto effect = New<Effect>(controller, New<SimpleEffectSource>(name), def, &hero);
        effect->SetOwner(&hero);
        effect->OverrideOwnerName(name);
        effect->RemoveOnFinish();
        // The amount computed from the hero's key is set before the effect is applied, so that it
        // acts with that amount from the start.
        effect->BaseEffectKey().SetEffectAmount(amount);
        effect->CheckRequirementsAndApply();
    }
}

}
