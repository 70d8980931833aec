#pragma once

#include "game/names.h"

// A definition as the game reads it: Read<QuestDef>(R"({"goal_amount": 8})").
template <class Def>
base::Ref<Def> Read(std::string_view record)
{
    const auto def = base::New<Def>();
    def->ReadData(base::Json::Parse(record).value());
    return def;
}
