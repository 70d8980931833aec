#pragma once

#include "base/singleton.h"
#include "platform/text/font_face.h"

namespace platform
{

// The fonts that the game asks for by name: "ZhavarrBold" and "Verdana", "ArialBold" and "Arial" for Russian,
// "NotoSansBold" and "NotoSans" for Chinese. They are the free fonts that stand in for these, with line pitches that
// suit the game's layouts; letters that one lacks come from the others. Files come from the resources' folder "Fonts/",
// else from the system.
class Fonts : public base::Object, public base::Singleton<Fonts>
{
public:
    // A name as resources have it, "Fonts\English\ZhavarrBold SDF", or alone. Any other name gives the body text's
    // font; none only where no font at all is to be had.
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
