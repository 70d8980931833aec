#pragma once

#include "game/battle/forward.h"
#include "game/battle/heroes/forward.h"
#include "game/console/menu/console_sections.h"
#include "game/names.h"

namespace game
{

// A part of the page that tells of a hero. Init shows another one; between it and Clear the part may follow him.
class ConsoleValdrunInfoPanel : public ConsoleSection
{
public:
    explicit ConsoleValdrunInfoPanel(std::string_view text = {});
    virtual void Init(OstvarsGameController& controller, Hero& hero) = 0;
    virtual void Clear() { }
    float Height() const override { return height; }

protected:
    static constexpr float Side = 10, TitleHeight = 55;

    struct Part {
        Drawable* node;
        float height;
    };
    static float ColumnWidth(std::int32_t width);
    // In two columns, the next always in the shorter one. Returns where they end.
    static float PlaceInColumns(std::span<const Part> parts, std::int32_t width, float top);

    Ref<engine::Drawable> title; // may be none
    float height = 0; // set by Layout
};

// Rows that are filled again in their order, so that the gamepad stays where it is.
template <class T>
class ConsoleInfoRows
{
public:
    T& Next(engine::Drawable& parent)
    {
        if (used == rows.size())
            rows.push_back(New<T>());
        const Ref<T>& row = rows[used++];
        parent.addChild(row);
        return *row;
    }
    void Restart() { used = 0; }
    void RemoveRest()
    {
        for (std::size_t i = used; i < rows.size(); ++i)
            rows[i]->RemoveFromParent();
    }
    std::span<const Ref<T>> Shown() const { return std::span(rows).first(used); }

private:
    std::vector<Ref<T>> rows;
    std::size_t used = 0;
};

}
