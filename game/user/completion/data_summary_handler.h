#pragma once

#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

#include <any>

namespace game
{

enum class StatType { Client, Server, Shared };

// Base of the collections' categories. premium asks for the premium view.
class DataSummaryHandler : public base::Object
{
public:
    StatType Type{};
    bool Disabled() const;
    void SetDisabled(bool to);
    bool Visible() const;
    void SetVisible(bool to);
    Color BoxBaseColour;
    Color BoxHighlightColour;
    std::string LockedDescription;
    static inline bool IsTutorialCompleted = false;
    static inline std::vector<std::int32_t> SplitThePartyAdventureIDs;
    virtual Symbol ReferenceName() const = 0;
    virtual std::string PanelName() const = 0;
    virtual std::string ShortName() const = 0;
    virtual std::string Description() const = 0;
    virtual void Refresh();
    virtual void ReadData(const Json&);
    virtual Json SaveData() const;
    virtual float GetProgress(bool premium) const;
    virtual std::string GetProgressString(bool premium) const;
    virtual void PopulateStatPanel(StatPanel&);
    virtual void InitStatPanel(StatPanel&, bool premium);
    virtual void LayoutStatPanel(StatPanel&, std::int32_t width, std::int32_t height); // log that they are missing

    void AddProgressStat(Symbol key, const Json& value, std::int32_t completed, std::int32_t total, bool premium);

    const CompletionSummaryData* GetProgressStat(Symbol key, bool premium) const;
    CompletionSummaryData GetProgressData(bool premium) const;
    void Clear();
};

struct CompletionSummaryData {
    std::any Value;
    std::int32_t Completed = 0;
    std::int32_t Total = 0;
};

}
