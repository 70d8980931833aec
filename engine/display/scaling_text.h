#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"

namespace engine
{

// A label that uses the largest font of its family that fits a box or a number of lines. Shows nothing before it is
// laid out.
class ScalingText : public Drawable
{
public:
    enum class Effect : std::int32_t { None, DropShadow, Outline };

    explicit ScalingText(Effect effect = Effect::None, const base::Color& effectColor = base::Color::Black);

    void SetNormal();
    void SetShadow(const base::Color& tint = base::Color::Black);
    void SetOutline(const base::Color& tint = base::Color::Black);
    void RemoveShadow();
    void RemoveOutline();

    // Returns false if nothing changed. An empty font or alignment keeps the current one.
    bool SetText(std::string_view text, std::string_view font = {}, std::string_view align = {}, float spacing = 1,
        bool forceUpdate = false) override;
    using Drawable::SetText;
    void ReplaceText(std::string_view text) { SetText(text, {}, {}, lineSpacing); } // still from the largest font on
    void SetFont(std::string_view font, bool resetText = false);

    void LayoutSize(float width, float height, std::string_view align = {});
    // `scale` is relative to the font's line height.
    void LayoutLine(float width, float scale, std::int32_t lines, std::string_view align = {});
    void Layout() { TrySetText(true); }
    void ClearLayout();
    void Clear(); // resets it for reuse
    // Ends texts that don't fit with "...". Effects switch this on; the previous setting is restored with the next
    // plain text.
    void SetChopWords(bool chop);

    const std::string& Text() const override { return str; }
    const std::string& Font() const override { return inner->Font(); } // the font in use
    const std::string& Alignment() const override { return inner->Alignment(); }
    float LineSpacing() const override { return inner->LineSpacing(); }
    void RecenterText() override { inner->RecenterText(); }
    float TextAreaWidth() const override { return inner->TextAreaWidth() * ScaleX(); }
    float TextAreaHeight() const override { return inner->TextAreaHeight() * ScaleY(); }
    float TextWidth() const override { return inner->TextWidth() * ScaleX(); }
    float TextHeight() const override { return inner->TextHeight() * ScaleY(); }
    float TextLineHeight() const override { return inner->TextLineHeight(); }

    base::Callback<void(ScalingText&)> OnTextSet;

    static ObjectPool<ScalingText>& Pool() { return SharedPool<ScalingText>::Instance(); }

private:
    void Use(Effect wanted, bool chops);
    void TrySetText(bool force = false);
    void FitLines();

    base::Ref<Drawable> inner; // scaled to fit, so that this node keeps its own scale
    Effect effect = Effect::None;
    bool chopsPlainText = false;
    std::string str;
    std::string font;
    std::vector<std::string> fontList;
    std::string align = "left";
    float lineSpacing = 1;
    float width = 0;
    float height = 0;
    float scale = 0;
    std::int32_t lines = 0;
};

}
