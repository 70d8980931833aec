#pragma once

#include "base/dictionary.h"
#include "base/singleton.h"
#include "platform/text/font_face.h"

namespace platform
{

// The faces that the game asks for by name, each loaded once: "ZhavarrBold" and "Verdana", "ArialBold" and "Arial" for
// Russian, "NotoSansBold" and "NotoSans" for Chinese. They are the free fonts that stand in for these, with their line
// pitches; letters that one lacks come from the others.
class Fonts : public base::Object, public base::Singleton<Fonts>
{
public:
    // A name as resources have it, "Fonts\English\ZhavarrBold SDF", or alone. Any other name gives the body text's
    // face; none only where no font at all is to be had.
    FontFace* Get(std::string_view name);

    // Looked through first, then the system's folders.
    static void SetFolder(std::string folder);

private:
    FontFace* Load(std::size_t font);

    static constexpr std::size_t count = 6;
    base::Ref<FontFace> faces[count];
    bool tried[count] = {};
};

}
