/*
 * Shows one feat as a row and carries out what the player does with it. Init or InitSlotSelect
 * stores the feat and callbacks, ShowFeat puts the row back to a bare state, and then ShowNoFeat,
 * ShowLocked or ShowAction turns on the parts that this case needs. Layout has to follow, because
 * it reads which parts are visible and how wide their texts are. Clicks go through ButtonPress to
 * the account's feat handler, at once or after a dialog, and the callback then tells the owner to
 * refresh.
 */
#include "game/dialogs/hero/hero_feat_display_item.h"

#include "base/text.h"
#include "engine/display/drawable_event_dispatcher.h"
#include "engine/foundation/utils_number.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/cost.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/heroes/hero_feat_def.h"
#include "game/defs/items/chest_type_def.h"
#include "game/defs/items/premium_item_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/defs/progress/patron_def.h"
#include "game/defs/progress/season_def.h"
#include "game/dialogs/game_dialogs.h"
#include "game/dialogs/shop3/decor/item_card_decorations.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_feat_handler.h"
#include "game/user/features/user_package_deals_handler.h"
#include "game/widgets/tool_tip_look.h"

namespace game
{

namespace
{

constexpr std::int32_t corruptedGemsGraphic = 18787;
const Color gilt = Color::FromHex(0xffdf7e);

UserFeatHandler& Feats()
{
    return UserData::Instance().FeatHandler();
}

// Null for a feat without a premium source. ShowLocked offers the shop button only when a deal
// comes back.
PremiumItemDef* DealWith(const HeroFeatDef& feat)
{
    const FeatSource* const source = feat.PremiumSource();
    return source ? UserData::Instance().PackageDealsHandler().GetDealByPremiumItem(source->PremiumItemID) : nullptr;
}

}

// Members are initialised in the order of their declaration in the header, not of this list. The
// gem is a child of actionButton, so actionButton has to stay declared before it.
HeroFeatDisplayItem::HeroFeatDisplayItem()
    : background(engine::AddPanel(*this, "ContainerBox2")),
      frame(engine::AddPanel(*this, "UI_EquipmentBox")),
      picture(engine::AddIcon(*this, "", {25, 25})),
      lock(engine::AddIcon(*this, "Icon_BigLock", {25, 25})),
      name(engine::AddLabel(*this, "", "Zhavarr14")),
      description(engine::AddLabel(*this, "", "Verdana11", {.color = gilt})),
      actionButton(engine::AddButton(*this, "Button_SimpleGreen", " ", {70, 30})),
      gem(engine::AddIcon(*actionButton, "GemIcon", {16, 16})),
      shopButton(engine::AddButton(*this, "Button_SimpleGreen", " ", {70, 30})),
      shopBanner(New<PointedBanner>()),
      sourceIcon(engine::AddIcon(*this, "", {40, 40}))
{
    shopButton->addChild(shopBanner);
    shopButton->Padding = 3;
    // These lie over the frame or on a button. If they took the mouse, the frame would lose its
    // hover while the pointer is on the picture, and a click on the gem or the banner might miss
    // its button.
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, lock, gem, shopBanner}) {
        part->SetMouseEnabled(false);
        part->SetMouseChildren(false);
    }
    actionButton->OnClick = Bind<&HeroFeatDisplayItem::ButtonPress>(this);
    shopButton->OnClick = Bind<&HeroFeatDisplayItem::ShopButtonPress>(this);
    frame->Events().MouseEnter.Add(Bind<&HeroFeatDisplayItem::ShowFeatToolTip>(this));
    frame->Events().MouseExit.Add(Bind<&HeroFeatDisplayItem::HideToolTip>(this));
    sourceIcon->Events().MouseEnter.Add(Bind<&HeroFeatDisplayItem::ShowSourceToolTip>(this));
    sourceIcon->Events().MouseExit.Add(Bind<&HeroFeatDisplayItem::HideToolTip>(this));
}

// --- Display

void HeroFeatDisplayItem::Init(OstvarsGameController* party, HeroFeatDef* shown, FeatSection section,
    Callback<void()> onChanged, std::int32_t heroID)
{
    // The controller and the feat are set before ShowFeat, which needs both for the description.
    // Clearing `selected` matters as well: ButtonPress tests it first, so an old one would take
    // over the button.
    controller = party;
    feat = shown;
    changed = std::move(onChanged);
    selected = nullptr;
    ShowFeat();
    // A missing feat outranks the section. In the unlocked section a feat that already sits in a
    // slot keeps its Assign button, but disabled. The last case is the active section, with
    // Remove.
    if (!feat)
        ShowNoFeat(heroID);
    else if (section == FeatSection::Locked)
        ShowLocked();
    else if (section == FeatSection::Unlocked)
        ShowAction(game::Text("assign"_sym, "Assign"), !Feats().IsFeatAssigned(*feat));
    else
        ShowAction(game::Text("remove"_sym, "Remove"), true);
}

// Here a press only calls `onSelected`; the account isn't touched. The row keeps a pointer to
// `shown`, so the feat must outlive its use here.
void HeroFeatDisplayItem::InitSlotSelect(OstvarsGameController* party, HeroFeatDef& shown, std::string_view buttonText,
    Callback<void()> onSelected, std::string_view buttonGraphic)
{
    controller = party;
    feat = &shown;
    changed = nullptr;
    selected = std::move(onSelected);
    actionButton->SetBackgroundGraphic(buttonGraphic);
    ShowFeat();
    ShowAction(buttonText, true);
}

// Undoes whatever an earlier feat left behind, since a row can be initialised again and again:
// hidden parts, greyscale and the faded name. Without a feat it leaves the old texts standing, and
// ShowNoFeat overwrites them.
void HeroFeatDisplayItem::ShowFeat()
{
    for (engine::Drawable* const part :
        std::initializer_list<engine::Drawable*>{actionButton, gem, shopButton, shopBanner, sourceIcon, lock})
        part->SetVisible(false);
    picture->SetVisible(feat);
    frame->gotoAndStop(feat ? feat->Rarity : 0);
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, name, description})
        part->SetGreyscale(false);
    name->SetAlpha(1);
    if (!feat)
        return;
    picture->SetGraphicByID(feat->GraphicID);
    engine::ChangeText(*name, feat->Name);
    engine::ChangeText(*description, base::Trim(feat->GetEffectDescription(controller)));
}

// Only a hero ID above 0 that has a definition gives the lock and the level text; otherwise the
// slot is just called empty. Layout centres the name for this case, so the description is blanked.
void HeroFeatDisplayItem::ShowNoFeat(std::int32_t heroID)
{
    const HeroDef* const hero = heroID > 0 ? OstvarsGameDataSet::Instance().GetHeroDefByID(heroID) : nullptr;
    lock->SetVisible(hero);
    std::string words = game::Text("no_feat_assigned"_sym, "No feat assigned");
    if (hero) {
        words = game::Text("get_hero_to_level_to_unlock"_sym, "Get $hero to level $level to unlock another Feat Slot");
        words = base::Replace(words, "$hero", hero->Name());
        words = base::Replace(words, "$level", base::Concat(Feats().GetHeroFirstFeatSlotLevel(heroID)));
    }
    engine::ChangeText(*name, words);
    engine::ChangeText(*description, "");
    name->SetAlpha(0.7f);
}

// A locked feat shows either a price button or the icon of its source, never both, as they share
// the same place. Without any source it is merely grey.
void HeroFeatDisplayItem::ShowLocked()
{
    for (engine::Drawable* const part : std::initializer_list<engine::Drawable*>{picture, name, description})
        part->SetGreyscale(true);
    const FeatSource* const source = feat->PrioritizedSource();
    if (!source)
        return;
    if (!source->IsGems()) {
        ShowSource(*source);
        return;
    }
    // The button is enabled only if the rubies cover the price: with 500 rubies a price of 500 can
    // be pressed, 501 can't. A press then leads through ButtonPress to Buy.
    const Quad price = source->GetCost().Amount;
    ShowAction(engine::Utils::FormatBigNumber(price, false, 10, 4, 2), Quad(UserData::Instance().RedRubies()) >= price);
    gem->SetVisible(true);
    if (const PremiumItemDef* const deal = DealWith(*feat)) {
        // A deal of 20 gives "-20%". With 0 the shop button stays, but without its banner, and
        // PlaceButtons then reserves no room for one.
        const std::int32_t off = deal->PercentOff();
        shopButton->SetButtonText(game::Text("shop"_sym, "Shop"), "Verdana10");
        shopButton->SetVisible(true);
        shopBanner->Init(base::Concat("-", off, "%"));
        shopBanner->SetVisible(off != 0);
    }
}

// The source's own graphic is the fallback for kinds not tested here. A chest, patron or season
// whose definition isn't found gives 0, which hides the icon and with it the way to its tooltip.
// ShowSourceToolTip tests the kinds in the same order; keep the two in step.
void HeroFeatDisplayItem::ShowSource(const FeatSource& source)
{
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    std::int32_t graphic = source.GraphicID;
    if (source.IsChest()) {
        const ChestTypeDef* const chest = defs.GetChestTypeDefByID(source.ChestID);
        graphic = chest ? chest->GraphicID : 0;
    } else if (source.IsPatron()) {
        const PatronDef* const patron = defs.GetPatronDefByID(source.PatronID);
        graphic = patron ? patron->PortraitGraphicID : 0;
    } else if (source.IsSeason()) {
        const SeasonDef* const season = defs.GetSeasonDefByID(source.SeasonID);
        graphic = season ? season->IconGraphicID : 0;
    } else if (source.IsCorruptedGems())
        graphic = corruptedGemsGraphic;
    sourceIcon->SetVisible(graphic > 0);
    sourceIcon->SetGraphicByID(graphic);
}

void HeroFeatDisplayItem::ShowAction(std::string_view text, bool enabled)
{
    actionButton->SetVisible(true);
    actionButton->SetEnabled(enabled);
    actionButton->SetButtonText(text, "Verdana11");
}

// --- Places

void HeroFeatDisplayItem::Layout(std::int32_t width, std::int32_t height, float toScale)
{
    size = {float(width), float(height)};
    scale = toScale;
    // The buttons come first, since the text ends where they begin. With a size of 300 × 60 and
    // scale 1 the button starts at 224, so the text gets 224 − 60 − 8 = 156 and runs from 64 to
    // 220.
    PlaceButtons();
    const float padding = std::floor(4 * scale), textX = size.y + padding;
    const float textWidth = std::floor(actionButton->X() - size.y - 2 * padding);
    for (engine::Drawable* const text : {name.Get(), description.Get()})
        text->SetTextAreaWidth(textWidth);
    // The heights are read after the widths are set, because wrapping decides them. A feat's name
    // starts at the top, above the description; the words of an empty slot are centred.
    name->SetPosition({textX, feat ? padding : std::floor((size.y - name->TextHeight()) / 2)});
    description->SetPosition({textX, name->Y() + std::ceil(name->TextHeight())});
    // A long description makes the row grow. With a name 16 high and a description 40 high at
    // scale 1, it ends at 4 + 16 + 40 + 4 = 64 instead of 60, and the frame moves down by 2. The
    // buttons keep their places, which are reckoned from size.y.
    fullHeight = feat ? std::max(size.y, description->Y() + std::ceil(description->TextHeight()) + padding) : size.y;
    background->SetWidth(size.x);
    background->SetHeight(fullHeight);

    constexpr float rim = 8;
    frame->SetPosition({0, std::floor((fullHeight - size.y) / 2)});
    frame->SetWidth(size.y);
    frame->SetHeight(size.y);
    picture->SetSize(size.y - 2 * rim, size.y - 2 * rim);
    picture->SetPosition(frame->Position() + Vector2{rim, rim});
    // For a height of 60 this is 31, placed at 14. It can ignore fullHeight: the lock appears only
    // without a feat, when both heights are equal.
    const float lockSize = std::floor((size.y - rim) * 0.6f);
    lock->SetSize(lockSize, lockSize);
    lock->SetPosition({std::floor((size.y - lockSize) / 2), std::floor((size.y - lockSize) / 2)});
}

// Reckons the right-hand column even if no button is visible, because the text width and the
// source icon depend on it. For a height of 60 at scale 1, a lone button is 72 × 36, or 83 wide in
// German. With the shop button both are 28 high and overlap by one pixel.
void HeroFeatDisplayItem::PlaceButtons()
{
    const bool hasShop = shopButton->Visible();
    const float padding = std::floor(4 * scale), full = size.y - 2 * padding;
    const float height = hasShop ? std::floor(size.y / 2) - 2 : std::floor(full * 0.7f);
    float width = std::floor(full * (GameSettings::Instance().Language() == GameLanguage::German ? 1.6f : 1.4f));
    shopButton->TextOffsetX = 0;
    if (hasShop) {
        // The height goes first, as the banner is fitted to the button's face, and the banner's
        // width then counts towards the button's. A text of 30 and a banner of 40 need 77, which
        // widens both buttons from 72.
        shopButton->SetHeight(height);
        const float face = float(shopButton->FaceHeight());
        shopBanner->Layout(face - 8, 1);
        const float bannerWidth = shopBanner->Visible() ? shopBanner->Width() : 0;
        width = std::max(width, std::ceil(shopButton->GetText()->TextWidth() + 7 + bannerWidth));
        shopBanner->SetPosition({width + 1 - bannerWidth, face / 2});
        if (shopBanner->Visible())
            shopButton->TextOffsetX = std::int32_t(3 - bannerWidth / 2);
    }
    const Vector2 at{size.x - padding - width, std::floor((size.y - height * (hasShop ? 2 : 1)) / 2)};
    const float beside = gem->Visible() ? 18 : 0; // of the price: the gem and a gap
    // Gem and price are centred as one group. A price 30 wide makes 18 + 30 = 48, so on a button
    // of 72 the gem starts at 12, and moving the text by 9 lets it start at 30, right after the
    // gem and its gap.
    actionButton->TextOffsetX = std::int32_t(beside / 2);
    actionButton->SetDimensions(std::int32_t(width), std::int32_t(height));
    actionButton->SetPosition(at);
    shopButton->SetDimensions(std::int32_t(width), std::int32_t(height));
    shopButton->SetPosition(at + Vector2{0, height - 1});
    const float contentWidth = beside + actionButton->GetText()->TextWidth();
    gem->SetPosition({std::floor((width - contentWidth) / 2), std::floor((height - 16) / 2) - 1});
    sourceIcon->SetSize(full, full);
    sourceIcon->SetPosition({at.x + std::floor((width - full) / 2), padding});
}

// --- The player's actions

void HeroFeatDisplayItem::ButtonPress()
{
    // The account decides between remove, buy and assign, not the section given to Init. The feat
    // can't be null here, since the button is shown only with one.
    if (selected)
        selected();
    else if (Feats().IsFeatAssigned(*feat)) {
        actionButton->EndHighlightFade();
        Feats().UnassignFeat(feat);
        // Has to stay last: the callback can rebuild the list and send this row back to its pool.
        changed();
    } else if (Feats().IsFeatLocked(*feat))
        Buy();
    else
        Assign();
}

// Answers go to the account: the list is made anew when the hero changes, so by then this row may be back in its pool.
void HeroFeatDisplayItem::Assign()
{
    // A free slot is filled without asking. With one slot, which is taken, a yes or no is enough;
    // otherwise the player picks in the slot dialog. That dialog answers with an index into
    // `slots`, which is used as the slot's ID, so both must keep the same numbering.
    const std::int32_t free = Feats().GetHeroFeatAvailableSlotID(feat->HeroID);
    const std::vector<HeroFeatDef*>& slots = Feats().GetHeroFeatSlots(feat->HeroID);
    const Callback<void(std::int32_t)> assign
        = Bind(&Feats(), [wanted = feat, whenChanged = changed](std::int32_t slot) {
              // The slot dialog answers −1 when it is closed without a choice; nothing is assigned
              // then and no refresh follows.
              if (slot < 0)
                  return;
              Feats().AssignFeat(*wanted, slot);
              whenChanged();
          });
    if (free >= 0) {
        actionButton->EndHighlightFade();
        assign(free);
    } else if (slots.size() == 1)
        AskToReplace(*slots.front(), Bind(&Feats(), [assign] { assign(0); }));
    else
        GameDialogs::Instance().ShowHeroFeatSlotSelect(
            controller, slots, assign, std::int32_t(size.x), std::int32_t(size.y), scale);
}

// Only Yes has a callback; after No the old feat stays and the list isn't refreshed.
void HeroFeatDisplayItem::AskToReplace(const HeroFeatDef& old, Callback<void()> replace)
{
    const std::string question
        = game::Text("are_you_sure_replace_feat"_sym, "Are you sure you want to replace $featName?");
    GameDialogs::Instance().ShowGenericConfirmationDialog(base::Replace(question, "$featName", old.Name),
        {.yesText = game::Text("YES_TEXT"_sym, "Yes"),
            .noText = game::Text("NO_TEXT"_sym, "No"),
            .confirm = std::move(replace)});
}

void HeroFeatDisplayItem::Buy()
{
    FeatSource* const source = feat->GemSource();
    if (!source)
        return;
    // After a refusal, too: the price may have changed.
    const auto answered = Bind(&Feats(), [whenChanged = changed](HeroFeatDef&, bool) { whenChanged(); });
    // The feat and the callback are captured by value, so neither dialog nor purchase reads this
    // row again. Declining sends nothing.
    GameDialogs::Instance().ShowConfirmPurchaseDialog(
        feat->GraphicID, feat->Name, &source->GetCost(), Bind(&Feats(), [wanted = feat, answered](bool confirmed) {
            if (confirmed)
                Feats().PurchaseFeat(*wanted, answered);
        }));
}

void HeroFeatDisplayItem::ShopButtonPress()
{
    // Opens the shop at the deal's own page: item 12 has the key "premium_12".
    if (const FeatSource* const source = feat->PremiumSource())
        GameDialogs::Instance().ShowShopDialog("hero_feat", controller,
            {.category = "premium"_sym, .itemKey = base::Concat("premium_", source->PremiumItemID), .itemView = true});
}

// --- Tooltips

void HeroFeatDisplayItem::ShowFeatToolTip()
{
    if (!feat)
        return;
    // Both tooltips of the row share this data, so each clears what the other left.
    toolTip.Clear();
    toolTip.InitCard(*feat->GetChestCardDef());
    GameDialogs::Instance().InitShowColoredToolTip(toolTip, frame->ScreenBounds(), ToolTipPosition::Left);
}

void HeroFeatDisplayItem::ShowSourceToolTip()
{
    const FeatSource* const source = feat ? feat->PrioritizedSource() : nullptr;
    if (!source)
        return;
    const OstvarsGameDataSet& defs = OstvarsGameDataSet::Instance();
    std::string words = source->Tooltip;
    if (source->IsChest()) {
        const ChestTypeDef* const chest = defs.GetChestTypeDefByID(source->ChestID);
        words = chest
            ? game::Text("available_in_chest"_sym, "Available in $chestName", {{"$chestName", chest->NamePlural}})
            : "";
    } else if (source->IsPatron()) {
        const PatronDef* const patron = defs.GetPatronDefByID(source->PatronID);
        words = patron ? game::Text("buy_from_the_patron_shop"_sym, "Buy from the $patronName Patron Shop",
                             {{"$patronName", patron->Name}})
                       : "";
    } else if (source->IsSeason()) {
        const SeasonDef* const season = defs.GetSeasonDefByID(source->SeasonID);
        words = season
            ? game::Text("unlock_in_season_shop"_sym, "Unlock in the $seasonName Shop", {{"$seasonName", season->Name}})
            : "";
    } else if (source->IsCorruptedGems())
        words = game::Text("buy_from_zhoran_enclave"_sym, "Buy from the Zhoran Enclave");
    // Empty if a chest, patron or season has no definition, or if the source brings no text of its
    // own. No tooltip opens then.
    if (words.empty())
        return;
    toolTip.Clear();
    toolTip.BuildFromDescription(words);
    GameDialogs::Instance().InitShowColoredToolTip(toolTip, sourceIcon->ScreenBounds(), ToolTipPosition::Above);
}

void HeroFeatDisplayItem::HideToolTip()
{
    GameDialogs::Instance().HideColoredToolTip(toolTip);
}

}
