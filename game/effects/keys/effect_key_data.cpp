/*
 * Holds a key's named values as Json, with caches beside them for numbers, names and plainness.
 * Each change must drop the caches it makes stale, and Edit drops them all, together with the
 * remembered text, because its caller may change anything.
 */
#include "game/effects/keys/effect_key_data.h"

#include "engine/foundation/safe_read.h"

namespace game
{

bool EffectKeyData::AskIfPlain() const
{
    // Plain means that the common names present make up all entries: two of two is plain, two of
    // three isn't.
    const Json::Dictionary* const entries = values.AsDictionary();
    const auto common = std::ranges::count_if(std::array{"effect_string"_sym, "amount"_sym, "remove_pre_attack"_sym},
        [this](Symbol name) { return values.Has(name); });
    return !entries || static_cast<std::ptrdiff_t>(entries->Count()) == common;
}

Quad EffectKeyData::GetQuad(Symbol key) const
{
    if (const Quad* const number = numbers.Find(key))
        return *number;
    return numbers[key] = SafeRead::Quad(values, key);
}

Symbol EffectKeyData::GetName(const Json& text) const
{
    for (const auto& [known, name] : names)
        if (known == &text)
            return name;
    return names.emplace_back(&text, Symbol(text.AsText().value_or(""))).second;
}

void EffectKeyData::Set(Symbol key, Json value)
{
    if (key == "effect_string"_sym)
        text = nullptr;
    // Names are cached by the address of their Json, which a change may move or reuse.
    names.clear();
    isPlain.reset();
    differsFromText = true;
    values.Set(key, std::move(value));
    numbers.Remove(key);
}

void EffectKeyData::Set(Symbol key, Quad value)
{
    names.clear();
    if (key != "amount"_sym)
        isPlain.reset();
    differsFromText = true;
    const auto plain = static_cast<double>(value);
    // A value that a double can't hold exactly is stored as text, and `numbers` keeps it in full.
    values.Set(key, Quad(plain) == value ? Json(plain) : Json(value.ToString()));
    numbers[key] = value;
}

void EffectKeyData::Remove(Symbol key)
{
    if (!values.Has(key))
        return;
    Edit();
    Json::Dictionary rest = *values.AsDictionary();
    rest.Remove(key);
    values = Json(std::move(rest));
}

void EffectKeyData::WriteTextAgain()
{
    if (!differsFromText)
        return;
    for (const auto& [key, value] : text->Values)
        if (values[key] != value || (value.AsText() && numbers.Contains(key)))
            Set(key, value);
    differsFromText = false;
}

Json& EffectKeyData::Edit()
{
    text = nullptr;
    numbers.Clear();
    names.clear();
    isPlain.reset();
    return values;
}

}
