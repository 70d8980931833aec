#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CardHeroHolder;
template <class T>
class LabeledControl;

// A hero's portrait in its round frame, and where it stands there. Changes are seen at once, everywhere; the server
// hears of them by the button.
class PortraitItem : public engine::Drawable
{
public:
    static constexpr std::int32_t ItemWidth = 500, ItemHeight = 100;

    PortraitItem();
    void Init(HeroDef&);
    void Clear();

private:
    void OffsetChanged(engine::NumericTextField&);
    void ScaleChanged(engine::NumericTextField&);
    void ShowPortrait();
    void SaveClicked();
    void Saved(std::int32_t heroID);

    Ref<engine::Drawable> heroInfo;
    Ref<CardHeroHolder> circleHeroPortrait;
    Ref<LabeledControl<engine::NumericTextField>> portraitOffset;
    Ref<LabeledControl<engine::NumericTextField>> portraitScale;
    Ref<engine::DrawableButton> saveButton;
    HeroDef* heroDef = nullptr;
};

}
