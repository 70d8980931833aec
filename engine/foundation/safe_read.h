#pragma once

#include "base/color.h"
#include "base/json.h"
#include "base/rect.h"
#include "engine/foundation/quad.h"

namespace engine
{

// What SafeRead reads from. What is no dictionary reads as an empty one.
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

// Typed readers of JSON dictionaries: definitions, answers, saved files. They never fail. A missing key yields the
// default without a word; a value that doesn't convert yields it too, and one warning: "Key gold not read".
//
// Numbers, bools and texts of either become one another: 2.5 is the integer 2 (halves go to the even one), "7" is 7,
// null is 0, false or "". Lists and dictionaries inside are not copied: the pointers and references hold as long as
// the value that was read from.
namespace SafeRead
{

using base::Symbol;

std::int32_t Int(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::int32_t Int(const JsonsByInt& data, std::int32_t key, std::int32_t fallback = 0);
std::optional<std::int32_t> NullableInt(JsonSource data, Symbol key, std::optional<std::int32_t> fallback = {});
std::optional<std::int32_t> NullableInt(
    const JsonsByInt& data, std::int32_t key, std::optional<std::int32_t> fallback = {});
std::uint32_t UInt(JsonSource data, Symbol key, std::uint32_t fallback = 0);
std::uint32_t UInt(const JsonsByInt& data, std::int32_t key, std::uint32_t fallback = 0);
std::int64_t Long(JsonSource data, Symbol key, std::int64_t fallback = 0);
std::uint64_t ULong(JsonSource data, Symbol key, std::uint64_t fallback = 0);
double Double(JsonSource data, Symbol key, double fallback = 0);
float Float(JsonSource data, Symbol key, float fallback = 0);
// Beyond the type's greatest value they are 0.
std::int32_t DoubleRounded(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::uint32_t DoubleRoundedUInt(JsonSource data, Symbol key, std::uint32_t fallback = 0);
bool Bool(JsonSource data, Symbol key, bool fallback = false);
bool IsBool(JsonSource data, Symbol key); // there, and neither a number nor a text
engine::Quad Quad(JsonSource data, Symbol key, engine::Quad fallback = {});

// Only of texts: a number is none.
std::string GetString(JsonSource data, Symbol key, std::string_view fallback = {});
std::optional<std::string> FindString(JsonSource data, Symbol key); // none for null too
// For names that the program compares: effect keys, tags, events. Never for ids, times or what players write.
Symbol GetSymbol(JsonSource data, Symbol key, Symbol fallback = {});

// From a text "3,7", or a single number for both ends.
std::pair<std::int32_t, std::int32_t> IntRangeNoTag(JsonSource data, Symbol key, std::int32_t fallback = 0);
std::pair<double, double> DoubleRangeNoTag(JsonSource data, Symbol key, double fallback = 0);
// From the text under PREFIX_range, or the single number under the prefix itself.
std::pair<double, double> DoubleRange(JsonSource data, Symbol prefix, double fallback = 0);
std::pair<float, float> FloatRange(JsonSource data, Symbol prefix, float fallback = 0);
std::optional<std::pair<double, double>> DoubleRangeRef(JsonSource data, Symbol prefix);

// --- Lists. What doesn't convert is left out. Where there is no list, the value under the singular key is the only
// element: "hero_ids": [3], or "hero_id": 3.

std::vector<bool> ListBool(JsonSource data, Symbol key);
std::vector<std::int32_t> ListInt(JsonSource data, Symbol key, Symbol singular = {});
std::vector<std::int64_t> ListLong(JsonSource data, Symbol key, Symbol singular = {});
std::vector<float> ListFloat(JsonSource data, Symbol key, Symbol singular = {});
std::vector<double> ListDouble(JsonSource data, Symbol key, Symbol singular = {});
std::vector<engine::Quad> ListQuad(JsonSource data, Symbol key, Symbol singular = {});
std::vector<std::string> ListString(JsonSource data, Symbol key, Symbol singular = {});
std::vector<Symbol> ListSymbol(JsonSource data, Symbol key, Symbol singular = {});
base::Set<std::int32_t> IntSet(JsonSource data, Symbol key);
base::Set<Symbol> SymbolSet(JsonSource data, Symbol key);
// The elements that are dictionaries, lists, or null.
std::vector<const base::Json*> ListDictStrObj(JsonSource data, Symbol key);
std::vector<const base::Json*> ListListObj(JsonSource data, Symbol key);
const base::Json::List& ListObject(JsonSource data, Symbol key); // as it is

// The first element that doesn't convert ends them: the inner lists before it stay.
std::vector<std::vector<std::int32_t>> ListListInt(JsonSource data, Symbol key);
std::vector<std::vector<bool>> ListListBool(JsonSource data, Symbol key);
std::vector<std::vector<std::string>> ListListString(JsonSource data, Symbol key);
std::vector<std::vector<const base::Json*>> ListListDictStrObj(JsonSource data, Symbol key);

// --- Dictionaries, in the order of the text. A missing one is worth a warning. Integer keys stand as texts in JSON;
// a list counts as a dictionary with the keys 0, 1, 2 …

const base::Json& DictStrObj(JsonSource data, Symbol key); // always a dictionary
JsonsByInt DictIntObj(JsonSource data, Symbol key); // without the keys that are no integers

// All or nothing.
base::Dictionary<base::JsonKey, double> DictStrDouble(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::int64_t> DictStrLong(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::int32_t> DictStrInt(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, engine::Quad> DictStrQuad(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::int32_t> DictIntInt(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, double> DictIntDouble(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, engine::Quad> DictIntQuad(JsonSource data, Symbol key);

// The first element that doesn't convert ends them: what was read before it stays. What is no list is left out.
base::Dictionary<std::int32_t, std::vector<std::string>> DictIntListStr(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::vector<bool>> DictIntListBool(JsonSource data, Symbol key);
base::Dictionary<std::int32_t, std::vector<std::int32_t>> DictIntListInt(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::vector<std::int32_t>> DictStrListInt(JsonSource data, Symbol key);

// What is no dictionary stands for an empty one. A key that is no integer ends the first.
JsonsByInt DictIntDictStrObj(JsonSource data, Symbol key);
JsonsByText DictStrDictStrObj(JsonSource data, Symbol key);
base::Dictionary<base::JsonKey, std::string> DictStrStr(JsonSource data, Symbol key);

// --- Values of several numbers

base::Vector2 Vector2(JsonSource data, Symbol key, base::Vector2 fallback = {}); // [1, 2] or {"x": 1, "y": 2}
base::Vector3 Vector3(JsonSource data, Symbol key, base::Vector3 fallback = {});
std::pair<float, float> PairFloat(JsonSource data, Symbol key, std::pair<float, float> fallback = {}); // [1, 2]
// "#FF8000", [1, 0.5, 0, 1] or {"r": 1, "g": 0.5, "b": 0}
base::Color Color(JsonSource data, Symbol key, base::Color fallback = base::Color::Black);
// {"x": 1, "y": 2, "width": 3, "height": 4}; of whole numbers with RectInt.
base::Rect GetRect(JsonSource data, Symbol key, base::Rect fallback = {});
base::Rect RectInt(JsonSource data, Symbol key, base::Rect fallback = {});

// What these give points into the value that is read, so that must outlive it.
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
