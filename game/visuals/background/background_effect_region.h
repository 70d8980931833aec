#pragma once

#include "base/subscriptions.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Shared by regions.
class BackgroundEffectRegionDef : public base::Object
{
public:
    explicit BackgroundEffectRegionDef(const Json& = {});
    // "speed_multiplier" and "walk_around" act while a monster is inside; "action", "knockback" and "stop_knockback"
    // when it walks in.
    Symbol Effect = "speed_multiplier"_sym;
    float Value = 0;
    float Duration = 0; // 0: until removed
    Rect Region{0, 0, 64, 64}; // relative
    bool PauseBackground = false;
};

// A piece of ground that acts on monsters. It scrolls along, unless StaticPosition is set. The scenery owns it while it
// is there.
class BackgroundEffectRegion : public base::Object
{
public:
    explicit BackgroundEffectRegion(Ref<BackgroundEffectRegionDef> = {});
    const Ref<BackgroundEffectRegionDef> Def;
    Callback<void(Monster&)> EnterAction;
    bool TriggerOnce = false; // for each monster
    bool StaticPosition = false;
    bool Active() const { return active; }
    void Entered(Monster&);
    Vector2 GetCenter() const;
    Rect GetRect() const; // on the battlefield
    bool ContainsPoint(Vector2) const;
    bool CrossesFromRight(float startX, float endX) const;

    // For the scenery
    void Activate(OstvarsGameController*);
    void Deactivate();
    void Update(float elapsed); // ends it after its duration
    void PositionOnBackground(engine::Drawable* chunkHolder, Vector2, bool relative);

private:
    void MonsterDeactivated(ActiveCampaignData&, Monster&);

    base::Subscriptions listen;
    Set<Weak<Monster>> monstersEntered;
    Ref<engine::Drawable> chunkHolder; // scenery that the region moves with, or none
    Vector2 position;
    float timeLeft = 0;
    bool active = false;
};

}
