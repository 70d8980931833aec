#pragma once

#include "engine/display/node/display_tree.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class SeasonBuffItem : public engine::Drawable
{
public:
    void Init(SeasonBuffDef&, std::string_view font, const Color& tint);
    void Init(std::int32_t graphicID, std::string_view, std::string_view font, const Color& tint);
    void Layout(std::int32_t width, std::int32_t height = -1);
    static Ref<SeasonBuffItem> Take();
    static void GiveBack(SeasonBuffItem*);
};

}
