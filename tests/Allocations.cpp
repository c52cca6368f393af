#include "Allocations.h"

#include <cstdlib>
#include <new>

namespace {

thread_local long allocations = 0;

}  // namespace

// For builds with the address sanitizer: libraries bring an operator new of their own, and what it gives may end here.
extern "C" const char* __asan_default_options() {
    return "alloc_dealloc_mismatch=0";
}

long Allocations() {
    return allocations;
}

void* operator new(std::size_t size) {
    ++allocations;
    if (void* memory = std::malloc(size > 0 ? size : 1)) return memory;
    throw std::bad_alloc();
}
void operator delete(void* memory) noexcept {
    std::free(memory);
}
void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
