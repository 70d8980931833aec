/*
 * Keeps the tutorial's flags, each with a count and the time it was raised, and remembers which
 * steps were completed in this session. Adding and removing change the count; the events fire only
 * when a flag appears or is really dropped. Dropping waits for a callback from the frame manager,
 * so a flag removed and added again before then is never reported as gone.
 */
#include "game/tutorial/tutorial_events.h"

#include "base/clock.h"
#include "engine/core/enter_frame_manager.h"
#include "game/battle/area.h"
#include "game/battle/monsters/monster.h"
#include "game/battle/ostvars_game_controller.h"

namespace game
{

TutorialEvents::TutorialEvents(OstvarsGameController& controller) : controller(controller) { }

void TutorialEvents::DropFlags()
{
    engine::EnterFrameManager::Instance().Remove(this);
    for (const auto& [flag, state] : flags)
        if (state.count <= 0) {
            // A copy, since "flag" refers to the entry that Remove takes out, and the event still
            // needs the name.
            const Symbol removed = flag;
            flags.Remove(removed);
            OnGameFlagRemoved(removed);
        }
}

void TutorialEvents::FireTutorialStateComplete(std::string_view name)
{
    // Noted before the event, so listeners that ask already find it.
    statesCompletedThisSession.Add(std::string(name));
    OnTutorialStateComplete(name);
}

bool TutorialEvents::WasTutorialStateCompletedThisSession(std::string_view name) const
{
    return statesCompletedThisSession.Contains(std::string(name));
}

bool TutorialEvents::AnyMonsterHalfway() const
{
    return std::ranges::any_of(controller.GetArea().ActiveMonsters(),
        [](const Ref<Monster>& monster) { return monster->GetAreaTravelledPercent() >= 0.5; });
}

void TutorialEvents::AddTutorialFlag(Symbol flag)
{
    if (Flag* known = flags.Find(flag)) {
        // The time stays that of the first raising; only ResetTutorialFlagTime renews it.
        ++known->count;
        return;
    }
    flags.Add(flag, {base::Clock::Now(), 1});
    OnGameFlagAdded(flag);
}

void TutorialEvents::RemoveTutorialFlag(Symbol flag)
{
    Flag* known = flags.Find(flag);
    if (known && --known->count <= 0)
        engine::EnterFrameManager::Instance().Add(this, Bind<&TutorialEvents::DropFlags>(this));
}

void TutorialEvents::ResetTutorialFlagTime(Symbol flag)
{
    if (Flag* known = flags.Find(flag))
        known->addedTime = base::Clock::Now();
}

double TutorialEvents::GetFlagActiveTime(Symbol flag) const
{
    const Flag* known = flags.Find(flag);
    // Milliseconds become seconds: 2500 gives 2.5. An unknown flag gives -1, below any real
    // duration.
    return known ? static_cast<double>(base::Clock::Now() - known->addedTime) / 1000 : -1;
}

}
