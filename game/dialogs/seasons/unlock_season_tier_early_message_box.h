#pragma once

#include "engine/display/forward.h"
#include "game/dialogs/message_dialog.h"
#include "game/names.h"

namespace engine
{
class UniformScaledGraphic;
}

namespace game
{

// The benefits of the season's boost, and the way to it in the shop.
class UnlockSeasonTierEarlyMessageBox : public MessageDialog
{
public:
    explicit UnlockSeasonTierEarlyMessageBox(engine::Drawable* parentClip);
    void Show(std::int32_t seasonID);

private:
    struct Gain { // an amount before and after
        Ref<engine::UniformScaledGraphic> icon;
        Ref<engine::Drawable> gained;
        Ref<engine::Drawable> before;
        Ref<engine::UniformScaledGraphic> arrow;
        Ref<engine::Drawable> after;
    };

    Gain AddGain(const Color& color);
    void Write(const Gain& gain, std::string_view gained, std::string_view before, std::string_view after) const;
    void OpenShop();

    Ref<engine::Drawable> title;
    Gain xp;
    Gain favor;
    Ref<engine::DrawableButton> shopButton;
    Ref<engine::DrawableButton> cancelButton;
};

}
