#pragma once

#include "engine/data/data_def.h"
#include "game/battle/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

enum class CinematicSequenceType { Start, End };

enum class CinematicSequenceItemType { NPC, Hero, ShowQuest, Action };

enum class CinematicWhen { Pre, Post };

// A scene for the start and one for the end of an area. Each party asks a copy of its own what has played.
class CinematicDef : public engine::DataDef
{
public:
    // Only the journal shows quests.
    explicit CinematicDef(bool allowQuests = false) : allowQuests(allowQuests) { }
    void ReadData(const Json& record) override;
    std::vector<Ref<CinematicSequence>> Sequences;
    bool HasSequencePlayed(CinematicSequenceType type) const { return played[static_cast<std::size_t>(type)]; }
    void PlayedSequence(CinematicSequenceType type) { played[static_cast<std::size_t>(type)] = true; }
    void Clear(CinematicSequenceType type) { played[static_cast<std::size_t>(type)] = false; }
    Ref<CinematicDef> Copy() const; // with the same sequences, none of them played

private:
    bool allowQuests;
    std::array<bool, 2> played{}; // by type
};

class CinematicSequence : public base::Object
{
public:
    CinematicSequenceType Type{};
    std::vector<Ref<CinematicSequenceItem>> SequenceItems;
    bool HasDialogue() const; // anything but actions
};

class CinematicSequenceItem : public base::Object
{
public:
    CinematicSequenceItemType Type{};
    std::int32_t GraphicID = -1;
    std::int32_t HeroID = -1;
    std::string Name;
    std::string Text;
    bool PauseForCustomDialog = false;
    bool ClearDisplay = false;
    std::vector<Ref<CinematicAction>> Actions;
    void DoActions(OstvarsGameController&, CinematicWhen, Callback<void()> onComplete); // always calls back
};

// An effect on the party's screen: a flash, a shake, falling debris or a dragon. It may run any number of times.
class CinematicAction : public base::Object
{
public:
    explicit CinematicAction(const Json& record);
    void Run(OstvarsGameController&, Callback<void()> onFinished = {}); // always calls back
    CinematicWhen PerformWhen;

private:
    // Flash, Shake and DropDebris return after how many seconds they are done.
    float Flash(OstvarsGameController&) const;
    float Shake(OstvarsGameController&) const;
    float DropDebris(OstvarsGameController&) const;
    void SendDragon(OstvarsGameController&, Callback<void()> onFinished) const;
    static void FinishAfter(float seconds, OstvarsGameController&, Callback<void()> onFinished);

    Symbol kind;
    Json details;
};

}
