#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/display_tree.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

class InventoryButton : public engine::Drawable
{
public:
    void ShowFamiliarButton();
    void ShowSeasonButton();
    void HideSeasonButton();
    void RefreshSeasonButtonGraphic();
    void ShowInfoNotification(std::string_view, engine::DrawableButton& above);
    engine::DrawableButton& InvButton();
    engine::DrawableButton& FamiliarButton();
    engine::DrawableButton& SeasonsButton();
    FamiliarSlot* HideFamiliarSlot() const;
    float BackgroundWidth() const;
};

}
