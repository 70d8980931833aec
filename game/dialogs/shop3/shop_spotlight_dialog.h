#pragma once

#include "game/battle/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/dialogs/shop3/forward.h"
#include "game/user/account/account_reading.h"
#include "game/user/forward.h"

namespace engine
{
class DrawableButton;
}

namespace game
{

// Up to three new things of the shop, shown once when the game begins. The server says which.
class ShopSpotlightDialog : public FramedDialog
{
public:
    explicit ShopSpotlightDialog(engine::Drawable* parentClip);
    // It appears once the shop is read, no other dialog open and the party on an adventure.
    void Show(OstvarsGameController* controller, const Json& promotion);
    void Hide(bool instant = false) override;
    void FinishHide() override;

private:
    void ShowBanner(std::int32_t graphicID); // 0: none
    void ShopLoaded();
    std::vector<ShopItemDef*> ItemsToShow() const;
    void Layout(std::span<ShopItemDef* const> items);
    void ItemClicked(const ShopItemDef& item);
    void OpenShop(Symbol category, std::string_view itemKey);
    void ReportSeen() const;

    Ref<ShopBackground> background;
    Ref<engine::Drawable> banner; // on the title's plate
    Ref<engine::Drawable> text;
    Ref<CategoryPanel> cards;
    Ref<engine::DrawableButton> seeMoreButton; // not on consoles
    bool offersShop = false;
    OstvarsGameController* controller = nullptr;
    AccountReading reading; // the one that brought the promotion
    Json data;
    Symbol category; // the category that the button opens
};

}
