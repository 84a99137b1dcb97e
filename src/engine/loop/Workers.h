// A few threads for work that would hold up a frame, such as decoding a picture. What is given
// first is begun first; but whatever is urgent, such as a sound, passes by all that is not.
//
//   std::future<Pixels> pixels = Workers::Do([file] { return Decode(file); });
#pragma once

#include <functional>
#include <future>
#include <memory>
#include <type_traits>
#include <utility>

class Workers {
 public:
  enum class Urgency { Normal, Urgent };

  template <typename Work>
  static auto Do(Work work, Urgency urgency = Urgency::Normal) {
    using Result = std::invoke_result_t<Work>;
    auto task = std::make_shared<std::packaged_task<Result()>>(std::move(work));
    std::future<Result> result = task->get_future();
    Add([task = std::move(task)] { (*task)(); }, urgency);
    return result;
  }

 private:
  static void Add(std::function<void()> task, Urgency urgency);
};
