#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_tween.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/battle/heroes/overlay_graphic.h"
#include "game/names.h"
#include "game/rules/active/choose_heroes.h"
#include "game/rules/i_active_game_change.h"

namespace game
{

class PermaDeath;

// Every so many areas the best hero is taken from the party, by kidnappers if wanted. The next one is marked.
class RemoveHeroAtArea : public base::Object, public IActiveGameChange
{
public:
    RemoveHeroAtArea(const Json&, Ref<PermaDeath>);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;

private:
    struct Kidnapper {
        Ref<engine::Drawable> Node;
        float OffsetX;
    };

    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void RemoveHeroesDue(std::int32_t completedLevel, bool kidnap);
    Hero* GetTarget() const;
    Hero* GetTargetByDPS(const std::vector<Hero*>&) const;
    Hero* GetTargetByStat(const std::vector<Hero*>&) const;
    void RemoveHeroes();
    void UpdateOverlay();
    void MarkHero(Hero*); // marks the next hero to be removed; none: no mark

    void StartKidnapping(Hero&);
    void MoveKidnappers(float x);
    void KidnappersGone();
    void RemoveKidnappers();

    const Ref<PermaDeath> permaDeath;
    const TakeableHeroes takeable;
    const std::int32_t area; // below 1: never
    const bool repeat; // at each multiple
    const Symbol removeTarget; // "highest_dps", "by_stat"
    const Symbol stat;
    const bool byHighestStat;
    const std::int32_t overlayGraphic;
    const bool kidnapHero;
    const Json kidnapping;
    std::vector<std::int32_t> removedHeroIDs;
    std::vector<Hero*> heroesToRemove;
    Hero* heroWithOverlay = nullptr;
    std::vector<Kidnapper> kidnappers;
    engine::SimpleTween kidnapperTween;
    Hero* heroBeingKidnapped = nullptr;
    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
