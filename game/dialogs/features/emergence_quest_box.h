#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The daily quest of an emergence event, and how those of the other days went.
class EmergenceQuestBox : public engine::Drawable
{
public:
    EmergenceQuestBox();
    void Init(SpecialEventHandler&);
    void Refresh(SpecialEventHandler&);
    void Update(float elapsed); // the bar grows
    void ToggleTracked();
    std::int32_t GemsForEachQuest() const { return reward; }
    std::int32_t QuestsCompleted() const { return completed; }

    static constexpr Vector2 size{400, 176};

private:
    struct Day {
        Ref<engine::Drawable> frame;
        Ref<engine::Drawable> number;
        Ref<engine::UniformScaledGraphic> mark;
    };

    void ShowQuest(ChallengeDef* quest);
    void ShowDay(const Day& shown, std::int32_t day, const SpecialEventHandler&, bool isCompleted);

    Ref<engine::Drawable> rewardText;
    Ref<engine::UniformScaledGraphic> gem;
    Ref<engine::Drawable> description;
    Ref<engine::ProgressBar> bar;
    Ref<TrackChallengeToggle> tracker;
    Ref<engine::Drawable> tick; // of a completed quest, in the tracker's place
    std::vector<Day> days; // as many as have room, with today's among them
    std::int32_t firstDay = 0; // of these; the event begins with 0
    std::int32_t shownQuest = 0;
    std::int32_t reward = 0;
    std::int32_t completed = 0;
};

}
