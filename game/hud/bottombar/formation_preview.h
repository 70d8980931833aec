#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

class FormationSaveDialogPreview;

// A preview of a saved formation: its heroes on their places, and how many familiars come along.
class FormationPreview : public engine::Drawable
{
public:
    static constexpr std::int32_t Width = 276, Height = 225;

    explicit FormationPreview(OstvarsGameController* controller);
    void Init(std::int32_t favourite);

private:
    void ShowFamiliarCount(std::int32_t count);

    OstvarsGameController* controller;
    Ref<engine::Drawable> background;
    Ref<FormationSaveDialogPreview> places;
    Ref<engine::Drawable> previewText;
    Ref<engine::Drawable> noSaveText;
    Ref<engine::Drawable> familiarText;
};

}
