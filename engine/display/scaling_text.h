#pragma once

#include "engine/display/node/drawable.h"
#include "engine/foundation/object_pool.h"

namespace engine
{

// A label that finds the largest font of its family with which it fits a box or a number of lines. It shows nothing
// until somebody lays it out.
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

    // False when nothing has changed. An empty font or alignment keeps the old one.
    bool SetText(std::string_view text, std::string_view font = {}, std::string_view align = {}, float spacing = 1,
        bool forceUpdate = false) override;
    using Drawable::SetText;
    void SetFont(std::string_view font, bool resetText = false);

    void LayoutSize(float width, float height, std::string_view align = {});
    // `scale`: of the font's own line height.
    void LayoutLine(float width, float scale, std::int32_t lines, std::string_view align = {});
    void Layout() { TrySetText(true); }
    void ClearLayout();
    void Clear(); // as new, for another use
    // What doesn't fit ends with "...". Each effect switches this on, and a plain text gets back what was set for it.
    void SetChopWords(bool chop);

    const std::string& Text() const override { return str; }
    const std::string& Font() const override { return inner->Font(); } // the one that was found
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

    base::Ref<Drawable> inner; // fitting scales it, while this keeps its owner's scale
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
