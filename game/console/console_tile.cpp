/*
 * Builds a tile from layers and animates its growth. All layers lie in one node, from back to
 * front glow, body, inside, frame and above, so scaling that node scales them together. SetState()
 * resizes the panels, lets the subclass arrange its parts and then starts, stops or keeps the
 * growth.
 */
#include "game/console/console_tile.h"

#include "engine/ui/kit.h"

namespace game
{

namespace
{

constexpr float growTime = 0.15f, glowReach = 20;

Ref<engine::Drawable> AddLayer(engine::Drawable& to)
{
    const auto layer = New<engine::Drawable>();
    to.addChild(layer);
    return layer;
}

// A positive outset reaches beyond the tile, a negative one stays within: a width of 68 with 20
// gives x = -20 and width 108, with -2 it gives x = 2 and width 64.
void Stretch(engine::Drawable& panel, Vector2 size, float outset)
{
    panel.SetPosition({-outset, -outset});
    panel.SetWidth(size.x + 2 * outset);
    panel.SetHeight(size.y + 2 * outset);
}

}

ConsoleTile::ConsoleTile(Vector2 size, float wide, float growth)
    : size(size),
      wide(wide),
      growth(growth),
      grown(AddLayer(*this)),
      glow(engine::AddPanel(*grown, "RadialGlowNineTile")),
      body(engine::AddPanel(*grown, "UI_ValdrunBG")),
      inside(AddLayer(*grown)),
      frame(engine::AddPanel(*grown, "UI_ValdrunBorder")),
      above(AddLayer(*grown))
{
    glow->SetVisible(false);
    glow->SetMouseEnabled(false); // it reaches over the neighbours
}

void ConsoleTile::SetState(bool isSelected, bool rowIsInUse)
{
    selected = isSelected;
    const bool before = std::exchange(inUse, isSelected && rowIsInUse);
    const Vector2 now = TileSize();
    Stretch(*glow, now, glowReach);
    Stretch(*body, now, -2);
    Stretch(*frame, now, 0);
    glow->SetVisible(inUse);
    SetHighlighted(highlighted);
    Arrange();
    if (!selected)
        growing.Stop();
    // A selected tile grows or shrinks smoothly from its present scale. A deselected one jumps
    // back to 1, and a repeated call with the same state leaves a running growth alone.
    if (inUse != before && selected)
        growing.Init(
            Bind<&ConsoleTile::Grow>(this), engine::SimpleTween::EaseLinear, scale, inUse ? growth : 1, growTime);
    else if (!growing.Active())
        Grow(inUse ? growth : 1);
}

// About its middle.
void ConsoleTile::Grow(float to)
{
    scale = to;
    grown->SetScale(scale);
    grown->SetXYUnrounded(TileSize() * ((1 - scale) / 2));
}

void ConsoleTile::ShowFrame(bool shown)
{
    body->SetVisible(shown);
    frame->SetVisible(shown);
}

void ConsoleTile::SetHighlighted(bool to)
{
    highlighted = to;
    frame->SetSequence((inUse ? 2 : 0) + (highlighted ? 1 : 0));
    glow->SetTint(highlighted ? Color(0.8f, 0.96f, 0.42f) : Color::White);
}

// Lasts until the next SetHighlighted(), which SetState() also calls. Arrange() runs after that,
// so a colour set there stays.
void ConsoleTile::SetGlow(const Color& color)
{
    glow->SetTint(color);
}

}
