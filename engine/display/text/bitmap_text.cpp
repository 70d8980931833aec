#include "engine/display/text/bitmap_text.h"

#include "engine/display/graphic_factory.h"
#include "engine/display/sprite/simple_sprite.h"
#include "engine/display/text/bitmap_font.h"
#include "engine/display/text/highlighted_text.h"

namespace engine
{

void BitmapText::ShowText(const HighlightedText& marked)
{
    for (const base::Ref<Drawable>& page : std::exchange(pages, {}))
        removeChild(page);
    size = {};
    GraphicFactory& factory = GraphicFactory::Instance();
    GraphicDef& graphic = *factory.GetGraphicDefByName(Font());
    if (!graphic.IsLoaded()) {
        lines = 0;
        graphic.OnLoaded.Remove(base::Bind<&BitmapText::FontLoaded>(this));
        graphic.OnLoaded.Add(base::Bind<&BitmapText::FontLoaded>(this));
        factory.LoadGraphicDef(graphic);
        return;
    }
    const BitmapFont& font = factory.GetFont(Font());
    const BitmapFont::Layout layout = font.ComputeSprites(marked.plain, areaWidth, Alignment(), LineSpacing());
    lines = layout.lines;
    LastSetTextHadToSplitWord = layout.splitWord;

    struct Page {
        std::int32_t textureID;
        std::vector<base::Rect> boxes;
        std::vector<base::Rect> uvs;
        std::vector<base::Color> colors;
    };
    std::vector<Page> used;
    float left = layout.letters.empty() ? 0 : layout.letters[0].x;
    for (const BitmapFont::Letter& letter : layout.letters) {
        auto page = std::ranges::find(used, letter.textureID, &Page::textureID);
        if (page == used.end())
            page = used.insert(page, {letter.textureID, {}, {}, {}});
        platform::Texture* texture = factory.GetTextureByID(letter.textureID);
        const float scale = texture ? factory.GetTextureScale(texture) : 1;
        const base::Vector2 pixels
            = texture ? base::Vector2{float(texture->Width()), float(texture->Height())} / scale : base::Vector2();
        const base::Rect box{letter.x, -letter.y, pixels.x * letter.uv.width, pixels.y * letter.uv.height};
        page->boxes.push_back(box);
        page->uvs.push_back(letter.uv);
        page->colors.push_back(base::Color::White);
        for (const HighlightedText::Range& range : marked.ranges)
            if (range.color && letter.at >= range.first && letter.at < range.end)
                page->colors.back() = *range.color;
        left = std::min(left, box.x);
        size = {std::max(size.x, box.Right()), std::max(size.y, box.Bottom())};
    }
    size = {size.x - left, std::max(size.y, font.LineHeight() * float(lines) * LineSpacing())};

    for (const Page& page : used) {
        const auto node = pages.emplace_back(base::New<Drawable>());
        node->SetMouseEnabled(false);
        const std::vector<base::Matrix> inPlace(page.boxes.size());
        node->Sprite().SetQuadsWithTransforms(page.boxes, page.uvs, inPlace, page.textureID);
        for (std::size_t i = 0; i < page.colors.size(); ++i)
            if (page.colors[i] != base::Color::White)
                node->Sprite().OverrideVertexColors(std::int32_t(i) * 4, std::int32_t(i) * 4 + 4, page.colors[i]);
        addChild(node);
        node->Sprite().UpdateVertexColors();
    }
}

void BitmapText::FontLoaded(GraphicDef& font)
{
    font.OnLoaded.Remove(base::Bind<&BitmapText::FontLoaded>(this));
    if (font.Name() == Font())
        SetText(std::string(Text()), std::string(Font()), std::string(Alignment()), LineSpacing());
}

void BitmapText::SetTextAreaWidth(float width)
{
    areaWidth = width;
    if (lines > 0)
        SetText(std::string(Text()), std::string(Font()), std::string(Alignment()), LineSpacing());
}

}
