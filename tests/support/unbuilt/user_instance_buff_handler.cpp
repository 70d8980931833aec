/*
 * Reports no active buffs. The empty list is static so the returned reference stays valid.
 */
#include "game/user/party/user_instance_buff_handler.h"

#include "game/defs/items/buff_def.h"
#include "tests/support/unbuilt/unbuilt.h"

namespace game
{

UNBUILT const std::vector<Ref<BuffDef>>& UserInstanceBuffHandler::ActiveBuffs() const
{
    static const std::vector<Ref<BuffDef>> none;
    return none;
}

}
