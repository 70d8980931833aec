/*
 * Declares the entry for one feat on a hero's page, which is drawn like other drawables and can be
 * selected with a gamepad. A new entry has no feat yet, so Init has to supply one.
 */
#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/hover_tip.h"

namespace game
{

class Checkmark;
class SimpleSquare;

// A feat on its hero's page.
class FeatListing : public engine::Drawable, public engine::IGamepadElement
{
public:
    FeatListing();
    base::Object& AsObject() override { return *this; }
    void Init(HeroFeatDef& feat);
    void Layout(float width, float height);

    bool OnGamepadSelectionChanged(bool selected) override; // shows its card

private:
    void Describe(ToolTipData& toolTip);

    // Starts as null and does not own the definition, which must outlive the entry.
    HeroFeatDef* feat = nullptr;
    Ref<SimpleSquare> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<Checkmark> checkmark;
    HoverTip tip;
};

}
