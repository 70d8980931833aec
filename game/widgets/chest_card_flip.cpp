/*
 * Runs the movements of a card: hovering, the flip, stamps, flashes, dismissal and the small card
 * of an improved item. A click goes from CardBackClicked through Flip and TurnToFront to Turned by
 * way of tween callbacks, while the flash of a fine card ends in RevealFlashed. Both paths meet in
 * FlipDone, which waits for isTurned and isFlashed. Later steps hang on timers and tweens that
 * Init stops, so a card can be reused in the middle of a chain.
 */
#include "base/log.h"
#include "base/text.h"
#include "engine/core/gamepad_button.h"
#include "engine/core/sound_player.h"
#include "engine/display/effect_glow_box_flash.h"
#include "engine/display/text/uniform_scaled_graphic.h"
#include "engine/foundation/utils_number.h"
#include "game/app/game_settings.h"
#include "game/battle/heroes/hero.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/loot_def.h"
#include "game/defs/items/rarity.h"
#include "game/dialogs/open_chest/card_hero_holder.h"
#include "game/dialogs/open_chest/chest_card_effects.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/account/user_options.h"
#include "game/user/features/chest_loot_details.h"
#include "game/user/features/user_hero_handler.h"
#include "game/visuals/effects/outline_effect.h"
#include "game/widgets/chest_card.h"
#include "game/widgets/chest_card_bg.h"
#include "game/widgets/high_tier_card_shine.h"

namespace game
{

using engine::SimpleTween;

namespace
{

constexpr std::int32_t flipSound = 204, stampSound = 207;
constexpr float flipTime = 0.2f; // for each half
constexpr Color dismissColor{15.f / 255, 196.f / 255, 238.f / 255, 1};

bool IsTouched()
{
    return GameSettings::Instance().IsMobileDevice();
}

}

// --- Pointer over the back

Color ChestCard::GlowColor() const
{
    return ChestCardBG::GetRarityColor(card->CardRarity);
}

std::int32_t ChestCard::PlaceInParent() const
{
    return HasParent() ? Parent()->getChildIndex(this) : 0;
}

void ChestCard::CardBackOver()
{
    if (!card || card->CardName.empty())
        return;
    // Noted before the test below, so that ItemAppeared can repeat the hover for a pointer that
    // was there early.
    mouseOverBack = true;
    if (flipped || flipping)
        return;
    effects->SetParticleLayerToCardsParent(PlaceInParent() - 1);
    effects->BackgroundSmokeOn(GlowColor(), 1);
    // Starts from the present scale, so that a pointer leaving and coming back causes no jump.
    ScaleTo(ScaleX(), 1.05f, 0.15f, nullptr);
}

void ChestCard::CardBackExit()
{
    mouseOverBack = false;
    if (flipped || flipping)
        return;
    // On touch devices ItemAppeared turned the smoke on without a pointer, so it stays until the
    // flip.
    if (!IsTouched())
        effects->BackgroundSmokeOff();
    ScaleTo(ScaleX(), 1, 0.15f, nullptr);
}

void ChestCard::ItemAppeared()
{
    // Set before the smoke is asked for, as in ShowShopGlow. The hover is then repeated, since
    // CardBackOver may have run before this value was known.
    effects->CanStart = card->CardRarity > Rarity::Common && !GameSettings::Instance().IsSwitch;
    if (mouseOverBack)
        CardBackOver();
    if (IsTouched()) { // nothing can hover there
        effects->SetParticleLayerToCardsParent(PlaceInParent() - 1);
        effects->BackgroundSmokeOn(GlowColor(), 1);
    }
}

// --- The flip: the card becomes narrow, changes its face, and becomes wide again. Fine cards flash meanwhile.

void ChestCard::PerformNextAction()
{
    if (flipped)
        Dismiss();
    else
        CardBackClicked();
}

void ChestCard::CardBackClicked()
{
    // Init clears CanShow, so clicks have no effect until it is set again. Testing flipped alone
    // would let a second click restart the first half of the flip.
    if (!CanShow || flipped || flipping)
        return;
    flipping = true;
    EndFloat();
    // Turns the card upright again within the first half of the flip.
    RotateTo(0, nullptr, flipTime);
    Flip();
}

void ChestCard::Flip()
{
    CanShow = false;
    isTurned = false;
    // Cards up to Common have no flash, so that condition of FlipDone counts as met from the
    // start.
    isFlashed = card->CardRarity <= Rarity::Common;
    if (!isFlashed) {
        // Only prepared here; TurnToFront places and starts it once the front is there.
        reveal->Init(flipTime + 0.6f, FullWidth(), FullHeight(), GlowColor());
        reveal->OnFinish = Bind<&ChestCard::RevealFlashed>(this);
    }
    engine::SoundPlayer::Instance().PlaySound(flipSound);
    OnStartFlip(*this);
    effects->BackgroundSmokeOff();
    effects->FlippingEffectsOn();
    // The hover movement also writes the horizontal scale and would work against flipTween.
    StopScaling(); // the pointer has just come
    SetScale(1);
    flipTween.Init(Bind<&Drawable::SetScaleX>(this), SimpleTween::EaseLinear, 1, 0, flipTime);
    flipTween.OnFinish = Bind<&ChestCard::TurnToFront>(this);
}

void ChestCard::TurnToFront()
{
    // The card has no width at this moment, so the change of face is not seen. Index 0 puts the
    // front behind the other children, and the flash then goes on top.
    ShowFace(Face::Front, 0);
    PositionFaces();
    if (!isFlashed) {
        // The back has just been removed, but PositionFaces still gives it the same position as
        // the front.
        reveal->SetPosition(cardBack->Position());
        addChildAt(reveal, -1);
        reveal->Go();
    }
    flipTween.Init(Bind<&Drawable::SetScaleX>(this), SimpleTween::EaseLinear, 0, 1, flipTime);
    flipTween.OnFinish = Bind<&ChestCard::Turned>(this);
    // The card may have been taken out of its parent during the flip.
    if (HasParent())
        effects->SetParticleLayerToCardsParent(PlaceInParent() + 1);
}

void ChestCard::Turned()
{
    isTurned = true;
    if (HasParent()) {
        // Raises the card above its siblings. The particle layer depends on the card's index, so
        // it is set again after the move.
        Parent()->setChildIndex(this, -1);
        effects->SetParticleLayerToCardsParent(PlaceInParent() + 1);
    }
    effects->FlippingEffectsOff();
    effects->SetParticleTint(GlowColor());
    // Fifty particles for each step of rarity above Common: none for Common, 100 for two steps.
    effects->PullInParticlesOn(50 * std::max(0, int(card->CardRarity) - int(Rarity::Common)));
    // Handlers run while flipping is still true. If one calls Init for another card, flipping
    // becomes false and FlipDone below does nothing.
    OnFlip(*this);
    FlipDone();
}

void ChestCard::RevealFlashed()
{
    removeChild(reveal);
    isFlashed = true;
    FlipDone();
}

void ChestCard::FlipDone()
{
    // Reached from Turned and, for fine cards, also from RevealFlashed. Whichever comes last goes
    // on, and clearing flipping keeps the rest from running twice.
    if (!flipping || !isTurned || !isFlashed)
        return;
    flipping = false;
    const bool isDuplicate = card->CardLootAction == "disenchant"_sym;
    const bool hasHero = card->CardHeroID > 0;
    if (hasHero && (isDuplicate || card->CardLootAction == "equip"_sym || card->ChestCardType == CardType::Feat))
        ShowEquippedHero();
    // withoutShinyStamp holds the stamp back only on cards above Bronze; a Bronze duplicate is
    // still stamped. ShowEnchantingCard set improvesShininess during Init.
    if (hasHero && isDuplicate && !(withoutShinyStamp && card->CardShininess != Shininess::Bronze)) {
        if (improvesShininess)
            ShowUpgradedStamp(false);
        else
            ShowDuplicateStamp(false);
    }
    ScrollDescriptions();
    floatTimer.Start(0.5f, Bind<&ChestCard::FloatAgain>(this));
}

// --- Hero, stamps, flashes

void ChestCard::ShowEquippedHero(std::optional<std::int32_t> maskLayer)
{
    // The holder joins the front in HeroLoaded and not here, so no empty frame shows while the
    // hero loads.
    if (card->CardHeroID > 0)
        heroHolder->Init(card->CardHeroID, Bind<&ChestCard::HeroLoaded>(this), maskLayer);
}

void ChestCard::HeroLoaded()
{
    frontHolder->addChild(heroHolder);
    PositionHeroHolder();
}

void ChestCard::ShowDuplicateStamp(bool instant)
{
    duplicateStamp->SetPosition({float(CardWidth() / 2), icon->Y() + icon->MaxHeight() / 2});
    Stamp(*duplicateStamp, instant, 0.85f * cardScale, cardScale);
}

void ChestCard::ShowUpgradedStamp(bool instant)
{
    // The stamp belongs on the small card, if there is one. An instant stamp keeps its first
    // scale, so that has to be the final 0.55 here.
    if (improvedCard)
        upgradedStamp->SetPosition(improvedCard->Position());
    Stamp(*upgradedStamp, instant, (instant ? 0.55f : 0.35f) * cardScale, 0.55f * cardScale);
}

// The stamp lands twice, the second time after the sound.
void ChestCard::Stamp(Drawable& stamp, bool instant, float from, float to)
{
    stamp.SetRotation(10);
    stamp.SetScale(from);
    if (instant)
        return frontHolder->addChildAt(&stamp, -1);
    // The closures hold their own reference, so the stamp lives as long as they may still run.
    const auto land = [this, from, to, stamp = Ref<Drawable>(&stamp)] {
        stampTween.Init(Bind<&Drawable::SetScale>(stamp), SimpleTween::QuadEaseIn, from, to, 0.05f);
    };
    // After 0.3 seconds the stamp appears and shrinks or grows to its size in 0.05 seconds; then
    // the sound plays and the same movement runs once more.
    stampTimer.Start(0.3f, Bind(this, [this, land, stamp = Ref<Drawable>(&stamp)] {
        frontHolder->addChildAt(stamp, -1);
        land();
        stampTween.OnFinish = Bind(this, [this, land] {
            engine::SoundPlayer::Instance().PlaySound(stampSound);
            land();
            stampTween.OnFinish = nullptr; // last: it ends this closure
        });
    }));
}

void ChestCard::Flash(float seconds, const Color& color)
{
    if (UserOptions::Instance().DisableFlashingEffects)
        return;
    reveal->Init(seconds, FullWidth(), FullHeight(), color);
    // Flash and flip share reveal. Starting one during a flip would replace RevealFlashed, for
    // which FlipDone waits, so do not call this until the flip is over.
    reveal->OnFinish = Bind<&ChestCard::HideFlash>(this);
    reveal->SetPosition(cardBack->Position());
    addChildAt(reveal, -1);
    reveal->Go();
}

void ChestCard::HideFlash()
{
    removeChild(reveal);
}

void ChestCard::ShowShopGlow(float intensity)
{
    // HideShopGlow dismisses the effects, so they are set up anew. CanStart is set directly here,
    // so the limits on rarity and platform in ItemAppeared do not apply.
    effects->Init(*this);
    effects->CanStart = true;
    effects->SetParticleLayerToCardsParent(PlaceInParent() - 1);
    effects->BackgroundSmokeOn(GlowColor(), intensity);
}

void ChestCard::HideShopGlow()
{
    effects->BackgroundSmokeOff();
    effects->Dismiss();
}

void ChestCard::StartCardSheen()
{
    // Stopping first also ends a running sheen when the player has switched flashes off. The
    // graphic's ID is passed on for legendary cards only.
    shine->Stop();
    if (!UserOptions::Instance().DisableFlashingEffects)
        shine->Show(card->CardShininess != Shininess::Bronze,
            card->CardRarity == Rarity::Legendary ? std::optional(card->CardGraphic) : std::nullopt);
}

void ChestCard::StopCardSheen()
{
    shine->Stop();
}

void ChestCard::SetShineMaskLayer(std::int32_t layer)
{
    shine->SetShineMaskLayer(layer);
}

// --- Its end

void ChestCard::Dismiss()
{
    // The end takes a second: the front stays for 0.7 seconds under the fading effect, then the
    // effects get 0.3 more before HideCard removes the card.
    effects->FadeOutEffectsOn(dismissColor);
    disappearTimer.Start(0.7f, Bind<&ChestCard::FrontFades>(this));
}

void ChestCard::FrontFades()
{
    removeChild(frontHolder);
    effects->FadeOutEffectsOff();
    disappearTimer.Start(0.3f, Bind<&ChestCard::HideCard>(this));
}

void ChestCard::HideCard()
{
    // The handler still finds the card in its parent. The card is used after the call, so it must
    // stay alive through it.
    OnDismiss(*this);
    RemoveFromParent();
    StopCardSheen();
    scroller->Stop();
}

// --- The item that a duplicate improves: a small card with a glow in place of the texts

bool ChestCard::ShowEnchantingCard()
{
    // Without a hero or an item in the slot this only logs; FindImprovedCard then gives null, and
    // Init falls back to HideEnchantingCard.
    Hero* hero = UserData::Instance().HeroHandler().GetHeroByID(card->CardHeroID);
    LootDef* owned = hero ? hero->GetLootBySlotID(card->CardSlotID) : nullptr;
    if (!owned) // mostly it came out of the same chest, a card before
        base::Log::Info(base::Concat("a duplicate card without the item that it improves: hero ", card->CardHeroID,
            ", slot ", card->CardSlotID));
    ChestCardDef* found = FindImprovedCard(owned);
    if (!found)
        return false;
    // A copy, because the changes below are for display and must not reach the definition of the
    // user's item.
    const Ref<ChestCardDef> improved = found->Copy();
    // Compared before the next line raises the value, or it could never be true.
    improvesShininess = improved->CardShininess < card->CardShininess;
    improved->CardShininess = std::max(improved->CardShininess, card->CardShininess);
    improved->MaxCardEnchant = found->MaxCardEnchant; // copies leave it out
    // Also ends the recursion: Init below would otherwise look for an improved card of the small
    // card.
    improved->CardLootAction = {}; // shows no further card

    // Made on first need, since a ChestCard that made another in its constructor would never
    // finish. The glow is made along with it, so one test covers both.
    if (!improvedCard) {
        improvedCard = New<ChestCard>();
        improvedGlow = New<Drawable>("Card_EnchantGlow");
        improvedGlow->SetAdditive(true);
    }
    improvedCard->Init(controller, *improved, true, owned ? owned->Enchant : std::optional<double>());
    improvedGlow->SetTint(ChestCardBG::GetRarityBorderColor(improved->CardRarity));
    // Both go right below the description, the glow first landing above the card. With the
    // description at index 8 the card gets 8 and the glow 9; the move after the loop swaps them,
    // so the glow lies behind.
    for (Drawable* part : {static_cast<Drawable*>(improvedCard.Get()), improvedGlow.Get()}) {
        part->SetRotation(15);
        frontHolder->addChildAt(part, frontHolder->getChildIndex(description));
    }
    frontHolder->setChildIndex(improvedGlow, frontHolder->getChildIndex(improvedCard));
    // One point is worth 0.4 percent, so 25 points show as 10%. Missing points count as 0.
    const double percent = card->CardDisenchantPoints.value_or(0) * 0.004 * 100;
    effectIncreasedText->SetText(base::Concat(game::Text("CHESTCARD_EFFECT_INCREASED_TEXT"_sym, "Effect increased by"),
                                     " ", engine::Utils::FormatNumber(percent, "0.###"), "%"),
        effectIncreasedText->Font(), "center");
    effectIncreasedText->SetAlpha(1);
    SetDescriptionAlpha(0);
    PulseEnchantGlow(1, 0.25f);
    return true;
}

// The user's item, or what this opening gave for its place.
ChestCardDef* ChestCard::FindImprovedCard(LootDef* owned) const
{
    // If the owned item is at least as rare as the new card, it is the improved one. Otherwise the
    // rarest card in OtherChests for the same hero and slot is taken, the first of equals. If none
    // fits, the owned item's card serves, except that an empty list gives null and no small card.
    if (!owned)
        return nullptr;
    if (int(owned->RarityValue()) >= int(card->CardRarity))
        return owned->GetChestCardDef();
    ChestCardDef* best = nullptr;
    for (const Ref<ChestLootDetails>& other : OtherChests)
        if (other->CardSlotID == card->CardSlotID && other->CardHeroID == card->CardHeroID
            && (!best || other->CardRarity > best->CardRarity))
            best = other;
    return best || OtherChests.empty() ? best : owned->GetChestCardDef();
}

void ChestCard::HideEnchantingCard()
{
    // Also runs after a failed search, so nothing from the previous card reaches the choice of
    // stamp in FlipDone.
    improvesShininess = false;
    enchantGlowTween.Stop();
    if (improvedCard) {
        frontHolder->removeChild(improvedCard);
        frontHolder->removeChild(improvedGlow);
    }
    effectIncreasedText->SetAlpha(0);
    SetDescriptionAlpha(1);
}

void ChestCard::SetDescriptionAlpha(float alpha)
{
    for (const Ref<Drawable>& text : {description, legendaryDescription, pigmentDescription, flavorText})
        text->SetAlpha(alpha);
}

void ChestCard::PulseEnchantGlow(float from, float to)
{
    enchantGlowTween.Init(Bind<&Drawable::SetAlpha>(improvedGlow), SimpleTween::EaseLinear, from, to, 1.5f);
    // Each run swaps the two ends, so the glow fades from 1 to 0.25 and back in 3 seconds. Once
    // detached it stops, until ShowEnchantingCard starts it again.
    enchantGlowTween.OnFinish = Bind(this, [this, from, to] {
        if (AttachedToRoot()) // the dialog may have closed
            PulseEnchantGlow(to, from);
    });
}

void ChestCard::PlaceEnchantingCard()
{
    if (!improvedCard || !improvedCard->HasParent())
        return;
    const float s = cardScale;
    // At scale 1 the small card is 80 × 112 around (44, 221), so before its rotation it reaches
    // from x 4 to 84 and y 165 to 277, inside the large card.
    improvedCard->SetScale(0.4f * s);
    improvedCard->SetPosition({44 * s, 221 * s});
    // The glow is measured unscaled, or each layout would build on the last one's scale. A size of
    // 0 is skipped to avoid dividing by it. A card 80 wide with a glow of 100 gives 0.8 + 0.2 = 1.
    improvedGlow->SetScale(1);
    const Vector2 small = improvedCard->Size(), glow = improvedGlow->Size();
    if (glow.x > 0 && glow.y > 0) {
        improvedGlow->SetScaleX(small.x / glow.x + 0.2f * s);
        improvedGlow->SetScaleY(small.y / glow.y + 0.2f * s);
    }
    improvedGlow->SetPosition(improvedCard->Position());
    effectIncreasedText->SetPosition(
        {improvedCard->X() + small.x / 2 + 2 * s, improvedCard->Y() - effectIncreasedText->TextHeight() / 2 + 5 * s});
}

// --- Gamepad

bool ChestCard::OnGamepadSelectionChanged(bool selected)
{
    // Made at the first change of selection and kept. Selection then acts like the pointer, with
    // the same smoke and growth.
    if (!outline) {
        outline = New<OutlineEffect>();
        outline->OutlineColor = Color::White;
        outline->Passes = 4;
        outline->AlphaCutoff = 0.5f;
    }
    if (selected) {
        AddLiveEffect(outline);
        CardBackOver();
    } else {
        RemoveLiveEffect(outline);
        CardBackExit();
    }
    return true;
}

bool ChestCard::OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode)
{
    // The press counts as handled even if CardBackClicked ignores it because CanShow is false.
    // From the middle of the flip on, it is left to others.
    if (button != engine::GamepadButton::A || mode != engine::GamepadButtonMode::Down || flipped)
        return false;
    CardBackClicked();
    return true;
}

const engine::Drawable* ChestCard::RingedPart() const
{
    return flipped ? background.Get() : cardBack.Get();
}

}
