#pragma once

#include "engine/display/node/drawable.h"
#include "game/names.h"
#include "game/user/forward.h"

namespace game
{

class CircularProgressBar;

// The rings across the top of a category's page, one for each of its statistics:
//
//     rings->Add("owned"_sym, Text("collections_hats_desc"_sym, "Hats Owned"));   once
//     rings->Update(*this, premium);                                              in InitStatPanel
//     const Rect frame = rings->Layout(width, height);                            in LayoutStatPanel
class ProgressRings : public engine::Drawable
{
public:
    ProgressRings();
    void Add(Symbol stat, std::string_view caption);
    void Update(const DataSummaryHandler& category, bool premium); // what isn't known counts as 0 of 0
    void Show(Symbol stat, const CompletionSummaryData& progress); // for rings that count in another way
    // Other children stand behind the rings. Returns the room that is left on the page, for a frame.
    Rect Layout(std::int32_t pageWidth, std::int32_t pageHeight);

private:
    std::vector<std::pair<Symbol, Ref<CircularProgressBar>>> rings;
};

}
