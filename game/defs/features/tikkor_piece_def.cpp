/*
 * Fills a piece of the core's grid from its record, answers questions about its shape and writes
 * the texts of its card. Almost everything about the shape follows from two arrays in PipeDir
 * order: Ports, the open sides, and InputPorts, the sides where flow may enter. ReadData reads the
 * plain fields first, then derives PortCount and UpgradeCost from them, and renews the card last.
 * The card itself is made at the first request and kept in chestCard.
 */
#include "game/defs/features/tikkor_piece_def.h"

#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/defs/effects/effect_def.h"
#include "game/defs/field_reader.h"
#include "game/defs/items/chest_card_def.h"
#include "game/defs/items/kept_cards.h"
#include "game/defs/items/rarity.h"
#include "game/game_text.h"
#include "game/user/features/user_tikkor_handler.h"

namespace game
{

namespace
{

std::int32_t CountOf(const std::array<bool, 4>& ports)
{
    return static_cast<std::int32_t>(std::ranges::count(ports, true));
}

// Without the key the sides stay as they are. With it all four are replaced: a shorter list leaves
// the rest closed and a longer one is cut off, so [true, false, true] opens left and right.
void ReadPorts(const Json& record, Symbol key, std::array<bool, 4>& into)
{
    if (!record.Has(key))
        return;
    const std::vector<bool> read = SafeRead::ListBool(record, key);
    into = {};
    std::copy_n(read.begin(), std::min(read.size(), into.size()), into.begin());
}

// "TikkorAuto_Icon_Gold2" shows gold. Empty for icons of another form.
std::string EffectTypeOf(std::string_view icon)
{
    constexpr std::string_view beginning = "TikkorAuto_Icon_";
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    const auto isLetter = [](char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z'); };
    if (!icon.starts_with(beginning))
        return {};
    icon.remove_prefix(beginning.size());
    // Drops the number at the end: "Gold2" becomes "Gold", which is returned as "gold".
    while (!icon.empty() && isDigit(icon.back()))
        icon.remove_suffix(1);
    // An underscore or digit still left inside makes it another form: "Gold_2" has become "Gold_"
    // here and gives an empty string.
    return std::ranges::all_of(icon, isLetter) ? base::ToLower(icon) : std::string();
}

}

TikkorPieceDef::TikkorPieceDef() : RarityValue(Rarity::Common) { }

void TikkorPieceDef::ReadData(const Json& record)
{
    const FieldReader read(record);
    read("tile_id"_sym, ID);
    // Without the key a new piece stays Common, as the constructor set it.
    if (record.Has("rarity"_sym))
        RarityValue = GetRarity(SafeRead::Int(record, "rarity"_sym), Rarity::Trash);
    ReadPorts(record, "ports"_sym, Ports);
    ReadPorts(record, "ports_input"_sym, InputPorts);
    read("multiplier"_sym, Modifier);
    read("name"_sym, Name);
    read("order"_sym, Order);
    ReadProperties(record["properties"_sym]);
    // The key graphic_overlay fills GraphicID, while GraphicOverlay is filled from graphic_name
    // among the properties.
    read("graphic_overlay"_sym, GraphicID);
    // Derived values, so they must follow the reading of ports and rarity. PortCount also decides
    // a sentence in GenerateDescription.
    PortCount = CountOf(Ports);
    UpgradeCost = UserTikkorHandler::GetCraftingCostByRarity(RarityValue);
    // Stays last, because the card's text draws on the ports, the modifier and the bonuses read
    // above.
    RenewCard(*this, chestCard);
}

void TikkorPieceDef::ReadProperties(const Json& properties)
{
    const FieldReader read(properties);
    read("input_power"_sym, InputPower);
    // Automations are rebuilt from each record, so a record that names none empties the list.
    // Tiers and bonuses below keep their old values instead when their key is absent.
    Automations.clear();
    AddAutomation(SafeRead::GetString(properties, "automate"_sym));
    for (const std::string& name : SafeRead::ListString(properties, "automations"_sym))
        AddAutomation(name);
    read("allow_tikkor_buff"_sym, AllowTikkorBuff);
    read("graphic_name"_sym, GraphicOverlay);
    // The effect type comes from the icon's name. An icon of another form leaves the type as it
    // was, "None" for a new piece.
    if (const std::string type = EffectTypeOf(GraphicOverlay); !type.empty())
        EffectType = Symbol(type);
    if (properties.Has("tiers"_sym)) {
        EffectsByTier.clear();
        // One effect for each tier, in the order of the list, so the position is the tier counted
        // from 0. The whole tier goes along as the effect's own record.
        for (const Json* tier : SafeRead::ListDictStrObj(properties, "tiers"_sym))
            EffectsByTier.push_back(EffectDef::GetEffectDefFromString(SafeRead::GetString(tier, "effect"_sym), *tier));
    }
    if (properties.Has("multi_input_bonuses"_sym))
        MultiBonuses = SafeRead::ListFloat(properties, "multi_input_bonuses"_sym);
    read("allow_overcharge"_sym, Superchargeable);
}

// Any other name is ignored, and so is the empty one that an absent "automate" gives.
void TikkorPieceDef::AddAutomation(std::string_view name)
{
    if (name == "formation")
        Automations.push_back(TikkorAutoTask::Formation);
    else if (name == "reset")
        Automations.push_back(TikkorAutoTask::Reset);
    else if (name == "buff")
        Automations.push_back(TikkorAutoTask::Buff);
}

std::int32_t TikkorPieceDef::InputPortsCount() const
{
    return CountOf(InputPorts);
}

bool TikkorPieceDef::HasEffects() const
{
    return !EffectsByTier.empty();
}

bool TikkorPieceDef::IsAutomationPiece() const
{
    return !Automations.empty();
}

// True if at least one side is open and there are as many input sides as open ones. Only the
// numbers are compared, not which sides they are: two open and two input sides pass, two open and
// one input side don't.
bool TikkorPieceDef::IsOutputPiece() const
{
    const std::int32_t ports = CountOf(Ports);
    return ports >= 1 && ports == InputPortsCount();
}

// One side that differs between the two arrays is enough. On all other pieces flow may enter
// wherever a side is open.
bool TikkorPieceDef::IsOneWay() const
{
    return Ports != InputPorts;
}

// On a one-way piece an input side gives nothing out: with left and right open and left as input,
// only Right is an output. On other pieces each open side is one. The direction indexes the array
// directly, so it must be one of the four in PipeDir.
bool TikkorPieceDef::IsOutputDir(PipeDir dir) const
{
    const auto side = static_cast<std::size_t>(dir);
    return Ports[side] && !(IsOneWay() && InputPorts[side]);
}

// True only if up and down are open and both other sides are closed; which of them take input
// doesn't matter.
bool TikkorPieceDef::IsStraightUp() const
{
    return Ports == std::array{false, true, false, true};
}

bool TikkorPieceDef::IsStraightHorizontal() const
{
    return Ports == std::array{true, false, true, false};
}

std::string TikkorPieceDef::GenerateDescription() const
{
    std::string text = Text("drag_on_to_tikkor_core"_sym, "Drag on to Tikkor Core to direct flow.");
    if (IsOneWay())
        text += "\n" + Text("flow_can_only_enter"_sym, "Flow can only enter from certain directions.");
    else if (PortCount > 2)
        text += "\n"
            + Text(
                "flow_is_split"_sym, "Flow through this component is split $count ways.", {{"$count", PortCount - 1}});
    // The modifier is a fraction and the text a percentage: 0.25 is shown as 25%.
    if (Modifier != 0)
        text += "\n"
            + Text("flow_through_component_receives_modifier"_sym,
                "Flow through this component receives a $modifier% modifier.",
                {{"$modifier", engine::Utils::FormatNumber(Modifier * 100, "0.####")}});
    if (!MultiBonuses.empty())
        text += " " + Text("bonuses_multiple_inputs"_sym, "Bonuses for multiple inputs.");
    return text;
}

std::string TikkorPieceDef::GenerateCardName() const
{
    // The index is the sum of the open sides: left 1, up 2, right 4, down 8.
    constexpr std::string_view shapes[] = {"", "Endpoint", "Endpoint", "J", "Endpoint", "Dash", "L", "T", "Endpoint",
        "q", "I", "T", "r", "T", "T", "Cross"};
    std::size_t sides = 0;
    // Each open side sets the bit of its position: left and up give 1 + 2 = 3, which is "J". The
    // table needs all 16 entries, one for each combination, in this order.
    for (std::size_t side = 0; side < Ports.size(); ++side)
        sides |= std::size_t(Ports[side]) << side;
    // "Directed" needs two open sides, so a one-way endpoint is still an "Endpoint Component".
    return base::Concat(CountOf(Ports) >= 2 && IsOneWay() ? "Directed " : "", shapes[sides], " Component");
}

ChestCardDef* TikkorPieceDef::GetChestCardDef() const
{
    if (chestCard)
        return chestCard;
    chestCard = New<ChestCardDef>();
    chestCard->CardName = Name;
    chestCard->CardDescription = GenerateDescription();
    // The card refers back to this piece. The cast is needed because this method is const, as it
    // only fills the mutable cache.
    chestCard->CardTikkor = const_cast<TikkorPieceDef*>(this);
    chestCard->CardSlotID = -1;
    chestCard->CardRarity = RarityValue;
    chestCard->ChestCardType = CardType::Tile;
    return chestCard;
}

}
