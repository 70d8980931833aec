#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The heroes of a saved formation, small, on their places.
class FormationSavePreviewPortrait : public engine::Drawable
{
public:
    explicit FormationSavePreviewPortrait(bool useBackground = true);
    // Hero ids by slot. Without a formation that of the controller's adventure.
    void Init(OstvarsGameController* controller, std::span<const std::int32_t> heroIDs, std::int32_t familiarCount,
        FormationDef* formation = nullptr);
    // As large as fits; FormationBoundsWidth() tells how much of the box is used.
    void Layout(std::int32_t width, std::int32_t height);
    float FormationBoundsWidth() const { return bounds.x; }
    float FormationBoundsHeight() const { return bounds.y; }

private:
    struct Place {
        Vector2 location;
        Ref<engine::Drawable> spot;
        Ref<engine::UniformScaledGraphic> portrait; // none: empty
    };

    Ref<engine::Drawable> background; // or none
    std::vector<Place> places;
    Vector2 bounds;
};

}
