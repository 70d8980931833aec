#pragma once

#include "base/object.h"
#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

// The bar owns the boxes; keep a Weak.
class ActiveBuffsBar2 : public engine::Drawable
{
public:
    // Always another one.
    ActiveBuffBox& AddBuffBox(BuffBoxKey, Callback<void(ActiveBuffBox&)> init = {}, base::Object* owner = nullptr);
    void RemoveBuffBox(ActiveBuffBox*, base::Object* owner = nullptr); // only with the owner that added it
    void RemoveBuffBox(BuffBoxKey, base::Object* owner = nullptr);
    ActiveBuffBox* FindBuffBox(BuffBoxKey) const;
    std::vector<ActiveBuffBox*> GetAllBuffBoxes() const;
    Vector2 GetBuffTargetPosition(BuffBoxKey) const;
    Event<void()> OnBuffBoxesUpdated;
};

}
