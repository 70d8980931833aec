/*
 * Shows a text as quads cut from the textures of a BitmapFont, with one sprite, here called a
 * page, per texture. ShowText repeats the layout only when something that affects it changed, but
 * sets the colours anew at each call. While the font isn't loaded the line count stays 0, and
 * FontLoaded sets the text again once it arrives. Colours are first stored as overrides and take
 * effect through UpdateVertexColors.
 */
#include "engine/display/text/bitmap_text.h"

#include "base/text.h"
#include "engine/core/util/mur_mur_hash3.h"
#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/bitmap_font.h"
#include "engine/display/text/highlighted_text.h"

namespace engine
{

bool BitmapText::ShowText(const HighlightedText& marked, bool forceUpdate)
{
    TextInfo wanted{marked.plain, Font(), Alignment(), LineSpacing(), info.areaWidth};
    // 0 lines means that the last layout had no font, so it is tried again even for the same text.
    const bool changes = forceUpdate || lines == 0 || wanted != info;
    if (changes) {
        info = std::move(wanted);
        LayOut();
    }
    // Marks can change while the plain text stays equal, so old colours go even without a new
    // layout. Page 0 is the node's own sprite, hence the <=.
    for (std::size_t page = 0; page <= morePages.size(); ++page)
        PageSprite(page).ClearOverrideColors();
    for (const HighlightedText::Range& range : marked.ranges)
        if (range.color)
            ColorRange(range.first, range.end, *range.color);
    for (std::size_t page = 0; page <= morePages.size(); ++page)
        PageSprite(page).UpdateVertexColors();
    return changes;
}

void BitmapText::LayOut()
{
    // Clears all pages first, so that nothing old stays visible if the font isn't loaded or the
    // new text needs fewer of them.
    for (std::size_t page = 0; page <= morePages.size(); ++page)
        PageSprite(page).ClearSequences();
    letters.clear();
    size = {};
    lines = 0;
    LastSetTextHadToSplitWord = false;

    GraphicFactory& factory = GraphicFactory::Instance();
    GraphicDef& graphic = *factory.GetGraphicDefByName(info.font);
    if (!graphic.IsLoaded()) {
        // Removing first keeps a single registration when texts are set repeatedly during the
        // load.
        graphic.OnLoaded.Remove(base::Bind<&BitmapText::FontLoaded>(this));
        graphic.OnLoaded.Add(base::Bind<&BitmapText::FontLoaded>(this));
        if (graphic.LoadStatus == GraphicDef::LoadState::None)
            factory.LoadGraphicDef(graphic);
        return;
    }
    const BitmapFont& font = factory.GetFont(info.font);
    const BitmapFont::Layout layout = font.ComputeSprites(info.text, info.areaWidth, info.align, info.lineSpacing);
    lines = layout.lines;
    LastSetTextHadToSplitWord = layout.splitWord;
    if (layout.letters.empty())
        return;

    struct Page {
        std::int32_t textureID;
        std::vector<base::Rect> boxes;
        std::vector<base::Rect> uvs;
    };
    std::vector<Page> pages;
    // Aligned lines don't start at 0, so the leftmost edge is tracked and taken off at the end:
    // letters from 25 to 175 make a width of 150.
    float left = layout.letters[0].x;
    for (const BitmapFont::Letter& letter : layout.letters) {
        auto page = std::ranges::find(pages, letter.textureID, &Page::textureID);
        if (page == pages.end())
            page = pages.insert(page, {letter.textureID, {}, {}});
        platform::Texture* texture = factory.GetTextureByID(letter.textureID);
        const float scale = texture ? factory.GetTextureScale(texture) : 1;
        // UVs are fractions of the texture: one 512 wide at scale 2 counts as 256, so a width of
        // 0.125 gives 32. Without a texture the box is empty but still added, which keeps the quad
        // numbers right.
        const base::Vector2 pixels
            = texture ? base::Vector2{float(texture->Width()), float(texture->Height())} / scale : base::Vector2();
        // The layout has y up, the sprite's boxes y down.
        const base::Rect box{letter.x, -letter.y, pixels.x * letter.uv.width, pixels.y * letter.uv.height};
        // Must come before the box is added, since the count so far is the index of its quad.
        letters.push_back({letter.at, std::size_t(page - pages.begin()), std::int32_t(page->boxes.size())});
        page->boxes.push_back(box);
        page->uvs.push_back(letter.uv);
        left = std::min(left, box.x);
        size = {std::max(size.x, box.Right()), std::max(size.y, box.Bottom())};
    }
    // Counts full lines, so low letters or blank lines don't make the text less high.
    size = {size.x - left, std::max(size.y, font.LineHeight() * float(lines) * info.lineSpacing)};

    // Surplus nodes from earlier texts stay as children and are used again.
    while (morePages.size() + 1 < pages.size()) {
        const auto& node = morePages.emplace_back(base::New<Drawable>());
        node->SetMouseEnabled(false);
        addChild(node);
    }
    for (std::size_t i = 0; i < pages.size(); ++i)
        PageSprite(i).SetQuads(pages[i].boxes, pages[i].uvs, pages[i].textureID);
}

SimpleSprite& BitmapText::PageSprite(std::size_t page) const
{
    return page == 0 ? Sprite() : morePages[page - 1]->Sprite();
}

void BitmapText::ColorRange(std::size_t first, std::size_t end, const base::Color& color)
{
    // Each quad has four vertices: quad 3 covers 12 to 15. The end is exclusive. Callers must
    // update the vertex colours afterwards.
    for (const Letter& letter : letters)
        if (letter.at >= first && letter.at < end)
            PageSprite(letter.page).OverrideVertexColors(letter.quad * 4, letter.quad * 4 + 4, color);
}

void BitmapText::ChangeTextRangeColor(std::size_t first, std::size_t end, const base::Color& color)
{
    ColorRange(first, end, color);
    for (std::size_t page = 0; page <= morePages.size(); ++page)
        PageSprite(page).UpdateVertexColors();
}

std::string BitmapText::GetTextKey(std::string_view text, std::string_view font, std::string_view align,
    float lineSpacing, float areaWidth, float areaHeight)
{
    // Only the beginning of the text goes in; the hash and the length tell apart texts that begin
    // alike.
    return base::Concat(base::FirstUnits(text, 20), MurMurHash3::Hash(text), "_", base::CountUnits(text), "_", font,
        "_", align, "_", lineSpacing, "_", areaWidth, "_", areaHeight);
}

void BitmapText::FontLoaded(GraphicDef& font)
{
    font.OnLoaded.Remove(base::Bind<&BitmapText::FontLoaded>(this));
    // The font may have been changed during the load; then this one no longer matters. Setting
    // Text() rather than info.text keeps the marks.
    if (font.Name() == info.font)
        SetText(std::string(Text()), std::string(Font()), std::string(Alignment()), LineSpacing(), true);
}

void BitmapText::SetTextAreaWidth(float width)
{
    // The new width is already in info, where ShowText reads it, so its comparison would find no
    // change; hence the forced update. Without a layout, the next one picks the width up.
    if (std::exchange(info.areaWidth, width) != width && lines > 0)
        SetText(std::string(Text()), std::string(Font()), std::string(Alignment()), LineSpacing(), true);
}

}
