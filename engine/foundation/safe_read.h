#pragma once

#include "base/color.h"
#include "base/json.h"
#include "base/rect.h"
#include "engine/foundation/quad.h"

namespace engine
{

// The source of SafeRead's functions. Anything but a dictionary reads as an empty one.
class JsonSource
{
public:
    JsonSource(const base::Json& value) : fields(value.AsDictionary()) { }
    JsonSource(const base::Json* value) : fields(value ? value->AsDictionary() : nullptr) { }
    JsonSource(const base::Json::Dictionary& fields) : fields(&fields) { }

    template <class Key>
    const base::Json* Find(const Key& key) const
    {
        return fields ? fields->Find(key) : nullptr;
    }
    const base::Json::Dictionary* Fields() const { return fields; }

private:
    const base::Json::Dictionary* fields;
};

using JsonsByInt = base::Dictionary<std::int32_t, const base::Json*>;
using JsonsByText = base::Dictionary<base::JsonKey, const base::Json*>;

// Typed readers for JSON dictionaries such as definitions, answers and saved files. They never fail: missing keys
// return the default; values that can't be converted too, with one warning "Key gold not read".
//
// Numbers, bools and texts are converted: 2.5 becomes the integer 2 (halves to even), "7" becomes 7, null becomes 0,
// false or "". Nested lists and dictionaries aren't copied: pointers and references are valid as long as the source.
namespace SafeRead
{

using base::Symbol;

std::int32_t Int(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::int32_t Int(const JsonsByInt& data, std::int32_t key, std::int32_t fallback = 0);
// How many things the game makes at once: more than mostAtOnce are a mistake that would take all memory.
constexpr std::int32_t mostAtOnce = 1000;
std::int32_t Count(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::optional<std::int32_t> NullableInt(JsonSource data, Symbol key, std::optional<std::int32_t> fallback = {});
std::optional<std::int32_t> NullableInt(
    const JsonsByInt& data, std::int32_t key, std::optional<std::int32_t> fallback = {});
std::uint32_t UInt(JsonSource data, Symbol key, std::uint32_t fallback = 0);
std::uint32_t UInt(const JsonsByInt& data, std::int32_t key, std::uint32_t fallback = 0);
std::int64_t Long(JsonSource data, Symbol key, std::int64_t fallback = 0);
std::uint64_t ULong(JsonSource data, Symbol key, std::uint64_t fallback = 0);
double Double(JsonSource data, Symbol key, double fallback = 0);
float Float(JsonSource data, Symbol key, float fallback = 0);
// Returns 0 for values above the type's maximum.
std::int32_t DoubleRounded(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::uint32_t DoubleRoundedUInt(JsonSource data, Symbol key, std::uint32_t fallback = 0);
bool Bool(JsonSource data, Symbol key, bool fallback = false);
bool IsBool(JsonSource data, Symbol key); // exists, and is neither number nor text
engine::Quad Quad(JsonSource data, Symbol key, engine::Quad fallback = {});

// Texts only; numbers aren't converted.
std::string GetString(JsonSource data, Symbol key, std::string_view fallback = {});
std::optional<std::string> FindString(JsonSource data, Symbol key); // nothing for null too
// For names compared in code: effect keys, tags, events. Don't use it for ids, times or texts written by players.
Symbol GetSymbol(JsonSource data, Symbol key, Symbol fallback = {});

// Reads "3,7", or a single number for both ends.
std::pair<std::int32_t, std::int32_t> IntRangeNoTag(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::pair<double, double> DoubleRangeNoTag(JsonSource data, Symbol key, double fallback = 0);
// Reads a text under PREFIX_range, or a single number under the prefix.
std::pair<double, double> DoubleRange(JsonSource data, Symbol prefix, double fallback = 0);
std::pair<float, float> FloatRange(JsonSource data, Symbol prefix, float fallback = 0);
std::optional<std::pair<double, double>> DoubleRangeRef(JsonSource data, Symbol prefix);

// --- Lists. Invalid elements are skipped. Without a list the value of the singular key is the only element:
// "hero_ids": [3] or "hero_id": 3.

std::vector<bool> ListBool(JsonSource data, Symbol key);
std::vector<std::int32_t> ListInt(JsonSource data, Symbol key, Symbol singular = {});
bool Lists(JsonSource data, Symbol key, std::int32_t id, Symbol singular = {}); // whether ListInt holds it
std::vector<std::int64_t> ListLong(JsonSource data, Symbol key, Symbol singular = {});
std::vector<float> ListFloat(JsonSource data, Symbol key, Symbol singular = {});
std::vector<double> ListDouble(JsonSource data, Symbol key, Symbol singular = {});
std::vector<engine::Quad> ListQuad(JsonSource data, Symbol key, Symbol singular = {});
std::vector<std::string> ListString(JsonSource data, Symbol key, Symbol singular = {});
std::vector<Symbol> ListSymbol(JsonSource data, Symbol key, Symbol singular = {});
base::Set<std::int32_t> IntSet(JsonSource data, Symbol key);
base::Set<Symbol> SymbolSet(JsonSource data, Symbol key);
// Elements that are dictionaries, lists or null.
std::vector<const base::Json*> ListDictStrObj(JsonSource data, Symbol key);
std::vector<const base::Json*> ListListObj(JsonSource data, Symbol key);
const base::Json::List& ListObject(JsonSource data, Symbol key); // unchanged

// Stops at the first invalid element and returns the lists before it.
std::vector<std::vector<std::int32_t>> ListListInt(JsonSource data, Symbol key);
std::vector<std::vector<bool>> ListListBool(JsonSource data, Symbol key);
std::vector<std::vector<std::string>> ListListString(JsonSource data, Symbol key);
std::vector<std::vector<const base::Json*>> ListListDictStrObj(JsonSource data, Symbol key);

// --- Dictionaries in the order of the text. Missing ones log a warning. Integer keys are texts in JSON; a list is read
// as a dictionary with the keys 0, 1, 2 …

const base::Json& DictStrObj(JsonSource data, Symbol key); // always a dictionary
JsonsByInt DictIntObj(JsonSource data, Symbol key); // skips keys that aren't integers

// Returns an empty result if any value is invalid.
base::Dictionary<base::JsonKey, double> DictStrDouble(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::int64_t> DictStrLong(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::int32_t> DictStrInt(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, engine::Quad> DictStrQuad(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::int32_t> DictIntInt(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, double> DictIntDouble(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, engine::Quad> DictIntQuad(JsonSource data, Symbol key);

// Stops at the first invalid element and returns what was read before. Values that aren't lists are skipped.
base::Dictionary<std::int32_t, std::vector<std::string>> DictIntListStr(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::vector<bool>> DictIntListBool(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::vector<std::int32_t>> DictIntListInt(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::vector<std::int32_t>> DictStrListInt(JsonSource data, Symbol key);

// Values that aren't dictionaries become empty ones. Stops at the first key that isn't an integer.
JsonsByInt DictIntDictStrObj(JsonSource data, Symbol key);
JsonsByText DictStrDictStrObj(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::string> DictStrStr(JsonSource data, Symbol key);

// --- Values made of several numbers

base::Vector2 Vector2(JsonSource data, Symbol key, base::Vector2 fallback = {}); // [1, 2] or {"x": 1, "y": 2}
base::Vector3 Vector3(JsonSource data, Symbol key, base::Vector3 fallback = {});
std::pair<float, float> PairFloat(JsonSource data, Symbol key, std::pair<float, float> fallback = {}); // [1, 2]
// "#FF8000", [1, 0.5, 0, 1] or {"r": 1, "g": 0.5, "b": 0}
base::Color Color(JsonSource data, Symbol key, base::Color fallback = base::Color::Black);
// {"x": 1, "y": 2, "width": 3, "height": 4}; of whole numbers with RectInt.
base::Rect GetRect(JsonSource data, Symbol key, base::Rect fallback = {});
base::Rect RectInt(JsonSource data, Symbol key, base::Rect fallback = {});

// Deleted, since the result would refer to a temporary value.
const base::Json& DictStrObj(const base::Json&&, Symbol) = delete;
const base::Json::List& ListObject(const base::Json&&, Symbol) = delete;
std::vector<const base::Json*> ListDictStrObj(const base::Json&&, Symbol) = delete;
std::vector<const base::Json*> ListListObj(const base::Json&&, Symbol) = delete;
std::vector<std::vector<const base::Json*>> ListListDictStrObj(const base::Json&&, Symbol) = delete;
JsonsByInt DictIntObj(const base::Json&&, Symbol) = delete;
JsonsByInt DictIntDictStrObj(const base::Json&&, Symbol) = delete;
JsonsByText DictStrDictStrObj(const base::Json&&, Symbol) = delete;

}

}
