#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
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
class RemoveHeroAnimation;

// Takes heroes from the party whenever a countdown runs out, also while the party was away. One hero shows the time.
class RemoveHeroOnTimer : public base::Object, public IActiveGameChange
{
public:
    RemoveHeroOnTimer(const Json&, Ref<PermaDeath>);

    void ApplyEffects(OstvarsGameController&) override;
    void RemoveEffects() override;
    void CatchUpOfflineProgress(ActiveCampaignData&, std::int32_t seconds);

private:
    void AreaCompleted(ActiveCampaignData&, AreaLevel&);
    void AreasSkipped(ActiveCampaignData&, std::int32_t start, std::int32_t end, std::int32_t total);
    void TimerFinished();
    void ResetTimer();
    void StartTimer(float seconds);
    void SecondsChanged();
    void UpdateBlockingRule();
    bool BlocksAt(std::int32_t seconds) const;
    std::int32_t AdventureTime() const;

    std::vector<Hero*> GetTakeableHeroes() const;
    std::vector<Hero*> ChooseHeroes() const;
    void RemoveHeroes();
    void RemoveHeroesAtOnce(); // without an animation
    void RemoveHero(Hero&);

    void UpdateOverlay();
    void ShowTimeOn(Hero*);
    void DrawText();

    const Ref<PermaDeath> permaDeath;
    const TakeableHeroes takeable;
    const float timerDuration; // seconds
    const engine::FrameTime timeBase;
    const Symbol removeTarget; // "random", "all"
    const bool blockRemoval;
    const float blockRemovalCutoff; // the rule is in force while fewer seconds are left
    const Json blockingRule;
    bool currentlyBlockingRemoval = false;
    const std::optional<std::int32_t> resetArea; // at each multiple the time begins anew
    const Json animationDetails;
    std::vector<Ref<RemoveHeroAnimation>> animations; // one for each hero of a time, reused
    engine::SimpleTimer timer;
    float catchUpSeconds = 0; // not yet turned into removals
    std::int32_t countedSeconds = 0; // away, and counted at the start; the catch-up brings them again

    const std::int32_t overlaySlotID; // slot of the hero who shows the time
    const OverlaySource overlay;
    OverlayDef overlayDef;
    Weak<Hero> overlayHero;
    const Ref<engine::Drawable> text;
    std::int32_t shownSeconds = -1;

    OstvarsGameController* controller = nullptr;
    base::Subscriptions listen;
};

}
