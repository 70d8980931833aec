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

class CinematicDef : public engine::DataDef
{
public:
    void ReadData(const Json& record) override;
    explicit CinematicDef(bool allowQuests = false);
    std::vector<Ref<CinematicSequence>> Sequences;
    bool HasSequencePlayed(CinematicSequenceType) const;
    void PlayedSequence(CinematicSequenceType);
    void Clear(CinematicSequenceType);
    Ref<CinematicDef> Copy() const; // the party's area keeps a copy for each id and asks that
};

class CinematicSequence : public base::Object
{
public:
    CinematicSequenceType Type{};
    std::vector<Ref<CinematicSequenceItem>> SequenceItems;
    bool HasDialogue() const;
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

class CinematicAction : public base::Object
{
public:
    explicit CinematicAction(const Json&);
    void Run(OstvarsGameController&, Callback<void()> onFinished = {});
    CinematicWhen PerformWhen{}; // its nodes are its own, so a shared definition needs one for each run
};

}
