#pragma once

#include "engine/display/drawable_button.h"
#include "game/names.h"

namespace game
{

// Chooses a favourite's number for a new save; 0 stands for none.
class FormationSaveStar : public engine::DrawableButton
{
public:
    enum class StarState { Empty, Occupied, Selected };
    static constexpr std::int32_t Size = 36;

    explicit FormationSaveStar(std::int32_t number);
    std::int32_t Number() const { return number; }
    StarState State() const { return state; }
    void SwitchState(StarState to);

private:
    const std::int32_t number;
    StarState state = StarState::Empty;
};

}
