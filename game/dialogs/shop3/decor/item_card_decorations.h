#pragma once

#include "engine/display/node/drawable.h"
#include "engine/display/scaling_text.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace engine
{
class ColorPalette;
}

// Decorations on the cards of the shop. Each is lent to a card: Init, Layout at the card's scale, Clear.
namespace game
{

class BannerDisplay : public engine::Drawable
{
public:
    BannerDisplay();
    void Init(std::string_view text, std::optional<Color> banner, std::optional<Color> textTint, std::string_view font);
    void Layout(float scale);
    void Clear() { text->Clear(); }
    float Width() const override { return banner->Width(); }
    float Height() const override { return banner->Height(); }

private:
    Ref<engine::Drawable> banner;
    Ref<engine::ScalingText> text;
};

// A small banner with a pointed end. The node's origin is the middle of its left edge.
class PointedBanner : public engine::Drawable
{
public:
    PointedBanner();
    void Init(std::string_view shown, std::optional<Color> color = {});
    void Layout(float height, float margin);
    void Clear() { text->Clear(); }
    float Width() const override { return banner->Width(); }
    float Height() const override { return banner->Height(); }

private:
    Ref<engine::Drawable> banner;
    Ref<engine::ScalingText> text;
    float padding = 0;
};

class TitleDisplay : public engine::Drawable
{
public:
    TitleDisplay();
    void SetColor(const Color& to) { strip->SetTint(to); }
    void Init(std::string_view title);
    void Layout(float width, float scale);
    void Clear() { text->Clear(); }
    float Height() const override { return strip->Height(); }

private:
    Ref<engine::Drawable> strip;
    Ref<engine::ScalingText> text;
};

class DescriptionDisplay : public engine::Drawable
{
public:
    DescriptionDisplay();
    void Init(const ShopDisplayItemDef& shown);
    void Init(std::string_view description, std::int32_t lines = 0); // 0: no limit
    Callback<void(engine::ScalingText&)> OnTextSet;
    void Layout(float width, float scale);
    void Clear();
    float Height() const override { return text->TextHeight(); }

private:
    Ref<engine::ScalingText> text;
    std::string description;
    std::vector<std::string> fonts; // the second for small screens
    std::int32_t maxLines = 0;
};

class TagsDisplay : public engine::Drawable
{
public:
    TagsDisplay();
    void Init(std::string_view tags);
    void Layout(float width, float scale) { text->LayoutLine(width, scale, 1, "center"); }
    void Clear() { text->Clear(); }
    float Height() const override { return text->TextHeight(); }

private:
    Ref<engine::ScalingText> text;
};

// Tells that the player has it already.
class PurchasedDisplay : public engine::Drawable
{
public:
    PurchasedDisplay();
    void Init(std::string_view textKey); // empty: the usual one
    void Layout(float scale) { text->LayoutLine(0, scale, 1); }
    void Clear() { text->Clear(); }
    float Width() const override { return text->TextWidth(); }
    float Height() const override { return text->TextHeight(); }

private:
    Ref<engine::ScalingText> text;
};

// Light behind the picture, with the pattern of its rarity if there is one: in the item's colours, else in those that
// go with its picture.
class RarityBackground : public engine::Drawable
{
public:
    enum class DarkMode : bool { Ignored, Followed };
    explicit RarityBackground(DarkMode mode = DarkMode::Followed);
    void Init(const ShopDisplayItemDef& shown);
    void TrySetColor(const engine::ColorPalette* picture);
    Callback<void(std::optional<Color> top, std::optional<Color> bottom)> OnColorSet;
    void Layout(float width, float height, float scale);
    void Clear();

private:
    void ApplyColors();
    void LoadPattern();
    void ColorPattern(const Color& top, const Color& bottom);

    Ref<engine::Drawable> gradient;
    Ref<engine::Drawable> pattern;
    Ref<engine::Drawable> shine; // the pattern again, as light
    std::int32_t patternID = 0;
    Ref<engine::Drawable> glow;
    DarkMode mode;
    std::optional<Color> colorTop;
    std::optional<Color> colorBottom;
    std::optional<Color> pictureTop;
    std::optional<Color> pictureBottom;
    bool isGrey = false; // what the player has
    Vector2 size;
};

}
