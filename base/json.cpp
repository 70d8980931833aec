/*
 * Stores the keys and values of JSON data compactly and lets copies of lists and dictionaries
 * share memory. A key is one word: a symbol's value with a mark in the low bit, or the address of
 * an allocated text. A value holds numbers and short texts in itself, while long texts, lists and
 * dictionaries are allocated. Lists and dictionaries have a counter in front of them, which
 * copying raises and destruction lowers. Whatever changes them calls Own first, so that other
 * values don't see the change.
 */
#include "base/json_find.h"

#include "base/slabs_for_all.h"

#include <atomic>

namespace base
{

std::uintptr_t JsonKey::BitsOf(std::string_view text)
{
    // Names always become symbols and other texts never do, so a symbol key and a text key can't
    // be equal.
    if (Symbol::LooksLikeName(text))
        return BitsOf(Symbol(text));
    // The address of a string is even, which leaves the low bit free as the mark.
    return reinterpret_cast<std::uintptr_t>(new std::string(text));
}

void JsonKey::Release()
{
    delete reinterpret_cast<std::string*>(bits);
}

std::string_view JsonKey::Text() const
{
    return IsSymbol() ? AsSymbol().Text() : *reinterpret_cast<const std::string*>(bits);
}

Symbol JsonKey::AsSymbol() const
{
    if (!IsSymbol())
        return Symbol(Text());
    Symbol symbol;
    // Undoes the shift of BitsOf: the value 5 is kept as 11, and 11 >> 1 is 5 again.
    symbol.value = static_cast<std::uint32_t>(bits >> 1);
    return symbol;
}

std::size_t JsonKey::Hash() const
{
    // Must choose the same hash as the lookups in KeyTraits, or existing keys wouldn't be found.
    return IsSymbol() ? AsSymbol().Hash() : HashText(Text());
}

bool JsonKey::Equals(Symbol symbol) const
{
    return IsSymbol() ? AsSymbol() == symbol : Text() == symbol.Text();
}

std::size_t KeyTraits<JsonKey>::Hash(std::string_view key)
{
    if (!Symbol::LooksLikeName(key))
        return HashText(key);
    // A text without a symbol can't be a key, and looking it up creates no symbol.
    return Symbol::Existing(key).value_or(Symbol()).Hash();
}

Json::Json(std::string_view value)
{
    data.type = Type::Text;
    // Up to 14 bytes fit from `here` to the end of Data, over `length` and the union; a text of 15
    // is allocated.
    if (value.size() <= mostHere) {
        data.size = static_cast<std::uint8_t>(value.size());
        value.copy(reinterpret_cast<char*>(&data) + offsetof(Data, here), value.size());
        return;
    }
    if (value.size() > std::numeric_limits<std::uint32_t>::max())
        throw std::length_error("a text of 4 GB");
    data.text = static_cast<char*>(detail::AllocateForAll(value.size()));
    data.size = elsewhere;
    data.length = static_cast<std::uint32_t>(value.size());
    value.copy(data.text, value.size());
}

namespace
{

// Header of each list and dictionary.
struct Sharing {
    std::atomic<std::uint32_t> values = 1;
    bool handedOut = false; // a reference was given out, so copies can't share it
};

Sharing& SharingOf(void* contents)
{
    return *(static_cast<Sharing*>(contents) - 1);
}

template <class Contents>
Contents* Make(Contents&& contents)
{
    static_assert(sizeof(Sharing) % alignof(Contents) == 0);
    void* const memory = detail::AllocateForAll(sizeof(Sharing) + sizeof(Contents));
    return ::new (::new (memory) Sharing + 1) Contents(std::move(contents));
}

template <class Contents>
void Drop(Contents* contents)
{
    Sharing& sharing = SharingOf(contents);
    // fetch_sub returns the count before: 2 means that another value still uses the contents, 1
    // that this was the last. The last one must see what the others did before it destroys them,
    // hence acq_rel.
    if (sharing.values.fetch_sub(1, std::memory_order_acq_rel) > 1)
        return;
    contents->~Contents();
    detail::FreeForAll(&sharing, sizeof(Sharing) + sizeof(Contents));
}

}

Json::Json(List value)
{
    data.list = Make(std::move(value));
    data.type = Type::List;
    data.size = elsewhere;
}

Json::Json(Dictionary value)
{
    data.dictionary = Make(std::move(value));
    data.type = Type::Dictionary;
    data.size = elsewhere;
}

Json::Json(const Json& other)
{
    // Contents inside the value are copied as they are. Long texts have no counter, so they are
    // duplicated.
    if (other.data.size != elsewhere)
        data = other.data;
    else if (other.data.type == Type::Text)
        *this = Json(*other.AsText());
    else if (Sharing& sharing = SharingOf(other.data.list); !sharing.handedOut) {
        sharing.values.fetch_add(1, std::memory_order_relaxed);
        data = other.data;
    } else if (other.data.type == Type::List)
        *this = Json(*other.data.list);
    else
        *this = Json(*other.data.dictionary);
}

// Copies only one level: nested lists and dictionaries are shared again, unless they were handed
// out. The flag is set after the copy, so that it marks this value's own contents.
void Json::Own(Handed handed)
{
    if (SharingOf(data.list).values.load(std::memory_order_acquire) > 1)
        *this = data.type == Type::List ? Json(*data.list) : Json(*data.dictionary);
    if (handed == Handed::Out)
        SharingOf(data.list).handedOut = true;
}

void Json::Release()
{
    if (data.type == Type::Text)
        detail::FreeForAll(data.text, data.length);
    else if (data.type == Type::List)
        Drop(data.list);
    else
        Drop(data.dictionary);
}

std::optional<std::string_view> Json::AsText() const
{
    if (data.type != Type::Text)
        return {};
    if (data.size == elsewhere)
        return std::string_view(data.text, data.length);
    return std::string_view(reinterpret_cast<const char*>(&data) + offsetof(Data, here), data.size);
}

// Returned for missing keys, so that chained lookups need no check in between.
static constinit const Json nothing{};

// Apart from the usual case, which so needs no stack.
[[gnu::noinline]] static const Json* FindText(const Json::Dictionary& in, Symbol key)
{
    return in.Find(key);
}

// Names are stored as symbols, so that no text is compared.
const Json* Find(const Json::Dictionary& in, Symbol key)
{
    return key.IsName() ? in.Find(JsonKey(key)) : FindText(in, key);
}

const Json& Json::operator[](Symbol key) const
{
    const Json* found = data.type == Type::Dictionary ? Find(*data.dictionary, key) : nullptr;
    return found ? *found : nothing;
}

const Json& Json::operator[](std::string_view key) const
{
    const Json* found = data.type == Type::Dictionary ? data.dictionary->Find(key) : nullptr;
    return found ? *found : nothing;
}

bool Json::Has(Symbol key) const
{
    return data.type == Type::Dictionary && Find(*data.dictionary, key);
}

// `value` is complete before Own runs. In x.Set(key, x) it holds the old contents and Own gives x
// a dictionary of its own, so x never contains itself.
void Json::Set(Symbol key, Json value)
{
    if (IsNothing())
        *this = Dictionary();
    assert(data.type == Type::Dictionary);
    Own(Handed::No);
    (*data.dictionary)[key] = std::move(value);
}

void Json::Set(std::string_view key, Json value)
{
    if (IsNothing())
        *this = Dictionary();
    assert(data.type == Type::Dictionary);
    Own(Handed::No);
    (*data.dictionary)[JsonKey(key)] = std::move(value);
}

void Json::Append(Json value)
{
    if (IsNothing())
        *this = List();
    assert(data.type == Type::List);
    Own(Handed::No);
    data.list->push_back(std::move(value));
}

}
