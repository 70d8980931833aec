#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// A patron for whom a party can play, or the choice to play for none, with the progress of the campaign for him.
class PatronSelectItem : public engine::Drawable
{
public:
    PatronSelectItem();
    // Without a callback it says that this patron is active, and has no button.
    void Init(PatronDef* patron, CampaignDef* campaign, Callback<void(PatronDef*)> onActivate = {});
    void Layout(std::int32_t width, std::int32_t height); // after Init

private:
    void ActivateClicked() { onActivate(patron); }

    Ref<engine::Drawable> panel;
    Ref<engine::UniformScaledGraphic> portrait;
    Ref<engine::Drawable> activeText;
    Ref<engine::Drawable> name;
    Ref<engine::ProgressBar> progress;
    Ref<engine::DrawableButton> activateButton;
    PatronDef* patron = nullptr;
    Callback<void(PatronDef*)> onActivate;
};

}
