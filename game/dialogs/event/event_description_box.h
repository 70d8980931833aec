#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"

namespace game
{

// A framed text, and in small letters what it is about.
class EventDescriptionBox : public engine::Drawable
{
public:
    explicit EventDescriptionBox(Vector2 size);
    void Init(std::string_view text, std::string_view title);

private:
    const Vector2 size;
    Ref<engine::Drawable> text;
    Ref<engine::Drawable> title;
};

}
