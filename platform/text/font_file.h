#pragma once

#include "base/dictionary.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/field_texture.h"

struct FT_FaceRec_;

namespace platform
{

// A font file with the metrics and images of its letters. Lengths are in units of the font size.
class FontFile : public base::Object
{
public:
    // Position of a letter relative to the pen on the baseline (y up), and of its image in the atlas.
    struct Letter {
        std::uint32_t index = 0; // glyph index in the file
        float advance = 0;
        bool drawn = false;
        base::Rect box;
        base::Rect uv;
        base::Ref<FieldTexture> page; // null without an image, and before Draw
    };

    // Null if the file is missing or invalid; the log says so.
    static base::Ref<FontFile> Load(const std::string& path);
    ~FontFile() override;

    bool Has(char32_t character) const;
    // Returns the file's replacement glyph for missing characters.
    Letter& Get(char32_t character);
    void Draw(Letter& letter); // renders the image once
    float Kerning(const Letter& left, const Letter& right);

    float Ascent() const { return ascent; }
    float Descent() const { return descent; } // positive
    float LinePitch() const { return linePitch; }

private:
    friend base::Ref<FontFile> base::New<FontFile>(FT_FaceRec_*&);
    explicit FontFile(FT_FaceRec_*& face);

    FT_FaceRec_* face;
    float unit; // font units per font size
    float ascent;
    float descent;
    float linePitch;
    bool kerned;
    base::Dictionary<char32_t, Letter> letters;

    // Cache of kerning distances.
    struct Pair {
        std::uint32_t left = 0;
        std::uint32_t right = 0;
        float distance = 0;
    };
    std::array<Pair, 1024> pairs;
};

}
