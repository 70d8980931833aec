/*
 * Maps font names to faces, each built from a list of font files in order of preference. Get
 * reduces a name to an index, Load assembles the face on first use, and Open loads the files,
 * which several faces share. Fonts that aren't installed are left out of the list.
 */
#include "platform/text/fonts.h"

#include "base/log.h"
#include "base/text.h"
#include "platform/files/resources.h"

#include <filesystem>

namespace platform
{

namespace
{

// The values are indices into fileNames, so both must keep the same order. None fills unused
// places in a font's list.
enum File : std::int8_t { Serif, Sans, OtherSerif, OtherSans, Chinese, None };
struct FileName {
    const char* folder; // system folder
    const char* name;
};
constexpr FileName fileNames[] = {
    {"averia-gwf", "AveriaSerifGWF-Bold"},
    {"averia-gwf", "AveriaSansGWF-Regular"},
    {"dejavu", "DejaVuSerif-Bold"},
    {"dejavu", "DejaVuSans"},
    {"wqy", "wqy-microhei"},
};

// Line heights are chosen so that lines are equally high in all languages together with the texts' top margins: 2.5
// and 1.5 for the first two, 2 for Russian, 0 for Chinese.
struct Font {
    const char* name;
    float linePitch;
    File files[4];
};
constexpr Font fonts[] = {
    {"ZhavarrBold", 1.05f, {Serif, OtherSerif, Chinese, OtherSans}},
    {"Verdana", 1.275f, {Sans, OtherSans, Chinese, None}},
    {"ArialBold", 1.09f, {OtherSerif, Chinese, OtherSans, None}},
    {"Arial", 1.235f, {OtherSans, Chinese, None, None}},
    {"NotoSansBold", 1.23f, {Chinese, OtherSerif, OtherSans, None}},
    {"NotoSans", 1.4f, {Chinese, OtherSans, None, None}},
};
// Index of "Verdana" in the table above.
constexpr std::size_t bodyText = 1;

// The Chinese font has one weight; it is drawn bolder for bold texts.
float WeightOf(const Font& font, File file)
{
    return file == Chinese && std::string_view(font.name).ends_with("Bold") ? 0.12f : 0;
}

std::string PathOf(const FileName& file)
{
    // Resources take precedence over installed fonts.
    if (auto path = Resources::Find(base::Concat("Fonts/", file.name), {".ttf", ".ttc", ".otf"}))
        return *path;
    for (const char* ending : {".ttf", ".ttc"}) {
        std::string path = base::Concat("/usr/share/fonts/truetype/", file.folder, "/", file.name, ending);
        // With an error code, an unreadable folder counts as a missing file instead of throwing.
        std::error_code ignored;
        if (std::filesystem::exists(path, ignored))
            return path;
    }
    return {};
}

}

FontFile* Fonts::Open(int file)
{
    static_assert(std::size(fileNames) == fileCount && std::size(fonts) == count);
    // Set before the search, so a missing file is searched for and logged once. Later calls return
    // the same file, or null.
    if (std::exchange(tried[file], true))
        return files[file];
    if (const std::string path = PathOf(fileNames[file]); !path.empty())
        files[file] = FontFile::Load(path);
    else
        base::Log::Info(base::Concat("no font file ", fileNames[file].name));
    return files[file];
}

FontFace* Fonts::Load(std::size_t font)
{
    if (faces[font])
        return faces[font];
    std::vector<FontFace::Source> sources;
    // A missing file is skipped, and the next in the list moves up, even to the first place, which
    // determines the baseline and the replacement glyph.
    for (const File file : fonts[font].files)
        if (FontFile* letters = file == None ? nullptr : Open(file))
            sources.push_back({letters, WeightOf(fonts[font], file)});
    // FontFace reads its first source, so it is never made from an empty list. The result is then
    // null.
    if (!sources.empty())
        faces[font] = base::New<FontFace>(std::move(sources), fonts[font].linePitch);
    return faces[font];
}

FontFace* Fonts::Get(std::string_view name)
{
    // Without a folder, find_last_of returns npos, and adding 1 makes that 0, so the name stays
    // whole. "Fonts/ZhavarrBold SDF" loses its folder here and its ending below.
    name.remove_prefix(name.find_last_of("/\\") + 1);
    if (name.ends_with(" SDF"))
        name.remove_suffix(4);
    for (std::size_t i = 0; i < count; ++i)
        if (name == fonts[i].name)
            return Load(i);
    return Load(bodyText);
}

}
