#pragma once

#include "game/names.h"

namespace game
{

// A message to or from a chat server: its own fields and the four that each has. Nothing in the game makes one yet.
class WebSocketMessage : public base::Object
{
public:
    explicit WebSocketMessage(const Json& record = {});

    std::int32_t MessageID = -1; // an answer has that of its question
    std::string Type;
    std::int32_t UserID = -1;
    std::string Hash; // secret

    const Json& Data() const { return fields; }
    void SetField(Symbol name, Json value) { fields.Set(name, std::move(value)); }
    Json GetJSONFields() const; // with the four

private:
    Json fields = Json::Dictionary();
};

}
