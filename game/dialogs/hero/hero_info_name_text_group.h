#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace game
{

// A fact about a hero: a value over its name. Its origin is the bottom of the name.
class HeroInfoNameTextGroup : public engine::Drawable
{
public:
    HeroInfoNameTextGroup();
    void SetText(std::string_view value, std::string_view name);
    void SetWidth(float width) override; // long values get smaller letters
    std::string TooltipString; // empty: none

private:
    void FitValue();
    void Layout();
    void ShowToolTip();
    void HideToolTip();

    Ref<engine::Drawable> toolTipArea;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> value;
    ToolTipData toolTip;
};

}
