/*
 * Looks up letters in a chain of font files and keeps the results, with a table for low character
 * codes in front of the dictionary.
 */
#include "platform/text/font_face.h"

namespace platform
{

// Needs at least one source. The line height reads the member `sources`, which is declared and
// thus filled first.
FontFace::FontFace(std::vector<Source> from, float pitch)
    : sources(std::move(from)),
      linePitch(pitch > 0 ? pitch : sources[0].file->LinePitch())
{
}

base::Ref<FontFace> FontFace::Load(const std::string& path)
{
    const base::Ref<FontFile> file = FontFile::Load(path);
    return file ? base::New<FontFace>(std::vector<Source>{{file}}) : nullptr;
}

float FontFace::BaselineFromTop() const
{
    // Splits the spare height evenly: a pitch of 1.2 with ascent 0.9 and descent 0.2 gives 0.05 +
    // 0.9 = 0.95.
    const FontFile& file = *sources[0].file;
    return (linePitch - file.Ascent() - file.Descent()) / 2 + file.Ascent();
}

const FontFace::Letter& FontFace::LookUp(char32_t character)
{
    const Letter* letter = letters.Find(character);
    if (!letter) {
        const auto has = [&](const Source& source) { return source.file->Has(character); };
        const auto found = std::find_if(sources.begin(), sources.end(), has);
        // If no font has the character, the first one supplies its replacement glyph.
        const Source& source = found == sources.end() ? sources[0] : *found;
        letters.Add(character, {source.file, &source.file->Get(character), source.weight});
        letter = letters.Find(character);
    }
    // This pointer requires that dictionary entries stay in place.
    if (character < latin.size())
        latin[character] = letter;
    return *letter;
}

}
