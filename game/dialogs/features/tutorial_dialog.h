#pragma once

#include "engine/display/node/display_tree.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Somebody says something, with his portrait. Its owner places it after Init.
class TutorialDialog : public engine::Drawable
{
public:
    explicit TutorialDialog(OstvarsGameController* controller);
    void Init(std::int32_t portraitGraphicID, std::string_view speaker, std::string_view words, std::int32_t width = 0,
        std::int32_t height = 0);
    void Show(bool pop);
    void Hide();
    void ShowCloseButton(float after = 0);
    bool CloseButtonShown() const;
    void CloseClicked();
    Callback<void()> OnClose;
    std::int32_t CurrentWidth() const;
    std::int32_t CurrentHeight() const;
};

}
