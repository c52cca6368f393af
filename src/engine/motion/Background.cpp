/*
 * One thread takes jobs from a queue in the order they were added, so no two of them ever overlap.
 * The thread starts with the first call of Run and is joined when static objects are destroyed.
 */
#include "engine/motion/Background.h"

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace kelvrax::engine {
namespace {

class Worker {
public:
    ~Worker() {
        {
            const std::lock_guard lock(mutex_);
            // Only jobs still queued are dropped; join waits for the one that is running.
            jobs_.clear();
            ending_ = true;
        }
        changed_.notify_one();
        thread_.join();
    }
    void Add(std::function<void()> job) {
        {
            const std::lock_guard lock(mutex_);
            jobs_.push_back(std::move(job));
        }
        changed_.notify_one();
    }

private:
    void Work() {
        std::unique_lock lock(mutex_);
        for (;;) {
            changed_.wait(lock, [this] { return ending_ || !jobs_.empty(); });
            // Woken with no jobs means that ending_ is set.
            if (jobs_.empty()) return;
            const std::function<void()> job = std::move(jobs_.front());
            jobs_.pop_front();
            // The job runs unlocked, so that Add never waits for a long one.
            lock.unlock();
            job();
            lock.lock();
        }
    }

    std::mutex mutex_;
    std::condition_variable changed_;
    std::deque<std::function<void()>> jobs_;
    bool ending_ = false;
    std::thread thread_{&Worker::Work, this};  // last: it uses the others
};

}  // namespace

void Background::Run(std::function<void()> job) {
    static Worker worker;
    worker.Add(std::move(job));
}

}  // namespace kelvrax::engine
