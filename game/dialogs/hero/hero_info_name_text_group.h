#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

// A fact about a hero: a value over its name. Its origin is the bottom of the name.
class HeroInfoNameTextGroup : public engine::Drawable
{
public:
    static constexpr Color Ink = Color::FromHex(0x35203f), Caption = Color::FromHex(0x6f5646);

    HeroInfoNameTextGroup();
    void SetText(std::string_view value, std::string_view name);
    void SetWidth(float width) override; // long values get smaller letters
    void SetToolTip(std::string_view text) { tip.SetText(text); }

private:
    void FitValue();
    void Layout();

    Ref<engine::Drawable> toolTipArea;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> value;
    HoverTip tip;
};

}
