/*
 * Shows a familiar or a hero skin in a box with its picture, name, ownership and offer. Init
 * remembers the item and goes on to the overload for its type. That one calls Show for the looks
 * and then ShowOffer, which reads ownership from the checkmark set by Show, so the two cannot
 * change places. The shop key found there steers the shop button, the origin indicator and the
 * gamepad's X, while a click or A opens the details.
 */
#include "game/dialogs/collections/collectible_item_box.h"

#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/util/utils_font.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/foundation/engine_settings.h"
#include "engine/ui/kit.h"
#include "game/app/game.h"
#include "game/app/instance/quellane_game_instance.h"
#include "game/defs/heroes/hero_skin_def.h"
#include "game/defs/items/familiar_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/collections/checkmark.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/collections_buyable_origin_indicator.h"
#include "game/dialogs/collections/collections_shop_button.h"
#include "game/dialogs/collections/data_summary_utils.h"
#include "game/dialogs/collections/simple_square.h"
#include "game/dialogs/game_dialogs.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_shop_handler.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr float edge = 6, glowSize = 128, checkSize = 32;
constexpr float bannerShare = 0.3f; // of the height

// The flash sale counts only for what is not owned, and there it goes before premium: an item with
// both flags is a WildOffer until it is owned, and Premium afterwards.
std::optional<BuyableOrigin> OriginOf(bool isOwned, bool inFlashSales, bool isPremium)
{
    if (!isOwned && inFlashSales)
        return BuyableOrigin::WildOffer;
    return isPremium ? std::optional(BuyableOrigin::Premium) : std::nullopt;
}

bool Holds(const PremiumItemDef& offer, LootType kind, std::int32_t id)
{
    // Any kind but Skin is looked up as a familiar, so a further kind would need its own ID here.
    return std::ranges::any_of(offer.GetTypeLoot(kind), [&](const ChestLootDetails* loot) {
        return (kind == LootType::Skin ? loot->AddSkinID : loot->AddFamiliarID) == id;
    });
}

}

CollectibleItemBox::CollectibleItemBox() : background(New<SimpleSquare>())
{
    addChild(background);
    background->OnClick = Bind<&CollectibleItemBox::Clicked>(this);
    glow = engine::AddGraphic(*this, "RadialGlow");
    glow->SetAlpha(0.5f);
    picture = engine::AddIcon(*this, "", {});
    banner = engine::AddBox(*this, {0, 0, 1, 1}, Color::Black);
    banner->SetAlpha(0.45f);
    name = engine::AddLabel(*this, "", "Zhavarr16", {.width = 1, .align = "center"});
    description = engine::AddLabel(
        *this, "", "Verdana12", {.width = 1, .align = "center", .color = CollectionColors::BoxItemHighlightBlue});
    checkmark = New<Checkmark>(std::int32_t(checkSize));
    addChild(checkmark);
    // The decorations let the mouse through, so that a click on them reaches the background, which
    // has the handler.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{glow, picture, banner, checkmark}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    shopButton = New<CollectionsShopButton>();
    addChild(shopButton);
    shopButton->OnClick = Bind<&CollectibleItemBox::OpenShop>(this);
    if (engine::IsConsole())
        shopButton->SetConsoleButton(engine::GamepadButton::X);
    originIndicator = New<CollectionsBuyableOriginIndicator>();
    addChild(originIndicator);
}

void CollectibleItemBox::Init(const Collectible& to)
{
    item = to;
    // The alternatives are plain pointers: the box does not own its item, which has to outlive it
    // or be replaced by another Init.
    std::visit([this](auto* shown) { Init(*shown); }, item);
}

void CollectibleItemBox::Init(FamiliarDef& shown)
{
    const bool isOwned = shown.IsOwned();
    Show(shown.XLGraphicID(), shown.Name, shown.Description, isOwned);
    // Has to come after Show, which gives each item its blue glow and would undo the green.
    if (isOwned && !shown.IsPremium) {
        background->SetFillColour(CollectionColors::BoxItemGreen, CollectionColors::Deep);
        glow->SetTint(CollectionColors::BoxItemHighlightGreen);
    }
    ShowOffer(base::Concat("familiar_", shown.ID), LootType::Familiar, shown.ID,
        OriginOf(isOwned, shown.InFlashSales, shown.IsPremium));
}

void CollectibleItemBox::Init(HeroSkinDef& shown)
{
    const bool isOwned = UserData::Instance().HeroHandler().GetUnlockedHeroSkins(shown.HeroID).Contains(shown.ID);
    // Skins pass no description, and Layout then hides that label and centres the name alone.
    Show(shown.BaseGraphicID(), shown.Name, "", isOwned);
    ShowOffer(shown.GetShopItemKey(), LootType::Skin, shown.ID, OriginOf(isOwned, shown.InFlashSales, shown.IsPremium));
}

void CollectibleItemBox::Show(std::int32_t graphicID, std::string_view title, std::string_view text, bool isOwned)
{
    background->SetFillColour(
        isOwned ? CollectionColors::BoxItemBlue : CollectionColors::Locked, CollectionColors::Deep);
    picture->Clear();
    picture->SetGraphicByID(graphicID);
    picture->SetGreyscale(!isOwned);
    glow->SetGreyscale(!isOwned);
    // Set each time, since the box may have shown an owned familiar with a green glow before.
    glow->SetTint(CollectionColors::BoxItemHighlightBlue);
    engine::ChangeText(*name, title);
    engine::ChangeText(*description, text);
    checkmark->SetVisible(isOwned);
}

// Offers what the shop sells by itself, or else a pack that holds it.
void CollectibleItemBox::ShowOffer(
    std::string ownKey, LootType kind, std::int32_t id, std::optional<BuyableOrigin> origin)
{
    const UserShopHandler& shop = UserData::Instance().ShopHandler();
    // Forgets the offer of the item shown before; an owned item keeps the key empty.
    shopKey.clear();
    if (!checkmark->Visible()) {
        // The item's own key goes first. Failing that, the first pack that holds the item and is
        // in the shop is taken, and the test for an empty key keeps later packs from replacing it.
        if (shop.GetItem(ownKey))
            shopKey = std::move(ownKey);
        else
            for (const Ref<PremiumItemDef>& offer : OstvarsGameDataSet::Instance().PremiumItemDefines())
                if (shopKey.empty() && Holds(*offer, kind, id) && shop.GetItem(offer->GetShopItemKey()))
                    shopKey = offer->GetShopItemKey();
    }
    ShowShopButton();
    // Indicator and shop button share a corner, so an offer rules the indicator out. On a console
    // a box with an offer shows neither until it is selected.
    originIndicator->SetVisible(shopKey.empty() && origin);
    if (origin)
        originIndicator->Init(*origin);
}

void CollectibleItemBox::Layout(float width, float height)
{
    background->SetSize(std::int32_t(width), std::int32_t(height));
    // At a height of 200 the banner is 60 high and starts at 200 - 60 - 6 = 134; the picture gets
    // the space above it.
    const float bannerHeight = std::floor(bannerShare * height), bannerTop = height - bannerHeight - edge;
    // The smaller side decides, so the glow stays round. With a width of 180 and the banner at 134
    // the scale is (134 - 6) / 128 = 1.
    glow->SetScale((std::min(width, bannerTop) - edge) / glowSize);
    glow->SetPosition({width / 2, bannerTop / 2 + edge}); // its pivot is its middle
    const Vector2 room{width - 6 * edge, bannerTop - 4 * edge};
    picture->SetSize(room.x, room.y, 4);
    picture->SetPosition({3 * edge, 2 * edge});
    banner->Sprite().SetAsBox(std::int32_t(width - 2 * edge), std::int32_t(bannerHeight), Color::Black);
    banner->SetPosition({edge, bannerTop});

    const float textWidth = width - 4 * edge;
    name->SetTextAreaWidth(textWidth);
    // The name is fitted before the description, which gets the rest of the banner: of 60, a name
    // of 20 leaves 40.
    name->FitTextOnLines(1, engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Zhavarr16")));
    description->SetVisible(!description->Text().empty());
    if (description->Visible())
        description->ScaleTextToFit(textWidth, bannerHeight - std::ceil(name->TextHeight()),
            engine::Utils::GetFontList(DataSummaryUtils::ScaledFont("Verdana13")));
    engine::Column(0, {name, description}).PlaceInMiddleOf({2 * edge, bannerTop, textWidth, bannerHeight});

    const float scale = DataSummaryUtils::ElementScale(1), check = std::floor(checkSize * scale);
    // The checkmark is given a new size where the shop button is scaled. Its rounded side is also
    // what keeps it inside the right edge.
    checkmark->SetSize(std::int32_t(check));
    checkmark->SetPosition({width - 2 * edge - check, 2 * edge});
    shopButton->SetScale(scale); // stays beside the picture
    shopButton->SetPosition({2 * edge, 2 * edge});
    originIndicator->SetPosition({2 * edge, 2 * edge});
}

void CollectibleItemBox::ShowShopButton()
{
    // On a console the button appears with the selection, as X works on the selected box;
    // elsewhere an offer is enough.
    shopButton->SetVisible(!shopKey.empty() && (isSelected || !engine::IsConsole()));
}

void CollectibleItemBox::Clicked()
{
    std::visit([](auto* shown) { GameDialogs::Instance().ShowDetailedItemPopup(*shown); }, item);
}

void CollectibleItemBox::OpenShop()
{
    if (!shopKey.empty())
        GameDialogs::Instance().ShowShopDialog("collections", Game::Instance().ActiveValdrunsInstance()->Controller(),
            {.category = "recommend"_sym, .itemKey = shopKey, .itemView = true});
}

bool CollectibleItemBox::OnGamepadSelectionChanged(bool selected)
{
    // Kept in a member because ShowOffer decides about the button again when another item is
    // shown.
    isSelected = selected;
    ShowShopButton();
    return true; // the usual ring shows it
}

bool CollectibleItemBox::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    if (mode != engine::GamepadButtonMode::Down)
        return false;
    // X without an offer ends in false like an unknown button, while A opens the details of any
    // item.
    if (button == engine::GamepadButton::A)
        Clicked();
    else if (button == engine::GamepadButton::X && !shopKey.empty())
        OpenShop();
    else
        return false;
    return true;
}

const engine::Drawable* CollectibleItemBox::RingedPart() const
{
    // Layout gives the background the full size of the box, so the ring follows that and not the
    // parts on it.
    return background;
}

}
