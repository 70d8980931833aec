#pragma once

#include "game/console/console_tile.h"

namespace game
{

// Tiles beside each other, of which the gamepad selects one.
class ConsoleRow : public engine::Drawable
{
public:
    explicit ConsoleRow(float gap) : gap(gap) { }
    virtual std::vector<ConsoleTile*> Tiles() const = 0;
    bool HasTiles() const { return !Tiles().empty(); }
    ConsoleTile* SelectedTile() const { return selected; } // or none
    // To the one beside it; false when there is none: then nothing is selected any more.
    bool ShiftItem(std::int32_t direction);
    void Enter(std::int32_t direction); // from the left selects the first, from the right the last one
    void Leave() { selected = nullptr; }
    bool Select(const engine::Drawable& tile); // false: it isn't one of them
    void Arrange(bool inUse); // shows which one is selected
    float RowWidth() const { return width; }

private:
    const float gap;
    Weak<ConsoleTile> selected;
    float width = 0;
};

}
