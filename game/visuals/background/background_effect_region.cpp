/*
 * Models a rectangle of ground that applies an effect to monsters entering it. Its shape and
 * effect come from a definition, its place from a scenery node that it may move with. Activate
 * starts the duration and, given a controller, listens for monsters that leave play; Update counts
 * the duration down, and Deactivate clears the record of who has entered.
 */
#include "game/visuals/background/background_effect_region.h"

#include "engine/display/node/drawable.h"
#include "engine/foundation/safe_read.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

BackgroundEffectRegionDef::BackgroundEffectRegionDef(const Json& data)
{
    // Anything but a dictionary keeps the defaults of the class, a region of 64 by 64.
    if (!data.AsDictionary())
        return;
    Effect = SafeRead::GetSymbol(data, "type"_sym);
    Value = SafeRead::Float(data, "value"_sym);
    Duration = SafeRead::Float(data, "duration"_sym);
    const auto number = [&](Symbol key) { return float(SafeRead::Int(data, key)); };
    Region = {number("x"_sym), number("y"_sym), number("width"_sym), number("height"_sym)};
}

// Def is never null, so the other methods use it unchecked.
BackgroundEffectRegion::BackgroundEffectRegion(Ref<BackgroundEffectRegionDef> def)
    : Def(def ? std::move(def) : New<BackgroundEffectRegionDef>())
{
}

void BackgroundEffectRegion::Activate(OstvarsGameController* controller)
{
    // While active, a repeated call neither restarts the duration nor subscribes twice.
    if (std::exchange(active, true))
        return;
    timeLeft = Def->Duration;
    if (controller)
        listen(controller->ActiveCampaign().EventDispatcher().MonsterDeactivated,
            Bind<&BackgroundEffectRegion::MonsterDeactivated>(this));
}

void BackgroundEffectRegion::Deactivate()
{
    active = false;
    monstersEntered.Clear();
    listen.Clear();
}

void BackgroundEffectRegion::MonsterDeactivated(ActiveCampaignData&, Monster& monster)
{
    // Once forgotten, a monster that returns can trigger the region again despite TriggerOnce.
    monstersEntered.Remove(&monster);
}

void BackgroundEffectRegion::Update(float elapsed)
{
    // A duration of 0 stops here each time, so such a region doesn't expire.
    if (timeLeft <= 0)
        return;
    timeLeft -= elapsed;
    if (timeLeft <= 0)
        active = false;
}

void BackgroundEffectRegion::PositionOnBackground(engine::Drawable* holder, Vector2 place, bool relative)
{
    chunkHolder = holder;
    // Stored relative to the holder: place 500 with the holder at 300 gives 200, and once the
    // holder has scrolled to 250, GetRect starts from 450.
    position = holder && !relative ? place - holder->Position() : place;
}

Rect BackgroundEffectRegion::GetRect() const
{
    Vector2 origin = position;
    if (chunkHolder && !StaticPosition)
        origin += chunkHolder->Position();
    const Rect& region = Def->Region;
    return {origin.x + region.x, origin.y + region.y, region.width, region.height};
}

Vector2 BackgroundEffectRegion::GetCenter() const
{
    const Rect rect = GetRect();
    return {rect.x + rect.width / 2, rect.y + rect.height / 2};
}

bool BackgroundEffectRegion::ContainsPoint(Vector2 point) const
{
    const Rect rect = GetRect();
    return rect.x < point.x && point.x < rect.x + rect.width && rect.y < point.y && point.y < rect.y + rect.height;
}

bool BackgroundEffectRegion::CrossesFromRight(float startX, float endX) const
{
    const Rect rect = GetRect();
    const float edge = rect.x + rect.width;
    // Starting on the edge counts, ending on it doesn't, so adjoining steps count a crossing once.
    // With the edge at 100, 105 to 100 is none, 100 to 95 is one.
    return endX < edge && edge <= startX;
}

void BackgroundEffectRegion::Entered(Monster& monster)
{
    // Add comes first so that the entry is recorded even without TriggerOnce.
    if (!monstersEntered.Add(&monster) && TriggerOnce)
        return;
    if (Def->Effect == "action"_sym)
        EnterAction(monster);
    else if (Def->Effect == "knockback"_sym)
        monster.PushBack(Def->Value);
    else if (Def->Effect == "stop_knockback"_sym && monster.InPushBack())
        monster.StopPushBack(true);
}

}
