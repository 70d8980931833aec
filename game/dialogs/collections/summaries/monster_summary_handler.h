#pragma once

#include "game/defs/forward.h"
#include "game/user/completion/data_summary_handler.h"

namespace game
{

class CollectionMonsterPanel;

// The collection of monsters. The server tells which of them the player has seen.
class MonsterSummaryHandler : public DataSummaryHandler
{
public:
    MonsterSummaryHandler();
    Symbol ReferenceName() const override { return "monster"_sym; }
    std::string PanelName() const override;
    std::string ShortName() const override;
    std::string Description() const override;
    SummaryBoxLook BoxLook() const override;

    void ReadData(const Json& all) override;
    void PopulateStatPanel(StatPanel& panel) override;
    void InitStatPanel(StatPanel& panel, bool premium) override;
    void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height) override;

    static bool HasSeen(const MonsterDef& monster);
    static std::vector<MonsterDef*> Monsters(); // those that live in an adventure
    static std::string GetPrintableMonsterAttackList(const MonsterDef& monster); // "Melee, Ranged"
    static std::string GetPrintableMonsterTagList(const MonsterDef& monster);
    static std::vector<Symbol> DisplayTags();

private:
    std::vector<std::int64_t> seen; // a bit for each id
    Ref<CollectionMonsterPanel> page; // from its first opening on; its filter stays
};

}
