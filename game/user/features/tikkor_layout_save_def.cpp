/*
 * Fills a saved layout from a JSON record or from another layout; both ways set the same four
 * fields, so a new field needs a line in each.
 */
#include "game/user/features/tikkor_layout_save_def.h"

#include "engine/foundation/safe_read.h"

namespace game
{

void TikkorLayoutSaveDef::ReadData(const Json& record)
{
    SaveId = SafeRead::Int(record, "save_id"_sym);
    CoreId = SafeRead::Int(record, "core_id"_sym);
    Name = SafeRead::GetString(record, "name"_sym);
    Grid = SafeRead::ListListInt(record, "grid"_sym);
}

void TikkorLayoutSaveDef::Init(const TikkorLayoutSaveDef& other)
{
    SaveId = other.SaveId;
    CoreId = other.CoreId;
    Name = other.Name;
    Grid = other.Grid;
}

}
