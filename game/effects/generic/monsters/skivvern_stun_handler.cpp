/*
 * Stuns heroes hit by one particular attack, for longer with each further hit in the same area.
 * The handlers share one SkivvernStuns from the SimContext: the first to come makes it listen, and
 * the last to go makes it stop and free everyone. HeroAttacked applies the stun and sets its time,
 * Update counts that down, and a change of area ends the stuns and forgets the counts.
 */
#include "game/effects/generic/monsters/skivvern_stun_handler.h"

#include "base/subscriptions.h"
#include "engine/core/enter_frame_manager.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/heroes/hero.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/battle/sim_context.h"
#include "game/defs/heroes/attack_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/effect.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

namespace
{

constexpr std::int32_t stunningAttack = 357;
constexpr std::int32_t stunEffect = 761;

// The stunned heroes of a party. All its handlers share them, so that it doesn't matter which one is gone first.
class SkivvernStuns : public base::Object
{
public:
    void AddHandler(OstvarsGameController& party, double first)
    {
        // Only the first handler sets the length of the first stun. A later one with another
        // amount changes nothing while any is left.
        if (handlers++ > 0)
            return;
        controller = &party;
        firstSeconds = first;
        ActiveCampaignEventDispatcher& events = party.ActiveCampaign().EventDispatcher();
        listen(events.HeroAttacked, Bind<&SkivvernStuns::HeroAttacked>(this));
        listen(events.AreaChanged, Bind<&SkivvernStuns::FreeAll>(this));
        listen(engine::EnterFrameManager::Instance(), Bind<&SkivvernStuns::Update>(this));
    }

    void RemoveHandler()
    {
        if (--handlers > 0)
            return;
        listen.Clear();
        FreeAll();
    }

private:
    // The entry outlives its stun: without an effect it still holds the count that makes the next
    // stun longer.
    struct Stun {
        Ref<Effect> effect; // none: free again
        double secondsLeft = 0;
        std::int32_t count = 0; // in this area
    };

    void HeroAttacked(ActiveCampaignData&, Hero& hero, Monster& monster, AttackDef& attack)
    {
        if (attack.ID != stunningAttack)
            return;
        // A hero who is still stunned keeps the effect and only gets a new time.
        if (!stuns[&hero].effect) {
            EffectDef* const def = OstvarsGameDataSet::Instance().GetEffectDefByID(stunEffect);
            if (!def)
                return;
            const auto effect = New<Effect>(controller, &monster, def, &hero, true);
            effect->CheckRequirementsAndApply();
            if (!effect->EffectActive() || handlers == 0)
                return effect->UnApplyDestroy(); // the hero is immune, or has killed the last skivvern in return
            stuns[&hero].effect = effect;
        }
        // Looked up only now, because applying the effect can lead to FreeAll, which would leave
        // an earlier reference dangling.
        Stun& stun = stuns[&hero];
        // The new time replaces what was left. With firstSeconds at 2, three hits in one area give
        // 2, 3 and 4 seconds, and hits during a stun count as well.
        stun.secondsLeft = firstSeconds + stun.count++;
    }

    void Update(float elapsed)
    {
        // Stuns don't run out while the game's timers stand still.
        if (!controller->ShouldGameTimersRun())
            return;
        for (auto& [hero, stun] : stuns)
            if (stun.effect && (stun.secondsLeft -= elapsed) <= 0)
                std::exchange(stun.effect, nullptr)->UnApplyDestroy();
    }

    void FreeAll()
    {
        // The whole map is taken out first, so whatever the ending effects set off finds no stuns.
        // The counts go with it, and the next stun has its first length again.
        for (const auto& [hero, stun] : std::exchange(stuns, {}))
            if (stun.effect)
                stun.effect->UnApplyDestroy();
    }

    OstvarsGameController* controller = nullptr;
    std::int32_t handlers = 0;
    double firstSeconds = 1;
    Dictionary<Weak<Hero>, Stun> stuns;
    base::Subscriptions listen;
};

}

void SkivvernStunHandler::Init(EffectKey& key)
{
    seconds = SafeRead::Double(key.Data(), "amount"_sym, 1);
}

void SkivvernStunHandler::AddEffect()
{
    controller->GetSimContext().Get<SkivvernStuns>().AddHandler(*controller, seconds);
}

void SkivvernStunHandler::RemoveEffect()
{
    controller->GetSimContext().Get<SkivvernStuns>().RemoveHandler();
}

}
