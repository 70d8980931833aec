#pragma once

#include "engine/display/bounce_tween.h"
#include "engine/display/drawable_button.h"
#include "game/app/game_manager.h"

namespace game
{

// Everything that the display layer can do, each in a frame of its own with its name below: what one looks at after a
// change there, at several sizes of the window.
class Gallery : public GameManager
{
public:
    explicit Gallery(std::string server) : server(std::move(server)) { }

protected:
    void StartGame() override;
    void ResolutionChanged() override;

private:
    engine::Drawable& Cell(std::string_view name);

    void Sprites();
    void NineSlices();
    void Characters();
    void Masks();
    void Texts();
    void PaintedTexts();
    void FittedTexts();
    void Effects();
    void Fading();
    void Baked();
    void HitAreas();
    void Glows();
    void Palettes();
    void Figures();
    void Scenes();
    void Shapes();
    void Boxes();
    void Movements();
    void MarkHop();
    void AreaClicked(engine::Drawable& area);

    std::string server;
    base::Ref<engine::Drawable> sheet;
    engine::Drawable* hopping = nullptr;
    engine::BounceTween hop;
    std::int32_t cells = 0;
};

}
