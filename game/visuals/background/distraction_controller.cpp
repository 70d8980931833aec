/*
 * Decides when distractions appear and keeps them listed until they are done. Timers, scenery
 * spots and effects all end in InitDistraction, which takes an object from the pool of its
 * definition, lists it and starts it. The way out is Distraction::Complete, whose callback,
 * Completed, unlists the object and returns it to the same pool. When timers stop, the share of
 * each delay still left is saved, and the next Init shortens its new delays by these shares.
 */
#include "game/visuals/background/distraction_controller.h"

#include "engine/core/util/looks_random.h"
#include "engine/display/node/drawable.h"
#include "engine/foundation/engine_settings.h"
#include "game/app/game_settings.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/battle/active_campaign_data.h"
#include "game/battle/active_campaign_event_dispatcher.h"
#include "game/battle/area.h"
#include "game/battle/ostvars_game_controller.h"
#include "game/defs/battle/distraction_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/user/party/user_instance_reset_handler.h"
#include "game/visuals/background/background_distraction_container.h"
#include "game/visuals/background/flying_distraction.h"
#include "game/visuals/background/ground_distraction.h"
#include "game/visuals/background/static_distraction.h"
#include "platform/input/input.h"

namespace game
{

namespace
{

constexpr platform::KeyCode SpawnKey = platform::KeyCode::PageDown; // for administrators: the next comes now

// Unused distractions by their definition, which gives their class and graphics.
class DistractionPools : public base::Object, public base::Singleton<DistractionPools>
{
public:
    using Pool = engine::ObjectPool<Distraction>;

    Pool& Of(const DistractionDef& def)
    {
        // A reference into the dictionary, so the pool made on first use is stored there for the
        // next call.
        Ref<Pool>& pool = pools[def.ID];
        if (!pool)
            pool = New<Pool>(MakerOf(def));
        return *pool;
    }

private:
    // The type is asked first, so the path counts only for those that aren't part of the
    // background. Any path other than the two for birds gives a walker.
    static Pool::Factory MakerOf(const DistractionDef& def)
    {
        if (def.Type == DistractionType::Background)
            return [] { return Ref<Distraction>(New<StaticDistraction>()); };
        const PathType path = def.AdditionalProperties.Path;
        if (path == PathType::RegularBird || path == PathType::FastBird)
            return [] { return Ref<Distraction>(New<FlyingDistraction>()); };
        return [] { return Ref<Distraction>(New<GroundDistraction>()); };
    }

    Dictionary<std::int32_t, Ref<Pool>> pools;
};

// Null for an unknown id; the callers check for it.
DistractionDef* FindDef(std::int32_t id)
{
    return OstvarsGameDataSet::Instance().GetDistractionDefByID(id);
}

}

// --- Sources

void DistractionController::Init(std::span<const BackgroundDistractionDef> withoutPlace)
{
    // Old distractions and timers must go before the new ones start. After Clear(false) the timers
    // are already empty, so StopTimers adds no shares here and just shuffles the saved ones again.
    RemoveAllDistractions();
    StopTimers();
    for (const BackgroundDistractionDef& entry : withoutPlace) {
        // A whole delay, for entries beyond the saved shares. With two shares and three entries,
        // the third waits its full time.
        float part = 1;
        if (!savedParts.empty()) {
            part = savedParts.back();
            savedParts.pop_back();
        }
        StartTimer(entry.Distraction_ID, part);
    }
    // Shares left over when there are fewer entries than before must not reach a later Init.
    savedParts.clear();
}

void DistractionController::Clear(bool clearingController)
{
    StopTimers();
    if (!clearingController)
        return; // what is on the screen stays while the heroes leave; Init removes it
    RemoveAllDistractions();
    savedParts.clear();
}

void DistractionController::StopTimers()
{
    // The list is emptied before the loop. A timer with no duration is skipped, as its share would
    // be a division by zero. With 6 of 24 seconds left the share is 0.25, which turns a new delay
    // of 40 seconds into 10.
    for (const Ref<Source>& source : std::exchange(timers, {})) {
        if (source->timer.Duration() > 0)
            savedParts.push_back(source->timer.TimeLeft() / source->timer.Duration());
        source->timer.Stop();
    }
    // Shuffles from the back, each place swapped with itself or an earlier one, so that a share
    // isn't tied to the timer it came from.
    for (std::size_t i = savedParts.size(); i > 1; --i)
        std::swap(savedParts[i - 1], savedParts[std::size_t(engine::LooksRandom().Next(0, std::int32_t(i)))]);
}

void DistractionController::StartTimer(std::int32_t id, float part)
{
    if (!FindDef(id))
        return;
    const auto source = New<Source>();
    source->ids = {id};
    timers.push_back(source);
    // The timer must be running before its time is cut, since the cut is a part of the time left.
    QueueNext(*source);
    source->timer.SetTime(source->timer.TimeLeft() * part);
}

// Picks the id now and waits as long as that definition asks. With no ids or an unknown definition
// the timer isn't started again, and the source falls silent.
void DistractionController::QueueNext(Source& source)
{
    if (source.ids.empty())
        return;
    source.nextID = source.ids[std::size_t(engine::LooksRandom().Next(0, std::int32_t(source.ids.size())))];
    if (const DistractionDef* next = FindDef(source.nextID))
        source.timer.Start(float(next->GetNextSpawnTime()), Bind(this, [this, source = Weak<Source>(&source)] {
            if (source)
                TimerDone(*source);
        }));
}

void DistractionController::TimerDone(Source& source)
{
    // Must be read first, because QueueNext overwrites it with the following id. The source goes
    // on even if InitDistraction turns this one down.
    const std::int32_t id = source.nextID;
    QueueNext(source);
    InitDistraction(id);
}

void DistractionController::AddDistractionsFromEffect(EffectKeyHandler& handler, std::vector<std::int32_t> ids)
{
    // One source per handler: a second call is ignored together with its ids. These sources are
    // kept apart from the timers, so StopTimers leaves them running until the effect is removed.
    if (effects.Contains(&handler))
        return;
    const auto source = New<Source>();
    source->ids = std::move(ids);
    effects[&handler] = source;
    QueueNext(*source);
}

void DistractionController::RemoveDistractionsFromEffect(EffectKeyHandler& handler)
{
    if (const Ref<Source>* source = effects.Find(&handler)) {
        (*source)->timer.Stop();
        // This drops the entry that the pointer above leads to, so the timer has to be stopped
        // before.
        effects.Remove(&handler);
    }
}

void DistractionController::DistractionSpotAvailable(BackgroundDistractionContainer& spot)
{
    if (!spot.Entry())
        return;
    const std::int32_t id = spot.Entry()->Distraction_ID;
    if (const DistractionDef* def = FindDef(id); def && def->ShouldSpawn())
        InitDistraction(id, &spot);
}

// --- Distractions

Distraction* DistractionController::InitDistraction(std::int32_t id, BackgroundDistractionContainer* spot)
{
    DistractionDef* const def = FindDef(id);
    OstvarsGameController& controller = parentArea.GameController();
    // Nothing comes during a cinematic or a reset, or for an unknown id; the result is then null
    // and no object has left its pool.
    if (!def || parentArea.InCinematic() || controller.GameInstance().ResetHandler().Resetting())
        return nullptr;
    const Ref<Distraction> distraction = DistractionPools::Instance().Of(*def).GetNextObject();
    // Listed before Init, since Completed ignores a distraction that isn't in the list.
    distractions.push_back(distraction);
    // One with a spot hangs in the scenery and ends when the spot scrolls off the screen. Without
    // a spot, its own class has to place it.
    if (spot) {
        spot->addChild(&distraction->Graphic());
        spot->OnScreenExit = Bind<&Distraction::Complete>(distraction.Get());
    }
    distraction->Init(parentArea, *def, Bind<&DistractionController::Completed>(this));
    controller.ActiveCampaign().EventDispatcher().FireDistractionSpawned(*distraction);
    return distraction;
}

void DistractionController::Completed(Distraction& distraction)
{
    // Keeps the object alive, as the list may hold the last other reference.
    const Ref<Distraction> done = &distraction;
    // A second Complete ends here, so the object can't be returned to its pool twice.
    if (std::erase(distractions, done) == 0)
        return;
    parentArea.GameController().ActiveCampaign().EventDispatcher().FireDistractionRemoved(*done);
    // The object will be used again, and old listeners must not hear the clicks of its next
    // appearance.
    done->OnClickedEvent = {};
    DistractionPools::Instance().Of(done->Def()).ReturnObject(done);
}

void DistractionController::RemoveAllDistractions()
{
    // Goes through a copy, because each Complete erases from the list itself.
    for (const Ref<Distraction>& distraction : std::vector(distractions))
        distraction->Complete();
}

void DistractionController::Update(float elapsed)
{
    if (GameSettings::Instance().ADMIN() && !timers.empty() && platform::Input::GetKeyDown(SpawnKey)) {
        // Turns A, B, C into B, C, A and fires A. This needs at least one timer, which the
        // condition above ensures.
        std::ranges::rotate(timers, timers.begin() + 1); // the next press brings another one
        TimerDone(*timers.back());
    }
    // The index and the extra reference keep the loop and the object valid should an Update
    // complete the distraction and shrink the list.
    for (std::size_t i = 0; i < distractions.size(); ++i)
        Ref<Distraction>(distractions[i])->Update(elapsed);
}

std::vector<Distraction*> DistractionController::OnScreen() const
{
    std::vector<Distraction*> found;
    for (const Ref<Distraction>& distraction : distractions) {
        const std::int32_t x = distraction->Graphic().ScreenX();
        // Only the horizontal place counts: on a screen 1920 wide, 1 to 1919 is on it.
        if (x >= 1 && x < engine::EngineSettings::Instance().ScreenWidth)
            found.push_back(distraction);
    }
    return found;
}

void DistractionController::ClickFirstDistraction()
{
    // The list keeps the order of arrival, so the front is the one that has been there longest.
    if (const std::vector<Distraction*> found = OnScreen(); !found.empty())
        found.front()->OnMouseClick();
}

void DistractionController::ClickRandomDistraction()
{
    if (const std::vector<Distraction*> found = OnScreen(); !found.empty())
        found[std::size_t(engine::LooksRandom().Next(0, std::int32_t(found.size())))]->OnMouseClick();
}

}
