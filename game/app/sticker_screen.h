#pragma once

#include "engine/app/game_screen.h"
#include "engine/display/forward.h"
#include "game/battle/forward.h"
#include "game/names.h"

namespace game
{

// Heroes and monsters on a battlefield, to be dragged about. It covers the battle, which goes on.
class StickerScreen : public engine::GameScreen
{
public:
    static void Toggle(OstvarsGameController&);

    explicit StickerScreen(OstvarsGameController&);
    void Resize(std::int32_t width, std::int32_t height) override;

private:
    void CreateFigures();
    engine::Drawable& AddFigure(std::int32_t graphicID, float left);
    void Grab(engine::Drawable& figure);
    void Drag(Vector2 pointer);
    void Drop();

    const Ref<engine::Drawable> background, figures;
    const Ref<engine::Drawable> title, instruction, ageNote;
    const Ref<engine::DrawableButton> moreFigures;
    Weak<engine::Drawable> dragged;
    Vector2 grip; // from the pointer to its place
    float scale = 1;
};

}
