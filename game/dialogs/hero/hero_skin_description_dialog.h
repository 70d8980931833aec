#pragma once

#include "engine/display/forward.h"
#include "game/defs/forward.h"
#include "game/dialogs/framed_dialog.h"
#include "game/user/forward.h"

namespace game
{

// The ways to get a locked skin: a sentence for each way, and buttons for those that are open now.
class HeroSkinDescriptionDialog : public FramedDialog
{
public:
    explicit HeroSkinDescriptionDialog(engine::Drawable* parentClip);
    // An adventure of the skin's, or nothing; its price in gems, or −1; the patron who must be unlocked first, or none;
    // whether Wild Offers may have it, and the running one that does, or none. For an adventure it first asks the
    // server about the running event.
    void Show(HeroSkinDef& skin, const Json& adventure, std::int32_t gemCost, PatronDef* patron, bool inFlashSales,
        FlashSale* sale);

private:
    void CampaignsLoaded(const std::vector<Ref<CampaignDef>>& campaigns);
    void Open();
    std::string DescribeAdventure() const;
    void AddWay(std::string_view text);
    void Offer(engine::DrawableButton& button);
    void Layout();
    void BuyWithGems();
    void OpenFlashSale();

    Ref<engine::Drawable> preview;
    Ref<engine::DrawableButton> saleButton;
    Ref<engine::DrawableButton> gemButton;
    std::vector<Ref<engine::Drawable>> texts; // with "OR" between them
    Ref<CampaignDef> eventCampaign; // of the running event, asked for once

    Ref<HeroSkinDef> skin;
    Json adventure;
    std::int32_t gemCost = -1;
    Ref<PatronDef> patron;
    bool inFlashSales = false;
    Ref<FlashSale> sale;
};

}
