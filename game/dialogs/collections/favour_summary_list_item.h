#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/user/completion/data_summary_handler.h"

#include <map>

namespace game
{

class LabelledProgressBar;
class SimpleSquare;

// The blessings that one favor buys: how many levels there are, and how many the player has.
struct FavorBlessings {
    ResetCurrencyDef* Favor;
    std::map<std::int32_t, CompletionSummaryData> Tiers;

    CompletionSummaryData All() const;
    bool operator==(const FavorBlessings& other) const { return Favor == other.Favor; }
};

// A favor in a list: how much of it was earned, and a bar for each tier of its blessings.
class FavourSummaryListItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    FavourSummaryListItem();
    base::Object& AsObject() override { return *this; }
    void Init(const FavorBlessings& blessings);
    void Layout(float width, float height);
    static float HeightFor(std::size_t tiers);
    bool CanBeSelected() const override { return false; } // the stick scrolls its list

private:
    Ref<SimpleSquare> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> campaign;
    Ref<engine::Drawable> earned;
    std::vector<Ref<LabelledProgressBar>> bars;
};

}
