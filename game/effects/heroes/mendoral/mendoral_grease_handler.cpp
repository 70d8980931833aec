/*
 * Drops a puddle for hits of attack 443, keeps no more of them than the party has geneutral
 * heroes, and gives effects to the monsters inside. Every frame moves the puddles with the ground;
 * about four times a second the monsters are compared with each puddle, which leads to Enter or
 * Leave. The puddle's Caught table holds the effects that each monster got from that puddle, and
 * Leave is the one place that ends them. A hit of attack 444 starts a fire, which hurts whoever is
 * in Caught once a second until its ticks run out.
 */
#include "game/effects/heroes/mendoral/mendoral_grease_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/ostvars_game_screen.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/mendoral/grease_puddle.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_params.h"
#include "game/user/party/user_instance_stat_handler.h"

namespace game
{

namespace
{

constexpr std::int32_t baseAttack = 443, ultimateAttack = 444;
constexpr std::int32_t mageHandUpgrade = 6134; // drops them under the rightmost monster
constexpr std::int32_t manyPuddles = 9;
constexpr std::int32_t damageParts = 30; // of the ultimate's; one more tick than that burns

bool OnlyBurning(const EffectDef& def)
{
    // Effects with this flag are given by burning puddles only, and end with the fire while the
    // others stay.
    return SafeRead::Bool(def.BaseEffectKeyParams->Data(), "if_burning"_sym);
}

}

void MendoralGreaseHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    // A repeated Init would otherwise add the same definitions again.
    effectDefs.clear();
    for (const Ref<EffectDef>& def :
        EffectDef::GetEffectDefsFromJSONObjectList(Data()["grease_puddle_effects"_sym].Items()))
        if (def)
            effectDefs.push_back(def);
}

void MendoralGreaseHandler::AddEffect()
{
    using H = MendoralGreaseHandler;
    listen(campaignEvents->HeroAttackSingleHit, Bind<&H::Hit>(this));
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroSlotChanged, Bind<&H::LimitSoon>(this));
    listen(campaignEvents->HeroUpgradeAdded, Bind<&H::LimitSoon>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterGone>(this)); // it may leave alive
    listen(campaignEvents->AreaChanged, Bind<&H::RemoveAll>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void MendoralGreaseHandler::RemoveEffect()
{
    RemoveAll();
}

// --- Puddles

std::int32_t MendoralGreaseHandler::MostPuddles() const
{
    // Counted afresh at each call, so a hero who joins or leaves changes the limit at the next
    // RemoveExcess.
    return static_cast<std::int32_t>(std::ranges::count_if(
        formation->GetHeroes(), [](const Hero* one) { return one->ParseTagExpression("geneutral", false, false); }));
}

std::int32_t MendoralGreaseHandler::GetMaxGreasePuddleCount(Hero* of)
{
    const auto* const handler = GetHandler<MendoralGreaseHandler>(of);
    return handler ? handler->MostPuddles() : 0;
}

void MendoralGreaseHandler::Hit(ActiveCampaignData&, HeroAttackInstance& attack, MonsterTarget& struck)
{
    const AttackDef* const def = attack.GetAttackDef();
    if (attack.GetHero() != hero || !def)
        return;
    // Each hit of the ultimate starts the fire anew, with its ticks back at 0.
    if (def->ID == ultimateAttack)
        return Ignite();
    // No new grease falls while any puddle burns.
    if (def->ID != baseAttack || std::ranges::any_of(puddles, &GreasePuddle::Burning))
        return;
    Vector2 place = struck.Position();
    if (hero->IsUpgradePurchased(mageHandUpgrade)) {
        const MonsterList monsters = controller->GetArea().GetTargetableMonsters();
        const auto rightmost = std::ranges::max_element(monsters, {}, [](const Monster* one) { return one->X(); });
        // If no monster can be targeted any more, the place of the struck one remains.
        if (rightmost != monsters.end())
            place = (*rightmost)->TargetReference().Position();
    }
    Drop(place);
}

void MendoralGreaseHandler::Drop(Vector2 place)
{
    const auto puddle = New<GreasePuddle>(controller->GetArea(), place);
    const OstvarsGameScreen& screen = controller->GameScreen();
    // The background rests while nobody sees the party: there the puddle would never drip out.
    (gameInstance->IsHeadless() ? screen.CharacterLayer() : screen.AreaBackgroundLayer()).addChild(puddle);
    puddle->Drip();
    puddles.push_back(puddle);
    // Runs after the new puddle is in the list, so that it counts too: with a limit of 3 and three
    // lying, the fourth drives out the first. With a limit of 0 the new one fades at once.
    RemoveExcess();
}

void MendoralGreaseHandler::LimitSoon()
{
    // The limit is checked a moment later, not within the event that changed the party.
    StartTimer(limitTimer, 0.1f, Bind<&MendoralGreaseHandler::RemoveExcess>(this));
}

void MendoralGreaseHandler::RemoveExcess()
{
    for (const std::int32_t most = MostPuddles(); std::ssize(puddles) > most;)
        RemoveOldest();
}

void MendoralGreaseHandler::RemoveAll()
{
    // The fire must stop as well, or its remaining ticks would set light to puddles dropped later.
    burnTimer.Stop();
    while (!puddles.empty())
        RemoveOldest();
}

void MendoralGreaseHandler::RemoveOldest()
{
    // This reference keeps the puddle alive once it is out of the list.
    const Ref<GreasePuddle> oldest = puddles.front();
    puddles.erase(puddles.begin());
    // Leave removes entries from Caught, so the loop goes over a copy. A monster that no longer
    // exists gives null and is skipped.
    for (const auto& [caught, effects] : Dictionary(oldest->Caught))
        if (Monster* const monster = caught)
            Leave(*oldest, *monster);
    oldest->FadeOut();
}

// --- Monsters in them

void MendoralGreaseHandler::Update(float elapsed)
{
    for (const Ref<GreasePuddle>& puddle : puddles)
        puddle->Scroll(elapsed);
    untilUpdate -= elapsed;
    // Without puddles the time runs on below zero, so the first frame after a drop makes the check
    // at once.
    if (untilUpdate > 0 || puddles.empty())
        return;
    untilUpdate = 0.25f;
    const MonsterList monsters = controller->GetArea().GetTargetableMonsters();
    // Effects that begin or end here may lead to events that change the list, hence the copy.
    for (const Ref<GreasePuddle>& puddle : std::vector(puddles))
        UpdateMonsters(*puddle, monsters);
}

void MendoralGreaseHandler::UpdateMonsters(GreasePuddle& puddle, std::span<Monster* const> monsters)
{
    for (Monster* const monster : monsters) {
        // A puddle that still drips covers nobody. Comparing with Caught makes a monster enter
        // once, not at every check.
        const bool inside = puddle.Active() && puddle.Covers(*monster);
        if (inside && !puddle.Caught.Contains(monster))
            Enter(puddle, *monster);
        else if (!inside && puddle.Caught.Contains(monster))
            Leave(puddle, *monster);
    }
}

void MendoralGreaseHandler::Enter(GreasePuddle& puddle, Monster& monster)
{
    // Creates the entry even if no effect is added below. The entry itself marks the monster as
    // inside, and both the fire and CountCaught go by it.
    std::vector<Ref<Effect>>& effects = puddle.Caught[&monster];
    for (const Ref<EffectDef>& def : effectDefs)
        if (puddle.Burning() || !OnlyBurning(*def))
            effects.push_back(New<Effect>(controller, hero, def, &monster));
    for (const Ref<Effect>& added : std::vector(effects)) {
        // An earlier one may double those after it.
        const bool twice = monster.EffectKeys().HasEffect("grease_double_effect"_sym, ParentMode::DontIncludeParents);
        // The strength must be set before the effect is applied. With a static multiplier of 1, a
        // key bonus of 1.5 and doubling, it becomes 1 * 1.5 * 2 = 3.
        added->SetStaticBonusMult(added->GetStaticBonusMult() * effectKey->BonusMult() * (twice ? 2 : 1));
        added->CheckRequirementsAndApply();
        campaignEvents->FireGroundAreaEffectAddedToMonster(hero, monster, added);
    }
}

// Ends either all effects that the monster has from this puddle, or just those that need fire. In
// the second case it stays in Caught, since it still stands in the grease. A monster that is not
// caught is ignored, so callers need not ask first.
void MendoralGreaseHandler::Leave(GreasePuddle& puddle, Monster& monster, Which which)
{
    std::vector<Ref<Effect>>* const effects = puddle.Caught.Find(&monster);
    if (!effects)
        return;
    // The effects are taken out of the table before any of them ends. The event and the removal
    // may call back into this handler, which then no longer finds them and cannot end them twice.
    std::vector<Ref<Effect>> ended;
    std::erase_if(*effects, [&](const Ref<Effect>& one) {
        const bool ends = which == Which::All || OnlyBurning(one->Def());
        if (ends)
            ended.push_back(one);
        return ends;
    });
    // The pointer to the effects is invalid after this; only the list of ended ones is used from
    // here on.
    if (which == Which::All)
        puddle.Caught.Remove(&monster);
    for (const Ref<Effect>& one : ended) {
        campaignEvents->FireGroundAreaEffectRemovedFromMonster(hero, monster, one);
        one->UnApplyDestroy();
    }
}

void MendoralGreaseHandler::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    // A monster may stand in several overlapping puddles and has separate effects from each.
    for (const Ref<GreasePuddle>& puddle : std::vector(puddles))
        Leave(*puddle, monster);
}

// --- Fire

void MendoralGreaseHandler::Ignite()
{
    ticks = 0;
    // The damage is worked out once, when the fire starts, and later changes to the hero don't
    // alter it. An attack worth 3000 gives 3000 / 30 = 100 for each tick.
    tickDamage = hero->AttackDamage(*hero->OwnAttack(ultimateAttack), DamageDPSMode::UseFieldedStatus,
                     TargetsMode::ForSingleTarget, ChainedAttacksMode::ThisAttackOnly)
        / damageParts;
    // The timer starts before the first Burn, which comes at once; the others follow a second
    // apart.
    StartTimer(burnTimer, 1, Bind<&MendoralGreaseHandler::Burn>(this), engine::Repeat::Loop);
    Burn();
}

void MendoralGreaseHandler::Burn()
{
    // Damage may kill, and MonsterGone then changes Caught, so both loops go over copies. A
    // monster in two puddles is hurt by each of them.
    for (const Ref<GreasePuddle>& puddle : std::vector(puddles)) {
        // Repeated at each tick so that a puddle dropped while there was nothing to burn catches
        // fire too. For one that burns already it changes nothing.
        puddle->SetBurning(true);
        for (const auto& [caught, effects] : Dictionary(puddle->Caught))
            if (Monster* const monster = caught)
                monster->DamageMonster(tickDamage, MonsterDamageCategory::Other, nullptr, {.PopDamage = true});
    }
    CountCaught();
    // Ticks 1 to 30 return here; the 31st has done its damage and goes on to put out the fire.
    if (++ticks <= damageParts)
        return;
    burnTimer.Stop();
    for (const Ref<GreasePuddle>& puddle : std::vector(puddles)) {
        puddle->SetBurning(false);
        for (const auto& [caught, effects] : Dictionary(puddle->Caught))
            if (Monster* const monster = caught)
                Leave(*puddle, *monster, Which::Burning);
    }
}

void MendoralGreaseHandler::AttackStarted(ActiveCampaignData&, Hero&, HeroAttackInstance& attack)
{
    // Counts at the start of the ultimate too, before a hit can light the fire.
    if (attack.GetHero() == hero && attack.GetAttackDef() && attack.GetAttackDef()->ID == ultimateAttack)
        CountCaught();
}

void MendoralGreaseHandler::CountCaught()
{
    Dictionary<Weak<Monster>, std::int32_t> counts;
    for (const Ref<GreasePuddle>& puddle : puddles)
        for (const auto& [caught, effects] : puddle->Caught)
            if (++counts[caught] == manyPuddles)
                StatHandlerInstanced().CountForAccount("MendoralBringTheHeat"_sym);
}

}
