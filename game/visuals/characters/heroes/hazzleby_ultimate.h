#pragma once

#include "base/subscriptions.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/battle/monsters/monster_damage.h"
#include "game/names.h"
#include "game/visuals/characters/formation_character_animation_attack.h"

namespace game
{

// Forest animals run across the field, and hit the monsters in their way once each. Every kill heals the party; without
// any it gets temporary health. The attack ends with the stampede, and a stop ends both.
class FormationCharacterAnimationHazzlebyUltimate : public FormationCharacterAnimationAttack
{
public:
    using FormationCharacterAnimationAttack::FormationCharacterAnimationAttack;
    void Start(const AttackRun&) override;

protected:
    void Deactivate(bool finished) override;

private:
    struct Friend {
        Vector2 start;
        float seconds; // for the whole way
        Ref<engine::Drawable> node; // none in headless parties
    };

    const Json& Data() const;
    void Release();
    Ref<engine::Drawable> MakeNode(Vector2 place) const;
    void Update(float elapsed);
    Vector2 PlaceOf(const Friend&, float time) const;
    TargetInfo* FindTarget(Vector2 from, Vector2 to) const; // or none
    void Hit(TargetInfo&, Vector2 place);
    void MonsterKilled(ActiveCampaignData&, Monster&, const LastHitInfo&);
    void End();

    base::Subscriptions listen;
    std::vector<Friend> friends;
    float passed = 0;
    Dictionary<Weak<Monster>, float> lastHits;
    bool hasKilled = false;
};

}
