/*
 * Reads lists, sets and dictionaries stored under a key of some JSON data, and returns an empty
 * container where nothing fits. Typed lists go through ReadList and ConvertAll; most typed
 * dictionaries take their members from DictStrObj or DictIntObj and pass them to ConvertMembers or
 * ConvertLists. Parts that can't be converted lead to WarnNotRead, but how much survives differs:
 * a plain list loses only the failing elements, ConvertMembers gives up the whole dictionary, and
 * nested lists end at the first bad one. Results made of Json pointers refer to values they don't
 * own, so the source must outlive them.
 */
#include "base/number.h"
#include "engine/foundation/json_conversion.h"

namespace engine
{

using base::Json;
using base::JsonKey;
using base::Symbol;
using detail::Convert;
using detail::WarnNotRead;

namespace
{

// A lambda, since compilers inline it where they would call a function by its pointer.
template <class T>
constexpr auto ConvertTo = [](const Json& value) { return Convert<T>(value); };

// Lets a null element through as a pointer to that null Json, so it keeps its place in the list.
// The pointer itself is never null; callers have to check IsNothing.
std::optional<const Json*> DictionaryOrNull(const Json& value)
{
    return value.IsNothing() || value.AsDictionary() ? std::optional(&value) : std::nullopt;
}

// The same rule for lists. ReadListOfLists relies on it: whatever passes here and isn't nothing
// has a list.
std::optional<const Json*> ListOrNull(const Json& value)
{
    return value.IsNothing() || value.AsList() ? std::optional(&value) : std::nullopt;
}

// The range is checked before the cast, so a key such as "3000000000" is refused and doesn't wrap
// to a negative number.
std::optional<std::int32_t> IntegerKey(const JsonKey& key)
{
    const auto value = base::ParseInteger(key.Text());
    return value && std::in_range<std::int32_t>(*value) ? std::optional(static_cast<std::int32_t>(*value))
                                                        : std::nullopt;
}

// --- Lists

// False when an element didn't convert; the others are there.
template <class T, class Conversion>
bool ConvertAll(const Json::List& from, std::vector<T>& to, const Conversion& convert)
{
    // Elements that fail leave no gap: if the second of three fails, the third ends up at index 1.
    // Callers that need positions to match must therefore drop the result when this returns false.
    bool fine = true;
    to.reserve(from.size());
    for (const Json& element : from)
        if (auto converted = convert(element))
            to.push_back(std::move(*converted));
        else
            fine = false;
    return fine;
}

// A list under the key wins, even an empty one. Otherwise the singular key, if given, may hold one
// bare value, which becomes a list of one.
template <class T, class Conversion>
std::vector<T> ReadList(JsonSource data, Symbol key, Symbol singular, const Conversion& convert)
{
    std::vector<T> result;
    const Json* value = data.Find(key);
    // A value of another kind counts as absent here: it leads on to the singular key and causes no
    // warning by itself.
    const Json::List* list = value ? value->AsList() : nullptr;
    bool fine = true;
    if (list) {
        fine = ConvertAll(*list, result, convert);
    } else if (const Json* only = singular.IsEmpty() ? nullptr : data.Find(singular)) {
        if (auto converted = convert(*only))
            result.push_back(std::move(*converted));
        else
            fine = false;
    }
    // One warning for the whole read, however many elements failed. It names the plural key even
    // if the bad value was under the singular one.
    if (!fine)
        WarnNotRead(key.Text());
    return result;
}

template <class T>
std::vector<T> ReadList(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<T>(data, key, singular, ConvertTo<T>);
}

// Stops at the first inner list that is null or has a failing element. The inner lists before it
// are kept, those after it aren't read, so the indexes of the kept ones still match what
// ListListObj returned.
template <class T, class Conversion>
std::vector<std::vector<T>> ReadListOfLists(JsonSource data, Symbol key, const Conversion& convert)
{
    std::vector<std::vector<T>> result;
    for (const Json* inner : SafeRead::ListListObj(data, key)) {
        std::vector<T> converted;
        // ListListObj passes only nulls and lists, so once null is ruled out AsList can be
        // dereferenced. The order of the two checks matters.
        if (inner->IsNothing() || !ConvertAll(*inner->AsList(), converted, convert)) {
            WarnNotRead(key.Text());
            break;
        }
        result.push_back(std::move(converted));
    }
    return result;
}

// --- Dictionaries

const Json& ValueOf(const Json& value)
{
    // The two overloads let ConvertMembers and ConvertLists take both a Json dictionary, which
    // holds values, and the results of DictIntObj, which hold pointers.
    return value;
}
const Json& ValueOf(const Json* value)
{
    return *value;
}

// All or nothing: one member that can't be converted empties the result, so callers never see a
// dictionary with some keys missing.
template <class V, class K, class From>
base::Dictionary<K, V> ConvertMembers(const base::Dictionary<K, From>& members, Symbol key)
{
    base::Dictionary<K, V> result;
    result.Reserve(members.Count());
    for (const auto& [name, value] : members) {
        auto converted = Convert<V>(ValueOf(value));
        if (!converted) {
            WarnNotRead(key.Text());
            return {};
        }
        result.Add(name, std::move(*converted));
    }
    return result;
}

template <class V>
base::Dictionary<JsonKey, V> ReadByText(JsonSource data, Symbol key)
{
    // DictStrObj falls back to an empty dictionary, so AsDictionary isn't null here, whatever the
    // data holds.
    return ConvertMembers<V>(*SafeRead::DictStrObj(data, key).AsDictionary(), key);
}

// Accepts a JSON list too, since DictIntObj numbers its elements: [5, 7] is read as 0 to 5 and 1
// to 7.
template <class V>
base::Dictionary<std::int32_t, V> ReadByInt(JsonSource data, Symbol key)
{
    return ConvertMembers<V>(SafeRead::DictIntObj(data, key), key);
}

// Members that aren't lists are skipped without a warning. A list with a failing element ends the
// loop, and only the members before it are returned.
template <class T, class K, class From, class Conversion>
base::Dictionary<K, std::vector<T>> ConvertLists(
    const base::Dictionary<K, From>& members, Symbol key, const Conversion& convert)
{
    base::Dictionary<K, std::vector<T>> result;
    for (const auto& [name, value] : members) {
        const Json::List* list = ValueOf(value).AsList();
        if (!list)
            continue;
        std::vector<T> converted;
        if (!ConvertAll(*list, converted, convert)) {
            WarnNotRead(key.Text());
            break;
        }
        result.Add(name, std::move(converted));
    }
    return result;
}

// Static, because references and pointers to it are handed out and kept in results such as those
// of DictIntDictStrObj.
const Json& EmptyDictionary()
{
    static const Json empty = Json::Dictionary();
    return empty;
}

const Json& DictionaryOrEmpty(const Json& value)
{
    return value.AsDictionary() ? value : EmptyDictionary();
}

}

namespace SafeRead
{

std::vector<bool> ListBool(JsonSource data, Symbol key)
{
    return ReadList<bool>(data, key, {});
}

std::vector<std::int32_t> ListInt(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<std::int32_t>(data, key, singular);
}

// Reads and converts the whole list on each call. To test many ids, get the list or a set once
// instead.
bool Lists(JsonSource data, Symbol key, std::int32_t id, Symbol singular)
{
    return std::ranges::count(ListInt(data, key, singular), id) > 0;
}

std::vector<std::int64_t> ListLong(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<std::int64_t>(data, key, singular);
}

std::vector<float> ListFloat(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<float>(data, key, singular);
}

std::vector<double> ListDouble(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<double>(data, key, singular);
}

std::vector<engine::Quad> ListQuad(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<engine::Quad>(data, key, singular);
}

std::vector<std::string> ListString(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<std::string>(data, key, singular);
}

std::vector<Symbol> ListSymbol(JsonSource data, Symbol key, Symbol singular)
{
    return ReadList<Symbol>(data, key, singular);
}

base::Set<std::int32_t> IntSet(JsonSource data, Symbol key)
{
    base::Set<std::int32_t> set;
    for (const std::int32_t number : ListInt(data, key))
        set.Add(number);
    return set;
}

base::Set<Symbol> SymbolSet(JsonSource data, Symbol key)
{
    base::Set<Symbol> set;
    for (const Symbol name : ListSymbol(data, key))
        set.Add(name);
    return set;
}

// Null elements stay in the result as pointers to a null Json; elements of other kinds are dropped
// with a warning.
std::vector<const Json*> ListDictStrObj(JsonSource data, Symbol key)
{
    return ReadList<const Json*>(data, key, {}, DictionaryOrNull);
}

std::vector<const Json*> ListListObj(JsonSource data, Symbol key)
{
    return ReadList<const Json*>(data, key, {}, ListOrNull);
}

// Refers to the list inside the data, without converting or copying. A missing key or another kind
// of value gives a shared empty list, with no warning.
const Json::List& ListObject(JsonSource data, Symbol key)
{
    static const Json::List empty;
    const Json* value = data.Find(key);
    const Json::List* list = value ? value->AsList() : nullptr;
    return list ? *list : empty;
}

std::vector<std::vector<std::int32_t>> ListListInt(JsonSource data, Symbol key)
{
    return ReadListOfLists<std::int32_t>(data, key, ConvertTo<std::int32_t>);
}

std::vector<std::vector<bool>> ListListBool(JsonSource data, Symbol key)
{
    return ReadListOfLists<bool>(data, key, ConvertTo<bool>);
}

std::vector<std::vector<std::string>> ListListString(JsonSource data, Symbol key)
{
    return ReadListOfLists<std::string>(data, key, ConvertTo<std::string>);
}

std::vector<std::vector<const Json*>> ListListDictStrObj(JsonSource data, Symbol key)
{
    return ReadListOfLists<const Json*>(data, key, DictionaryOrNull);
}

// Warns only if the key is missing. A value that isn't a dictionary gives an empty one silently;
// either way AsDictionary on the result isn't null.
const Json& DictStrObj(JsonSource data, Symbol key)
{
    const Json* value = data.Find(key);
    if (!value)
        WarnNotRead(key.Text());
    return value ? DictionaryOrEmpty(*value) : EmptyDictionary();
}

// Takes a list, whose indexes become the keys, or a dictionary whose keys are integers in text
// form. Anything else, or a missing key, gives a warning and an empty result.
JsonsByInt DictIntObj(JsonSource data, Symbol key)
{
    JsonsByInt result;
    const Json* value = data.Find(key);
    if (const Json::List* list = value ? value->AsList() : nullptr) {
        result.Reserve(list->size());
        // The count before each Add is the index of the element being added: 0, 1, 2 and so on.
        for (const Json& element : *list)
            result.Add(static_cast<std::int32_t>(result.Count()), &element);
    } else if (const Json::Dictionary* members = value ? value->AsDictionary() : nullptr) {
        result.Reserve(members->Count());
        // Keys that aren't 32-bit integers are skipped silently. Assigning instead of adding means
        // that if two texts give the same number, the later member wins.
        for (const auto& [name, member] : *members)
            if (const auto number = IntegerKey(name))
                result[*number] = &member;
    } else {
        WarnNotRead(key.Text());
    }
    return result;
}

base::Dictionary<JsonKey, double> DictStrDouble(JsonSource data, Symbol key)
{
    return ReadByText<double>(data, key);
}

base::Dictionary<JsonKey, std::int64_t> DictStrLong(JsonSource data, Symbol key)
{
    return ReadByText<std::int64_t>(data, key);
}

base::Dictionary<JsonKey, std::int32_t> DictStrInt(JsonSource data, Symbol key)
{
    return ReadByText<std::int32_t>(data, key);
}

base::Dictionary<JsonKey, engine::Quad> DictStrQuad(JsonSource data, Symbol key)
{
    return ReadByText<engine::Quad>(data, key);
}

base::Dictionary<std::int32_t, std::int32_t> DictIntInt(JsonSource data, Symbol key)
{
    return ReadByInt<std::int32_t>(data, key);
}

base::Dictionary<std::int32_t, double> DictIntDouble(JsonSource data, Symbol key)
{
    return ReadByInt<double>(data, key);
}

base::Dictionary<std::int32_t, engine::Quad> DictIntQuad(JsonSource data, Symbol key)
{
    return ReadByInt<engine::Quad>(data, key);
}

base::Dictionary<std::int32_t, std::vector<std::string>> DictIntListStr(JsonSource data, Symbol key)
{
    // A null element becomes an empty text, so it neither fails the list nor shifts the elements
    // after it.
    return ConvertLists<std::string>(DictIntObj(data, key), key, [](const Json& element) {
        return element.IsNothing() ? std::string() : element.As<std::string>(); // numbers are welcome here
    });
}

base::Dictionary<std::int32_t, std::vector<bool>> DictIntListBool(JsonSource data, Symbol key)
{
    return ConvertLists<bool>(DictIntObj(data, key), key, ConvertTo<bool>);
}

base::Dictionary<std::int32_t, std::vector<std::int32_t>> DictIntListInt(JsonSource data, Symbol key)
{
    return ConvertLists<std::int32_t>(DictIntObj(data, key), key, ConvertTo<std::int32_t>);
}

base::Dictionary<JsonKey, std::vector<std::int32_t>> DictStrListInt(JsonSource data, Symbol key)
{
    return ConvertLists<std::int32_t>(*DictStrObj(data, key).AsDictionary(), key, ConvertTo<std::int32_t>);
}

// Stricter than DictIntObj about keys: the first one that isn't an integer ends the loop with a
// warning, and the members before it are kept.
JsonsByInt DictIntDictStrObj(JsonSource data, Symbol key)
{
    JsonsByInt result;
    for (const auto& [name, member] : *DictStrObj(data, key).AsDictionary()) {
        const auto number = IntegerKey(name);
        if (!number) {
            WarnNotRead(key.Text());
            break;
        }
        // A member that isn't a dictionary is replaced by the shared empty one, so the stored
        // pointers aren't null and can be read as dictionaries.
        result[*number] = &DictionaryOrEmpty(member);
    }
    return result;
}

JsonsByText DictStrDictStrObj(JsonSource data, Symbol key)
{
    JsonsByText result;
    for (const auto& [name, member] : *DictStrObj(data, key).AsDictionary())
        result.Add(name, &DictionaryOrEmpty(member));
    return result;
}

// Keeps every key: a member that can't be converted gets an empty text. The warning names that
// member, not the key of the dictionary.
base::Dictionary<JsonKey, std::string> DictStrStr(JsonSource data, Symbol key)
{
    base::Dictionary<JsonKey, std::string> result;
    for (const auto& [name, member] : *DictStrObj(data, key).AsDictionary()) {
        auto text = Convert<std::string>(member);
        if (!text)
            WarnNotRead(name.Text());
        result.Add(name, std::move(text).value_or(""));
    }
    return result;
}

}

}
