/*
 * Sends a spirit at a monster after the hero's ordinary attacks while the time started by his
 * ultimate runs. UltimateEnded fixes the damage, brings fog, changes the base attack and starts
 * the timer. AttackEnded then picks a target and begins a Spirit, which comes, strikes once and
 * rises. The Spirit's clock drives damage and picture separately, so it also strikes in parties
 * that aren't drawn.
 */
#include "game/effects/heroes/dulver/dulver_ult_spirit_handler.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/battle/area_def.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_animation_info.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/core/effect.h"
#include "game/visuals/characters/aftermath.h"

namespace game
{

using engine::LooksPart;

namespace
{

constexpr std::array spiritGraphics = {16328, 16376, 16377};

// Comes from the upper right, strikes, and rises.
class Spirit : public Aftermath
{
public:
    // The blow lands at the end of the strike, 1.05 seconds in, and the whole flight takes 2.05
    // seconds.
    static constexpr float Come = 0.3f, Strike = 0.75f, Leave = 1; // seconds

    // Keeps a reference to the target instead of the monster itself, because the monster may be
    // gone by the time of the blow.
    Spirit(HeroAttackInstance& attack, Monster& monster, Quad damage, std::int32_t graphic)
        : Aftermath(attack),
          target(&monster.TargetReference()),
          damage(damage),
          start(monster.Position() + Vector2{200 + 100 * LooksPart(), -200 - 100 * LooksPart()}),
          feet(monster.Position()),
          depth(monster.Z())
    {
        if (!IsDrawn())
            return;
        node = New<engine::Drawable>(graphic);
        node->SetMouseEnabled(false);
        node->SetFlattenedAlpha(true);
        node->SetScaleX(-1);
        Show(*node, Party().GameScreen().CharacterLayer());
        Draw();
    }

protected:
    void Update(float elapsed) override
    {
        passed += elapsed;
        // The exchange is reached only once the time has come, and then lets a single update
        // through to Hit.
        if (passed >= Come + Strike && !std::exchange(hasStruck, true))
            Hit();
        if (node)
            Draw();
    }

private:
    void Hit()
    {
        // Without damage there is neither a blow nor an event. If only the monster is gone, the
        // event still fires.
        if (damage <= Quad::Zero)
            return;
        if (Monster* const monster = target->GetMonster())
            monster->DamageMonster(
                damage, MonsterDamageCategory::Other, Attack().GetHero(), {.PopDamage = true, .IgnoreDebuffs = true});
        Party().ActiveCampaign().EventDispatcher().FireDulverSpiritAttackEnded();
    }

    void Draw()
    {
        // Follows the monster while it is on screen; afterwards the spirit finishes at the place
        // and depth last seen.
        if (const Monster* const monster = target->GetMonster(); monster && monster->IsOnScreen()) {
            feet = monster->Position();
            depth = monster->Z();
        }
        const Vector2 beside = feet + Vector2{distance, 0};
        // Each part runs from 0 to 1 in its own phase, below 0 before it and above 1 after it, so
        // the phases must be tested in order. At 0.675 seconds come is 2.25, strike 0.5 and leave
        // -0.375, which shows the middle of the strike.
        const float come = passed / Come, strike = (passed - Come) / Strike, leave = (passed - Come - Strike) / Leave;
        const auto show = [this](std::int32_t sequence, float part, float angle, Vector2 place, float alpha) {
            node->SetSequence(sequence);
            node->gotoAndStopByPercentOfSequence(part);
            node->SetRotation(angle);
            node->SetXYUnrounded(place);
            node->SetAlpha(alpha);
        };
        if (come < 1)
            show(1, come, 15 * (1 - come), Lerp(start, beside, come), come);
        else if (strike < 1)
            show(2, strike, 0, beside, 1);
        else
            show(3, std::min(leave, 1.f), -15 * leave, beside - Vector2{0, rise * leave}, 1 - leave);
        node->SetZ(depth + 1);
    }

    const Ref<MonsterTarget> target;
    const Quad damage;
    const Vector2 start;
    Vector2 feet; // of the monster, where it was last seen
    float depth;
    // Chosen once for each spirit; fresh values in every Draw would make it jump about.
    const float distance = 45 + 10 * LooksPart(), rise = 200 + 100 * LooksPart();
    float passed = 0;
    bool hasStruck = false;
    Ref<engine::Drawable> node; // none in headless parties
};

}

void DulverUltSpiritHandler::AddEffect()
{
    lastGraphic = static_cast<std::size_t>(LooksPart() * spiritGraphics.size()); // the first spirit may be any
    if (hero)
        listen(hero->OnAttackEnded, Bind<&DulverUltSpiritHandler::AttackEnded>(this));
}

void DulverUltSpiritHandler::AttackEnded(HeroAttackInstance& attack)
{
    // UltimateEnded dereferences the definition, so attacks without one stop here.
    if (!attack.GetAttackDef())
        return;
    if (attack.IsUltimate())
        return UltimateEnded(attack);
    Monster* const target = duration.Active() ? ChooseTarget(attack) : nullptr;
    if (!target)
        return;
    // Never the same as the last.
    lastGraphic = (lastGraphic + (LooksPart() < 0.5f ? 1 : 2)) % spiritGraphics.size();
    // The lifetime is the sum of the three phases, so a change to one of them carries over to it.
    New<Spirit>(attack, *target, damage, spiritGraphics[lastGraphic])
        ->Begin(Spirit::Come + Spirit::Strike + Spirit::Leave, AftermathLimit::Adventure);
}

void DulverUltSpiritHandler::UltimateEnded(HeroAttackInstance& attack)
{
    AttackDef& ultimate = *attack.GetAttackDef();
    // Stored for the spirits that follow. They keep this damage until the next ultimate, even if
    // the hero's own changes in between.
    damage = hero->AttackDamage(ultimate);
    if (controller->GetWeatherType() != WeatherType::Fog)
        controller->SetWeather(WeatherType::Fog, {}, WeatherChangeSource::HeroUlt);
    // Has to be asked before StartTimer makes the timer active. An ultimate used while the time
    // still runs keeps the attack change already in place instead of beginning a second one.
    if (!duration.Active())
        otherAttack = Begin(EffectDef::GetEffectDefFromString("change_base_attack,565"), *hero);
    // The length comes from the ultimate's animation data, with 30 as the fallback. When it runs
    // out, the base attack change ends.
    StartTimer(duration, SafeRead::Float(ultimate.AnimationInfo()->AllData, "duration"_sym, 30),
        Bind(this, [this] { End(otherAttack); }));
}

Monster* DulverUltSpiritHandler::ChooseTarget(const HeroAttackInstance& attack) const
{
    const MonsterList struck = attack.TargetSource() ? attack.TargetSource()->GetMonsters() : MonsterList();
    // Monsters that the attack struck are handed over as the ones to leave out: if it hit one of
    // two, the spirit goes for the other.
    if (const MonsterList others = controller->GetArea().GetMonstersForTarget(AttackTarget::RANDOM,
            MonsterDamageCategory::Other, hero->Slot() ? hero->Slot()->SlotBasePosition().x : 0, 1, struck);
        !others.empty())
        return others.front();
    // With nobody else to choose, a struck monster still on screen will do. If there is none, the
    // null result means that no spirit comes.
    const auto again = std::ranges::find_if(struck, &Monster::IsOnScreen);
    return again != struck.end() ? *again : nullptr;
}

}
