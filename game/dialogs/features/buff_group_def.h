#pragma once

#include "base/singleton.h"
#include "game/names.h"

namespace game
{

// Potions of one kind, as the dialog shows them together.
struct BuffGroupDef {
    std::string Title;
    std::int32_t GraphicID = 0;
    std::vector<std::int32_t> BuffIDs; // the rarest last; familiars use these first
    bool EffectAmountsAdd = false; // otherwise they multiply
    std::int32_t FamiliarAssignment = 0; // number of the slot whose familiar uses them
};

// All groups in the order shown, made anew whenever definitions have been read.
class BuffGroups : public base::Object, public base::Singleton<BuffGroups>
{
public:
    BuffGroups();
    const std::vector<BuffGroupDef>& All() const { return groups; }

private:
    void Build();

    std::vector<BuffGroupDef> groups;
};

}
