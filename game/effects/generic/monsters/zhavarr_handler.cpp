/*
 * Runs a fight in which several heads stand in for one hidden, indestructible body. AddEffect
 * creates the heads out of the fight, and SwapHeads picks a main and a secondary one at random and
 * restarts the timer that calls it again. Heads report their deaths and revivals by callback,
 * which can bring a swap early. When none is alive, HeadKilled ends the effect, which gives the
 * body back, and then kills the body.
 */
#include "game/effects/generic/monsters/zhavarr_handler.h"

#include "engine/core/util/utils_collections.h"
#include "engine/core/util/utils_random.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/effects/core/effect.h"
#include "game/effects/generic/monsters/zhavarr_head.h"
#include "game/effects/generic/monsters/zhavarr_health_bar_handler.h"
#include "game/effects/keys/effect_key.h"

namespace game
{

void ZhavarrHandler::AddEffect()
{
    body = OstvarsObjects::GetThisAs<Monster>(EffectSource());
    ShowBody(false);
    healthBar = New<ZhavarrHealthBarHandler>();
    for (const Json* const entry : SafeRead::ListDictStrObj(Data(), "heads"_sym)) {
        const auto head = New<ZhavarrHead>();
        // A head whose monster couldn't be activated is left out, and the fight goes on with the
        // others.
        if (!head->Init(*controller, *entry, Data()))
            continue;
        heads.push_back(head);
        healthBar->AddHead(*head); // shows a death before the swap
        head->SetInactive(true);
        head->OnKilled.Add(Bind<&ZhavarrHandler::HeadKilled>(this));
        head->OnRevived.Add(Bind<&ZhavarrHandler::HeadRevived>(this));
    }
    healthBar->Show(*controller);
    // Set before SwapHeads first starts the timer, so that no swap falls due while the game's
    // timers stand still.
    swapTimer.PlayCondition = Bind<&OstvarsGameController::ShouldGameTimersRun>(controller);
    SwapHeads(true);
}

void ZhavarrHandler::RemoveEffect()
{
    swapTimer.Stop();
    std::exchange(healthBar, nullptr)->Clear();
    // These are plain pointers into heads, so they go before the heads are released.
    activeHeads.clear();
    for (const Ref<ZhavarrHead>& head : std::exchange(heads, {}))
        head->Clear();
    ShowBody(true);
}

void ZhavarrHandler::ShowBody(bool show)
{
    if (!body)
        return;
    body->SetVisible(show);
    body->SetIndestructable("zhavarr"_sym, !show);
}

ZhavarrHead* ZhavarrHandler::GetMainHead() const
{
    const auto found = std::ranges::find_if(heads, [](const ZhavarrHead* head) { return head->MainHead(); });
    return found == heads.end() ? nullptr : found->Get();
}

ZhavarrHead* ZhavarrHandler::GetSecondaryHead() const
{
    const auto found = std::ranges::find_if(heads, [](const ZhavarrHead* head) { return head->SecondaryHead(); });
    return found == heads.end() ? nullptr : found->Get();
}

std::vector<ZhavarrHead*> ZhavarrHandler::GetReadyHeads() const
{
    std::vector<ZhavarrHead*> ready;
    for (ZhavarrHead* const head : heads)
        if (head->ReadyToActivate())
            ready.push_back(head);
    return ready;
}

// A leaving head may be chosen again at once, and then only glides to its new place.
void ZhavarrHandler::SwapHeads(bool instant)
{
    for (ZhavarrHead* const leaving : {GetMainHead(), GetSecondaryHead()})
        if (leaving)
            leaving->SetInactive(false);
    // The main place is filled first: if just one head is ready, it becomes the main one.
    ActivateOne(true, instant);
    ActivateOne(false, instant);
    // Renewed only after both choices, since ActivateOne needs the heads of the previous swap to
    // tell which were already out. An empty place is kept as null.
    activeHeads = {GetMainHead(), GetSecondaryHead()};
    // An early swap starts the time anew, so the new pair gets its full turn.
    swapTimer.Start(float(SafeRead::Int(Data(), "swap_time"_sym, 10)), Bind(this, [this] { SwapHeads(false); }));
}

void ZhavarrHandler::ActivateOne(bool main, bool instant)
{
    const std::vector<ZhavarrHead*> ready = GetReadyHeads();
    if (ready.empty())
        return;
    ZhavarrHead* const chosen = engine::Utils::GetRandomElement(ready);
    chosen->SetActive(main, instant, engine::Utils::Contains(activeHeads, chosen));
}

void ZhavarrHandler::HeadKilled()
{
    if (std::ranges::any_of(heads, [](const ZhavarrHead* head) { return head->Alive(); }))
        return SwapHeads(false);
    // Both are copied because ending the effect may release this handler. The kill has to come
    // after it, as the body is indestructible until RemoveEffect has run.
    const Weak<Monster> dying = body;
    const Ref<Effect> ended = effect;
    ended->UnApplyDestroy(); // the heads go and the body shows
    if (dying)
        dying->KillMonster({.ForceKillNow = true});
}

void ZhavarrHandler::HeadRevived()
{
    // If both places are taken, the revived head waits for a later swap.
    if (!GetMainHead() || !GetSecondaryHead())
        SwapHeads(false);
}

}
