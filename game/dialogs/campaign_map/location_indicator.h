#pragma once

#include "engine/core/simple_tween.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/app/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/campaign_map/forward.h"
#include "game/names.h"

namespace game
{

// A place on a map. The marks round it are the adventures that are still to be done there; a flag says that there are
// none. Above it are the rewards that are worth the way.
class LocationIndicator : public engine::Drawable, public engine::IGamepadElement
{
public:
    LocationIndicator();
    base::Object& AsObject() override { return *this; }

    void Init(engine::Drawable& place); // steps into its place on the map, and takes it in
    const std::string& LocationName() const { return name; }
    Callback<void(std::string_view location)> OnClicked;

    void Show(QuellaneGameInstance&, std::vector<AdventureDef*> adventuresHere);
    void Hide();
    void Reveal(Callback<void()> done); // fades in

    bool GamepadSelected() const { return gamepadSelected; }
    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    // No ring: it would cross out the place's name, and the picture has a light of its own.
    const engine::Drawable* RingedPart() const override { return noRing; }

private:
    void Clicked();
    void ShowMarks(QuellaneGameInstance&, std::span<AdventureDef* const>);
    void ShowRewards(QuellaneGameInstance&, std::span<AdventureDef* const>);
    void MoveArrow(float by);
    void ArrowMoved(float to);

    std::string name;
    Ref<engine::Drawable> node; // of the map's graphic
    std::array<Ref<engine::Drawable>, 20> marks; // in a circle
    Ref<engine::Drawable> flag;
    Ref<CampaignMapRewardIndicator> rewards;
    Ref<engine::Drawable> arrow; // over the one that the gamepad has selected
    const Ref<engine::Drawable> noRing;
    bool gamepadSelected = false;
    engine::SimpleTween fadeIn;
    engine::SimpleTween arrowTween;
};

}
