#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace engine
{
class TextField;
}

namespace game
{

// An area that the player types. A number outside the limits is replaced by the last valid one.
class AreaField : public engine::Drawable
{
public:
    explicit AreaField(std::int32_t digits);
    void Init(std::int32_t area, std::int32_t least, std::int32_t most);
    void Layout(float width, float height);
    void StopTyping(); // accepts the present text
    Callback<void(std::int32_t area)> OnChanged; // by the player

private:
    void Typed();

    Ref<engine::TextField> field;
    std::int32_t area = 0;
    std::int32_t least = 0;
    std::int32_t most = 0;
};

}
