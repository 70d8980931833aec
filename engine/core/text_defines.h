#pragma once

#include "base/singleton.h"
#include "base/symbol.h"

namespace engine
{

// The game's texts in the player's language. The game installs its own once it has them; until then every text is the
// fallback that stands in the code.
class TextDefines : public base::Object, public base::Singleton<TextDefines>
{
public:
    virtual const std::string* FindTextDefine(base::Symbol) const { return nullptr; }

    std::string GetTextDefineByKey(base::Symbol key, std::string_view fallback = "Text Not Found") const
    {
        const std::string* text = FindTextDefine(key);
        return text ? *text : std::string(fallback);
    }
};

}
