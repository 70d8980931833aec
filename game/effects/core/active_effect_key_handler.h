#pragma once

#include "base/subscriptions.h"
#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/party_timers.h"
#include "game/defs/forward.h"
#include "game/effects/core/begun_effects.h"
#include "game/effects/forward.h"
#include "game/effects/keys/active_effect_key_handler_table.h"
#include "game/names.h"

namespace game
{

// Base of all ability handlers. Made by its key without arguments; owned by the EffectKeyHandler or the key. Order:
// Setup, Init, Add, …, Remove.
//
// Listeners, timers and effects that it begins with listen, StartTimer and Begin end with the ability, so most
// abilities need no RemoveEffect. Afterwards nothing begins. Callbacks that it has handed out otherwise, say to an
// animation, may still come: they ask Active first.
//
//     void BraveHandler::AddEffect()
//     {
//         listen(campaignEvents->MonsterKilled, Bind<&BraveHandler::MonsterKilled>(this));
//         StartTimer(pause, 5, Bind<&BraveHandler::Encourage>(this), engine::Repeat::Loop);
//     }
//     void BraveHandler::Encourage()
//     {
//         courage = Begin(courageDef, *hero, {.Amount = kills * 10});
//     }
class ActiveEffectKeyHandler : public base::Object
{
public:
    // Reads the data. Of a shared handler it runs for each target's key, AddEffect once.
    virtual void Init(EffectKey&) { }
    virtual void KeyRemoved(EffectKey&) { } // of a shared one: it no longer acts on that key's target
    virtual void UpdateEffectAmount(Quad) { } // its key's new amount
    void Setup(Effect&);
    void Add(); // a second call of Add or Remove does nothing
    void Remove();
    bool Active() const { return active; }
    // Same party. Ask it first in events of the account or of a class.
    bool IsActiveCampaignDataFromThisGameInstance(const ActiveCampaignData&) const;
    // The T that one of the hero's effect keys has brought up, or none. Never makes one. Without a query, keys of dead
    // heroes count too.
    template <class T>
    static T* GetHandler(Hero* hero, Symbol key, ParentMode parents = ParentMode::DontIncludeParents,
        const EffectKeyQueryParams* query = nullptr)
    {
        for (const Ref<ActiveEffectKeyHandler>& handler : HandlersOf(hero, key, parents, query))
            if (T* const found = dynamic_cast<T*>(handler.Get()))
                return found;
        return nullptr;
    }
    template <class T>
    static T* GetHandler(Hero* hero) // by the key that the table has for T
    {
        return GetHandler<T>(hero, ActiveEffectKeyHandlerTable::KeyOf<T>());
    }
    // The handlers that the first such key shares with the others of its EffectKeyHandler.
    static const std::vector<Ref<ActiveEffectKeyHandler>>& HandlersOf(
        Hero*, Symbol key, ParentMode, const EffectKeyQueryParams*);

protected:
    // Called strictly in turn. RemoveEffect undoes what doesn't end by itself; the rest has ended already.
    virtual void AddEffect() = 0;
    virtual void RemoveEffect() { }

    base::Subscriptions listen;
    // Counts while the party's battle runs. A loop without a time never ticks.
    void StartTimer(engine::SimpleTimer& field, float seconds, Callback<void()>, engine::Repeat = engine::Repeat::Once);
    void StartTimer(float seconds, Callback<void()>); // for a delay that nobody asks for
    // Puts an effect on somebody; none without a definition.
    Ref<Effect> Begin(EffectDef*, IEffectOwner& on, const EffectStart& = {});
    static void End(Ref<Effect>& begun); // early, and empties the field
    void RemoveWithLastKey(const EffectKey&); // for KeyRemoved, if the ability must not wait for the effect's end

    Effect* effect = nullptr; // effect whose key made this handler
    OstvarsGameController* controller = nullptr;
    Formation* formation = nullptr;
    QuellaneGameInstance* gameInstance = nullptr;
    ActiveCampaignData* activeCampaign = nullptr;
    ActiveCampaignEventDispatcher* campaignEvents = nullptr; // never none after Setup

private:
    friend BaseActiveEffectKeyHandler;
    virtual void EndWhatItBegan();

    bool active = false;
    PartyTimers timers;
    BegunEffects begun;
};

}
