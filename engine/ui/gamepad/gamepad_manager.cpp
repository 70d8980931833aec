/*
 * Keeps the owners queued by priority and the selection of the active one. Dialogs enter and leave
 * through DialogOpenOrClosed, others through PushOwner and RemoveOwner; when that brings another
 * owner to the front, ChangeOwner collects its elements, selects one and tells the dispatcher. The
 * list of elements belongs to the active owner alone, while a selection lies in its owner's entry
 * in the queue and so outlasts a time of waiting. Selecting and collecting both ask ActiveOwner,
 * so setting standIn turns them to another owner.
 */
#include "engine/ui/gamepad/gamepad_manager.h"

#include "engine/core/i_gamepad_element.h"
#include "engine/ui/dialogs/dialog_manager.h"
#include "engine/ui/dialogs/downloading_box_subtle.h"
#include "engine/ui/dialogs/loading_text_box.h"
#include "engine/ui/gamepad/gamepad_button.h"
#include "engine/ui/gamepad/gamepad_focus_ring.h"
#include "engine/ui/gamepad/gamepad_input.h"
#include "engine/ui/gamepad/gamepad_selector_wheel.h"
#include "engine/ui/gamepad/gamepad_utils.h"

namespace engine
{

// Takes all input while dialogs move.
struct GamepadManager::LockOwner : base::Object, IGamepadElementOwner {
    GamepadPriority GetGamepadPriority() const override { return GamepadPriority::LockOwner; }
    // True counts as used, so a button that reaches the lock goes no further, and Start doesn't
    // fall through to its default behaviour.
    bool OnGamepadOwnerButton(GamepadButton, GamepadButtonMode) override { return true; }
    bool OnGamepadOwnerAxis(GamepadAxis, GamepadAxisMode, Vector2) override { return true; }
};

GamepadManager::GamepadManager()
    : input(New<GamepadInput>(GamepadDevice::None)),
      lock(New<LockOwner>()),
      ring(New<GamepadFocusRing>())
{
}

// --- Device

void GamepadManager::Initialize()
{
    device = GamepadUtils::GetGamepadType();
    input = New<GamepadInput>(device);
    if (!GamepadConnected())
        return;
    initialized = true;
    // Unsubscribes first, so that a second call doesn't leave the handler subscribed twice.
    Clear();
    DialogManager::Instance().DialogOpenOrClosed.Add(Bind<&GamepadManager::DialogOpenOrClosed>(this));
    // Done while the queue still has its entries: the selected element is found through them and
    // loses its highlight here.
    DeselectElement();
    owners.clear();
    elements.clear();
    focused = nullptr;
}

void GamepadManager::Clear()
{
    DialogManager::Instance().DialogOpenOrClosed.Remove(Bind<&GamepadManager::DialogOpenOrClosed>(this));
}

bool GamepadManager::GamepadConnected() const
{
    return device == GamepadDevice::Xbox360Win || device == GamepadDevice::PS4;
}

// --- Owners

void GamepadManager::DialogOpenOrClosed(Dialog& dialog, TransitionType type)
{
    if (dynamic_cast<DownloadingBoxSubtle*>(&dialog))
        return;
    if (dynamic_cast<LoadingTextBox*>(&dialog))
        input->ForgetPresses(); // nobody knew what the server would answer
    if (type == TransitionType::Shown) {
        input->Opens(dialog);
        PushOwner(dialog);
    } else
        RemoveOwner(dialog);
}

// Only a dialog of plain Dialog priority rises when it lies in the over layer; one with another
// priority keeps it.
GamepadPriority GamepadManager::PriorityOf(const IGamepadElementOwner& owner)
{
    const GamepadPriority own = owner.GetGamepadPriority();
    const auto* const dialog = dynamic_cast<const Dialog*>(&owner);
    const bool over = dialog && dialog->ParentClip() == DialogManager::Instance().DialogOverLayer();
    return over && own == GamepadPriority::Dialog ? GamepadPriority::OverlayerDialog : own;
}

GamepadManager::Waiting* GamepadManager::FindWaiting(const IGamepadElementOwner* owner)
{
    // A null owner has to find nothing: without the check it would match an entry whose owner is
    // gone. The result points into the vector and holds only until the next push or erase.
    const auto found = std::ranges::find_if(owners, [&](const Waiting& w) { return owner && w.owner == owner; });
    return found == owners.end() ? nullptr : &*found;
}

const GamepadManager::Waiting* GamepadManager::FindWaiting(const IGamepadElementOwner* owner) const
{
    return const_cast<GamepadManager*>(this)->FindWaiting(owner);
}

IGamepadElementOwner* GamepadManager::OwnerAt(std::int32_t place) const
{
    // Entries whose owner is gone don't count as places. With a dead one, A and B in the queue,
    // place 1 passes over the first, counts down at A and returns B.
    for (const Waiting& waiting : owners)
        if (waiting.owner && place-- == 0)
            return waiting.owner;
    return nullptr;
}

IGamepadElementOwner* GamepadManager::ActiveOwner() const
{
    return standIn ? standIn.Get() : OwnerAt(0);
}

// A tutorial stands above what it explains.
IGamepadElementOwner* GamepadManager::UsedOwner() const
{
    IGamepadElementOwner* const owner = ActiveOwner();
    const bool explains = owner && PriorityOf(*owner) == GamepadPriority::TutorialController;
    IGamepadElementOwner* const below = explains ? OwnerAt(1) : nullptr;
    return below ? below : owner;
}

void GamepadManager::PushOwner(IGamepadElementOwner& owner)
{
    Waiting pushed{&owner, PriorityOf(owner), nullptr};
    // Copied before the erase below, which takes the old entry away with its selection.
    if (const Waiting* const before = FindWaiting(&owner)) {
        pushed.selected = before->selected;
        pushed.hasSelection = before->hasSelection;
    }
    std::erase_if(owners, [&](const Waiting& w) { return !w.owner || w.owner == &owner; });
    // Keeps the queue falling by priority. With 5, 3, 3, 1 waiting, a new 3 goes before the first
    // 3 and a new 2 before the 1.
    const auto place = std::ranges::find_if(owners, [&](const Waiting& w) { return w.priority <= pushed.priority; });
    owners.insert(place, pushed);
    if (ActiveOwner() == &owner)
        ChangeOwner();
}

void GamepadManager::RemoveOwner(IGamepadElementOwner& owner)
{
    const Waiting* const waiting = FindWaiting(&owner);
    if (!waiting)
        return;
    // Before the erase, since both ways need the entry. Only the active owner's selection goes
    // through SelectElement, which tells the dispatcher; a waiting one just loses its highlight.
    if (&owner == ActiveOwner())
        DeselectElement();
    else
        ShowSelection(waiting->selected, false);
    std::erase_if(owners, [&](const Waiting& w) { return w.owner == &owner; });
    // A handler may remove the very owner that an event was passed to. As long as standIn is set,
    // FollowFocus does nothing.
    if (standIn == &owner)
        standIn = nullptr;
    FollowFocus();
}

// Does nothing while an event is passed on; PassToNextOwner compares the owners afterwards. An
// owner that has been destroyed leaves focused null, so the next one in the queue is noticed as
// new.
void GamepadManager::FollowFocus()
{
    if (!standIn && focused != ActiveOwner())
        ChangeOwner();
}

void GamepadManager::ChangeOwner()
{
    IGamepadElementOwner* const owner = ActiveOwner();
    // Set before any handler runs, so that a FollowFocus called from one doesn't take the same
    // owner for a new one.
    focused = owner;
    // Makes KeepSelectionBelowTutorial refresh the owner below a tutorial at the next poll.
    usedBelow = nullptr;
    ++focusChanges;
    ring->Surround({}); // until the next poll
    RefreshOwner();
    if (owner)
        EventDispatcher.ChangeFocus(UsedOwner());
    StopCadences();
}

void GamepadManager::RefreshOwner()
{
    CollectElements();
    if (ActiveOwner())
        SelectStartingElement();
}

void GamepadManager::AddControlsLock()
{
    input->IgnoreSecondPress();
    input->ForgetPresses();
    if (!IsLocked())
        PushOwner(*lock);
}

void GamepadManager::RemoveControlsLock()
{
    RemoveOwner(*lock);
}

bool GamepadManager::IsLocked() const
{
    return ActiveOwner() == lock.Get();
}

// --- Selection

void GamepadManager::CollectElements()
{
    const IGamepadElementOwner* const owner = ActiveOwner();
    const GamepadElements own = owner ? owner->GetAllGamepadElements() : GamepadElements();
    elements.assign(own.begin(), own.end());
}

// Needs an active owner. The remembered element wins, shown or not, if it is still listed; then
// comes the default one, or the first shown one in its place when that is hidden. Without a
// default or a remembered one nothing is selected.
void GamepadManager::SelectStartingElement()
{
    IGamepadElementOwner* const owner = ActiveOwner();
    IGamepadElement* start = owner->GetDefaultGamepadElement();
    if (start && !IsShown(*start))
        if (const auto shown = std::ranges::find_if(elements, [](const auto& e) { return e && IsShown(*e); });
            shown != elements.end())
            start = *shown;
    if (IGamepadElement* const remembered = SelectedElement(); remembered && IsListed(remembered))
        start = remembered;
    // Goes through a copy, because a handler may add or remove elements.
    for (const Weak<IGamepadElement>& element : std::vector(elements))
        if (element && element != start)
            element->OnGamepadSelectionChanged(false);
    SelectElement(start);
    // Looked up again, since handlers may have changed the queue, and set last, because
    // SelectElement clears the flag.
    if (Waiting* const active = FindWaiting(owner))
        active->awaitsElements = elements.empty();
}

// Not to be asked with null, which would match an entry whose element is gone.
bool GamepadManager::IsListed(const IGamepadElement* element) const
{
    return std::ranges::any_of(elements, [&](const Weak<IGamepadElement>& e) { return e == element; });
}

IGamepadElement* GamepadManager::SelectedElement() const
{
    const Waiting* const active = FindWaiting(ActiveOwner());
    return active ? active->selected.Get() : nullptr;
}

// An element that returns true has shown the change itself; otherwise a Drawable gets the plain
// highlight.
void GamepadManager::ShowSelection(IGamepadElement* element, bool selected)
{
    if (!element || element->OnGamepadSelectionChanged(selected))
        return;
    if (auto* const node = dynamic_cast<Drawable*>(element))
        node->SetHighlight(selected);
}

bool GamepadManager::SelectElement(IGamepadElement* element)
{
    if (element && !IsListed(element))
        return false;
    IGamepadElementOwner* const owner = ActiveOwner();
    IGamepadElement* const previous = SelectedElement();
    if (previous != element)
        ShowSelection(previous, false);
    if (Waiting* const active = FindWaiting(owner)) {
        active->selected = element;
        active->hasSelection = element;
        active->awaitsElements = false;
    }
    if (element && previous != element && scrollsToSelection)
        ScrollTo(*element); // before its tool tip finds a place
    ShowSelection(element, true);
    if (element)
        selectedPlace = GamepadUtils::GetElementRect(*element).Center();
    // A tutorial without elements selects nothing. The dialog below would take that for the end of its own selection.
    if (element || owner == UsedOwner())
        EventDispatcher.OnSelectedElementChanged(owner, previous, element);
    return true;
}

IGamepadElementOwner* GamepadManager::OwnerThatSelects(const IGamepadElement& element) const
{
    const auto found = std::ranges::find_if(owners, [&](const Waiting& w) { return w.selected == &element; });
    return found == owners.end() ? nullptr : found->owner.Get();
}

void GamepadManager::SetOwnerSelectedElement(IGamepadElementOwner& owner, IGamepadElement* element)
{
    Waiting* const waiting = FindWaiting(&owner);
    if (!waiting)
        return;
    IGamepadElement* const before = waiting->selected;
    if (before != element)
        ShowSelection(before, false);
    // Not checked against a list, as elements holds only the active owner's. SelectStartingElement
    // passes over it later if the owner doesn't list it.
    waiting->selected = element;
    waiting->hasSelection = element;
    if (&owner == UsedOwner() && &owner != ActiveOwner())
        ShowSelection(element, true);
    EventDispatcher.OnSelectedElementChanged(&owner, before, element);
}

void GamepadManager::AddElement(IGamepadElement* element)
{
    if (element && ActiveOwner() && !IsListed(element))
        elements.emplace_back(element);
}

void GamepadManager::AddElements(std::span<IGamepadElement* const> added)
{
    for (IGamepadElement* const element : added)
        AddElement(element);
}

void GamepadManager::RemoveElement(IGamepadElement* element)
{
    RemoveElements({&element, 1});
}

void GamepadManager::RemoveElements(std::span<IGamepadElement* const> removed)
{
    if (!ActiveOwner())
        return;
    std::erase_if(elements,
        [&](const Weak<IGamepadElement>& e) { return !e || std::ranges::find(removed, e.Get()) != removed.end(); });
    if (IGamepadElement* const selected = SelectedElement(); selected && !IsListed(selected))
        SelectClosestElement();
    if (SelectedElement())
        return;
    // Also reached when nothing was selected before: then the first element left becomes the
    // selection.
    if (!elements.empty())
        SelectElement(elements.front());
    else if (Waiting* const active = FindWaiting(ActiveOwner()))
        active->awaitsElements = true;
}

}
