#pragma once

#include "base/singleton.h"
#include "platform/text/font_face.h"

namespace platform
{

// The game's fonts by name: "ZhavarrBold" and "Verdana", "ArialBold" and "Arial" for Russian, "NotoSansBold" and
// "NotoSans" for Chinese. Free fonts with adjusted line heights are used for them, with the others as fallbacks. Files
// come from the resource folder "Fonts/", otherwise from the system.
class Fonts : public base::Object, public base::Singleton<Fonts>
{
public:
    // Accepts "Fonts\English\ZhavarrBold SDF" or just the font's name. Unknown names return the font of body texts;
    // null only if no font was found at all.
    FontFace* Get(std::string_view name);

private:
    FontFile* Open(int file);
    FontFace* Load(std::size_t font);

    static constexpr std::size_t count = 6;
    static constexpr std::size_t fileCount = 5;
    base::Ref<FontFace> faces[count];
    base::Ref<FontFile> files[fileCount];
    bool tried[fileCount] = {};
};

}
