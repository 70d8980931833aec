#pragma once

#include "engine/display/node/display_tree.h"
#include "game/hud/forward.h"
#include "game/names.h"

namespace game
{

class DraggableUIBox : public engine::Drawable
{
public:
    DraggableUIBox(Ref<DraggableUIBoxContent>, std::string_view title, std::string_view topRightText = {},
        std::string_view topRightIcon = {}, Callback<void()> onTopRightClicked = {});
    void Init();
    void Layout(std::int32_t width, std::int32_t height);
    void SetTitle(std::string_view);
    void SetBoxPos(Vector2);
    void FadeIn();
    void FadeOut(Callback<void()>); // the owner adds and removes it
    void CloseUIBox();
    Callback<void()> OnCloseClicked;
};

}
