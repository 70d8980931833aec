#pragma once

#include "base/subscriptions.h"
#include "engine/display/drawable_animator.h"
#include "game/battle/formation/forward.h"
#include "game/battle/monsters/specials/monster_special_attack_handler.h"
#include "game/names.h"

namespace game
{

// Flings a hero into the background. The attack ends with the fling, but he comes back only with the next area.
// Meanwhile the handler may fling others, also of another party.
class MonsterSpecialAttackPuppeteersLash : public MonsterSpecialAttackHandler
{
public:
    MonsterSpecialAttackPuppeteersLash();
    bool ActivateMelee(const Json& details) override;
    bool ActivateRanged(const Json& details, Projectile&) override { return ActivateMelee(details); }
    void Cancel() override { Finish(); }

private:
    void SetupAnimation(const Json& details);
    void RemoveAndBlockTarget();
    void AreaChanged(ActiveCampaignData&);
    void Finish();
    void ReturnHeroes(OstvarsGameController& party);

    const Ref<engine::DrawableAnimator> heroAnimator; // of a copy of the hero
    struct RemovedHero {
        Weak<Hero> hero;
        FormationSlot* slot; // the slot that he left
        OstvarsGameController* party;
    };
    std::vector<RemovedHero> removedHeroes;
    base::Subscriptions listen;
};

}
