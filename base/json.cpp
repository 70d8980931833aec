#include "base/json.h"

namespace base
{

JsonKey::JsonKey(std::string_view text, Symbol symbol)
{
    if (text.empty() || IsName(text))
        bits = static_cast<std::uintptr_t>((symbol.IsEmpty() ? Symbol(text) : symbol).value) << 1 | 1;
    else
        bits = reinterpret_cast<std::uintptr_t>(new std::string(text));
}

JsonKey::JsonKey(const JsonKey& other) : bits(other.bits)
{
    if (!IsSymbol())
        bits = reinterpret_cast<std::uintptr_t>(new std::string(other.Text()));
}

JsonKey::~JsonKey()
{
    if (!IsSymbol())
        delete reinterpret_cast<std::string*>(bits);
}

bool JsonKey::IsName(std::string_view text)
{
    return !text.empty() && (std::isalpha(static_cast<unsigned char>(text[0])) || text[0] == '_');
}

std::string_view JsonKey::Text() const
{
    if (!IsSymbol())
        return *reinterpret_cast<const std::string*>(bits);
    Symbol symbol;
    symbol.value = static_cast<std::uint32_t>(bits >> 1);
    return symbol.Text();
}

Symbol JsonKey::AsSymbol() const
{
    if (!IsSymbol())
        return Symbol(Text());
    Symbol symbol;
    symbol.value = static_cast<std::uint32_t>(bits >> 1);
    return symbol;
}

std::size_t JsonKey::Hash() const
{
    return IsSymbol() ? AsSymbol().Hash() : std::hash<std::string_view>()(Text());
}

bool JsonKey::Equals(Symbol symbol) const
{
    return IsSymbol() ? AsSymbol() == symbol : Text() == symbol.Text();
}

bool JsonKey::Equals(std::string_view text) const
{
    return Text() == text;
}

std::size_t KeyTraits<JsonKey>::Hash(std::string_view key)
{
    return key.empty() || JsonKey::IsName(key) ? Symbol(key).Hash() : std::hash<std::string_view>()(key);
}

Json::Json(std::string value) : type(Type::Text)
{
    bits.text = new std::string(std::move(value));
}

Json::Json(List value) : type(Type::List)
{
    bits.list = new List(std::move(value));
}

Json::Json(Dictionary value) : type(Type::Dictionary)
{
    bits.dictionary = new Dictionary(std::move(value));
}

Json::Json(const Json& other) : type(other.type), bits(other.bits)
{
    if (type == Type::Text)
        bits.text = new std::string(*other.bits.text);
    else if (type == Type::List)
        bits.list = new List(*other.bits.list);
    else if (type == Type::Dictionary)
        bits.dictionary = new Dictionary(*other.bits.dictionary);
}

void Json::Release()
{
    if (type == Type::Text)
        delete bits.text;
    else if (type == Type::List)
        delete bits.list;
    else
        delete bits.dictionary;
}

const Json& Json::operator[](Symbol key) const
{
    static const Json nothing;
    const Json* found = type == Type::Dictionary ? bits.dictionary->Find(key) : nullptr;
    return found ? *found : nothing;
}

const Json& Json::operator[](std::string_view key) const
{
    static const Json nothing;
    const Json* found = type == Type::Dictionary ? bits.dictionary->Find(key) : nullptr;
    return found ? *found : nothing;
}

bool Json::Has(Symbol key) const
{
    return type == Type::Dictionary && bits.dictionary->Contains(key);
}

void Json::Set(Symbol key, Json value)
{
    if (IsNothing())
        *this = Dictionary();
    assert(type == Type::Dictionary);
    (*bits.dictionary)[key] = std::move(value);
}

void Json::Set(std::string_view key, Json value)
{
    if (IsNothing())
        *this = Dictionary();
    assert(type == Type::Dictionary);
    (*bits.dictionary)[JsonKey(key)] = std::move(value);
}

void Json::Append(Json value)
{
    if (IsNothing())
        *this = List();
    assert(type == Type::List);
    bits.list->push_back(std::move(value));
}

}
