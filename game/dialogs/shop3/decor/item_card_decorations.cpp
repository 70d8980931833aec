/*
 * Draws the parts laid over or behind a shop card: banners, title, description, tags, a note for
 * owned items and the coloured background. Init takes the texts and colours, and Layout then
 * measures the text and fits the panel around it, so sizes are right only after Layout. The
 * description sets its text in Layout and not in Init, since the scale picks its font. The
 * background gathers colours from the item and from its picture, and paints again when picture
 * colours, a layout or a loaded pattern arrive.
 */
#include "game/dialogs/shop3/decor/item_card_decorations.h"

#include "engine/core/util/utils_font.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/color_palette.h"
#include "engine/ui/kit.h"
#include "game/dialogs/shop/shop_colors.h"
#include "game/game_text.h"
#include "game/user/account/shop_display_item_def.h"
#include "game/user/account/shop_item_def.h"
#include "game/user/account/user_options.h"

namespace game
{

using engine::ScalingText;

namespace
{

const Color bannerColor = Color::FromHex(0xf0a030);
const Color paper = Color::FromHex(0xfff3d2);
const Color ink = Color::FromHex(0x35203f);

// Its look is set with each text, since ScalingText::Clear resets it.
Ref<ScalingText> AddText(engine::Drawable& to)
{
    const auto text = New<ScalingText>();
    text->SetMouseEnabled(false);
    text->SetMouseChildren(false);
    to.addChild(text);
    return text;
}

}

// --- Banner

BannerDisplay::BannerDisplay() : banner(engine::AddPanel(*this, "Shop2ButtonBanner")), text(AddText(*this)) { }

void BannerDisplay::Init(
    std::string_view shown, std::optional<Color> tint, std::optional<Color> textTint, std::string_view font)
{
    banner->SetTint(tint.value_or(bannerColor));
    text->SetOutline(ink);
    text->SetTint(textTint.value_or(paper));
    text->SetText(shown, font);
}

void BannerDisplay::Layout(float scale)
{
    const float margin = 12 * scale;
    text->LayoutLine(0, scale, 1);
    banner->SetScale(scale);
    // SetWidth counts before scaling, hence the division: a text 100 wide at scale 2 has margins
    // of 24, so 148 / 2 = 74 is set and 148 is seen.
    banner->SetWidth((text->TextWidth() + 2 * margin) / scale);
    text->SetPosition({margin, (banner->Height() - text->TextHeight()) / 2});
}

PointedBanner::PointedBanner() : banner(engine::AddGraphic(*this, "PointedBanner")), text(AddText(*this))
{
    banner->SetNineRect({0.5f, 0, 0.501f, 1}); // only the middle column grows
}

void PointedBanner::Init(std::string_view shown, std::optional<Color> color)
{
    banner->SetTint(color.value_or(bannerColor));
    text->SetShadow(ink);
    text->SetTint(paper);
    text->SetText(shown, "Zhavarr18");
}

void PointedBanner::Layout(float height, float margin)
{
    constexpr float point = 3; // where the banner is too low for text
    padding = margin;
    // The text is measured first, since the banner's width follows from it: with a margin of 4 and
    // a text 60 wide, the text starts at 7 and the banner is 71 wide.
    text->LayoutSize(0, height);
    text->SetPosition({padding + point, -text->TextHeight() / 2 - 2});
    banner->SetWidth(text->X() + text->TextWidth() + padding);
    banner->SetHeight(height);
    banner->SetY(-height / 2);
}

// --- Title

TitleDisplay::TitleDisplay() : strip(engine::AddBox(*this, {}, Color::White)), text(AddText(*this))
{
    strip->SetAlpha(0.2f);
}

void TitleDisplay::Init(std::string_view title)
{
    text->SetOutline(ink);
    text->SetTint(paper);
    text->SetText(title, "Zhavarr22", "center");
}

void TitleDisplay::Layout(float width, float scale)
{
    const float margin = 6 * scale;
    // The strip's height comes from the font and not from the title, so it is the same for each
    // title at a given scale: a line of 30 at scale 1 gives 42.
    const float line = float(engine::Utils::GetFontLineHeight("Zhavarr22")) * scale;
    strip->Sprite().SetAsBox(std::int32_t(width), std::int32_t(2 * margin + line));
    text->LayoutSize(width - 2 * margin, line, "center");
    text->SetPosition({margin, (2 * margin + line - text->TextHeight()) / 2});
}

// --- Description

DescriptionDisplay::DescriptionDisplay() : text(AddText(*this)) { }

void DescriptionDisplay::Init(const ShopDisplayItemDef& shown)
{
    Init(shown.Item->Description, shown.DescriptionMaxLines);
    // Has to follow the other Init, which empties the fonts.
    fonts = shown.Item->DescriptionFonts;
}

void DescriptionDisplay::Init(std::string_view to, std::int32_t lines)
{
    description = to;
    fonts.clear();
    maxLines = lines;
    text->SetTint(paper);
}

void DescriptionDisplay::Layout(float width, float scale)
{
    // Without fonts of its own the item gets the usual one. The second font is used only below
    // scale 1 and only if there is one: at scale 0.8 with two fonts it is fonts[1].
    const std::string_view font = fonts.empty() ? "Verdana16"
        : fonts.size() == 1 || scale >= 1       ? std::string_view(fonts[0])
                                                : std::string_view(fonts[1]);
    text->OnTextSet = OnTextSet;
    text->SetChopWords(true);
    text->SetText(description, font, "center");
    text->LayoutLine(width, scale, maxLines > 0 ? maxLines : 99, "center");
}

void DescriptionDisplay::Clear()
{
    text->OnTextSet = nullptr;
    OnTextSet = nullptr;
    text->Clear();
    description.clear();
    fonts.clear();
}

// --- Tags, purchased

TagsDisplay::TagsDisplay() : text(AddText(*this)) { }

void TagsDisplay::Init(std::string_view tags)
{
    text->SetTint(paper);
    text->SetText(tags, "Verdana15", "center");
}

PurchasedDisplay::PurchasedDisplay() : text(AddText(*this)) { }

void PurchasedDisplay::Init(std::string_view textKey)
{
    text->SetTint(paper);
    text->SetText(
        game::Text(textKey.empty() ? "already_purchased"_sym : Symbol(textKey), "You have it already"), "Verdana20");
}

// --- Background

namespace
{

constexpr float glowSize = 128; // of its picture

// How strongly the card and its pattern glow, by rarity.
constexpr float glowAlphas[] = {0, 0.1f, 0.15f, 0.2f, 0.25f, 0.3f};
constexpr float shineAlphas[] = {0, 0, 0.06f, 0.12f, 0.18f, 0.24f};

}

RarityBackground::RarityBackground(DarkMode mode)
    : gradient(engine::AddBox(*this, {}, Color::White)),
      pattern(New<engine::Drawable>()),
      shine(New<engine::Drawable>()),
      mode(mode)
{
    for (engine::Drawable* const layer : {pattern.Get(), shine.Get()}) {
        layer->OnGraphicLoaded.Add(Bind<&RarityBackground::ApplyColors>(this));
        addChild(layer);
    }
    glow = engine::AddGraphic(*this, "RadialGlow");
    shine->SetAdditive(true);
    glow->SetAdditive(true);
    SetMouseEnabled(false);
    SetMouseChildren(false);
}

void RarityBackground::Init(const ShopDisplayItemDef& shown)
{
    colorTop = shown.BackgroundColor();
    colorBottom = shown.BackgroundSubColor();
    isGrey = shown.Item->IsPurchased;
    // The rarity is the index into both tables, so it must be 0 to 5; a new rarity needs an entry
    // in each.
    const auto rarity = std::size_t(shown.Item->GetRarity());
    glow->SetAlpha(glowAlphas[rarity]);
    shine->SetAlpha(shineAlphas[rarity]);
    const std::int32_t id = shown.BackgroundGraphicID();
    // An unknown picture becomes 0, with which LoadPattern only empties both layers.
    patternID = engine::GraphicFactory::Instance().HasGraphicDefByID(id) ? id : 0;
    LoadPattern();
}

void RarityBackground::LoadPattern()
{
    for (engine::Drawable* const layer : {pattern.Get(), shine.Get()}) {
        layer->ClearSprite();
        if (patternID > 0)
            layer->LoadFromGraphicID(patternID);
    }
}

void RarityBackground::TrySetColor(const engine::ColorPalette* picture)
{
    // Without a picture the colours found before stay, and OnColorSet is told all the same.
    if (picture) {
        constexpr std::int32_t mostFrequent = 3;
        pictureTop = engine::ColorPalette::GetComplimentry(picture->GetColorful(mostFrequent));
        pictureBottom = engine::ColorPalette::GetRotatedColor(*pictureTop, 0.1f);
    }
    OnColorSet(pictureTop, pictureBottom);
    ApplyColors();
}

void RarityBackground::Layout(float width, float height, float scale)
{
    const Vector2 last = std::exchange(size, {width, height});
    // The glow reaches beyond the card: for a width of 160 the scale is 3.2 * 160 / 128 / 2 = 2,
    // so the picture is 256 wide.
    glow->SetScale(3.2f * width / glowSize / 2);
    glow->SetPosition({width / 2, height * 0.55f});
    static_cast<void>(scale);
    if (last != size)
        LoadPattern(); // it can be cropped only once
    ApplyColors();
}

void RarityBackground::ApplyColors()
{
    // There is no size before the first Layout or after Clear, and a pattern may finish loading
    // then.
    if (size.x <= 0)
        return;
    std::optional<Color> top = colorTop ? colorTop : pictureTop;
    // An item with only an upper colour uses it below too, rather than mixing in one from the
    // picture.
    std::optional<Color> bottom = colorBottom ? colorBottom : colorTop ? colorTop : pictureBottom;
    if (mode == DarkMode::Followed && UserOptions::Instance().Shop3DarkMode) {
        top = Color::Black;
        bottom = ShopColors::DarkRed;
    } else { // daylight
        // White stands in where neither item nor picture gave a colour, so both can be
        // dereferenced below. The lower one is paler: a channel of 0.2 becomes 0.56 above and 0.76
        // below.
        top = Lerp(top.value_or(Color::White), Color::White, 0.45f);
        bottom = Lerp(bottom.value_or(Color::White), Color::White, 0.7f);
    }
    if (isGrey) {
        top = ShopColors::Grey(*top);
        bottom = ShopColors::Grey(*bottom);
    }
    gradient->Sprite().SetAsBox(std::int32_t(size.x), std::int32_t(size.y), *bottom, *top);
    if (pattern->Loaded())
        ColorPattern(*top, *bottom);
}

void RarityBackground::ColorPattern(const Color& top, const Color& bottom)
{
    for (engine::Drawable* const layer : {pattern.Get(), shine.Get()}) {
        layer->Sprite().SetCropBox(std::int32_t(size.x), std::int32_t(size.y));
        layer->SetPosition((size - layer->Size()) / 2);
    }
    engine::SimpleSprite& colored = pattern->Sprite(); // its corners: upper left, both lower ones, upper right
    colored.ClearOverrideColors();
    // All four corners get the upper colour, then 1 and 2 are overwritten with the lower one, so
    // the order matters.
    colored.OverrideVertexColors(0, 4, top);
    colored.OverrideVertexColors(1, 3, bottom);
    colored.UpdateVertexColors();
}

void RarityBackground::Clear()
{
    patternID = 0;
    LoadPattern();
    OnColorSet = nullptr;
    colorTop = colorBottom = pictureTop = pictureBottom = {};
    // With no size ApplyColors does nothing, and the next Layout sees a change and loads the
    // pattern anew.
    size = {};
}

}
