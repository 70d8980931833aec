#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// One of those that the gamepad walks along: a card, an ultimate attack, an entry of the menu. The selected one is
// wide. While its row is in use it also grows and shines. Its row owns it, tells it its state and places it by
// TileSize().
//
// Everything on a console is measured for 1920 x 1080, and the whole panel is scaled once (see ConsoleCardPanel), so a
// tile only places its parts, in Arrange():
//
//     Door::Door() : ConsoleTile({68, 68}, 204, 1.2f), icon(AddIcon(Inside(), "door", {46, 46}, {11, 11})) { }
//     void Door::Arrange() { name->SetVisible(Selected()); }
class ConsoleTile : public engine::Drawable
{
public:
    bool Selected() const { return selected; }
    bool InUse() const { return inUse; } // selected, and its row has the gamepad
    void SetState(bool isSelected, bool rowIsInUse);
    Vector2 TileSize() const { return selected ? Vector2{wide, size.y} : size; } // when it hasn't grown
    float SpaceToGrow() const { return inUse ? TileSize().x * (growth - 1) / 2 : 0; } // on each side

protected:
    ConsoleTile(Vector2 size, float wide, float growth);
    virtual void Arrange() = 0; // after each change of its state
    engine::Drawable& Inside() const { return *inside; } // below the frame
    engine::Drawable& Frame() const { return *frame; } // gets the pointer
    engine::Drawable& Above() const { return *above; }
    void ShowFrame(bool);
    void SetHighlighted(bool); // green instead of brass, also its glow
    void SetGlow(const Color&);

private:
    void Grow(float scale);

    const Vector2 size;
    const float wide, growth;
    const Ref<engine::Drawable> grown, glow, body, inside, frame, above;
    engine::SimpleTween growing;
    float scale = 1;
    bool selected = false;
    bool inUse = false;
    bool highlighted = false;
};

}
