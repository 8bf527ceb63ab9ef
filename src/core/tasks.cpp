#include "core/tasks.h"

#include "core/block_queue.h"
#include "core/log.h"

static BlockQueue<Task>& tasks() {
    static BlockQueue<Task>& once = *new BlockQueue<Task>;     // never destroyed: threads may outlast the main program
    return once;
}

void ThreadHelper::addTask(Task task) { tasks().enqueue(std::move(task)); }

void ThreadHelper::onUpdate() {
    Task task;
    for (int count = tasks().Count(); count > 0 && tasks().tryDequeue(task); --count)
        if (task) runGuarded("task for the main thread", task);
}
