#pragma once

#include "game/dialogs/forward.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

enum class StatType {
    Client, // counted here
    Server, // read from the server's answer
    Shared // read from it, and saved
};

// How much of something the player has.
struct CompletionSummaryData {
    Json Value; // what is counted; each category uses it in its own way
    std::int32_t Completed = 0;
    std::int32_t Total = 0;

    float Progress() const { return Total == 0 ? 0 : float(Completed) / float(Total); }
    std::string ProgressString() const; // "12/1.5K"
    CompletionSummaryData Without(const CompletionSummaryData& part) const
    { // e.g. all without the free ones
        return {Value, Completed - part.Completed, Total - part.Total};
    }
};

// Base of the collections' categories: their progress, and the hooks that fill their pages. What can only be bought
// counts in the premium view alone.
class DataSummaryHandler : public base::Object
{
public:
    explicit DataSummaryHandler(StatType type = StatType::Client);

    const StatType Type;
    virtual bool Disabled() const { return disabled; } // its box is grey and tells why
    virtual void SetDisabled(bool to) { disabled = to; }
    virtual bool Visible() const { return visible; }
    virtual void SetVisible(bool to) { visible = to; }
    Color BoxBaseColour; // of its box: the fill
    Color BoxHighlightColour; // the strip and the arrow
    std::string LockedDescription; // why it is disabled; empty for the usual words

    virtual Symbol ReferenceName() const = 0; // key in answers and saves
    virtual std::string PanelName() const = 0;
    virtual std::string ShortName() const = 0;
    virtual std::string Description() const = 0;
    virtual SummaryBoxLook BoxLook() const; // what its box shows

    virtual void Refresh(); // each time the collections open, before the answer arrives
    virtual void ReadData(const Json& all); // picks its own keys
    virtual Json SaveData() const;

    // The page, in this order; the second and third again after each change of the switch, the third whenever the
    // window's size changes. They log that a category has none.
    //
    //     PopulateStatPanel   makes its nodes at the first opening, and adds them to the panel
    //     InitStatPanel       writes: rings->Update(*this, premium); (ProgressRings)
    //     LayoutStatPanel     places: tileSize.x = frame->Layout(rings->Layout(width, height), 250); (ListFrame)
    virtual void PopulateStatPanel(StatPanel& panel);
    virtual void InitStatPanel(StatPanel& panel, bool premium);
    virtual void LayoutStatPanel(StatPanel& panel, std::int32_t width, std::int32_t height);

    // --- Progress

    virtual float GetProgress(bool premium) const;
    virtual std::string GetProgressString(bool premium) const;
    CompletionSummaryData GetProgressData(bool premium) const; // the sum
    const CompletionSummaryData* GetProgressStat(Symbol key, bool premium) const;
    double GetFigure(Symbol key) const; // for those that have a value; 0 until it is known
    void AddProgressStat(Symbol key, const Json& value, std::int32_t completed, std::int32_t total, bool premium);
    void Clear();

private:
    void ReportMissing(std::string_view hook) const;

    bool disabled = false;
    bool visible = true;
    Dictionary<Symbol, CompletionSummaryData> freeStats;
    Dictionary<Symbol, CompletionSummaryData> premiumStats; // all
};

}
