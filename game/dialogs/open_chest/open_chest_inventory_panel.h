#pragma once

#include "engine/display/node/drawable.h"
#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace engine
{
class DropShadowText;
}

namespace game
{

class ChestScroll;

// The chest dialog's sidebar: the user's chests, and the ways to more. Not on consoles.
class OpenChestInventoryPanel : public engine::Drawable
{
public:
    explicit OpenChestInventoryPanel(OpenChestDialog& dialog);
    void Layout(std::int32_t width, std::int32_t height);
    void SetEnabled(bool to); // greyed while a chest is being opened
    void StartParticleSystem();
    void StopParticleSystem();
    ChestScroll& GetChestScroll() const { return *chestScroll; }
    engine::DrawableButton& CodeRedemptionButton() const { return *codeRedemptionButton; }

private:
    void SetUpParticles();

    OpenChestDialog& dialog;
    Ref<engine::Drawable> background;
    Ref<engine::Drawable> backgroundGradient;
    Ref<ParticleSystem> fireflies;
    Ref<engine::Drawable> divider;
    Ref<engine::DropShadowText> mainTitle;
    Ref<ChestScroll> chestScroll;
    Ref<engine::DrawableButton> visitShopButton;
    Ref<engine::DrawableButton> codeRedemptionButton;
};

}
