#pragma once

#include "base/subscriptions.h"
#include "engine/core/simple_timer.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"
#include "game/visuals/movement/line_movement.h"

namespace game
{

// One of Zhavarr's heads, a monster that only fights from time to time. Else it is away from the screen and heals, or
// comes back to life. It is slid in and out, and can only be hurt between that. Owned by the ZhavarrHandler.
class ZhavarrHead : public base::Object
{
public:
    // `entry` is its own part of the effect's data. False if the area takes no such monster.
    bool Init(OstvarsGameController&, const Json& entry, const Json& effectData);
    void SetActive(bool main, bool instant, bool wasActive);
    void SetInactive(bool instant, Callback<void()> onFinish = {});
    void Clear(); // takes the monster away

    const Json& Data() const { return data; }
    Monster* GetMonster() const { return monster; } // none once it is gone
    bool Alive() const;
    bool MainHead() const { return !inactive && !secondary; }
    bool SecondaryHead() const { return !inactive && secondary; }
    bool ReadyToActivate() const { return inactive && Alive(); }
    float HealPercent() const; // of the time until it is healed, 0 to 1

    Event<void()> OnActivated;
    Event<void()> OnInactivated;
    Event<void()> OnDamaged;
    Event<void()> OnKilled; // after the head has slid away
    Event<void()> OnRevived;
    Event<void()> OnHealed; // revived, too
    Event<void()> OnStopHealing;
    Event<void()> OnHealPercentChanged;

private:
    void StartHealTimer();
    void StopHealTimer();
    void Heal();
    void UpdatePosition();
    void HasLeft();
    void HasCome();
    void MonsterDamaged(ActiveCampaignData&, Monster&);
    void MonsterKilled();
    void Deactivated(Monster&);

    OstvarsGameController* controller = nullptr;
    Json data;
    Weak<Monster> monster;
    Vector2 place;
    bool inactive = false;
    bool secondary = false;
    float awayBy = 0; // x
    Vector2 secondaryOffset;
    float moveTime = 0; // seconds
    std::int32_t aliveHealTime = 0; // seconds
    std::int32_t deadHealTime = 0; // seconds
    double aliveHealShare = 0; // 1 is all
    double deadHealShare = 0;
    LineMovement inactiveMovement{true}; // offsets from its place
    LineMovement secondaryMovement{true};
    Callback<void()> onFinishInactive;
    engine::SimpleTimer healTimer;
    base::Subscriptions listen;
};

}
