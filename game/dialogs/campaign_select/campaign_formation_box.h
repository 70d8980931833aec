#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/rules/forward.h"

namespace game
{

class CampaignFormationBox : public engine::Drawable
{
public:
    // The formation as dots, with the slots that are blocked, forced or unknown. A formation of ten seats gets about as
    // wide as that.
    void Init(GameRules& rules, float width);
    float Width() const override { return size.x * ScaleX(); }
    float Height() const override { return size.y * ScaleY(); }

private:
    enum class Mark { Free, Blocked, Unknown, Forced }; // frames of a dot

    void SetMark(std::int32_t slot, Mark mark);

    std::vector<Ref<engine::Drawable>> dots; // by slot, those of larger formations too
    Vector2 size;
};

}
