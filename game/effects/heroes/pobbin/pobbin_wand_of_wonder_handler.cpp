/*
 * Counts the hero's base attacks and prepares a random wonder at the end of one, to work during
 * the next. Prepare applies the effect key of the drawn wonder, the attack's start or landing
 * carries out a skin change or transformation, and the attack's end puts the key away. Gold has no
 * step of its own here and works through its key alone. Changed skins last longer than the attack:
 * they are restored when the area changes or the effect is removed.
 */
#include "game/effects/heroes/pobbin/pobbin_wand_of_wonder_handler.h"

#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/campaign_event_types.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/actions/transform_monster_action.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

const Symbol& skinKey = "pobbin_wand_of_wonder"_sym;

// Skins without a base graphic are left out, so the list can be empty even if the hero has skins.
std::vector<HeroSkinDef*> SkinsFor(const Hero& hero)
{
    std::vector<HeroSkinDef*> skins;
    for (HeroSkinDef* const skin : OstvarsGameDataSet::Instance().GetHeroSkinDefsByHeroID(hero.Def().ID))
        if (skin->BaseGraphicID() > 0)
            skins.push_back(skin);
    return skins;
}

}

void PobbinWandOfWonderHandler::AddEffect()
{
    using H = PobbinWandOfWonderHandler;
    if (!hero)
        return;
    // One less than the interval, because the draw comes one attack ahead. With 5, the fourth
    // attack's end brings the count to 0 and draws, and the fifth has the wonder. The count is
    // reset to 5 at the draw, so the next draw follows the ninth attack and works in the tenth.
    attacksLeft = SafeRead::Int(Data(), "trigger_every"_sym) - 1;
    listen(hero->OnAttackStarted, Bind<&H::AttackStarted>(this));
    listen(hero->OnAttackLanded, Bind<&H::AttackLanded>(this));
    listen(hero->OnAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::RestoreSkins>(this));
    listen(campaignEvents->HeroAttackFailed, Bind<&H::AttackFailed>(this));
}

void PobbinWandOfWonderHandler::RemoveEffect()
{
    PutAway();
    RestoreSkins();
}

// --- Its turns

EffectKeyHandler* PobbinWandOfWonderHandler::KeyOf(Wonder wonder) const
{
    // The order must match the enum, whose value is the index into these names.
    const Symbol names[]
        = {"toad_ek_idx"_sym, "chicken_ek_idx"_sym, "mimic_ek_idx"_sym, "skin_ek_idx"_sym, "gold_ek_idx"_sym};
    return effect->GetEffectKeyAtIndex(SafeRead::Int(Data(), names[static_cast<std::size_t>(wonder)]));
}

const Json& PobbinWandOfWonderHandler::DataOf(Wonder wonder) const
{
    // Gives callers a reference that stays valid even when the wonder has no key; their reads then
    // find no values.
    static const Json none;
    const EffectKeyHandler* const key = KeyOf(wonder);
    return key ? key->EffectData() : none;
}

void PobbinWandOfWonderHandler::Prepare(Wonder wonder)
{
    // Withdraws the key of an earlier draw, so at most one wonder is prepared at a time.
    PutAway();
    prepared = wonder;
    if (EffectKeyHandler* const key = KeyOf(wonder))
        key->ApplyEffect();
}

void PobbinWandOfWonderHandler::PutAway()
{
    // The wonder is forgotten before its key is unapplied, so a second call does nothing.
    if (const std::optional<Wonder> last = std::exchange(prepared, {}))
        if (EffectKeyHandler* const key = KeyOf(*last))
            key->UnapplyEffect(UnapplyReason::MayReturn);
}

void PobbinWandOfWonderHandler::AttackStarted(HeroAttackInstance& attack)
{
    if (attack.IsBaseAttack() && prepared == Wonder::Skin)
        ChangeSkin();
}

void PobbinWandOfWonderHandler::AttackLanded(HeroAttackInstance& attack, MonsterTarget& target)
{
    // The comparison relies on the enum's order: Toad, Chicken and Mimic, the wonders that need a
    // monster, come before Skin and Gold.
    if (Monster* const monster = target.GetMonster();
        monster && attack.IsBaseAttack() && prepared && *prepared <= Wonder::Mimic)
        Transform(*monster, *prepared);
}

void PobbinWandOfWonderHandler::AttackEnded(HeroAttackInstance& attack)
{
    if (!attack.IsBaseAttack())
        return;
    // The attack that uses the wonder counts too, so this comes before the return below.
    --attacksLeft;
    if (prepared)
        return PutAway();
    if (attacksLeft != 0)
        return;
    attacksLeft = SafeRead::Int(Data(), "trigger_every"_sym);
    // The number is cast straight to a Wonder. Another entry in the enum needs this range, the
    // names in KeyOf and the comparisons with Mimic looked at again.
    Prepare(static_cast<Wonder>(engine::Utils::GetRandom(0, 5)));
}

// An attack without a target draws one of the last two wonders, which need no monster.
void PobbinWandOfWonderHandler::AttackFailed(ActiveCampaignData&, Hero& attacker, AttackFailReason reason)
{
    // Only the wonder is exchanged; attacksLeft stays as it is, so the rhythm of the draws doesn't
    // shift.
    if (&attacker == hero && reason == AttackFailReason::NoTargets && prepared && *prepared <= Wonder::Mimic)
        Prepare(engine::Utils::GetRandom(0, 2) ? Wonder::Skin : Wonder::Gold);
}

// --- What it does

void PobbinWandOfWonderHandler::Transform(Monster& monster, Wonder wonder)
{
    // Announced before the check, so a hit on a monster that is already dead is still told to the
    // listeners.
    campaignEvents->FireThingsTransformed(1);
    if (!monster.IsAlive())
        return;
    const Json& data = DataOf(wonder);
    const auto action = New<TransformMonsterAction>(
        monster, SafeRead::Int(data, "monster_id"_sym), false, "", wonder != Wonder::Mimic);
    action->Execute(*controller, false);
    Monster* const now = action->GetTransformedMonster();
    // The action may yield no monster, and then there is nothing to weaken. For a chicken, 2
    // orders of magnitude give a factor of 0.01.
    if (now && wonder == Wonder::Toad)
        BecomeToad(*now);
    else if (now && wonder == Wonder::Chicken)
        now->ReduceMaxHealth(std::pow(10., -SafeRead::Int(data, "reduce_health_orders_of_mag"_sym)),
            SafeRead::Quad(data, "min_health"_sym));
}

// The toad is stunned, then slow.
void PobbinWandOfWonderHandler::BecomeToad(Monster& toad)
{
    const Json& data = DataOf(Wonder::Toad);
    const float seconds = SafeRead::Float(data, "stun_time"_sym);
    toad.Stun(seconds, {}, true, nullptr, true);
    const Ref<EffectDef> slow = EffectDef::GetEffectDefFromJSONObject(data["slow_effect_data"_sym]);
    // Starts the slow when the stun time has passed. The monster may be gone by then, so the timer
    // holds its target reference and asks that for the monster again.
    StartTimer(seconds, Bind(this, [this, slow, toad = Ref(&toad.TargetReference())] {
        if (Monster* const monster = toad->GetMonster())
            Begin(slow, *monster, {.Source = hero});
    }));
}

void PobbinWandOfWonderHandler::ChangeSkin()
{
    std::vector<Hero*> heroes = formation->GetNonEscortHeroes();
    // Heroes without a usable skin are dropped first, so the draw of a skin below has at least one
    // to choose from.
    std::erase_if(heroes, [](const Hero* one) { return SkinsFor(*one).empty(); });
    if (heroes.empty())
        return;
    Hero& chosen = **engine::Utils::GetRandom(heroes);
    chosen.OverrideSkinDef(skinKey, *engine::Utils::GetRandom(SkinsFor(chosen)));
    changed.Add(&chosen);
    // The skin has changed by now in any case; only the animation is left out when nobody would
    // see it.
    if (!gameInstance->IsForgroundInstance() || gameInstance->IsHeadless() || !chosen.Slot())
        return;
    const auto puff = New<engine::DrawableAnimator>();
    puff->AppendActionLoadGraphic(SafeRead::Int(DataOf(Wonder::Skin), "effect_graphic_id"_sym));
    puff->AppendActionSetPosition({0, -90});
    puff->AppendActionSetScale(1.3f);
    puff->AppendActionSetFramerate(20);
    puff->AppendActionSetParent(&chosen.Slot()->HeroGraphic());
    puff->AppendActionPlayAnimationSeq(0, engine::DrawableAnimator::PlayMode::Once);
    puff->StartAnimation();
}

void PobbinWandOfWonderHandler::RestoreSkins()
{
    // The set is emptied as it is read, so each hero is restored once, even if he was changed
    // several times.
    for (Hero* const one : std::exchange(changed, {}))
        one->ClearOverrideSkinDef(skinKey);
}

}
