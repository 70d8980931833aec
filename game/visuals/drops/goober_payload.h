#pragma once

#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"
#include "game/visuals/forward.h"

namespace game
{

enum class PayloadType { Gold, QuestItem, Chest, Ruby, Event, Buff, Goobers, TimeGate, Callback };

class GooberPayload : public base::Object
{
public:
    PayloadType Type{};
    Quad Amount;
    std::vector<Ref<GooberData>> Goobers; // what a sack spills
    void InitGold(Quad);
    void InitQuest(std::int32_t);
    void InitChest(std::int32_t id, std::int32_t amount);
    void InitRuby(double);
    void InitEventToken(std::int32_t);
    void InitBuff(BuffDef&);
    void InitGoobers(std::vector<Ref<GooberData>>);
    void InitTimeGate(std::int32_t);
    void InitCallback(Callback<void(GooberPayload&)>);
    // Credits it. False: the drop is of an earlier run of the party, which has begun anew since.
    bool Execute(OstvarsGameController&);

    std::int32_t InstanceStartCount = -1; // of the party it was made for

private:
    std::int32_t chestID = 0;
    BuffDef* buff = nullptr;
    Callback<void(GooberPayload&)> onPickup;
};

}
