#pragma once

#include "base/dictionary.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/field_texture.h"

struct FT_FaceRec_;

namespace platform
{

// One font file with a growing atlas of its letters as distance fields: they stay sharp at any size. Lengths are in
// parts of the font's size.
class FontFace : public base::Object
{
public:
    // Where a letter stands from the pen on its baseline (y up), and where on which page its picture is.
    struct Letter {
        std::uint32_t index = 0; // in the file
        float advance = 0;
        base::Rect box;
        base::Rect uv;
        std::int16_t page = notRendered;
    };
    static constexpr std::int16_t notRendered = -1;
    static constexpr std::int16_t invisible = -2;

    // None, with a line in the log, when the file is missing or broken.
    static base::Ref<FontFace> Load(const std::string& path);
    ~FontFace() override;

    // In this face alone.
    bool HasCharacter(char32_t character) const;

    // Where letters are taken from that this face lacks.
    void AddFallback(FontFace* face) { fallbacks.push_back(face); }
    // From one baseline to the next. Fonts that stand in for others take over their pitch.
    float LinePitch() const { return linePitch; }
    void SetLinePitch(float to) { linePitch = to; }
    // From the top of a line to its baseline, so that letters stand in its middle.
    float BaselineFromTop() const { return (linePitch - ascent - descent) / 2 + ascent; }

    // The letter, and the face that has it. Its picture is made when Render is called for it.
    Letter& Find(char32_t character, FontFace*& owner);
    void Render(Letter& letter);
    float Kerning(const Letter& left, const Letter& right) const;
    std::span<const base::Ref<FieldTexture>> Pages() const { return pages; }

private:
    friend base::Ref<FontFace> base::New<FontFace>(FT_FaceRec_*&);
    explicit FontFace(FT_FaceRec_*& face);

    FT_FaceRec_* face;
    float linePitch;
    float ascent;
    float descent;
    bool kerned;
    base::Dictionary<char32_t, Letter> letters;
    std::vector<base::Ref<FontFace>> fallbacks;
    std::vector<base::Ref<FieldTexture>> pages;
    int nextX = 0; // where the next letter goes on the last page
    int nextY = 0;
    int rowHeight = 0;
};

}
