/*
 * Puts a loot card together from stacked drawables, fills it from a card definition and lays it
 * out at a scale. The constructor makes the lasting parts. Init then stops what still runs from
 * the previous card, refills the parts and ends with Layout, which needs the new contents because
 * it centres texts by their measured width. Layout can also be called alone when the width
 * changes. ShowFace swaps front and back and keeps the flipped flag in step with them.
 */
#include "game/widgets/chest_card.h"

#include "engine/display/drawable_event_dispatcher.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/display/outline_text.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/ui/kit.h"
#include "game/app/game_settings.h"
#include "game/defs/items/buff_def.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/pigment_effect_def.h"
#include "game/defs/items/rarity.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/dialogs/automation/tikkor_piece_graphic.h"
#include "game/dialogs/open_chest/card_hero_holder.h"
#include "game/dialogs/open_chest/chest_card_effects.h"
#include "game/widgets/chest_card_bg.h"
#include "game/widgets/high_tier_card_shine.h"
#include "game/widgets/ui_constants.h"

namespace game
{

namespace
{

constexpr std::int32_t iconMaskLayer = 14;
constexpr Color effectColor = UIConstants::Rgb(255, 219, 0);

Ref<engine::Drawable> AddTextTo(engine::Drawable& holder, const Color& color)
{
    return AddLabel(holder, "", "Verdana12", {.align = "center", .color = color});
}

}

ChestCard::ChestCard()
    : frontHolder(New<Drawable>()),
      cardBack(New<Drawable>("CardBack")),
      background(New<ChestCardBG>()),
      iconMask(New<Drawable>("CardFront_IconMask")),
      pigmentSwipes(New<Drawable>()),
      icon(New<engine::UniformScaledGraphic>()),
      shine(New<HighTierCardShine>()),
      title(New<engine::OutlineText>(1.f, 1.f, effectColor, UIConstants::Rgb(228, 228, 228))),
      pigmentIcons(New<Drawable>()),
      scroller(New<DescriptionScrollController>()),
      heroHolder(New<CardHeroHolder>()),
      effects(New<ChestCardEffects>()),
      reveal(New<engine::EffectGlowBoxFlash>())
{
    // The language is read at construction, and Init does not choose the stamps again. English has
    // its own graphics; the other languages share the _Icon ones.
    const bool isEnglish = GameSettings::Instance().Language() == GameLanguage::English;
    duplicateStamp = New<Drawable>(isEnglish ? "LootCard_DuplicateStamp" : "LootCard_DuplicateStamp_Icon");
    upgradedStamp = New<Drawable>(isEnglish ? "LootCard_UpgradeStamp" : "LootCard_UpgradeStamp_Icon");
    frontHolder->SetMouseChildren(false);
    iconMask->SetMask(iconMaskLayer);
    for (Drawable* masked : {pigmentSwipes.Get(), static_cast<Drawable*>(icon.Get())})
        masked->SetMaskedBy(iconMask, engine::MaskType::Mask);

    // From back to front
    for (Drawable* part : std::initializer_list<Drawable*>{background, iconMask, pigmentSwipes, icon, shine})
        frontHolder->addChild(part);
    // Children added later lie in front, so the texts cover the shine. ShowEnchantingCard looks up
    // the index of description to insert the small card below it, so description must stay a child
    // of frontHolder.
    enchantmentLevelText = AddTextTo(*frontHolder, UIConstants::Rgb(71, 71, 71));
    frontHolder->addChild(title);
    durationText = AddTextTo(*frontHolder, Color::White);
    description = AddTextTo(*frontHolder, effectColor);
    legendaryDescription = AddTextTo(*frontHolder, effectColor);
    pigmentDescription = AddTextTo(*frontHolder, effectColor);
    flavorText = AddTextTo(*frontHolder, UIConstants::Rgb(213, 216, 226));
    effectIncreasedText = AddTextTo(*frontHolder, effectColor);
    frontHolder->addChild(pigmentIcons);

    engine::DrawableEventDispatcher& events = cardBack->Events();
    events.MouseDown.Add(Bind<&ChestCard::CardBackClicked>(this));
    events.MouseEnter.Add(Bind<&ChestCard::CardBackOver>(this));
    events.MouseExit.Add(Bind<&ChestCard::CardBackExit>(this));
    frontHolder->Events().Activated.Add(Bind<&DescriptionScrollController::Resume>(scroller));
}

// OtherChests must be filled before this call, because ShowEnchantingCard searches it from here.
// Init leaves that list and the flip callbacks as they are.
void ChestCard::Init(OstvarsGameController* of, ChestCardDef& shown, bool faceUp,
    std::optional<double> enchantmentLevel, bool overrideDuplicateShinyStamp, bool removeAllText)
{
    // Callbacks of the previous card must not reach the new one: a disappearTimer still running
    // would take the reused card out of its parent.
    for (engine::SimpleTween* tween : {&stampTween, &flipTween, &enchantGlowTween})
        tween->Stop();
    for (engine::SimpleTimer* timer : {&stampTimer, &floatTimer, &disappearTimer})
        timer->Stop();
    scroller->Clear();
    controller = of;
    card = &shown;
    withoutShinyStamp = overrideDuplicateShinyStamp;
    // With flipping false, a flash that ends late gets no further than the first test in FlipDone.
    // ShowFace sets flipped again below.
    CanShow = flipped = flipping = mouseOverBack = false;
    frontHolder->ClearMasked();
    StopScaling();
    SetScale(1);

    const bool isFeat = card->ChestCardType == CardType::Feat;
    background->Init(card->CardRarity, card->CardShininess, isFeat);
    // Shininess values index a table of three colours, so they run from 0 to 2 and cannot meet the
    // 4 of feats. ChestCardBG::Init picks the front by the same rule.
    cardBack->SetSequence(isFeat ? 4 : int(card->CardShininess));
    ShowPigments();
    ShowGraphic();
    SetEnchantmentValue(enchantmentLevel);
    SetEnchantmentProgress(enchantmentLevel, card->MaxCardEnchant);
    ShowTexts(removeAllText);
    ShowFace(faceUp ? Face::Front : Face::Back, -1);
    for (Drawable* part : std::initializer_list<Drawable*>{duplicateStamp, upgradedStamp, reveal})
        part->RemoveFromParent();
    heroHolder->Clear();
    // A duplicate whose improved item cannot be found is treated like a normal card. Hiding also
    // brings back the descriptions that the previous card may have made transparent.
    if (card->CardLootAction != "disenchant"_sym || !ShowEnchantingCard())
        HideEnchantingCard();
    effects->Init(*this);
    // Comes last because it measures the texts, and because PlaceEnchantingCard skips a small card
    // that has no parent yet.
    Layout();
}

void ChestCard::Clear()
{
    EndFloat();
    HideShopGlow();
    HideShinyText();
}

// At an index among the card's children, -1: in front.
void ChestCard::ShowFace(Face face, std::int32_t index)
{
    const bool isFront = face == Face::Front;
    // In a flip this changes at the middle, while flipping stays true until FlipDone. Pointer code
    // therefore tests both.
    flipped = isFront;
    SetMouseEnabled(!isFront);
    removeChild(isFront ? cardBack : frontHolder);
    addChildAt(isFront ? frontHolder : cardBack, index);
    if (isFront) {
        StartCardSheen();
    } else {
        StopCardSheen();
        scroller->Stop();
    }
}

void ChestCard::ShowGraphic()
{
    // A graphic ID from 1 up wins over CardTikkor. The two pictures share the same place, so each
    // branch puts the other one away.
    if (card->CardGraphic >= 1) {
        icon->SetGraphicByID(card->CardGraphic);
        icon->SetVisible(true);
        if (tikkorGraphic)
            tikkorGraphic->RemoveFromParent();
    } else if (card->CardTikkor) {
        if (!tikkorGraphic)
            tikkorGraphic = New<TikkorPieceGraphic>();
        tikkorGraphic->Init(card->CardTikkor);
        frontHolder->addChild(tikkorGraphic);
        icon->SetVisible(false);
    }
}

// --- Pigments: icons in a column, and as many swipes behind the picture

void ChestCard::ShowPigments()
{
    // Must come first: AddPigment derives the height of a new icon from the number of icons
    // present.
    ClearPigments();
    IEffectSource* source = card->CardEffectSource;
    if (const LootDef* loot = source ? source->AsLootDef() : nullptr) {
        // Bit n stands for the pigment with ID n + 1, so bit 0 is ID 1 and bit 31 is ID 32. IDs
        // without a definition are skipped and leave no gap in the column.
        for (std::int32_t bit = 0; bit < 32; ++bit)
            if (loot->HasPigmentsApplied(1u << bit))
                if (const PigmentEffectDef* pigment = OstvarsGameDataSet::Instance().GetPigmentEffectByID(bit + 1))
                    AddPigment(*pigment);
    } else if (const BuffDef* buff = source ? source->AsBuffDef() : nullptr) {
        if (const PigmentEffectDef* pigment = buff->IsPigment() ? buff->PigmentDef() : nullptr)
            AddPigment(*pigment);
    }
}

void ChestCard::AddPigment(const PigmentEffectDef& pigment)
{
    // Pigments stack upwards in steps of 25. Icons get y 140, 115, 90 and their swipes 127, 102,
    // 77. The count is taken before the icon is added, so both share one step.
    const float up = 25 * float(pigmentIcons->NumChildren());
    const auto add = [](Drawable& to, const std::string& graphic, Vector2 at) {
        const Ref<Drawable> node = GetPoolDrawable();
        node->LoadFromGraphicName(graphic);
        node->SetPosition(at);
        to.addChild(node);
    };
    add(*pigmentIcons, pigment.IconGraphic(), {5, 140 - up});
    // Dividing by the scale gives half the unscaled width, since Layout scales the whole swipe
    // holder and the scale would otherwise count twice.
    add(*pigmentSwipes, pigment.SwipeGraphic(), {background->Width() / 2 / background->ScaleX(), 127 - up});
}

void ChestCard::ClearPigments()
{
    // Both holders contain nothing but nodes that AddPigment took from the pool, so all their
    // children can go back to it.
    for (const Ref<Drawable>& holder : {pigmentIcons, pigmentSwipes})
        for (Drawable* node : holder->GetAllChildren())
            ReturnPoolDrawable(node);
}

// --- Layout

std::int32_t ChestCard::FullWidth() const
{
    // Uses cardScale and not the scale of the drawn parts, so after SetCardScale it already tells
    // the size of the next layout.
    return std::int32_t(background->FrameSize().x * cardScale);
}

std::int32_t ChestCard::FullHeight() const
{
    return std::int32_t(background->FrameSize().y * cardScale);
}

void ChestCard::Layout(std::int32_t width)
{
    // A width of 150 gives scale 0.75 and a height of 210. Widths below 1 keep the scale.
    if (width >= 1)
        cardScale = float(width) / 200;
    const float s = floatScale = cardScale;
    for (Drawable* part : std::initializer_list<Drawable*>{
             background, cardBack, iconMask, heroHolder, effects, shine, pigmentIcons, pigmentSwipes})
        part->SetScale(s);
    icon->SetSize(std::floor(130 * s), std::floor(100 * s), s);
    frontHolder->SetAdditionalMouseRect(Rect{0, 0, float(CardWidth()), float(CardHeight())});
    // The texts are written before PositionParts, which centres them by their measured size.
    WriteTexts();
    SetEffectDescription(nullptr);
    PositionFaces();
    PositionParts();
    PlaceDescriptions();
    // Copies the position that PositionFaces has just set, so it has to follow it.
    effects->SetPosition(frontHolder->Position());
    PositionHeroHolder();
    PlaceEnchantingCard();
    PlaceShinyText();
    LayoutEnchantProgress();
}

void ChestCard::PositionFaces()
{
    // Puts the middle of both faces at the card's origin, so that the flip narrows the card
    // towards its middle. The integer halves keep to whole pixels: a width of 125 gives -62.
    for (const Ref<Drawable>& face : {frontHolder, cardBack})
        face->SetPosition({float(-(CardWidth() / 2)), float(-(CardHeight() / 2))});
}

void ChestCard::PositionParts()
{
    // The width is in final pixels, while y is meant for scale 1 and multiplied here.
    const auto place = [&](Drawable& part, float width, float y) {
        part.SetPosition({(float(CardWidth()) - width) / 2, y * cardScale});
    };
    place(*enchantmentLevelText, enchantmentLevelText->TextAreaWidth(), 15);
    // Two lines move up, clear of the picture's frame.
    const bool hasLevel = enchantmentLevelText->Visible() && !enchantmentLevelText->Text().empty();
    // At scale 1 a title 20 high would get 34 and is held at 30, while one 30 high gets 24, or 26
    // below a level text.
    place(
        *title, title->TextAreaWidth(), std::clamp(54 - title->TextHeight() / cardScale, hasLevel ? 26.f : 20.f, 30.f));
    const bool hasTitle = title->Visible() && !title->Text().empty();
    // Without a title the picture moves up into its space.
    place(*icon, icon->MaxWidth(), hasTitle ? 60 : 40);
    if (tikkorGraphic)
        place(*tikkorGraphic, 64, 75);
}

void ChestCard::PositionHeroHolder()
{
    // The holder gets its parent in HeroLoaded, which calls this again; until then there is
    // nothing to place.
    if (!heroHolder->HasParent())
        return;
    // On a card of 200 × 280 a frame 40 wide lands at x 170 and y 176, which is 186 less a quarter
    // of the frame.
    const float frame = heroHolder->BackgroundWidth();
    heroHolder->SetPosition({float(CardWidth()) - (frame / 2 + 10), float(CardHeight() * 2 / 3) - frame / 4});
}

}
