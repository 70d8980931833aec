#pragma once

#include "engine/core/i_gamepad_element.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "game/battle/heroes/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CollectionBoxBackground;
class HeroRarityBox;
class LabelledProgressBar;
class LockedChains;

// The look of a category's box, besides its name and progress.
struct SummaryBoxLook {
    std::int32_t IconGraphicID = -1;
    std::int32_t TitleGraphicID = -1; // in place of the name
    std::int32_t PortraitGraphicID = -1; // fills the left half, in place of the icon
    game::Hero* Hero = nullptr; // his portrait, in place of the icon
    std::string Subtitle;
    bool ShowsProgress = true;
    bool HasChains = false; // while it is locked
    bool IsGolden = false;
};

// A category as a box that opens its page. Its content comes from the category's BoxLook().
class SummaryBoxItem : public engine::Drawable, public engine::IGamepadElement
{
public:
    SummaryBoxItem();
    base::Object& AsObject() override { return *this; }
    void Init(DataSummaryHandler& category, bool premium); // forgets OnClick; then Layout
    void Layout(std::int32_t width = 0, std::int32_t height = 0); // 0 keeps it
    void SetPremiumState(bool premium);
    Callback<void()> OnClick; // not of a locked category
    DataSummaryHandler* GetCategory() const { return category; }
    float Width() const override { return size.x; }
    float Height() const override { return size.y; }

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;

private:
    void ShowPicture();
    void ShowState(bool premium);
    float PlacePicture(); // returns where it ends
    void WriteTitle(float room);
    void Clicked();
    void Entered() { Hover(true); }
    void Left() { Hover(false); }
    void Hover(bool isOver);

    Weak<DataSummaryHandler> category;
    SummaryBoxLook look;
    Ref<CollectionBoxBackground> background;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<HeroRarityBox> heroBox; // made for the first hero
    Ref<engine::Drawable> title;
    Ref<engine::UniformScaledGraphic> titleGraphic;
    Ref<LabelledProgressBar> progressBar;
    Ref<engine::Drawable> caption; // why it is locked, or the subtitle
    Ref<engine::UniformScaledGraphic> arrow;
    Ref<LockedChains> chains;
    Ref<engine::Drawable> sprigs;
    Vector2 size;
};

}
