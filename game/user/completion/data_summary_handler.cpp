/*
 * Keeps the counts of a collection category and adds them up for its box and page. AddProgressStat
 * fills two tables, one with every stat and one with the free ones, and the `premium` argument of
 * the getters picks between them. The hooks for the page only log an error here, and derived
 * categories replace them.
 */
#include "game/user/completion/data_summary_handler.h"

#include "base/log.h"
#include "base/text.h"
#include "engine/foundation/utils_number.h"
#include "game/dialogs/collections/collection_colors.h"
#include "game/dialogs/collections/summary_box_item.h"

namespace game
{

std::string CompletionSummaryData::ProgressString() const
{
    if (Total == 0)
        return "0/0";
    return base::Concat(
        engine::Utils::FormatBigNumber(Quad(Completed)), "/", engine::Utils::FormatBigNumber(Quad(Total)));
}

// These colours are the default; a derived constructor may set its own afterwards.
DataSummaryHandler::DataSummaryHandler(StatType type)
    : Type(type),
      BoxBaseColour(CollectionColors::BoxItemBlue),
      BoxHighlightColour(CollectionColors::BoxItemHighlightBlue)
{
}

void DataSummaryHandler::Refresh() { }

void DataSummaryHandler::ReadData(const Json&) { }

Json DataSummaryHandler::SaveData() const
{
    return Json::Dictionary();
}

// --- Progress

void DataSummaryHandler::AddProgressStat(
    Symbol key, const Json& value, std::int32_t completed, std::int32_t total, bool premium)
{
    // Every stat goes into the premium table. A free one with 10 of 20 and a premium one with 2 of
    // 5 give 10/20 in the free view and 12/25 in the premium view. Adding a key again replaces its
    // numbers, so repeated readings don't pile up.
    premiumStats[key] = {value, completed, total};
    if (!premium)
        freeStats[key] = {value, completed, total};
}

void DataSummaryHandler::Clear()
{
    freeStats.Clear();
    premiumStats.Clear();
}

const CompletionSummaryData* DataSummaryHandler::GetProgressStat(Symbol key, bool premium) const
{
    const CompletionSummaryData* const found = (premium ? premiumStats : freeStats).Find(key);
    if (!found && !premium && !premiumStats.IsEmpty()) // without any the server has told nothing
        base::Log::Warning(base::Concat(ReferenceName().Text(), ": no such progress stat: ", key.Text()));
    return found;
}

double DataSummaryHandler::GetFigure(Symbol key) const
{
    // Asks the premium table because that one holds every stat; a missing one there is not logged.
    const CompletionSummaryData* const found = GetProgressStat(key, true);
    return found ? found->Value.To<double>(0) : 0;
}

CompletionSummaryData DataSummaryHandler::GetProgressData(bool premium) const
{
    CompletionSummaryData sum;
    for (const auto& [key, stat] : premium ? premiumStats : freeStats) {
        sum.Completed += stat.Completed;
        sum.Total += stat.Total;
    }
    return sum;
}

float DataSummaryHandler::GetProgress(bool premium) const
{
    // Divides the sums and doesn't average the shares: 1 of 2 and 9 of 98 give 10/100, so 0.1.
    // Without stats it is 0.
    return GetProgressData(premium).Progress();
}

std::string DataSummaryHandler::GetProgressString(bool premium) const
{
    const CompletionSummaryData sum = GetProgressData(premium);
    return base::Concat(sum.Completed, "/", sum.Total);
}

// --- Pages

SummaryBoxLook DataSummaryHandler::BoxLook() const
{
    return {};
}

// Logs and returns, so a category that lacks a hook leaves its panel unchanged.
void DataSummaryHandler::ReportMissing(std::string_view hook) const
{
    base::Log::Error(base::Concat("the collection \"", ReferenceName().Text(), "\" has no ", hook));
}

void DataSummaryHandler::PopulateStatPanel(StatPanel&)
{
    ReportMissing("PopulateStatPanel");
}

void DataSummaryHandler::InitStatPanel(StatPanel&, bool)
{
    ReportMissing("InitStatPanel");
}

void DataSummaryHandler::LayoutStatPanel(StatPanel&, std::int32_t, std::int32_t)
{
    ReportMissing("LayoutStatPanel");
}

}
