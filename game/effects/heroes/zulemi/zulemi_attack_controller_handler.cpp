/*
 * Steers a hero's base attacks back to monsters she has already struck, and runs a timed
 * transformation begun by her ultimate. Campaign events drive it: the start of a base attack
 * rebuilds its target list from the remembered set and then remembers the whole new list, while
 * monster and area events shrink that set. An ultimate shows the dread poses when it starts and
 * takes the form, with its effects and timer, when it ends. The form ends by timer, adventure
 * reset or the hero's death. Attacks by other heroes are ignored.
 */
#include "game/effects/heroes/zulemi/zulemi_attack_controller_handler.h"

#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/monsters/monster.h"
#include "game/defs/effects/effect_def.h"
#include "game/effects/core/effect.h"
#include "game/user/stats/user_stat_handler.h"
#include "game/visuals/characters/formation_character.h"

namespace game
{

namespace
{

constexpr float dreadTime = 15;
constexpr std::int32_t dreadSequence = 6, endOfDreadSequence = 7;

}

void ZulemiAttackControllerHandler::Init(EffectKey& key)
{
    BaseActiveEffectKeyHandler::Init(key);
    dreadDefs = EffectDef::GetEffectDefsFromJSONObjectList(Data()["form_of_dread_effets"_sym].Items());
}

void ZulemiAttackControllerHandler::AddEffect()
{
    using H = ZulemiAttackControllerHandler;
    if (!hero)
        return;
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->HeroAttackEnded, Bind<&H::AttackEnded>(this));
    listen(campaignEvents->MonsterKilled, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterGone>(this));
    listen(campaignEvents->AreaChanged, Bind<&H::AreaChanged>(this));
    listen(campaignEvents->AdventureReset, Bind<&H::AdventureReset>(this));
    listen(campaignEvents->HeroKilled, Bind<&H::HeroKilled>(this));
}

void ZulemiAttackControllerHandler::RemoveEffect()
{
    struck.Clear();
    dread.clear();
    ShowDread(false);
}

void ZulemiAttackControllerHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero)
        return;
    if (attack.IsUltimate())
        return ShowDread(true);
    MonsterTargetSource& targets = *attack.TargetSource();
    MonsterList again;
    // The set holds weak references, so a monster that no longer exists shows up here as an empty
    // entry and is left out.
    for (const Weak<Monster>& monster : struck)
        if (monster)
            again.push_back(monster);
    targets.Reset();
    targets.UpdateTargetList(again);
    // Remembered monsters that are dead or in transition are still in the list given to
    // UpdateTargetList, but are not added as targets.
    for (Monster* const monster : again)
        if (monster->IsAlive() && !monster->Transitioning())
            targets.AddManualBaseTarget(*monster, 1);
    for (Monster* const monster : targets.GetMonsters())
        struck.Add(monster);
}

void ZulemiAttackControllerHandler::AttackEnded(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (&attacker != hero || !hero->Alive())
        return;
    if (attack.IsUltimate())
        return TakeDreadForm();
    // The stat is held by reference and keeps a record: with 4 stored, hitting 6 stores 6, and a
    // later 6 changes and reports nothing.
    if (std::int32_t& most = StatHandler().ZulemiShocking; attack.HitMonsterCount() > most) {
        most = attack.HitMonsterCount();
        StatHandler().StatChanged("ZulemiShocking"_sym);
    }
}

void ZulemiAttackControllerHandler::MonsterGone(ActiveCampaignData&, Monster& monster)
{
    struck.Remove(&monster);
}

void ZulemiAttackControllerHandler::AreaChanged()
{
    struck.Clear();
}

// --- The form of dread

void ZulemiAttackControllerHandler::TakeDreadForm()
{
    // Ending the old effects first keeps a second ultimate during the form from piling a second
    // set on the first.
    EndDreadEffects();
    for (const Ref<EffectDef>& def : dreadDefs)
        dread.push_back(Begin(def, *hero, {.Source = hero}));
    ShowDread(true); // an earlier form may have ended during the attack
    StartTimer(dreadTimer, dreadTime, Bind<&ZulemiAttackControllerHandler::DreadFormEnds>(this));
}

void ZulemiAttackControllerHandler::DreadFormEnds()
{
    EndDreadEffects();
    ShowDread(false);
    // The first callback is true only while no dread timer runs and the hero lives; the second
    // restores the figure and reports one transformation.
    PlayAnimation(
        endOfDreadSequence, Bind(this, [this] { return !dreadTimer.Active() && hero->Alive(); }), Bind(this, [this] {
            if (FormationCharacter* const figure = Character())
                figure->SetNormalGraphicState();
            campaignEvents->FireThingsTransformed(1);
        }));
}

void ZulemiAttackControllerHandler::HeroKilled(ActiveCampaignData&, Hero& killed)
{
    if (&killed != hero)
        return;
    dreadTimer.Stop();
    EndDreadEffects();
    ShowDread(false);
}

void ZulemiAttackControllerHandler::AdventureReset()
{
    if (!dreadTimer.Active())
        return;
    // The timer must stop before DreadFormEnds, whose animation condition is false while
    // dreadTimer is active.
    dreadTimer.Stop();
    DreadFormEnds();
}

void ZulemiAttackControllerHandler::EndDreadEffects()
{
    for (Ref<Effect>& one : dread)
        End(one);
    dread.clear();
}

void ZulemiAttackControllerHandler::ShowDread(bool on)
{
    if (!hero)
        return;
    AnimationSequencesDef& poses = hero->AnimationFrames();
    poses.OverrideIdle = poses.OverrideWalk = poses.OverrideGetHit = on ? std::optional(dreadSequence) : std::nullopt;
}

}
