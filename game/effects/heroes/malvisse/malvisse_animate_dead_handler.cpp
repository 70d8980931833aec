/*
 * Raises some killed monsters as undead that strike around them at intervals, and holds the
 * background still while one is near the party. A kill takes two events: MonsterKilled rolls the
 * chance and notes the monster in next, and MonsterDeactivated raises it. On each frame Update
 * scrolls the undead, lets them strike, ages them and drops those whose time is over. The handler
 * shares two things among these steps: the list undead, and holds, which tells whether it has
 * paused the background.
 */
#include "game/effects/heroes/malvisse/malvisse_animate_dead_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/malvisse/malvisse_undead.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/account/user_event_dispatcher.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

namespace
{

constexpr float rounding = 0.001f; // seconds; else the last stroke may come after the end

}

void MalvisseAnimateDeadHandler::AddEffect()
{
    using H = MalvisseAnimateDeadHandler;
    if (!hero)
        return;
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::RemoveAll>(this));
    listen(campaignEvents->HeroBenched, Bind<&H::HeroBenched>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void MalvisseAnimateDeadHandler::RemoveEffect()
{
    RemoveAll();
}

float MalvisseAnimateDeadHandler::Radius() const
{
    return SafeRead::Float(Data(), "aoe_radius"_sym, 100);
}

float MalvisseAnimateDeadHandler::Interval() const
{
    return SafeRead::Float(Data(), "aoe_tick_rate"_sym, 1);
}

// --- Who rises

void MalvisseAnimateDeadHandler::MonsterKilled(ActiveCampaignData&, Monster& monster, const LastHitInfo& blow)
{
    if (monster.Def().Boss || monster.Def().StaticMonster)
        return;
    double chance = static_cast<double>(effectKey->GetDefaultComputedAmount());
    // The bonus belongs to the attack that struck the last blow, and counts only if it was this
    // hero's.
    if (blow.Hero == hero && blow.AttackDef && blow.AttackDef->AnimationInfo())
        chance += SafeRead::Int(blow.AttackDef->AnimationInfo()->AllData, "malvisse_animate_dead_bonus_chance"_sym);
    // With a chance of 20 and a bonus of 10, a roll of 0.25 raises the monster and one of 0.35
    // doesn't.
    if (engine::Utils::RandomDouble() > chance / 100)
        return;
    next = &monster;
    for ([[maybe_unused]] const EffectKey* const debuff :
        monster.EffectKeys().GetEffectsByKey("malvisse_yesterdays_undead_debuff"_sym, ParentMode::DontIncludeParents))
        UserEvents().FireSimpleEvent(*gameInstance, "MalvisseAnimateDeadYesterdaysUndead"_sym);
}

void MalvisseAnimateDeadHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // The note is used up by the next monster that is deactivated, whichever it is, and only the
    // noted one rises.
    if (std::exchange(next, nullptr) != &monster)
        return;
    Raise(monster);
    StatHandler().IncrementStatValue("MalvisseHordeCreation"_sym, gameInstance);
}

void MalvisseAnimateDeadHandler::Raise(Monster& monster)
{
    // The time is rounded up to whole intervals, so that the last stroke falls at its end: 10
    // seconds with an interval of 3 become 12, with four strokes. With 2.5 they stay 10. Without
    // an interval the time is taken as it is.
    const float interval = Interval(), least = SafeRead::Float(Data(), "reanimation_duration"_sym, 10);
    const auto risen = New<MalvisseUndead>(
        monster.Position(), interval > 0 ? interval * std::ceil((least - rounding) / interval) : least);
    risen->UntilStroke = interval;
    if (!gameInstance->IsHeadless())
        risen->Show(controller->GetArea().MonsterLayer(), monster.Def(), Radius());
    undead.push_back(risen);
    // The new one is already in the list, so with a limit of 25 the 26th drives out the oldest.
    // With a limit of 0 it is itself the oldest and goes at once.
    if (std::cmp_greater(undead.size(), std::max(0, SafeRead::Int(Data(), "max_reanimated"_sym, 25)))) {
        undead.front()->Hide();
        undead.erase(undead.begin());
    }
}

void MalvisseAnimateDeadHandler::HeroBenched(ActiveCampaignData&, Hero& benched)
{
    if (&benched == hero)
        RemoveAll();
}

void MalvisseAnimateDeadHandler::RemoveAll()
{
    // The list is empty before the first is hidden, so HoldScenery finds nobody and resumes a
    // paused background.
    for (const Ref<MalvisseUndead>& gone : std::exchange(undead, {}))
        gone->Hide();
    HoldScenery();
}

// --- What they do

void MalvisseAnimateDeadHandler::Update(float elapsed)
{
    // While holds is set, an empty list still needs a pass, so that the background can go on.
    if (!controller->ShouldGameTimersRun() || (undead.empty() && !holds))
        return;
    const float scrolled = controller->GetArea().ScrollSpeed() * elapsed, interval = Interval();
    // A stroke may kill, and a kill may change the list. The copy keeps the loop valid and each
    // undead alive during its turn.
    for (const Ref<MalvisseUndead>& one : std::vector(undead)) {
        if (!engine::Utils::Contains(undead, one))
            continue; // a death has ended the area, or raised one too many
        one->Scroll(scrolled);
        // A long frame makes up for missed strokes: with an interval of 1, 0.2 left and 2.5
        // elapsed, it strikes at -2.3, -1.3 and -0.3 and stops at 0.7.
        for (one->UntilStroke -= elapsed; interval > 0 && one->UntilStroke <= rounding; one->UntilStroke += interval)
            Strike(one->Place);
        // Ages it after the strokes, so the one due at the very end still falls.
        one->Update(elapsed);
        if (one->IsOver()) {
            one->Hide();
            std::erase(undead, one);
        }
    }
    HoldScenery();
}

void MalvisseAnimateDeadHandler::Strike(Vector2 place) const
{
    const EffectKeyHandler* const percent = effect->GetEffectKeyByKey("malvisse_animate_dead_damage_percent"_sym);
    if (!percent)
        return;
    // The amount is a percentage: 1000 damage and an amount of 50 give 500 to each monster within
    // the radius.
    const Quad damage = activeCampaign->UltimateDamageDPS() * percent->GetSampleEffectAmount() / 100;
    for (Monster* const monster : controller->GetArea().GetActiveMonstersInArea(place, Radius()))
        monster->DamageMonster(damage, MonsterDamageCategory::Other, hero, {.PopDamage = true, .IgnoreDebuffs = true});
}

void MalvisseAnimateDeadHandler::HoldScenery()
{
    const float front = formation->FormationBounds().Right();
    // One is enough. With the front at 300 and a radius of 100, an undead holds the background
    // from x = 400 down.
    const bool hold
        = std::ranges::any_of(undead, [&](const Ref<MalvisseUndead>& one) { return one->Place.x - Radius() <= front; });
    // Acts only when the answer changes, so that each Resume follows a Pause of its own.
    if (std::exchange(holds, hold) == hold)
        return;
    ParalaxBackground& scenery = controller->GetArea().GetParalaxBackground();
    if (hold)
        scenery.Pause("malvisse_animate_dead"_sym);
    else
        scenery.Resume("malvisse_animate_dead"_sym);
}

}
