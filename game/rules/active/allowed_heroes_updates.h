/*
 * Declares three rule changes of the same shape: ApplyEffects subscribes to one campaign event,
 * and RemoveEffects drops the subscription. They differ in the event and in what they update.
 */
#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// Game changes that check again who may be used when something changes that a rule asks for.

class TagUpdate : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override { listen.Clear(); }

private:
    void HeroTagsChanged(ActiveCampaignData&, Hero&);
    // The handler is bound to this object, and clearing the list ends its calls. It is the only
    // state, so nothing else has to be undone.
    base::Subscriptions listen;
};

class PortraitUpdate : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override { listen.Clear(); }

private:
    void HeroSlotChanged(ActiveCampaignData&);
    base::Subscriptions listen;
};

class ILevelRestriction : public base::Object, public IActiveGameChange
{
public:
    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override { listen.Clear(); }

private:
    void HeroEnchanted(ActiveCampaignData&, Hero&);
    base::Subscriptions listen;
};

}
