/*
 * Lists the heroes for whom an expression holds, one row each in a scroll window. Each of the
 * three filters owns one slot of clauses; SetClause joins the slots into the text field, and
 * RefreshWithFilter compiles that text and tests each hero with it. A typed expression takes the
 * same way when Enter is pressed or the field is left. Show has to set the controller before the
 * refresh, because without one the expression is ignored.
 */
#include "game/debug/center_portrait_dialog.h"

#include "base/text.h"
#include "engine/foundation/mini_eval.h"
#include "engine/foundation/safe_read.h"
#include "engine/ui/lists/basic_filter.h"
#include "engine/ui/lists/comparison_filter.h"
#include "engine/ui/scroll/scroll_window.h"
#include "engine/ui/widgets/text_field.h"
#include "game/debug/portrait_item.h"
#include "game/defs/affiliation_def.h"
#include "game/defs/game_rule_def.h"
#include "game/defs/heroes/character_sheet_details.h"
#include "game/defs/heroes/hero_def.h"
#include "game/defs/ostvars_game_data_set.h"
#include "game/effects/core/common_expressions.h"
#include "game/game_text.h"
#include "game/user/account/user_data.h"
#include "game/user/features/user_hero_handler.h"

namespace game
{

namespace
{

constexpr Vector2 size{780, 550};
constexpr std::int32_t margin = 30, listWidth = 520, listHeight = 470;
constexpr std::int32_t filterWidth = 200, filterHeight = 40, maskLayer = 37;

// An empty tag, the first choice in both tag lists, gives no clause, and SetClause leaves it out.
std::string HasTag(Symbol tag)
{
    return tag.IsEmpty() ? "" : base::Concat("HasTag(`", tag, "`)");
}

}

CenterPortraitDialog::CenterPortraitDialog(engine::Drawable* parentClip)
    : FramedDialog(parentClip, "Center Portrait Helper", size),
      filterExprField(New<engine::TextField>(0, "", 4)),
      portraitItemScrollWindow(New<engine::ScrollWindow<HeroDef*, PortraitItem>>(maskLayer)),
      affiliationFilter(New<engine::BasicFilter<Tag>>()),
      classFilter(New<engine::BasicFilter<Tag>>()),
      statFilter(New<engine::ComparisonFilter<Symbol>>())
{
    filterExprField->OnEnterPressed = filterExprField->OnExit = Bind<&CenterPortraitDialog::RefreshWithFilter>(this);
    filterExprField->SetPosition({margin, margin + 10});
    filterExprField->Layout(listWidth, 30);
    // The window fills a row through Init and empties it through Clear, so a row must not count on
    // keeping its hero.
    portraitItemScrollWindow->LendFromPool(
        [](PortraitItem& row, HeroDef* const& hero) { row.Init(*hero); }, [](PortraitItem& row) { row.Clear(); });
    portraitItemScrollWindow->IgnoreDragsAndFlicks = true;
    portraitItemScrollWindow->SetPosition({margin, margin + 45});
    portraitItemScrollWindow->Layout(listWidth, listHeight - 15, 1, {5, 5});
    addChild(filterExprField);
    addChild(portraitItemScrollWindow);
    // The filters stand in a column right of the list: x is 30 + 520 + 5 = 555, and y is 75, 125
    // and 175.
    float y = margin + 45;
    for (engine::Drawable* const filter :
        std::initializer_list<engine::Drawable*>{affiliationFilter, classFilter, statFilter}) {
        filter->SetPosition({margin + listWidth + 5, y});
        addChild(filter);
        y += 50;
    }
}

void CenterPortraitDialog::Show(OstvarsGameController* to)
{
    controller = to;
    ShowDialog(true);
    // The filters start over while the text is kept, so an old expression still selects heroes
    // until a filter is used; that replaces the whole text.
    clauses = {};
    filterExprField->Init(); // keeps its text
    InitFilters();
    RefreshWithFilter();
}

void CenterPortraitDialog::FinishHide()
{
    filterExprField->Clear();
    portraitItemScrollWindow->Clear();
    affiliationFilter->Clear();
    classFilter->Clear();
    statFilter->Clear();
    // From here on a refresh would list all heroes, as it compiles nothing without a controller.
    controller = nullptr;
    FramedDialog::FinishHide();
}

// --- Filters

void CenterPortraitDialog::InitFilters()
{
    const auto name = [](const Tag& tag) { return tag.second; };
    // The number given to SetClause is the filter's slot in clauses: 0 affiliation, 1 class, 2
    // ability score. It also fixes the order in the joined text.
    affiliationFilter->Init("Affiliation", {Affiliations(), name}, filterWidth, filterHeight,
        Bind(this, [this](const Tag& tag) { SetClause(0, HasTag(tag.first)); }));
    classFilter->Init("Class", {Classes(), name}, filterWidth, filterHeight,
        Bind(this, [this](const Tag& tag) { SetClause(1, HasTag(tag.first)); }));
    // Starts with one empty symbol, the choice for no ability score, which clears the clause
    // below.
    std::vector<Symbol> stats{{}};
    stats.insert(stats.end(), CharacterSheetDetails::StatNames().begin(), CharacterSheetDetails::StatNames().end());
    statFilter->Init("Ability Score",
        {stats, [](const Symbol& stat) { return stat.IsEmpty() ? "" : CharacterSheetDetails::StatShortName(stat); }},
        filterWidth, filterHeight, Bind(this, [this](Symbol stat, std::string_view op, std::int32_t number) {
            SetClause(2, stat.IsEmpty() ? "" : base::Concat("GetStat(`", stat, "`) ", op, " ", number));
        }));
}

std::vector<CenterPortraitDialog::Tag> CenterPortraitDialog::Affiliations() const
{
    std::vector<Tag> found;
    for (const Ref<AffiliationDef>& group : OstvarsGameDataSet::Instance().AffiliationDefs())
        found.emplace_back(group->Tag, group->Name);
    // Sorted before the two fixed entries go in, so that these stay on top whatever the names are.
    std::ranges::stable_sort(found, {}, &Tag::second);
    found.insert(found.begin(), {{Symbol(), ""}, {"unaffiliated"_sym, "Unaffiliated"}});
    return found;
}

std::vector<CenterPortraitDialog::Tag> CenterPortraitDialog::Classes() const
{
    std::vector<Tag> found;
    // Without this rule the list holds only the empty entry, and the filter can select nothing.
    if (const GameRuleDef* const rule = OstvarsGameDataSet::Instance().GetGameRuleDefByRuleName("class_tags"_sym))
        for (const Symbol tag : SafeRead::ListSymbol(rule->Rule, "tags"_sym))
            found.emplace_back(tag, game::Text(Symbol(base::Concat("tag_", tag)), tag.Text()));
    // Sorted by the tag itself, not by the name shown, so the order does not depend on the game
    // text.
    std::ranges::stable_sort(found, {}, [](const Tag& tag) { return tag.first.Text(); });
    found.insert(found.begin(), Tag());
    return found;
}

// Replaces what was typed.
void CenterPortraitDialog::SetClause(std::size_t filter, std::string clause)
{
    clauses[filter] = std::move(clause);
    // Works on a copy, so that the slots keep their places when empty clauses are dropped. With
    // HasTag(`a`), nothing, and GetStat(`b`) > 12, the text becomes HasTag(`a`) && GetStat(`b`) >
    // 12. With no clause left it is empty and shows all heroes.
    std::vector<std::string> set(clauses.begin(), clauses.end());
    std::erase(set, "");
    filterExprField->SetText(base::Join(set, " && "));
    RefreshWithFilter();
}

void CenterPortraitDialog::RefreshWithFilter()
{
    const std::string& text = filterExprField->Text();
    // A null expression means no filter: the loop below then takes each hero without evaluating
    // anything.
    const Ref<engine::MiniExpr> expression = text.empty() || !controller ? nullptr : engine::MiniEval::Compile(text);
    std::vector<HeroDef*> shown;
    // Results other than 0 count as true, so a bare number works as a condition too. The heroes
    // keep the order of the data set.
    for (const Ref<HeroDef>& hero : OstvarsGameDataSet::Instance().HeroDefines())
        if (!expression
            || CommonExpressions::HeroExpression(
                   controller, *expression, UserData::Instance().HeroHandler().GetHeroByID(hero->ID))
                != 0)
            shown.push_back(hero);
    engine::MiniEval::Delete(expression); // else every text typed here would be kept
    // Back to the top, since a position in the former list means nothing in the new one.
    portraitItemScrollWindow->SetScrollPercent(0, true);
    portraitItemScrollWindow->SetItems(shown, PortraitItem::ItemWidth, PortraitItem::ItemHeight);
}

}
