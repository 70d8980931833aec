/*
 * Runs a circle on the ground from Begin to End. EnterFrameManager calls Update, which ages the
 * patch, sets the alpha of its graphics, has the derived class look at the monsters when the
 * interval is over, and scrolls. GraphicsCenter has to be called before Begin, since Scroll goes
 * on from the graphicsCenter it sets. End stops the calls, lets the scenery go on, and has the
 * derived class take back what it gave.
 */
#include "game/visuals/ground/ground_patch.h"

#include "engine/core/enter_frame_manager.h"
#include "engine/display/play_with_callback.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/formation/formation.h"
#include "game/battle/game_play_area_rect.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/visuals/background/paralax_background.h"

namespace game
{

using engine::Drawable;
using engine::EnterFrameManager;

namespace
{

constexpr float fadeInTime = 0.1f, fadeOutTime = 0.25f;
constexpr float leftEnd = 100; // scrolled so far, it fades

}

Vector2 GroundPatch::GraphicsCenter(OstvarsGameController& party, const Place& place)
{
    graphicsCenter = place.Center;
    groundTop = static_cast<float>(party.PlayAreaRect().GetRandomSpawnY(0.15f, 0.15f));
    // With the edge at 300 and a radius of 100, a centre at y 320 would reach up to 220, so y
    // becomes 350.
    if (graphicsCenter.y - place.Radius < groundTop)
        graphicsCenter.y = groundTop + place.Radius * 0.5f;
    return graphicsCenter;
}

void GroundPatch::Begin(OstvarsGameController& party, const Place& place)
{
    controller = &party;
    center = place.Center;
    radius = place.Radius;
    seconds = place.Seconds;
    interval = place.Interval;
    // LevelChanged only sets the age to its end; the next Update then calls End, outside the
    // event.
    listen(party.ActiveCampaign().EventDispatcher().AreaChanged, Bind<&GroundPatch::LevelChanged>(this));
    EnterFrameManager::Instance().Add(this, Bind<&GroundPatch::Update>(this));
}

void GroundPatch::Update(float elapsed)
{
    if (!controller->Inited())
        return End();
    age += elapsed;
    for (const Ref<Drawable>& graphic : graphics)
        graphic->SetAlpha(Alpha());
    untilNextLook -= elapsed;
    if (untilNextLook <= 0) {
        // Adding keeps the overshoot: at interval 0.5, a rest of -0.03 becomes 0.47, so the looks
        // don't drift.
        untilNextLook += interval;
        LookAtMonsters();
    }
    if (controller->GetArea().Active())
        Scroll(controller->GetArea().GetParalaxBackground().Speed() * elapsed);
    // Stays last, since the patch may be gone after End.
    if (age >= seconds)
        End();
}

void GroundPatch::Scroll(float by)
{
    graphicsCenter.x -= by;
    center = graphicsCenter;
    for (const Ref<Drawable>& graphic : graphics)
        graphic->SetXYUnrounded(graphic->X() - by, graphic->Y());
    // Leaves just the time to fade out: of 5 seconds, the age jumps to 4.75. The max keeps a patch
    // that is already fading from growing younger.
    if (center.x < leftEnd)
        age = std::max(age, seconds - fadeOutTime);
    const Rect party = controller->GetFormation().FormationBounds();
    if (center.x - radius <= party.x + party.width)
        controller->GetArea().GetParalaxBackground().Pause(pauseKey);
}

float GroundPatch::Alpha() const
{
    if (age <= fadeInTime) {
        const float part = age / fadeInTime;
        return part < 0.5f ? 2 * part * part : 1 - 0.5f * std::pow(2 - 2 * part, 1.6f);
    }
    return std::clamp((seconds - age) / fadeOutTime, 0.f, 1.f);
}

void GroundPatch::End()
{
    // Removing it from the manager may drop the last other reference, and the lines below still
    // need the patch.
    const Ref<GroundPatch> whileEnding = this;
    EnterFrameManager::Instance().Remove(this);
    listen.Clear();
    controller->GetArea().GetParalaxBackground().Resume(pauseKey);
    Ended();
    // Remove erases from graphics, so a loop over the list would break.
    while (!graphics.empty())
        Remove(*graphics.back());
}

// --- Graphics

Drawable& GroundPatch::AddGraphic(std::string_view name, Drawable& layer, Vector2 place)
{
    Drawable& graphic = *graphics.emplace_back(Drawable::GetPoolDrawable());
    graphic.LoadFromGraphicName(name);
    graphic.SetMouseEnabled(false);
    graphic.SetFlattenedAlpha(true);
    graphic.SetAlpha(0);
    graphic.SetXYUnrounded(place);
    layer.addChild(&graphic);
    return graphic;
}

void GroundPatch::PlayAndRemove(Drawable& graphic)
{
    engine::PlayWithCallback::Play(graphic, 0, Bind(this, [this, graphic = Weak<Drawable>(&graphic)] {
        // End may have removed the graphic before its sequence is over.
        if (graphic)
            Remove(*graphic);
    }));
}

void GroundPatch::Remove(Drawable& graphic)
{
    // Holds the graphic while erase drops the reference in the list. Only one that was still
    // listed goes back to the pool, so none is returned twice.
    const Ref<Drawable> removed = &graphic;
    if (std::erase(graphics, removed) > 0)
        Drawable::ReturnPoolDrawable(removed);
}

}
