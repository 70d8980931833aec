#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// Leads to the chest of a hero whose time gate was open not long ago.
class TimeGateRecentValdrun : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{200, 100};

    TimeGateRecentValdrun();
    void Init(const HeroDef& hero, ChestTypeDef& chest, OstvarsGameController* controller);

private:
    void GoToShop();

    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::Drawable> name;
    Ref<engine::DrawableButton> shopButton;
    ChestTypeDef* chest = nullptr;
    OstvarsGameController* controller = nullptr;
};

}
