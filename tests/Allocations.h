// How often this thread has asked for memory so far. What happens in each frame shouldn't.
#pragma once

long Allocations();
