#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class ClickSlash : public base::Object
{
public:
    void Play(Vector2, Callback<void()> done, engine::Drawable& parent);
    ClickSkinDef* ClickDef = nullptr; // set before
};

}
