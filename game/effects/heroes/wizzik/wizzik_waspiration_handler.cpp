/*
 * Marks monsters that he attacks and turns every few kills of marked ones into a timed stack of a
 * randomly drawn buff. AttackStarted and MonsterHit fill the list of marked monsters,
 * MonsterKilled counts those on it, and MonsterLeaves clears them away. Each stack has its own
 * timer in secondsLeft, and Update sets a buff's stacks to the number of timers still running.
 */
#include "game/effects/heroes/wizzik/wizzik_waspiration_handler.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/heroes/hero_attack_instance.h"
#include "game/battle/heroes/monster_target.h"
#include "game/battle/heroes/monster_target_source.h"
#include "game/battle/heroes/target_info.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"

namespace game
{

WizzikWaspirationHandler::WizzikWaspirationHandler()
{
    overlay.GraphicID = 5509;
    overlay.OffsetY = -80;
}

void WizzikWaspirationHandler::AddEffect()
{
    using H = WizzikWaspirationHandler;
    if (!hero)
        return;
    kills = 0;
    std::vector<std::int32_t> effects = SafeRead::ListInt(Data(), "effect_ids"_sym);
    // A list that is present but empty is kept as it is: there are no buffs then, and kills are
    // not counted.
    if (!Data().Has("effect_ids"_sym))
        effects = {347, 348, 349};
    for (const std::int32_t id : effects)
        AddBuff(OstvarsGameDataSet::Instance().GetEffectDefByID(id));
    // One list of timers for each buff, under the same index, so the buffs must be added first.
    secondsLeft.assign(buffs.size(), {});
    listen(campaignEvents->HeroAttackStarted, Bind<&H::AttackStarted>(this));
    listen(campaignEvents->AttemptingMonsterHit, Bind<&H::MonsterHit>(this));
    listen(campaignEvents->MonsterKilledPreDeactivate, Bind<&H::MonsterKilled>(this));
    listen(campaignEvents->MonsterDeactivated, Bind<&H::MonsterLeaves>(this));
    listen(engine::EnterFrameManager::Instance(), Bind<&H::Update>(this));
}

void WizzikWaspirationHandler::RemoveEffect()
{
    WizzikWasps::RemoveEffect();
    for (const auto& [monster, isShown] : std::exchange(wasped, {}))
        if (monster && isShown)
            monster->RemoveOverlay(overlay, false);
}

// --- Wasps on monsters

bool WizzikWaspirationHandler::Counts(const Hero& attacker) const
{
    // Heroes beside him count only while he is in spirit form.
    return &attacker == hero || (hero->CheckHasEffect("wizzik_spirit"_sym, false) && IsBesideHim(attacker));
}

void WizzikWaspirationHandler::AttackStarted(ActiveCampaignData&, Hero& attacker, HeroAttackInstance& attack)
{
    if (!controller->Inited() || !attack.TargetSource() || !Counts(attacker))
        return;
    for (const Ref<TargetInfo>& target : attack.TargetSource()->Targets())
        if (Monster* const monster = target->Target ? target->Target->GetMonster() : nullptr;
            monster && target->DamageModifier > 0 && monster->IsAlive() && monster->Active())
            wasped.Add(monster, false);
}

void WizzikWaspirationHandler::MonsterHit(ActiveCampaignData&, Hero& attacker, Monster& monster)
{
    if (!controller->Inited() || !monster.IsAlive() || !monster.Active() || !Counts(attacker))
        return;
    // Also enters a monster that was not marked before. The exchange gives each one a single
    // overlay, however often it is hit.
    if (!std::exchange(wasped[&monster], true))
        monster.AddOverlay(overlay);
}

void WizzikWaspirationHandler::MonsterLeaves(ActiveCampaignData&, Monster& monster)
{
    // Read before the entry goes, as it tells whether there is an overlay to take off.
    const bool isShown = wasped.Get(&monster);
    wasped.Remove(&monster);
    if (isShown)
        monster.RemoveOverlay(overlay, false);
}

void WizzikWaspirationHandler::MonsterKilled(ActiveCampaignData&, Monster& monster)
{
    if (!wasped.Contains(&monster) || buffs.empty())
        return;
    // With a count of 4, the fourth kill gives a stack and the count starts again. A setting of 0
    // or less acts as 1, a stack for each kill.
    if (++kills >= std::max(1, SafeRead::Int(Data(), "kill_count"_sym, 4))) {
        kills = 0;
        AddStack();
    }
    effect->FireDescriptionUpdated();
}

// --- Buffs

void WizzikWaspirationHandler::AddStack()
{
    const auto index = static_cast<std::size_t>(engine::Utils::GetRandom(0, static_cast<std::int32_t>(buffs.size())));
    // Drawing a full buff gives nothing; there is no second draw, and the kills are spent.
    if (buffs[index]->IsFull())
        return;
    // The timer and the stack must be added together, since Update takes the stacks from the
    // number of timers.
    secondsLeft[index].push_back(std::max(1.f, SafeRead::Float(Data(), "time"_sym, 30)));
    buffs[index]->SetStacks(buffs[index]->Stacks() + 1);
    ShowTime(index);
}

void WizzikWaspirationHandler::Update(float elapsed)
{
    if (!controller->ShouldGameTimersRun())
        return;
    for (std::size_t i = 0; i < buffs.size(); ++i) {
        // Its stacks were already set to 0 in the pass that removed the last timer.
        if (secondsLeft[i].empty())
            continue;
        for (float& left : secondsLeft[i])
            left -= elapsed;
        // Timers of 0.01 and 12.5 seconds after a frame of 0.02 leave one, so the buff drops from
        // 2 stacks to 1.
        std::erase_if(secondsLeft[i], [](float left) { return left <= 0; });
        buffs[i]->SetStacks(static_cast<std::int32_t>(secondsLeft[i].size()));
        ShowTime(i);
    }
}

void WizzikWaspirationHandler::ShowTime(std::size_t index) const
{
    const std::vector<float>& left = secondsLeft[index];
    // The stack that ends first, in whole seconds: 12.9 and 5.7 show 5.
    const std::int32_t next = left.empty() ? 0 : static_cast<std::int32_t>(*std::ranges::min_element(left));
    Effect& buff = buffs[index]->GetEffect();
    Json& shown = buff.CustomDescriptionData();
    // Update comes here every frame; the description is renewed only when the second or the number
    // of stacks has changed.
    if (buff.TimeRemaining() == next && shown.Read("wasp_effect_stacks"_sym, 0) == buffs[index]->Stacks())
        return;
    shown.Set("wasp_effect_stacks"_sym, buffs[index]->Stacks());
    buff.SetTimeRemainingOverride(next);
    buff.FireDescriptionUpdated();
}

}
