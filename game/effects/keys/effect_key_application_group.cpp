/*
 * Builds the groups that value chains are made of, turning key texts into names, amount tags and
 * numbers once, at construction.
 */
#include "game/effects/keys/effect_key_application_group.h"

namespace game
{

namespace
{

// "click_mult(chance)" gives the key "click_mult" and the tag "chance"; a text without a bracket
// gets an empty tag.
std::vector<EffectKeyApplicationGroup::Member> Members(std::initializer_list<std::string> keys)
{
    std::vector<EffectKeyApplicationGroup::Member> members;
    members.reserve(keys.size());
    for (const std::string_view text : keys) {
        const std::size_t tag = text.find('(');
        const Symbol key(text.substr(0, tag));
        members.push_back(
            {key, tag == text.npos ? Symbol() : Symbol(text.substr(tag + 1, text.find(')', tag) - tag - 1)),
                EffectKeyNames::MakeNumber(key)});
    }
    return members;
}

EffectKeyNames NamesOf(const std::vector<EffectKeyApplicationGroup::Member>& members)
{
    EffectKeyNames names;
    for (const auto& member : members)
        names.Add(member.Number);
    return names;
}

}

// Names is built from EffectKeysWithAmountTags and NamesPart from Names, so the header must
// declare them in this order.
EffectKeyApplicationGroup::EffectKeyApplicationGroup(EffectKeyCombineMode internal, EffectKeyCombineMode output,
    Callback<Quad(ActiveCampaignData*, Quad)> processing, std::initializer_list<std::string> keys)
    : InternalCombineMode(internal),
      OutputCombineMode(output),
      EffectKeysWithAmountTags(Members(keys)),
      CustomProcessing(std::move(processing)),
      Names(NamesOf(EffectKeysWithAmountTags)),
      NamesPart(Names.UsedPart())
{
}

}
