#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class HeroRarityBox;
class SimpleSquare;

// The player's progress in a season.
struct SeasonData {
    std::string Name;
    std::int32_t GraphicID = 0;
    std::int32_t LevelReached = 0;
    std::int32_t RewardsClaimed = 0;
    bool IsCompleted = false;
    bool HasPass = false;
    std::vector<HeroDef*> Heroes;
    ResetCurrencyDef* Currency = nullptr;

    bool operator==(const SeasonData&) const = default;
};

// A season in a list: its figures, the favor it gave, and its heroes on the right. Nothing in the game makes one yet.
class SeasonItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    SeasonItem();
    base::Object& AsObject() override { return *this; }
    void Init(const SeasonData& season);
    void Layout(float width, float height);

private:
    Ref<SimpleSquare> background;
    Ref<engine::UniformScaledGraphic> graphic;
    Ref<engine::Drawable> title;
    Ref<engine::Drawable> description;
    Ref<engine::Drawable> heroesTitle;
    Ref<engine::UniformScaledGraphic> currency;
    Ref<engine::Drawable> earned;
    std::vector<Ref<HeroRarityBox>> heroes;
};

}
