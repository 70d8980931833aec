#include "platform/text/fonts.h"

#include "base/log.h"
#include "base/text.h"

#include <filesystem>

namespace platform
{

namespace
{

struct Font {
    const char* name;
    const char* file;
    float linePitch;
    int fallbacks[3]; // places in this table
};

constexpr Font fonts[] = {
    {"ZhavarrBold", "AveriaSerifGWF-Bold.ttf", 1.05f, {2, 5, -1}},
    {"Verdana", "AveriaSansGWF-Regular.ttf", 1.275f, {3, 5, -1}},
    {"ArialBold", "DejaVuSerif-Bold.ttf", 1.05f, {5, -1, -1}},
    {"Arial", "DejaVuSans.ttf", 1.275f, {5, -1, -1}},
    {"NotoSansBold", "wqy-microhei.ttc", 1.05f, {2, -1, -1}},
    {"NotoSans", "wqy-microhei.ttc", 1.275f, {-1, -1, -1}},
};
constexpr std::size_t bodyText = 1;

std::string& Folder()
{
    static std::string folder;
    return folder;
}

std::string PathOf(const char* file)
{
    for (const std::string& folder : {Folder(), std::string("/usr/share/fonts/truetype/averia-gwf"),
             std::string("/usr/share/fonts/truetype/dejavu"), std::string("/usr/share/fonts/truetype/wqy")}) {
        const std::string path = base::Concat(folder, "/", file);
        std::error_code ignored;
        if (!folder.empty() && std::filesystem::exists(path, ignored))
            return path;
    }
    return {};
}

}

void Fonts::SetFolder(std::string folder)
{
    Folder() = std::move(folder);
}

FontFace* Fonts::Load(std::size_t font)
{
    if (std::exchange(tried[font], true))
        return faces[font];
    const std::string path = PathOf(fonts[font].file);
    if (path.empty()) {
        base::Log::Info(base::Concat("no font file ", fonts[font].file, " for ", fonts[font].name));
        return nullptr;
    }
    faces[font] = FontFace::Load(path);
    if (!faces[font])
        return nullptr;
    faces[font]->SetLinePitch(fonts[font].linePitch);
    for (const int fallback : fonts[font].fallbacks)
        if (fallback >= 0)
            if (FontFace* face = Load(static_cast<std::size_t>(fallback)))
                faces[font]->AddFallback(face);
    return faces[font];
}

FontFace* Fonts::Get(std::string_view name)
{
    name.remove_prefix(name.find_last_of("/\\") + 1);
    if (name.ends_with(" SDF"))
        name.remove_suffix(4);
    for (std::size_t i = 0; i < count; ++i)
        if (name == fonts[i].name)
            if (FontFace* face = Load(i))
                return face;
    if (FontFace* face = Load(bodyText))
        return face;
    for (std::size_t i = 0; i < count; ++i)
        if (FontFace* face = Load(i))
            return face;
    return nullptr;
}

}
