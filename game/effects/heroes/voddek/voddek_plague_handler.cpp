/*
 * Turns battle events into changes of one dictionary, plagued, which has a collection for each
 * monster with plagues. Coming monsters and base attack hits lead to AddPlague, which makes the
 * collection when first needed and gives it a kind that it misses. A death reads the collection,
 * perhaps copies it to another monster, then drops it; deactivation, the hero leaving his slot and
 * the end of the effect drop it too. Damage goes another way: it looks at the keys on the hurt
 * monster instead of the dictionary.
 */
#include "game/effects/heroes/voddek/voddek_plague_handler.h"

#include "base/text.h"
#include "engine/core/util/utils_random.h"
#include "engine/display/drawable_animator.h"
#include "engine/foundation/safe_read.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/heroes/attack_source.h"
#include "game/battle/heroes/damage_result.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/collection/effect_key_collection.h"
#include "game/effects/core/effect.h"
#include "game/effects/heroes/voddek/plague_collection.h"
#include "game/effects/keys/effect_key.h"
#include "game/effects/keys/effect_key_handler.h"
#include "game/user/stats/user_stat_handler.h"

namespace game
{

using engine::DrawableAnimator;

namespace
{

constexpr std::int32_t baseAttack = 254;
const Symbol& sharesPain = "monster_damage_nearby_when_damaged"_sym;

class TraitorSource : public AttackSource
{
public:
    using AttackSource::AttackSource;
    std::string Name() const override { return "Draconic Plague: Traitor"; }
};

}

void VoddekPlagueHandler::AddEffect()
{
    using H = VoddekPlagueHandler;
    // Without a hero nothing is listened to, so the callbacks can use hero without a check.
    if (!hero)
        return;
    listen(campaignEvents->MonsterSpawned, Bind<&H::MonsterSpawned>(this));
    listen(campaignEvents->MonsterDamaged, Bind<&H::MonsterDamaged>(this));
    listen(campaignEvents->AttemptedMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
    listen(campaignEvents->HeroSlotChangedFromTo, Bind<&H::HeroSlotChanged>(this));
}

void VoddekPlagueHandler::RemoveEffect()
{
    RemoveAll();
}

std::string VoddekPlagueHandler::GetPlagueEffectDetailsDesc(bool shortForm) const
{
    std::string text;
    if (shortForm)
        return text;
    for (const std::int32_t id : PlagueEffectIDs)
        if (EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(id)) {
            const auto plague = New<Effect>(controller, hero, def); // never applied
            plague->SetStaticBonusMult(BonusOf(id));
            text += base::Concat("\n", plague->Name(), ": ", plague->GetDescription());
        }
    return text;
}

// --- Who gets them

void VoddekPlagueHandler::MonsterSpawned(ActiveCampaignData&, Monster& monster)
{
    // The cooldown starts only after this check: a monster that can't have effects doesn't use it
    // up, and those that come while it runs go without.
    if (!hero->Slot() || !monster.AvailableForHeroEffect() || cooldown.Active())
        return;
    AddPlague(monster);
    StartTimer(cooldown, SafeRead::Float(Data(), "cooldown"_sym), {});
}

void VoddekPlagueHandler::MonsterHit(ActiveCampaignData&, Hero& attacker, Monster& monster, HeroAttackInstance& attack)
{
    if (&attacker != hero || !hero->Slot() || !monster.IsAlive() || !attack.GetAttackDef()
        || attack.GetAttackDef()->ID != baseAttack)
        return;
    // A monster with 501 and 503 can only get 502 from this hit; once it has all three, further
    // hits make them grow instead. A monster that isn't listed yet takes the other branch.
    if (const Ref<PlagueCollection> has = plagued.Get(&monster); has && has->HasAllPlagues())
        has->IncrementAllPlagues(SafeRead::Int(Data(), "base_attack_plague_stack_amount"_sym));
    else
        AddPlague(monster);
}

PlagueCollection& VoddekPlagueHandler::PlaguesOf(Monster& monster)
{
    // Indexing adds an empty entry, which is filled at once, so no entry stays null and RemoveAll
    // needs no check.
    Ref<PlagueCollection>& has = plagued[&monster];
    if (!has)
        has = New<PlagueCollection>(*hero, monster);
    return *has;
}

// The effect has a bonus for itself, and one for each plague.
Quad VoddekPlagueHandler::BonusOf(std::int32_t plague) const
{
    // Index 0 is the effect's own bonus, so 501 reads 1, 502 reads 2 and 503 reads 3. This needs
    // the IDs to be consecutive, with the lowest in front.
    return effect->GetBonusMult(plague - PlagueEffectIDs.front() + 1);
}

void VoddekPlagueHandler::AddPlague(Monster& monster)
{
    PlagueCollection& has = PlaguesOf(monster);
    const std::vector<std::int32_t> missing = has.MissingPlagues();
    if (const auto id = engine::Utils::GetRandom(missing))
        if (EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(*id))
            has.AddPlague(*def, 1, BonusOf(*id));

    // Collected first and held by Ref, since removing an effect can change the keys that the loop
    // goes through.
    std::vector<Ref<Effect>> removed;
    for (const Symbol key : {"monster_increase_attack_damage_per_enemy_with_effect_voddek_remove"_sym,
             "monster_increase_speed_per_enemy_with_effect_voddek_remove"_sym})
        for (const EffectKey* const found : monster.EffectKeys().GetEffectsByKey(key, ParentMode::DontIncludeParents))
            removed.emplace_back(&found->ParentEffect());
    for (const Ref<Effect>& strength : removed)
        strength->UnApplyDestroy();
}

// --- Death

void VoddekPlagueHandler::MonsterKilled(ActiveCampaignData& campaign, Monster& monster)
{
    const Ref<PlagueCollection> had = plagued.Get(&monster);
    if (!had)
        return;
    // The exchange runs only for a monster with max plagues and sets the stat to 1, so the change
    // is told only when it was still 0.
    if (had->HasMaxPlagues() && std::exchange(StatHandler().VoddekEnemyKilledWithMaxPlagues, 1) == 0)
        StatHandler().StatChanged("VoddekEnemyKilledWithMaxPlagues"_sym);
    for (const EffectKey* const strain : hero->EffectKeys().GetEffectsByKey(
             "virulent_strain"_sym, ParentMode::DontIncludeParents, &controller->ControllerQueryParams())) {
        // The amount is a chance in percent, rolled for each key by itself: at 25, a roll of 0.1
        // gives 10 and goes on, while 0.3 gives 30 and doesn't. Several keys can thus spread the
        // plagues several times.
        if (engine::Utils::RandomDouble() * 100 >= static_cast<double>(strain->GetDefaultComputedAmount()))
            continue;
        const MonsterList next = controller->GetArea().GetRandomActiveMonsters(1);
        if (!next.empty() && next.front()->IsAlive())
            Spread(*had, monster, *next.front());
    }
    // Comes after the spreading, which still reads the plagues. When the monster's own
    // deactivation is told later, there is no entry left and nothing happens.
    MonsterDeactivated(campaign, monster);
}

void VoddekPlagueHandler::Spread(const PlagueCollection& plagues, Monster& from, Monster& to)
{
    // Asked before PlaguesOf, which adds the monster and would make the answer false for a new
    // host too.
    const bool isNewHost = !plagued.Contains(&to);
    PlagueCollection& host = PlaguesOf(to);
    plagues.CopyTo(host);
    if (!gameInstance->IsHeadless())
        ShowSpread(from, to, host, isNewHost);
}

void VoddekPlagueHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    if (const Ref<PlagueCollection> had = plagued.Get(&monster)) {
        // Taken out before Remove, so anything that this sets off no longer finds the monster
        // here. The Ref keeps the collection alive meanwhile.
        plagued.Remove(&monster);
        had->Remove();
    }
}

void VoddekPlagueHandler::HeroSlotChanged(ActiveCampaignData&, Hero& changed, FormationSlot*, FormationSlot* to)
{
    if (&changed == hero && !to)
        RemoveAll();
}

void VoddekPlagueHandler::RemoveAll()
{
    // The dictionary is emptied before the loop, so a callback during Remove can't disturb the
    // iteration.
    for (const auto& [monster, had] : std::exchange(plagued, {}))
        had->Remove();
}

// --- The third kind

void VoddekPlagueHandler::MonsterDamaged(
    ActiveCampaignData&, Monster& monster, Quad damage, Quad, IEffectSource* source, MonsterDamageCategory category)
{
    // Damage that is passed on has this category, and isn't passed on again.
    if (category == MonsterDamageCategory::Other
        || !monster.EffectKeys().HasEffect(sharesPain, ParentMode::IncludeParents))
        return;
    const EffectKeyQueryParams& query = controller->ControllerQueryParams();
    Quad share = monster.EffectKeys().GetEffectKeyValue(
        sharesPain, "amount"_sym, 1, EffectKeyCombineMode::Multiplicative, query);
    float radius = 0;
    bool hasStacks = false;
    for (const EffectKey* const key :
        monster.EffectKeys().GetEffectsByKey(sharesPain, ParentMode::IncludeParents, &query)) {
        // Several keys don't add up here: the widest radius counts, and one key with stacks is
        // enough for hasStacks.
        radius = std::max(radius, SafeRead::Float(key->Data(), "radius"_sym));
        hasStacks |= key->ParentEffect().BaseEffectKey().Stacks() != nullptr;
    }
    // For example, a combined amount of 1.25 leaves 0.25, and 200 damage then passes on 50.
    if (hasStacks) // with stacks the share is a bonus to 1
        share -= 1;
    ShowExplosion(monster);
    AttackSource* const attack = source ? source->AsAttackSource() : nullptr;
    const auto traitor = attack ? New<TraitorSource>(attack->AsHero(), attack->AsAttackDef(),
                                      attack->AsChainedAttackDef(), attack->AsHeroAttackInstance())
                                : New<TraitorSource>();
    // Damage to one monster can affect others in the list, so each is checked for life right
    // before its turn.
    for (Monster* const near : controller->GetArea().GetMonstersInRange(monster.Position(), radius))
        if (near != &monster && near->IsAlive())
            near->DamageMonster(damage * share, MonsterDamageCategory::Other, traitor, {.PopDamage = true});
}

// --- Appearance

void VoddekPlagueHandler::ShowSpread(const Monster& from, Monster& to, PlagueCollection& host, bool isNewHost) const
{
    constexpr std::int32_t flyingGraphic = 3358;
    constexpr float speed = 1000;
    if (isNewHost)
        host.SetOverlayVisible(false); // until it arrives
    const Vector2 start = from.Position() - Vector2{0, 30};
    const auto flying = New<DrawableAnimator>();
    flying->AppendActionLoadGraphic(flyingGraphic);
    flying->AppendActionSetPosition(start);
    flying->AppendActionSetParent(&controller->GetArea().MonsterLayer());
    // The target is read anew at each step, so the graphic follows a host that moves, while the
    // duration stays as computed at the start: a distance of 500 takes 0.5. The Weak lets the
    // collection go during the flight; the graphic is then hidden.
    flying->AppendActionTween(Bind(flying,
                                  [start, host = Weak<PlagueCollection>(&host)](engine::Drawable& node, float part) {
                                      const Monster* const at = host ? host->GetMonster() : nullptr;
                                      node.SetVisible(at);
                                      if (!at)
                                          return;
                                      node.SetXYUnrounded(Lerp(start, at->Position(), part));
                                      node.SetZ(node.Y() + 31);
                                  }),
        (to.Position() - start).Length() / speed);
    flying->AppendActionDrawableCallback(Bind(flying, [host = Weak<PlagueCollection>(&host)](engine::Drawable&) {
        if (host)
            host->SetOverlayVisible(true);
    }));
    flying->StartAnimation();
}

void VoddekPlagueHandler::ShowExplosion(Monster& monster)
{
    constexpr std::int32_t explosionGraphic = 2615;
    // Headless is asked first, so that no monster enters the set without an animation that takes
    // it out again. Add fails while an explosion for this monster is still playing.
    if (gameInstance->IsHeadless() || !exploding.Add(&monster))
        return;
    const auto explosion = New<DrawableAnimator>();
    explosion->AppendActionLoadGraphic(explosionGraphic);
    explosion->AppendActionSetPosition(monster.Position());
    explosion->AppendActionSetZ(monster.Z() + 1);
    explosion->AppendActionSetParent(&controller->GetArea().MonsterLayer());
    explosion->AppendActionPlayAnimationSeq(0, DrawableAnimator::PlayMode::Once);
    explosion->AppendActionDrawableCallback(
        Bind(this, [this, over = Weak<Monster>(&monster)](engine::Drawable&) { exploding.Remove(over); }));
    explosion->StartAnimation();
}

}
