#pragma once

#include "base/dictionary.h"
#include "base/object.h"
#include "base/rect.h"
#include "platform/graphics/field_texture.h"

struct FT_FaceRec_;

namespace platform
{

// A file of letters, with their measures and pictures. Lengths are in parts of the font's size.
class FontFile : public base::Object
{
public:
    // Where a letter stands from the pen on its baseline (y up), and where on which page of the atlas its picture is.
    struct Letter {
        std::uint32_t index = 0; // in the file
        float advance = 0;
        bool drawn = false;
        base::Rect box;
        base::Rect uv;
        base::Ref<FieldTexture> page; // none for a letter without picture, and before Draw
    };

    // None, with a line in the log, when the file is missing or broken.
    static base::Ref<FontFile> Load(const std::string& path);
    ~FontFile() override;

    bool Has(char32_t character) const;
    // The file's own sign for a missing letter where it lacks this one.
    Letter& Get(char32_t character);
    void Draw(Letter& letter); // once; later calls cost nothing
    float Kerning(const Letter& left, const Letter& right);

    float Ascent() const { return ascent; }
    float Descent() const { return descent; } // positive
    float LinePitch() const { return linePitch; }

private:
    friend base::Ref<FontFile> base::New<FontFile>(FT_FaceRec_*&);
    explicit FontFile(FT_FaceRec_*& face);

    FT_FaceRec_* face;
    float unit; // the file's
    float ascent;
    float descent;
    float linePitch;
    bool kerned;
    base::Dictionary<char32_t, Letter> letters;

    // The last distances between two letters that were asked for.
    struct Pair {
        std::uint32_t left = 0;
        std::uint32_t right = 0;
        float distance = 0;
    };
    std::array<Pair, 1024> pairs;
};

}
