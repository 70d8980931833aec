#pragma once

#include "engine/display/node/drawable.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"

namespace game
{

// A hero's health and, behind it, the shield that is lost first.
class HeroInfoHealthBox : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{290, 30};

    HeroInfoHealthBox();
    void Init(Hero*); // none changes nothing
    const std::string& ShownText() const { return text->Text(); }

private:
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> shield;
    Ref<engine::Drawable> health;
    Ref<engine::Drawable> text;
};

}
