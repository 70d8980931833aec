#pragma once

#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// The parsed text of a key, such as "hero_dps_mult,100".
class EffectKeyText : public base::Object
{
public:
    explicit EffectKeyText(EffectKeyDef& def) : Def(def) { }

    EffectKeyDef& Def;
    std::vector<std::pair<Symbol, Json>> Values;
};

// The named values of a key while it is in play. A party's effects of one definition share them until a handler takes a
// copy of its own (EffectKeyHandler::EnsureCopiedEffectData).
class EffectKeyData : public base::Object
{
public:
    explicit EffectKeyData(Json values = {}) : values(std::move(values)) { }

    const Json& Values() const { return values; }
    // True if it has nothing but an amount. Most keys that hits add are such, and ask for none of the rare entries.
    bool IsPlain() const
    {
        if (!isPlain)
            isPlain = AskIfPlain();
        return *isPlain;
    }
    Quad GetQuad(Symbol) const; // 0 if it is missing
    // The name that a text of these values stands for, wherever it is in them. It is looked up once, so a pass may ask.
    Symbol GetName(const Json& text) const;
    void Set(Symbol, Json);
    void Set(Symbol, Quad);
    template <class T>
    requires std::is_arithmetic_v<T>
    void Set(Symbol key, T value)
    {
        Set(key, Json(value));
    }
    void Remove(Symbol);
    Json& Edit(); // to change several at once

    // The parsed text, from which each new effect writes the values again, since others may have changed them. It is
    // kept because hits make effects all the time.
    const EffectKeyText* Text() const { return text; } // none: read it
    void SetText(Ref<EffectKeyText> read)
    {
        text = std::move(read);
        differsFromText = false;
    }
    void WriteTextAgain();

private:
    bool AskIfPlain() const;

    Json values;
    Ref<EffectKeyText> text;
    bool differsFromText = false;
    mutable std::optional<bool> isPlain; // none: not asked yet
    mutable Dictionary<Symbol, Quad> numbers; // read already, or more exact than `values` can hold them
    mutable std::vector<std::pair<const Json*, Symbol>> names; // read already
};

}
