/*
 * Replaces the global new and delete. While a thread has a BulkMemory, its small blocks are cut
 * one after another from a large page of its own; other blocks come from malloc. Pages come from
 * one reserved range of addresses, so delete can tell by the address alone where a block belongs.
 * Each page counts its blocks, and whoever brings the count to zero, on any thread, gives its
 * memory back to the system. In sanitizer builds these functions are stubs and new and delete stay
 * as they are.
 */
#include "base/memory.h"

#include "base/large_pages.h"
#include "base/slabs_for_all.h"

#ifdef OSTVARS_SANITIZE

base::BulkMemory::BulkMemory() = default;
base::BulkMemory::~BulkMemory() = default;
std::size_t base::Allocations()
{
    return 0;
}
void base::TakeMemoryAhead(std::size_t) { }
bool base::detail::HasBulkMemory()
{
    return false;
}
void* base::detail::TakeLargePage()
{
    return nullptr;
}

#else

#include <atomic>
#include <cstdlib>
#include <new>
#include <sys/mman.h>
#include <thread>

namespace
{

constexpr std::size_t pageSize = 2 * 1024 * 1024; // a large page of the system
// Only addresses are reserved, 64 GiB of them; memory arrives when a page is first touched.
constexpr std::size_t rangeSize = pageSize * 32768;
constexpr std::size_t largest = 32 * 1024; // larger blocks are allocated as usual
// Far more than the blocks that fit in a page, so frees can't bring the count to 0 while the page
// is still being filled.
constexpr std::int64_t beingFilled = std::int64_t(1) << 40;

// Stands at the beginning of each page.
struct alignas(16) Page {
    std::atomic<std::int64_t> blocks = beingFilled; // minus those freed; once the page is full: those not yet freed
    std::int64_t touched; // written only so that the system hands out the page, maybe while it is made
};
static_assert(sizeof(Page) <= base::detail::largePageHeader);

// All pages lie in one range of addresses, each used once, so one comparison tells whose a block is.
constinit std::atomic<std::uintptr_t> range = 0;
constinit std::atomic<std::size_t> used = 0;

// The memory that a thread allocates from.
struct Filling {
    // Open BulkMemory objects of this thread. They may be nested; the page is left when the last
    // one ends.
    int scopes = 0;
    // Blocks cut from the current page, counted here without an atomic operation for each and
    // settled in LeavePage.
    std::int64_t made = 0;
    std::uintptr_t at = 0;
    std::uintptr_t end = 0;
};
constinit thread_local Filling filling;
constinit thread_local std::size_t allocations = 0;

void Subtract(std::uintptr_t page, std::int64_t blocks)
{
    // fetch_sub returns the count from before, so equality means that it is now 0 and no block is
    // left. Only the memory goes; the addresses stay reserved and aren't handed out again.
    if (reinterpret_cast<Page*>(page)->blocks.fetch_sub(blocks, std::memory_order_acq_rel) == blocks)
        madvise(reinterpret_cast<void*>(page), pageSize, MADV_DONTNEED);
}

std::uintptr_t Range()
{
    return range.load(std::memory_order_relaxed);
}

void LeavePage()
{
    // Swaps the large starting count for the real one. After 5 blocks made and 2 freed, the count
    // is beingFilled - 2; subtracting beingFilled - 5 leaves the 3 that still live. If all were
    // freed already, this gives the page back.
    if (filling.end)
        Subtract(filling.end - pageSize, beingFilled - filling.made);
    filling.at = filling.end = 0;
    filling.made = 0;
}

bool Reserve()
{
    static const bool reserved = [] {
        // One page more than needed, so that the start can be rounded up to a multiple of
        // pageSize. Finding a block's page by division relies on that.
        void* const found = mmap(
            nullptr, rangeSize + pageSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
        if (found == MAP_FAILED)
            return false;
        madvise(found, rangeSize + pageSize, MADV_HUGEPAGE);
        range = (reinterpret_cast<std::uintptr_t>(found) + pageSize - 1) / pageSize * pageSize;
        return true;
    }();
    return reserved;
}

// 0 if there is none.
std::uintptr_t NextPage()
{
    // Each page is handed out once, whichever thread asks. Past the end of the range, used keeps
    // growing and the result stays 0.
    const std::size_t start = Reserve() ? used.fetch_add(pageSize) : rangeSize;
    return start < rangeSize ? Range() + start : 0;
}

bool TakePage()
{
    LeavePage();
    const std::uintptr_t page = NextPage();
    if (!page)
        return false;
    new (reinterpret_cast<void*>(page)) Page;
    filling.at = page + sizeof(Page);
    filling.end = page + pageSize;
    return true;
}

std::size_t Rounded(std::size_t size)
{
    return (size + 15) & ~std::size_t(15);
}

void* AllocateAsUsual(std::size_t size)
{
    while (true) {
        if (void* const block = std::malloc(size))
            return block;
        const std::new_handler handler = std::get_new_handler();
        if (!handler)
            throw std::bad_alloc();
        handler();
    }
}

}

base::BulkMemory::BulkMemory()
{
    // Adds 0 if the range couldn't be reserved; the thread then allocates as usual. The destructor
    // must run on the same thread, since the count belongs to it.
    filling.scopes += Reserve();
}

base::BulkMemory::~BulkMemory()
{
    if (filling.scopes > 0 && --filling.scopes == 0)
        LeavePage();
}

std::size_t base::Allocations()
{
    return allocations;
}

bool base::detail::HasBulkMemory()
{
    return filling.scopes > 0;
}

void* base::detail::TakeLargePage()
{
    // Comes without a Page header and doesn't touch what this thread is filling. Null if the range
    // is used up or couldn't be reserved.
    return reinterpret_cast<void*>(NextPage());
}

void base::TakeMemoryAhead(std::size_t size)
{
    static std::atomic<bool> called = false;
    if (called.exchange(true) || !Reserve())
        return;
    // Static because the detached threads still use it after this function has returned.
    static constinit std::atomic<std::size_t> next = 0;
    next = used.load();
    const std::size_t end = std::min(next + size, rangeSize);
    for (int i = 0; i < 3; ++i)
        std::thread([end] {
            // One write makes the system provide a page. With nothing used yet and a size of 10
            // MiB, the threads share out 5 pages of 2 MiB.
            for (std::size_t start; (start = next.fetch_add(pageSize)) < end;)
                if (start >= used) // otherwise it is in use, or even free again
                    std::atomic_ref(reinterpret_cast<Page*>(Range() + start)->touched)
                        .store(1, std::memory_order_relaxed);
        }).detach();
}

void* operator new(std::size_t size)
{
    ++allocations;
    if (filling.scopes == 0)
        return AllocateAsUsual(std::max<std::size_t>(size, 1));
    if (size > largest) {
        void* const block = AllocateAsUsual(size);
        if (size > pageSize)
            base::PreferLargePages(block, size);
        return block;
    }
    // Multiples of 16 keep each block aligned, since the header is 16-aligned too: 1 becomes 16,
    // 17 becomes 32.
    size = Rounded(std::max<std::size_t>(size, 1));
    // The rest of a page that is too short for the block stays unused. Without a new page, the
    // block comes from malloc, and delete recognizes it by its address.
    if (filling.end - filling.at < size && !TakePage())
        return AllocateAsUsual(size);
    ++filling.made;
    return reinterpret_cast<void*>(std::exchange(filling.at, filling.at + size));
}

void operator delete(void* block) noexcept
{
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    // The subtraction is unsigned, so addresses below the range, null among them, wrap to huge
    // values and go to free as well. Until the range exists, everything does.
    if (!Range() || address - Range() >= rangeSize)
        return std::free(block);
    Subtract(address / pageSize * pageSize, 1);
}

void operator delete(void* block, std::size_t size) noexcept
{
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    // Only the thread that fills the page can get here, as filling is its own. Blocks freed in
    // reverse order give back their places one by one, without touching the page's atomic count.
    if (block && address + Rounded(size) == filling.at) { // the block made last: its place is free again
        filling.at = address;
        --filling.made;
        return;
    }
    operator delete(block);
}

#endif
