#pragma once

#include "engine/display/node/drawable.h"
#include "game/app/forward.h"
#include "game/battle/forward.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The quest and the areas of the party on the screen, in the corner where the top bar will have them; then it goes.
class ObjectiveCorner : public engine::Drawable
{
public:
    ObjectiveCorner();

private:
    void Update(float elapsed);
    void MakeParts(QuellaneGameInstance&);
    void QuestUpdated();
    void AutoProgressChanged(bool on);

    Ref<QuestObjectiveDisplay> quest;
    AreaLevelBar* areas = nullptr; // of the interface
    std::pair<Weak<AreaLevel>, std::int32_t> shown; // the party's area and the highest
};

}
