#pragma once

#include "base/subscriptions.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/defs/forward.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

// While a monster of one group is there, those of another group have effects. They get more when they hit a hero, and
// cause others when they die.
class MonsterGroupProvidesEffectsForMonsterGroup : public base::Object, public IActiveGameChange
{
public:
    explicit MonsterGroupProvidesEffectsForMonsterGroup(const Json&);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    // A missing field lets all monsters pass.
    struct Group {
        std::optional<std::vector<std::int32_t>> IDs;
        std::vector<std::int32_t> NotIDs;
        std::string Tags;
        std::string NotTags;
        bool Has(const Monster&) const;
    };
    using Effects = std::vector<Ref<Effect>>;

    void AreaChanged(ActiveCampaignData&);
    void MonsterSpawned(ActiveCampaignData&, Monster&);
    void MonsterRemoved(ActiveCampaignData&, Monster&);
    void MonsterKilled(ActiveCampaignData&, Monster&);
    void HeroAttacked(ActiveCampaignData&, Hero&, Monster&);
    void EndAll();

    Ref<Effect> MakeEffect(Monster&, EffectDef&) const;
    void AddEffects(Monster&);
    void AddEffectsOnHit(Monster&);
    void RemoveEffectsOf(Monster&);

    Group providers;
    Group receivers;
    const std::vector<Ref<EffectDef>> effects;
    const std::vector<Ref<EffectDef>> effectsOnHit;
    const std::vector<Ref<EffectDef>> effectsOnDeath;
    OstvarsGameController* controller = nullptr;
    bool providerIsThere = false;
    Dictionary<Weak<Monster>, Effects> applied;
    Dictionary<Weak<Monster>, Effects> appliedOnHit; // the lasting ones
    base::Subscriptions listen;
};

}
