#pragma once

#include "engine/core/simple_timer.h"
#include "engine/core/simple_tween.h"
#include "engine/ui/gamepad/i_gamepad_element.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/defs/items/chest_loot_list.h"
#include "game/names.h"
#include "game/widgets/chest_item.h"
#include "game/widgets/description_scroll_controller.h"

namespace engine
{
class DropShadowText;
class EffectGlowBoxFlash;
class OutlineText;
class UniformScaledGraphic;
}

namespace game
{

class CardHeroHolder;
class ChestCardBG;
class ChestCardEffects;
class EnchantProgressBar;
class HighTierCardShine;
class OutlineEffect;
class TikkorPieceGraphic;

// A loot card of 200 × 280 pixels at scale 1. Its middle is at its position. It shows its front or its back; a click on
// the back turns it over.
//
// Init sets everything anew, so that pools may lend it: SharedPool<ChestCard, User>. The sources are split by subject:
// chest_card.cpp (parts and layout), _texts and _flip (movements, stamps and input).
class ChestCard : public ChestItem, public engine::IGamepadElement
{
public:
    ChestCard();
    base::Object& AsObject() override { return *this; }

    void Init(OstvarsGameController* controller, ChestCardDef& card, bool faceUp,
        std::optional<double> enchantmentLevel = {}, bool overrideDuplicateShinyStamp = false,
        bool removeAllText = false);
    void Clear();
    void Layout(std::int32_t width = 0); // 0 keeps the scale
    float CardScale() const { return cardScale; }
    void SetCardScale(float to) { cardScale = to; } // for the next layout
    std::int32_t CardWidth() const { return std::int32_t(200 * cardScale); }
    std::int32_t CardHeight() const { return std::int32_t(280 * cardScale); }
    std::int32_t FullWidth() const; // with the frame, which is larger
    std::int32_t FullHeight() const;
    std::int32_t GetWidth() const override { return FullWidth(); }
    std::int32_t GetHeight() const override { return FullHeight(); }
    ChestCardDef* GetLootDef() const { return card; }
    OstvarsGameController* Controller() const { return controller; }
    engine::Drawable* ClickDrawable() const override { return cardBack; }

    // --- Texts (chest_card_texts.cpp). Levels count from 0 and are shown from 1.

    void SetEffectDescription(LootDef* withEnchantmentOf);
    void SetEnchantmentValue(std::optional<double> level);
    void SetEnchantmentProgress(std::optional<double> level, std::optional<double> max);
    void ShowShinyText(); // "Guaranteed Shiny"
    void HideShinyText();

    // --- Turning it over, stamps and glows (chest_card_flip.cpp)

    bool Flipped() const { return flipped; }
    void CardBackClicked(); // turns it over, if CanShow
    void PerformNextAction(); // turns it over or dismisses it
    void ItemAppeared() override;
    void Dismiss() override;
    Callback<void(ChestCard&)> OnStartFlip;
    Callback<void(ChestCard&)> OnFlip;
    ChestLootList OtherChests; // what came with it
    void ShowEquippedHero(std::optional<std::int32_t> maskLayer = {});
    void ShowDuplicateStamp(bool instant);
    void ShowUpgradedStamp(bool instant);
    void Flash(float seconds, const Color& color); // unless the player has switched flashes off
    void ShowShopGlow(float intensity);
    void HideShopGlow();
    void StartCardSheen();
    void StopCardSheen();
    void SetShineMaskLayer(std::int32_t layer);

    bool OnGamepadSelectionChanged(bool selected) override;
    bool OnGamepadButton(engine::GamepadButton button, engine::GamepadButtonMode mode) override;
    const engine::Drawable* RingedPart() const override; // the shine reaches further, cut off

private:
    enum class Face : std::uint8_t { Front, Back };
    struct Fonts;

    void ShowFace(Face face, std::int32_t index);
    void ShowGraphic();
    void ShowPigments();
    void AddPigment(const PigmentEffectDef& pigment);
    void ClearPigments();
    void PositionFaces();
    void PositionHeroHolder();
    void PositionParts();

    const Fonts& CardFonts() const;
    std::array<Drawable*, 5> DescriptionTexts() const;
    void ShowTexts(bool removeAll);
    void WriteTexts();
    std::string PigmentText() const;
    void PlaceDescriptions();
    void ScrollDescriptions();
    void PlaceShinyText();
    void LayoutEnchantProgress();

    void CardBackOver();
    void CardBackExit();
    Color GlowColor() const;
    std::int32_t PlaceInParent() const;
    void Flip();
    void TurnToFront();
    void Turned();
    void RevealFlashed();
    void FlipDone();
    void FloatAgain() { StartFloat(1); }
    void HeroLoaded();
    void Stamp(Drawable& stamp, bool instant, float from, float to);
    void HideFlash();
    void FrontFades();
    void HideCard();

    // The item of the user that a duplicate improves
    bool ShowEnchantingCard();
    void HideEnchantingCard();
    void PlaceEnchantingCard();
    void PulseEnchantGlow(float from, float to);
    void SetDescriptionAlpha(float alpha);
    ChestCardDef* FindImprovedCard(LootDef* owned) const;

    OstvarsGameController* controller = nullptr;
    Ref<ChestCardDef> card;
    float cardScale = 1;
    bool flipped = false;
    bool flipping = false;
    bool isTurned = false; // while it flips: the card has turned
    bool isFlashed = false; // the flash is over
    bool mouseOverBack = false;
    bool improvesShininess = false;
    bool withoutShinyStamp = false;
    std::optional<float> scrollAfterFlip; // distance scrolled so far

    Ref<Drawable> frontHolder;
    Ref<Drawable> cardBack;
    Ref<ChestCardBG> background;
    Ref<Drawable> iconMask;
    Ref<Drawable> pigmentSwipes;
    Ref<engine::UniformScaledGraphic> icon;
    Ref<TikkorPieceGraphic> tikkorGraphic; // made when needed, like all below that Ensure… or New is called for
    Ref<HighTierCardShine> shine;
    Ref<Drawable> enchantmentLevelText;
    Ref<engine::OutlineText> title;
    Ref<Drawable> durationText;
    Ref<Drawable> description;
    Ref<Drawable> legendaryDescription;
    Ref<Drawable> pigmentDescription;
    Ref<Drawable> flavorText;
    Ref<Drawable> effectIncreasedText;
    Ref<Drawable> pigmentIcons;
    Ref<engine::DropShadowText> shinyText;
    Ref<EnchantProgressBar> enchantProgressBar;
    Ref<DescriptionScrollController> scroller;

    Ref<CardHeroHolder> heroHolder;
    Ref<ChestCardEffects> effects;
    Ref<engine::EffectGlowBoxFlash> reveal;
    Ref<OutlineEffect> outline;
    Ref<Drawable> duplicateStamp;
    Ref<Drawable> upgradedStamp;
    Ref<ChestCard> improvedCard;
    Ref<Drawable> improvedGlow;

    engine::SimpleTween flipTween;
    engine::SimpleTween stampTween;
    engine::SimpleTween enchantGlowTween;
    engine::SimpleTimer stampTimer;
    engine::SimpleTimer floatTimer;
    engine::SimpleTimer disappearTimer;
};

}
