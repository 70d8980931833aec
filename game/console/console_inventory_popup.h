/*
 * Declares a popup whose rows are made once and refilled by Init, so showing it again creates no
 * new children.
 */
#pragma once

#include "game/battle/forward.h"
#include "game/console/fading_popup.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The party's possessions, a few lines below the top bar. UIController adds and places it.
class ConsoleInventoryPopup : public FadingPopup
{
public:
    static constexpr std::int32_t MaxRows = 5;

    ConsoleInventoryPopup();
    void Init(OstvarsGameController&);
    void Layout() { FitScreen(); }
    float Width() const override;

private:
    struct Row {
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> text;
    };
    // Returns the row's icon, which still needs its graphic.
    engine::UniformScaledGraphic& AddRow(std::int64_t count, std::string_view one, std::string_view many);
    engine::UniformScaledGraphic& AddRow(std::string_view text);
    void AddArea(OstvarsGameController&);
    void AddChests();

    std::array<Row, MaxRows> rows;
    // Lines added by the last Init; cap it at MaxRows before using it as an index.
    std::size_t shown = 0;
};

}
