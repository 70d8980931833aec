#pragma once

#include "game/names.h"
#include "game/user/stats/user_stat_handler.h"

#include <variant>

namespace game
{

// A statistic that is a field of UserStatHandler.
struct UserStatField {
    enum class Saving { No, Yes, AsBool };

    Symbol Name; // the field's
    Symbol Key; // in details and saves; empty: only while the game runs
    std::variant<std::int32_t UserStatHandler::*, bool UserStatHandler::*, std::int64_t UserStatHandler::*,
        std::uint32_t UserStatHandler::*, double UserStatHandler::*, float UserStatHandler::*, Quad UserStatHandler::*>
        Member;
    Saving How = Saving::Yes;

    Quad Get(const UserStatHandler&) const;
    void Set(UserStatHandler&, Quad value) const; // a flag is set by 1 only
    void Read(UserStatHandler&, const Json& saved) const; // what is missing or unreadable leaves it as it is
    Json Save(const UserStatHandler&) const; // nothing for what isn't finite

    static std::span<const UserStatField> All();
    static const UserStatField* Find(Symbol name);
};

}
