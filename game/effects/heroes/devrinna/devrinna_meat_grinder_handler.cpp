/*
 * Handles two separate matters: her ultimate and the ground under monsters. The start of an
 * ultimate fills Hollivane's stacks and begins the effects that need Skelv, and its end takes the
 * latter away. Ground events all meet in Cover, which counts the patches of both kinds under each
 * monster and keeps the extra effects running while neither count is 0.
 */
#include "game/effects/heroes/devrinna/devrinna_meat_grinder_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/formation/formation.h"
#include "game/battle/formation/formation_slot.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/heroes/hero_def.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_stacks.h"

namespace game
{

namespace
{

// The first three are hero IDs. The last is the upgrade of Hollivane whose stacks the ultimate
// fills.
constexpr std::int32_t hollivane = 84, mendoral = 85, skelv = 94, gleeUpgrade = 6068;

}

void DevrinnaMeatGrinderHandler::AddEffect()
{
    using H = DevrinnaMeatGrinderHandler;
    // Cover relies on this too: a source that is no hero gives a null maker, which would equal a
    // null hero and pass for her own thorns.
    if (!hero)
        return;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::HeroAttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::HeroAttackEnded>(this));
    listen(campaignEvents->GroundAreaEffectAddedToMonster, Bind<&H::MonsterEntered>(this));
    listen(campaignEvents->GroundAreaEffectRemovedFromMonster, Bind<&H::MonsterLeft>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterDeactivated>(this));
}

void DevrinnaMeatGrinderHandler::RemoveEffect()
{
    grounds.Clear();
    helpedBySkelv.clear();
}

std::vector<Ref<Effect>> DevrinnaMeatGrinderHandler::BeginAll(Symbol list, IEffectOwner& on)
{
    std::vector<Ref<Effect>> begun;
    for (const Ref<EffectDef>& def : EffectDef::GetEffectDefsFromJSONObjectList(Data()[list].Items()))
        begun.push_back(Begin(def, on, {.Source = hero}));
    return begun;
}

void DevrinnaMeatGrinderHandler::EndAll(std::vector<Ref<Effect>>& begun)
{
    // The list is emptied before anything ends, so a call that comes back here finds nothing to
    // end twice.
    for (Ref<Effect>& one : std::exchange(begun, {}))
        End(one);
}

// --- Her ultimate

bool DevrinnaMeatGrinderHandler::IsUltimate(Hero& attacker, const HeroAttackInstance& attack) const
{
    return &attacker == hero && attack.IsUltimate();
}

void DevrinnaMeatGrinderHandler::HeroAttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (!IsUltimate(attacker, attack))
        return;
    const FormationSlot* const slot = formation->GetSlotByHeroID(hollivane);
    EffectStacks* const glee = slot ? slot->GetHero()->GetUpgradeEffectStacks(gleeUpgrade) : nullptr;
    // There is no value if Hollivane is absent, lacks the upgrade's stacks or has no limit on
    // them. Her stacks are then left alone.
    if (const auto most = glee ? glee->MaxStacks() : std::nullopt)
        glee->SetStackCount(static_cast<double>(*most));
    // Effects of an earlier ultimate whose end wasn't heard would otherwise be lost from the list
    // and run on beside the new ones.
    EndAll(helpedBySkelv);
    if (formation->GetSlotByHeroID(skelv))
        helpedBySkelv = BeginAll("skelv_effects"_sym, *hero);
}

void DevrinnaMeatGrinderHandler::HeroAttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (IsUltimate(attacker, attack))
        EndAll(helpedBySkelv);
}

// --- Monsters on dangerous ground

void DevrinnaMeatGrinderHandler::MonsterEntered(ActiveCampaignData&, IEffectSource* source, Monster& monster)
{
    Cover(monster, source, 1);
}

void DevrinnaMeatGrinderHandler::MonsterLeft(ActiveCampaignData&, IEffectSource* source, Monster& monster)
{
    Cover(monster, source, -1);
}

void DevrinnaMeatGrinderHandler::Cover(Monster& monster, IEffectSource* source, std::int32_t change)
{
    const Hero* const maker = OstvarsObjects::GetThisAs<Hero>(source);
    const bool isGrease = maker && maker->Def().ID == mendoral;
    if (!isGrease && maker != hero)
        return;
    // Effects begun below can kill the monster, so it is held weakly and its entry looked up again
    // afterwards instead of using "ground".
    const Weak<Monster> covered = &monster;
    Ground& ground = grounds[covered];
    std::int32_t& count = isGrease ? ground.Grease : ground.Thorns;
    // A monster may leave ground that it entered before the ability listened. Without the lower
    // bound the count would be -1 and the next entry would bring it only to 0.
    count = std::max(0, count + change);
    // One call changes one count, so both can't reach 0 together: the branch below has ended the
    // effects before the entry is dropped.
    if (ground.Grease == 0 && ground.Thorns == 0) {
        grounds.Remove(covered);
    } else if (ground.Grease == 0 || ground.Thorns == 0) {
        // One kind of ground alone isn't enough. With two patches of thorns and one of grease,
        // losing one thorn patch changes nothing, but losing the grease ends the effects.
        EndAll(ground.Effects);
    } else if (ground.Effects.empty()) {
        const std::vector<Ref<Effect>> begun = BeginAll("area_effects_3"_sym, monster);
        if (Ground* const left = grounds.Find(covered)) // none if they have killed the monster or ended the ability
            left->Effects = begun;
    }
}

void DevrinnaMeatGrinderHandler::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // If the monster's ground is reported as left only after this, Cover makes a new entry, holds
    // its count at 0 and removes it again.
    grounds.Remove(&monster);
}

}
