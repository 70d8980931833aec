#pragma once

#include "game/app/forward.h"
#include "game/battle/formation/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"

namespace game
{

// Base of all ability handlers. Made by its key without arguments; owned by the EffectKeyHandler or the key. Order:
// Setup, Init, Add, …, Remove.
class ActiveEffectKeyHandler : public base::Object
{
public:
    // Reads the data. Of a shared handler it runs for each target's key, AddEffect once.
    virtual void Init(EffectKey&);
    virtual void UpdateEffectAmount(Quad); // its key's new amount; nothing in the base
    void Setup(OstvarsGameController&);
    void Add();
    void Remove();
    bool Active() const;
    // Same party. Ask it first in events of the account or of a class.
    bool IsActiveCampaignDataFromThisGameInstance(const ActiveCampaignData&) const;
    // The hero's running T; none without hero or key, never makes one. For every X.GetHandler(hero),
    // hero.GetActiveEffectKeyHandler, "the handler of the hero's key …".
    template <class T>
    static T* GetHandler(Hero*);
    // None: with dead heroes' keys.
    template <class T>
    static T* GetHandler(
        Hero*, Symbol key, ParentMode = ParentMode::DontIncludeParents, const EffectKeyQueryParams* = nullptr);

protected:
    virtual void AddEffect() = 0;
    // Strictly in turn; RemoveEffect undoes all: events, frame callbacks, timers, effects.
    virtual void RemoveEffect() = 0;
    OstvarsGameController* controller = nullptr;
    Formation* formation = nullptr;
    QuellaneGameInstance* gameInstance = nullptr;
    ActiveCampaignData* activeCampaign = nullptr;
    ActiveCampaignEventDispatcher* campaignEvents = nullptr; // never none after Setup
};

}
