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
bool base::detail::HasBulkMemory()
{
    return false;
}

#else

#include <atomic>
#include <cstdlib>
#include <new>
#include <sys/mman.h>

namespace
{

constexpr std::size_t pageSize = 2 * 1024 * 1024; // a large page of the system
constexpr std::size_t rangeSize = pageSize * 32768;
constexpr std::size_t largest = 32 * 1024; // larger blocks are allocated as usual
constexpr std::int64_t beingFilled = std::int64_t(1) << 40;

// Stands at the beginning of each page.
struct alignas(16) Page {
    std::atomic<std::int64_t> blocks = beingFilled; // minus those freed; once the page is full: those not yet freed
};

// All pages lie in one range of addresses, each used once, so one comparison tells whose a block is.
constinit std::atomic<std::uintptr_t> range = 0;
constinit std::atomic<std::size_t> used = 0;

// Where a thread allocates.
struct Filling {
    int scopes = 0;
    std::int64_t made = 0;
    std::uintptr_t at = 0;
    std::uintptr_t end = 0;
};
constinit thread_local Filling filling;
constinit thread_local std::size_t allocations = 0;

void Subtract(std::uintptr_t page, std::int64_t blocks)
{
    if (reinterpret_cast<Page*>(page)->blocks.fetch_sub(blocks, std::memory_order_acq_rel) == blocks)
        madvise(reinterpret_cast<void*>(page), pageSize, MADV_DONTNEED);
}

std::uintptr_t Range()
{
    return range.load(std::memory_order_relaxed);
}

void LeavePage()
{
    if (filling.end)
        Subtract(filling.end - pageSize, beingFilled - filling.made);
    filling.at = filling.end = 0;
    filling.made = 0;
}

bool TakePage()
{
    LeavePage();
    const std::size_t start = Range() ? used.fetch_add(pageSize) : rangeSize;
    if (start >= rangeSize)
        return false;
    void* const page = reinterpret_cast<void*>(Range() + start);
    madvise(page, pageSize, MADV_HUGEPAGE);
    new (page) Page;
    filling.at = Range() + start + sizeof(Page);
    filling.end = Range() + start + pageSize;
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
    static const bool reserved = [] {
        void* const found = mmap(
            nullptr, rangeSize + pageSize, PROT_READ | PROT_WRITE, MAP_PRIVATE | MAP_ANONYMOUS | MAP_NORESERVE, -1, 0);
        if (found != MAP_FAILED)
            range = (reinterpret_cast<std::uintptr_t>(found) + pageSize - 1) / pageSize * pageSize;
        return range != 0;
    }();
    filling.scopes += reserved;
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
    size = Rounded(std::max<std::size_t>(size, 1));
    if (filling.end - filling.at < size && !TakePage())
        return AllocateAsUsual(size);
    ++filling.made;
    return reinterpret_cast<void*>(std::exchange(filling.at, filling.at + size));
}

void operator delete(void* block) noexcept
{
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    if (!Range() || address - Range() >= rangeSize)
        return std::free(block);
    Subtract(address / pageSize * pageSize, 1);
}

void operator delete(void* block, std::size_t size) noexcept
{
    const auto address = reinterpret_cast<std::uintptr_t>(block);
    if (block && address + Rounded(size) == filling.at) { // the block made last: its place is free again
        filling.at = address;
        --filling.made;
        return;
    }
    operator delete(block);
}

#endif
