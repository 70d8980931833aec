#pragma once

#include "game/dialogs/automation/settings/tikkor_auto_config_panel.h"

namespace game
{

class AreaField;

// The area at which the party starts anew: one of twelve, or any that the player types.
class TikkorAutoConfigAreaPanel : public TikkorAutoConfigPanel
{
public:
    TikkorAutoConfigAreaPanel();
    void Close() override;

private:
    void Show() override;
    void Place(const Rect& room) override;
    void SetArea(std::int32_t area);
    void ShowArea();

    std::vector<Ref<engine::DrawableButton>> choices;
    Ref<engine::Drawable> customLabel;
    Ref<engine::Drawable> customMark; // shines round the field if the area is none of the choices
    Ref<AreaField> custom;
    Ref<engine::Drawable> resets;
};

}
