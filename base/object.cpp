/*
 * Keeps track of objects from construction to destruction. A Construction allocates a Block with
 * the object's memory behind it, and the Object constructor finds that block by address and takes
 * a cell in a global table. Condemned blocks wait in a list until Sweep destroys those whose count
 * is still 0. The cell's numbers change when an object ends, so that a number remembered from
 * before no longer matches. The table and lists have no lock: objects belong to the main thread.
 */
#include "base/object.h"

#include "base/bind.h"
#include "base/slabs.h"
#include "base/type_name.h"

#include <map>
#include <typeinfo>

namespace base
{

namespace
{

using detail::Block;
using detail::Cell;

constinit Cell firstCell[1] = {}; // the cell of null Weak pointers
std::uint32_t cellCapacity = 1;
std::uint32_t cellsUsed = 1;
// The margin below the 32-bit limit keeps the numbers from wrapping round to ones used before.
constexpr std::uint32_t lastLife = 0xFFFF0000; // a cell whose numbers are used up is never reused
std::uint64_t identities = 0;
detail::Construction* underConstruction = nullptr;

// Never destroyed: objects may end after main.
std::vector<std::uint32_t>& FreeCells()
{
    static auto& list = *new std::vector<std::uint32_t>;
    return list;
}

std::vector<Block*>& Condemned()
{
    static auto& list = *new std::vector<Block*>;
    return list;
}

std::uint32_t TakeCell(Object* object)
{
    auto& free = FreeCells();
    std::uint32_t cell;
    if (!free.empty()) {
        cell = free.back();
        free.pop_back();
    } else {
        if (cellsUsed == cellCapacity) {
            // Grows from 1 to 1024 and then doubles. The cells move, so a reference to one must
            // not be held while an object is made.
            const std::uint32_t capacity = std::max(1024u, cellCapacity * 2);
            Cell* larger = new Cell[capacity]();
            std::copy_n(detail::cells, cellsUsed, larger);
            // The first cell is a static array, not from the heap.
            if (detail::cells != firstCell)
                delete[] detail::cells;
            detail::cells = larger;
            cellCapacity = capacity;
        }
        cell = cellsUsed++;
        // A new cell starts at 1, while the null cell stays at 0. A reused cell keeps the numbers
        // that the last destructor raised.
        detail::cells[cell].life = detail::cells[cell].body = 1;
    }
    detail::cells[cell].object = object;
    return cell;
}

// The main thread is the one that made the first object.
[[maybe_unused]] bool OnMainThread()
{
    static thread_local char here; // its address is quickly found, and differs in each thread
    static const char* const main = &here;
    return &here == main;
}

}

constinit Cell* detail::cells = firstCell;

void detail::Block::Condemn()
{
    // A block is listed at most once, and not again while its object is being destroyed, or Sweep
    // would reach it after it is freed.
    if (condemned || dying)
        return;
    condemned = true;
    Condemned().push_back(this);
}

// Constructions form a stack through `outer`, since a constructor may make further objects.
detail::Construction::Construction(std::size_t size) : size(size), outer(underConstruction)
{
    assert(OnMainThread() && "a worker builds plain data, no objects");
    const std::uint16_t sizeClass = SizeClass(sizeof(Block) + size);
    block = ::new (Allocate(sizeof(Block) + size, sizeClass)) Block{nullptr, 0, sizeClass, false, false};
    underConstruction = this;
}

void detail::Construction::Abandon()
{
    underConstruction = outer;
    // The block may have been condemned while its object was being built; Sweep must not find it
    // after it is freed.
    if (block->condemned)
        std::erase(Condemned(), block);
    Free(block, block->sizeClass);
}

void detail::Construction::Finished(Object* object)
{
    assert(static_cast<void*>(object) == Memory() && "Object must be the first base class");
    // Set only now, so CountIf passes over objects that are still being built.
    block->object = object;
    underConstruction = outer;
    finished = true;
}

detail::Block* detail::Construction::BlockAround(const void* part)
{
    // Looks from the innermost construction outwards. An object that is a member of another lies
    // within the same memory and so shares the outer block. An object made outside any
    // construction gets null.
    for (const Construction* c = underConstruction; c; c = c->outer) {
        // Addresses before the memory wrap to huge offsets, so one comparison checks both ends.
        const auto offset = static_cast<std::size_t>(static_cast<const char*>(part) - static_cast<char*>(c->Memory()));
        if (offset < c->size)
            return c->block;
    }
    return nullptr;
}

Object::Object()
    : block(detail::Construction::BlockAround(this)),
      identity(static_cast<Identity>(++identities)),
      cell(TakeCell(this))
{
}

Object::~Object()
{
    Cell& mine = detail::cells[cell];
    mine.object = nullptr;
    ++mine.life;
    ++mine.body;
    // Checking life is enough, since body is raised only together with it.
    if (mine.life < lastLife)
        FreeCells().push_back(cell);
}

void Object::BeginNextLife()
{
    // body stays as it is, because the object itself goes on. Only what compares life or identity
    // takes it for another one.
    ++detail::cells[cell].life;
    identity = static_cast<Identity>(++identities);
}

std::size_t Object::Sweep()
{
    static bool sweeping = false;
    // A destructor may call Sweep again. The outer loop takes care of what is condemned meanwhile.
    if (sweeping)
        return 0;
    sweeping = true;
    std::size_t destroyed = 0;
    auto& condemned = Condemned(); // grows while objects release others
    // By index, since the list can grow and move during the loop.
    for (std::size_t i = 0; i < condemned.size(); ++i) {
        Block* block = condemned[i];
        // Cleared first, so that an object in use again can be condemned another time later.
        block->condemned = false;
        if (block->count > 0)
            continue;
        block->dying = true;
        block->object->~Object();
        Free(block, block->sizeClass);
        ++destroyed;
    }
    condemned.clear();
    sweeping = false;
    return destroyed;
}

std::string Object::ClassName() const
{
    return TypeName(typeid(*this).name());
}

std::size_t Object::CountIf(const std::function<bool(const Object&)>& wanted)
{
    std::size_t count = 0;
    for (std::uint32_t i = 1; i < cellsUsed; ++i) {
        const Object* object = detail::cells[i].object;
        // Leaves out objects without a block and members that share the block of the object around
        // them.
        if (object && object->block && object->block->object == object && wanted(*object))
            ++count;
    }
    return count;
}

std::string Object::DescribeLiving()
{
    std::map<std::string, int> names;
    // The function always returns true; the call serves only to visit each object. The map sorts
    // by name, as in "2 game::Hero, 1 game::Map".
    CountIf([&](const Object& object) { return ++names[object.ClassName()] > 0; });
    std::string text;
    for (const auto& [name, count] : names)
        text += (text.empty() ? "" : ", ") + std::to_string(count) + " " + name;
    return text;
}

// `function` ends in "[with T = game::Hero]" (g++) or "[T = game::Hero]" (clang).
void detail::ThrowMissing(const char* function)
{
    std::string_view name = function;
    name.remove_prefix(std::min(name.size(), name.rfind("T = ") + 4));
    // g++ puts a semicolon after T if it lists more, so the name ends there or at the bracket.
    // Both forms give "there is no game::Hero".
    name = name.substr(0, name.find_first_of(";]"));
    throw MissingObject("there is no " + std::string(name));
}

const detail::Action& detail::ActionAt(std::int32_t offset, const Action*& first, void (*call)())
{
    // An action is made once for each offset in a list. When one is found, `call` is ignored, so a
    // list must serve a single `call`.
    for (const Action* action = first; action; action = action->next)
        if (action->offset == offset)
            return *action;
    first = new Action{call, Action::Kind::Method, offset, first}; // never freed, like all actions
    return *first;
}

void* detail::Closure::operator new(std::size_t size)
{
    assert(OnMainThread() && "closures are bound to objects, which workers must not touch");
    return Allocate(size, SizeClass(size));
}

void detail::Closure::operator delete(void* memory, std::size_t size)
{
    // The size class is worked out again from the size, which must therefore be the one given to
    // operator new.
    Free(memory, SizeClass(size));
}

Object& Interface::AsObject()
{
    // Throws std::bad_cast if the class behind the interface isn't an Object.
    return dynamic_cast<Object&>(*this);
}

}
