/*
 * Reports that no buff groups exist: the list is empty and both lookups return null.
 */
#include "game/dialogs/features/potion_manager_dialog.h"

#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT const std::vector<BuffGroupDef>& PotionManagerDialog::AllBuffGroups()
{
    // Static, because the returned reference must outlive the call.
    static const std::vector<BuffGroupDef> none;
    return none;
}
UNBUILT const BuffGroupDef* PotionManagerDialog::GetBuffGroupForFamiliarAssignment(std::int32_t)
{
    return nullptr;
}
UNBUILT const BuffGroupDef* PotionManagerDialog::GetBuffGroupForBuffId(std::int32_t)
{
    return nullptr;
}

}
