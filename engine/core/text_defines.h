#pragma once

#include "base/singleton.h"
#include "base/symbol.h"

namespace engine
{

// The game's texts in the player's language. Until the game installs them, the fallback given in the code is used.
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
