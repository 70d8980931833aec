#pragma once

#include <cstddef>

// Slabs for what workers make and free, too: dictionaries and JSON values. Only the main thread takes memory from them;
// the others allocate as usual, and so does everybody while a BulkMemory exists.
namespace base::detail
{

void* AllocateForAll(std::size_t size);
void FreeForAll(void* memory, std::size_t size);
bool HasBulkMemory(); // this thread

// 2 MiB that never go back, aligned to their size, or null. The header belongs to memory.cpp.
void* TakeLargePage();
constexpr std::size_t largePageHeader = 32;

}
