#pragma once

#include "base/subscriptions.h"
#include "game/defs/forward.h"
#include "game/effects/core/active_effect_key_handler.h"
#include "game/effects/forward.h"
#include "game/effects/heroes/skovval/skovval_teamwork_handler.h"
#include "game/names.h"

namespace game
{

// The help of one kobold of Skovval's crew: its effects on slots, monsters or the campaign. The ability owns it.
class SkovvalTeamworkHandler::Buff : public base::Object
{
public:
    struct Kind;

    Buff(SkovvalTeamworkHandler&, const Kind&);
    static std::vector<Ref<Buff>> MakeAll(SkovvalTeamworkHandler&);
    SkovvalKobold Kobold() const;
    Symbol AmountKey() const; // key with the amount of the effects, beside the one that describes them

    // The key's data describe the effects.
    void Begin(EffectKey&);
    void End(); // the second time nothing
    bool Active() const { return described; }
    bool IsDescribedBy(const EffectKey& key) const { return described == &key; }

private:
    struct Held {
        Weak<IEffectOwner> on;
        Ref<Effect> effect;
    };

    void GiveToSlots();
    void GiveToMonsters();
    void Give(IEffectOwner&);
    void Adjust(Effect&) const;
    Quad Amount() const;
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterGone(ActiveCampaignData&, Monster&);

    SkovvalTeamworkHandler& crew;
    const Kind& kind;
    Ref<EffectKey> described;
    std::vector<Ref<EffectDef>> effects;
    double chance = 1;
    bool spreads = false; // from Skovval, instead of lying on each slot
    std::vector<Held> held;
    base::Subscriptions listen;
};

}
