/*
 * Paints monsters red and rolls for yellow, green and blue, whose odds and effects come from
 * handlers of their own. Strokes go onto one stack for monsters and one for bosses, each with a
 * limit and both emptied when the area changes. On a direct hit the base class calls Paint, then
 * HitDirectly, which stuns or notes the attack for a splash; Damaged carries the splash out when
 * the damage is known. New monsters and strokes gather until AttackEnded reports them. Offline
 * time is reported as strokes estimated from the attack's cooldown.
 */
#include "game/effects/heroes/tovra/tovra_paint_them_red_handler_v2.h"

#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/monster_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/heroes/tovra/tovra_blotch_of_blue.h"
#include "game/effects/heroes/tovra/tovra_splash_of_yellow.h"
#include "game/effects/heroes/tovra/tovra_stroke_of_green.h"
#include "game/effects/heroes/tovra/tovra_way_of_the_brush_handler_v2.h"
#include "game/effects/keys/effect_stacks.h"
#include "game/user/account/user_event_dispatcher.h"

namespace game
{

void TovraPaintThemRedHandlerV2::AddEffect()
{
    using H = TovraPaintThemRedHandlerV2;
    TovraPainter::AddEffect();
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->OfflineAreaSeconds, Bind<&H::OfflineAreaSeconds>(this));
    listen(campaignEvents->OfflineAreasCompleted, Bind<&H::OfflineAreasCompleted>(this));
}

const TovraPainter::Look& TovraPaintThemRedHandlerV2::GetLook() const
{
    static constexpr Look look{21859, {0, 3, 4, 5}};
    return look;
}

void TovraPaintThemRedHandlerV2::Paint(Monster& monster)
{
    // Adds 1 for a monster without a coat and 0 otherwise, so repeated hits don't count it again.
    newMonsters += PaintRed(monster);
    PaintBy(GetHandler<TovraSplashOfYellow>(hero), PaintColor::Yellow, monster);
    PaintBy(GetHandler<TovraStrokeOfGreen>(hero), PaintColor::Green, monster);
    PaintBy(GetHandler<TovraBlotchOfBlue>(hero), PaintColor::Blue, monster);
    hero->SetNeedsDPSUpdate();
}

void TovraPaintThemRedHandlerV2::PaintBy(const TovraSecondaryColour* ability, PaintColor colour, Monster& monster)
{
    // With odds of 0.25, a roll of 0.2 paints and one of 0.25 doesn't.
    if (!ability || engine::Utils::RandomDouble() >= ability->PaintOdds())
        return;
    // Must follow PaintRed, which makes the coat; without one no stroke is set. Further lucky
    // rolls leave the single stroke as it is.
    SetStrokes(monster, colour, 1);
    if (HasEffectsOf(colour, monster))
        return;
    std::vector<Ref<EffectDef>> all = ability->PaintEffects();
    if (monster.Def().Boss)
        all.insert(all.end(), ability->BossPaintEffects().begin(), ability->BossPaintEffects().end());
    // The factors multiply: an ability at 150 percent gives 1.5, or 3 when paint counts twice.
    ApplyEffects(monster, colour, all, ability->Multiplier() * (PaintsTwice() ? 2 : 1));
}

EffectStacks* TovraPaintThemRedHandlerV2::StrokesOnMonsters() const
{
    return StacksAt("monster_stack_index"_sym);
}

EffectStacks* TovraPaintThemRedHandlerV2::StrokesOnBosses() const
{
    return StacksAt("boss_stack_index"_sym, 1);
}

// Strokes on dead monsters still count.
void TovraPaintThemRedHandlerV2::StrokesChanged(Monster& monster, std::int32_t change)
{
    // The base class also reports strokes taken off, as negative changes, when it cleans a
    // monster. Letting them through would shrink the stacks.
    if (change < 1)
        return;
    const bool isBoss = monster.Def().Boss;
    if (EffectStacks* const strokes = isBoss ? StrokesOnBosses() : StrokesOnMonsters()) {
        // The limit holds only for the stack: at 100 of 100 a further stroke leaves it at 100 but
        // still counts in newStrokes.
        const std::int64_t most = SafeRead::Int(Data(), isBoss ? "boss_stack_max"_sym : "monster_stack_max"_sym);
        strokes->SetStackCount(static_cast<double>(std::min(strokes->StackCount() + change, most)));
    }
    newStrokes += change;
}

void TovraPaintThemRedHandlerV2::AreaChanged()
{
    for (EffectStacks* const strokes : {StrokesOnMonsters(), StrokesOnBosses()})
        if (strokes)
            strokes->SetStackCount(0);
}

// --- Hits

void TovraPaintThemRedHandlerV2::ForgetHits()
{
    TovraPainter::ForgetHits();
    // Runs when an attack of the hero starts or ends and when the effect is removed, so a noted
    // splash can't outlive its attack. The counts of new monsters and strokes stay, since
    // AttackEnded needs them afterwards.
    splashes.Clear();
}

void TovraPaintThemRedHandlerV2::AttackEnded()
{
    // Taken and set to zero in one step, so the next attack starts afresh. Monsters painted by a
    // splash before the end are included.
    const std::int32_t monsters = std::exchange(newMonsters, 0);
    if (auto* const brush = GetHandler<TovraWayOfTheBrushHandlerV2>(hero))
        brush->AddPaintedMonsters(monsters);
    UserEvents().FireSimpleEvent(*gameInstance, "TovraPaintEnemy"_sym, std::exchange(newStrokes, 0));
}

void TovraPaintThemRedHandlerV2::HitDirectly(Monster& monster, HeroAttackInstance& attack)
{
    const auto has
        = [&](Symbol paint) { return monster.EffectKeys().HasEffect(paint, ParentMode::DontIncludeParents); };
    // Paint has run just before, so green won by this very hit can already splash. The attack is
    // only noted here because the splash needs the damage dealt.
    if (has("tovra_green_paint"_sym))
        splashes.Add(&attack);
    const auto* const blue = GetHandler<TovraBlotchOfBlue>(hero);
    if (blue && has("tovra_blue_paint"_sym))
        monster.Stun(static_cast<float>(blue->StunTime()), {}, true, nullptr, true);
}

// Its damage comes from the hero, not from an attack, so it doesn't splash again.
void TovraPaintThemRedHandlerV2::Damaged(Monster& struck, HeroAttackInstance& attack, Quad damage)
{
    constexpr float radius = 150;
    const auto* const green = GetHandler<TovraStrokeOfGreen>(hero);
    // Remove comes first in the condition, so the note is used up even if the green ability is
    // gone, and one note gives one splash.
    if (!splashes.Remove(Weak<HeroAttackInstance>(&attack)) || !green)
        return;
    for (Monster* const monster : controller->GetArea().GetMonstersInRange(struck.Position(), radius)) {
        if (monster == &struck)
            continue;
        Paint(*monster); // first: those who die of it count as well
        monster->DamageMonster(damage * green->SplashShare(), MonsterDamageCategory::Other, hero,
            {.PopDamage = true, .IgnoreDebuffs = true});
    }
}

// --- While nobody plays

void TovraPaintThemRedHandlerV2::OfflineAreaSeconds(ActiveCampaignData&, std::int32_t, std::int32_t seconds)
{
    constexpr std::int32_t upgrade = 13710;
    const AttackDef* const attack = hero && hero->IsUpgradePurchased(upgrade) ? hero->BaseAttack() : nullptr;
    // Also keeps the division below from a cooldown of zero.
    if (!attack || attack->CooldownTime() <= 0 || seconds <= 0)
        return;
    constexpr double strokesEach = 2;
    // Attacks are rounded up: 61 seconds at a cooldown of 5 make 13 attacks and 26 strokes.
    UserEvents().FireSimpleEvent(*gameInstance, "TovraPaintEnemy"_sym,
        strokesEach * std::ceil(static_cast<float>(seconds) / attack->CooldownTime()));
}

void TovraPaintThemRedHandlerV2::OfflineAreasCompleted(
    ActiveCampaignData& campaign, std::int32_t from, std::int32_t, std::int32_t count)
{
    constexpr std::int32_t secondsEach = 60;
    // A completed area counts as a minute, so 3 areas go in as 180 seconds. A count of zero ends
    // at the check there.
    OfflineAreaSeconds(campaign, from, count * secondsEach);
}

}
