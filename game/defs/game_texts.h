#pragma once

#include "base/json.h"
#include "engine/core/text_defines.h"
#include "game/names.h"

namespace game
{

// The texts of the definitions. Most are never asked for in a run, so they stay in their records until they are.
class GameTexts : public engine::TextDefines
{
public:
    void Read(const Json& records);
    const std::string* FindTextDefine(Symbol key) const override;
    void TranslateEngine() const; // hands the engine what it says by itself

private:
    struct Text {
        Json record; // until the text is asked for
        std::string contents;
    };
    mutable Dictionary<Symbol, Text> texts;
};

}
