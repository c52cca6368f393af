/*
 * Collects jobs in a list behind a mutex and runs them in batches.
 */
#include "engine/base/MainThread.h"

#include <exception>
#include <mutex>
#include <vector>

#include "engine/base/Log.h"

namespace kelvrax::engine {
namespace {

std::mutex mutex;
std::vector<std::function<void()>> jobs;

}  // namespace

void MainThread::Post(std::function<void()> job) {
    const std::lock_guard lock(mutex);
    jobs.push_back(std::move(job));
}

void MainThread::Run() {
    std::vector<std::function<void()>> now;
    {
        const std::lock_guard lock(mutex);
        // The jobs run without the lock, so one may call Post; what it posts waits for the next
        // Run.
        now.swap(jobs);
    }
    for (const auto& job : now) {
        // Caught for each job, so the later ones still run.
        try {
            job();
        } catch (const std::exception& error) {
            Log::Exception("A posted job failed", error);
        }
    }
}

}  // namespace kelvrax::engine
