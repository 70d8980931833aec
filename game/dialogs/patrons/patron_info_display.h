#pragma once

#include "engine/core/simple_timer.h"
#include "engine/display/node/drawable.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

class CurrencyDisplay;

// The account's standing with a patron: what it has of him, what it has done for him, and when the limit of what free
// play earns begins anew.
class PatronInfoDisplay : public engine::Drawable
{
public:
    PatronInfoDisplay();
    void Init(PatronDef& patron);
    void Layout(std::int32_t width, std::int32_t height); // after Init

private:
    struct Row {
        Ref<engine::Drawable> label;
        Ref<engine::Drawable> value; // a text or a bar
    };

    Ref<engine::Drawable> AddRowLabel(std::string_view key);
    void AddStat(const Stat& stat);
    void AddProgress(const Progress& progress);
    static void Remove(std::vector<Row>& rows);
    void StartResetTimer();
    void StopResetTimer() { resetTextTimer.Stop(); }
    void ShowTimeLeft();

    Ref<engine::Drawable> frame;
    Ref<engine::Drawable> currencyHeader;
    Ref<CurrencyDisplay> influence;
    Ref<CurrencyDisplay> currency;
    Ref<engine::Drawable> statsHeader;
    std::vector<Row> stats;
    Ref<engine::Drawable> progressHeader;
    std::vector<Row> progress;
    Ref<engine::Drawable> resetText;
    engine::SimpleTimer resetTextTimer;
    PatronDef* patron = nullptr;
};

}
