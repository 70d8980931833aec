#pragma once

#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/dialogs/dialog.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class EventDescriptionBox;
class EventSpotlightPanel;

// Presents the hero of an event's latest year with a film, once after the game has loaded.
class HeroSpotlightDialog : public engine::Dialog
{
public:
    explicit HeroSpotlightDialog(engine::Drawable* parentClip);
    void Show(SpecialEventHandler& event);
    void Hide(bool instant = false) override;

private:
    void Close() { Hide(); }

    Ref<engine::UniformScaledGraphic> title;
    Ref<EventDescriptionBox> description;
    Ref<EventSpotlightPanel> spotlight;
    SpecialEventHandler* event = nullptr;
};

}
