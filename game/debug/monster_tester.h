#pragma once

#include "engine/display/forward.h"
#include "engine/display/node/drawable.h"
#include "engine/ui/forward.h"
#include "game/battle/forward.h"
#include "game/debug/forward.h"
#include "game/defs/forward.h"
#include "game/names.h"

namespace game
{

// A window over the battle that walks through all monsters, shows each with its animations and spawns it into the area.
// While it is open no others come, and clicks on it don't strike any.
class MonsterTester : public engine::Drawable
{
public:
    static bool Show(OstvarsGameController&); // false: it is open already

    explicit MonsterTester(OstvarsGameController&);

private:
    Ref<engine::DrawableButton> AddAction(
        std::string_view graphic, std::string_view label, Vector2 size, Callback<void()> chosen);
    void Open();
    void Close();
    void Walk(std::vector<MonsterDef*>);
    void LoadMonster(std::size_t);
    void Next() { LoadMonster(index + 1); }
    void Back() { LoadMonster(index - 1); }
    void Jump();
    std::optional<std::size_t> FindTyped() const; // none: there is no such monster
    void SpawnOne() { Spawn(1); }
    void SpawnMany();
    void Spawn(std::int32_t count);
    void IDTyped();
    void Layout();

    void BeginDrag();
    void EndDrag() { isDragging = false; }
    void PointerMoved(Vector2);

    OstvarsGameController& controller;
    Ref<engine::Drawable> shade; // the battle screen's texts shine through the background
    Ref<engine::Drawable> background;
    Ref<engine::DrawableButton> close;
    Ref<engine::DrawableButton> next;
    Ref<engine::DrawableButton> back;
    Ref<engine::DrawableButton> jump;
    Ref<engine::DrawableButton> spawn;
    Ref<engine::DrawableButton> spawnMax;
    Ref<engine::TextField> id;
    Ref<engine::Drawable> place; // "3 / 80"
    Ref<MonsterInfoPanel> infoPanel;
    Ref<MonsterGraphicPanel> graphicPanel;
    Ref<MonsterSortPanel> sortPanel;

    std::vector<MonsterDef*> monsters;
    std::size_t index = 0;
    bool isDragging = false;
    Vector2 draggedFrom;
};

}
