#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

class TimeGateHeroPanel;

// The open time gate with its hero in it, a text that its dialog gives it, and a button that closes it.
class TimeGateItem : public engine::Drawable
{
public:
    static constexpr Vector2 FixedSize{310, 344};

    TimeGateItem();
    void Init(const TimeGateData& gate);
    void SetText(std::string_view shown); // what stands in braces is stressed
    Callback<void()> OnCloseClicked; // the button was held for a second
    engine::DrawableButton& CloseButton() const { return *closeButton; }

private:
    void CloseClicked() { OnCloseClicked(); }
    void Dim() { gate->SetAlpha(0.7f); } // while the pointer is over it
    void Undim() { gate->SetAlpha(1); }
    void PlaceTexts();

    Ref<engine::Drawable> gate;
    Ref<engine::Drawable> figure;
    Ref<TimeGateHeroPanel> heroPanel;
    Ref<engine::UniformScaledGraphic> eventIcon;
    Ref<engine::Drawable> name;
    Ref<engine::Drawable> text;
    Ref<engine::DrawableButton> closeButton;
    Ref<engine::Drawable> holdText;
};

}
