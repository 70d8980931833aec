#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// What a saved formation looks like: its heroes on their places, and how many familiars come along.
class FormationPreview : public engine::Drawable
{
public:
    static constexpr std::int32_t Width = 276, Height = 225;

    explicit FormationPreview(OstvarsGameController* controller);
    void Init(std::int32_t favourite);

private:
    void ShowPlaces(const FormationDef&, std::span<const std::int32_t> heroes);
    void ShowHero(std::int32_t heroID, std::size_t slot, Vector2 place);
    void ShowFamiliarCount(std::int32_t count);

    OstvarsGameController* controller;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> places; // filled anew each time
    Ref<engine::Drawable> previewText;
    Ref<engine::Drawable> noSaveText;
    Ref<engine::Drawable> familiarText;
};

}
