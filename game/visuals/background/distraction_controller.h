#pragma once

#include "engine/core/simple_timer.h"
#include "engine/foundation/object_pool.h"
#include "game/battle/forward.h"
#include "game/defs/battle/background_def.h"
#include "game/effects/forward.h"
#include "game/names.h"
#include "game/visuals/background/distraction.h"
#include "game/visuals/forward.h"

namespace game
{

// The distractions of an area, which owns it. They come from three sources: timers for those that the scenery names
// without a place, spots of the scenery that scroll onto the screen, and effects.
class DistractionController : public base::Object
{
public:
    explicit DistractionController(Area& area) : parentArea(area) { }
    const std::vector<Ref<Distraction>>& ActiveDistractions() const { return distractions; }
    std::vector<Distraction*> OnScreen() const;
    void ClickFirstDistraction(); // of those on the screen
    void ClickRandomDistraction(); // of those on the screen
    void AddDistractionsFromEffect(EffectKeyHandler&, std::vector<std::int32_t> ids);
    void RemoveDistractionsFromEffect(EffectKeyHandler&);
    void DistractionSpotAvailable(BackgroundDistractionContainer&);
    void Init(std::span<const BackgroundDistractionDef> withoutPlace);
    void Update(float elapsed);
    void Clear(bool clearingController); // else the next area's timers go on where these stop

private:
    // Comes again and again, one of the ids each time.
    struct Source : base::Object {
        std::vector<std::int32_t> ids;
        std::int32_t nextID = 0;
        engine::SimpleTimer timer;
    };

    Distraction* InitDistraction(std::int32_t id, BackgroundDistractionContainer* spot = nullptr);
    void Completed(Distraction&);
    void RemoveAllDistractions();
    void StopTimers();
    void StartTimer(std::int32_t id, float part);
    void TimerDone(Source&);
    void QueueNext(Source&);

    Area& parentArea;
    std::vector<Ref<Distraction>> distractions;
    std::vector<Ref<Source>> timers;
    std::vector<float> savedParts; // of the delays that were left when the timers stopped
    Dictionary<EffectKeyHandler*, Ref<Source>> effects;
};

}
