#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/widgets/tool_tip_data.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class PointedBanner;

enum class FeatSection { Active, Unlocked, Locked };

// A feat of a hero, and what the player can do with it: assign, remove or buy it, or learn where it comes from.
class HeroFeatDisplayItem : public engine::Drawable
{
public:
    HeroFeatDisplayItem();
    // No feat is an empty slot or, with a hero, the promise of his next one. `changed` is called after each change.
    void Init(OstvarsGameController*, HeroFeatDef*, FeatSection, Callback<void()> changed, std::int32_t heroID = -1);
    // One of several feats between which the player chooses.
    void InitSlotSelect(OstvarsGameController*, HeroFeatDef&, std::string_view buttonText, Callback<void()> selected,
        std::string_view buttonGraphic = "Button_SimpleGreen");
    virtual void Layout(std::int32_t width, std::int32_t height, float scale); // the result may be higher than `height`
    float Height() const override { return fullHeight; }

protected:
    void ButtonPress();
    void ShopButtonPress();
    void ShowFeatToolTip();
    void ShowSourceToolTip();
    void HideToolTip();

    Ref<engine::Drawable> background;
    Ref<engine::Drawable> frame;
    Ref<engine::UniformScaledGraphic> picture;
    Ref<engine::UniformScaledGraphic> lock;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> description;
    Ref<engine::DrawableButton> actionButton;
    Ref<engine::UniformScaledGraphic> gem;
    Ref<engine::DrawableButton> shopButton;
    Ref<PointedBanner> shopBanner; // the discount
    Ref<engine::UniformScaledGraphic> sourceIcon;
    HeroFeatDef* feat = nullptr;
    Vector2 size;
    float scale = 1;
    float fullHeight = 0;

private:
    void ShowFeat();
    void ShowNoFeat(std::int32_t heroID);
    void ShowLocked();
    void ShowSource(const FeatSource&);
    void ShowAction(std::string_view text, bool enabled);
    void PlaceButtons();

    void Assign();
    void AskToReplace(const HeroFeatDef& old, Callback<void()> replace);
    void Buy();

    ToolTipData toolTip;
    OstvarsGameController* controller = nullptr;
    Callback<void()> changed;
    Callback<void()> selected;
};

}
