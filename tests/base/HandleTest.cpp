/*
 * Checks that references notice the end of their target, and that an event stays in order while
 * its listeners change the list or throw. The two belong together: a listener bound to an object's
 * method is skipped once that object is gone.
 */
#include <gmock/gmock.h>

#include <memory>
#include <vector>

#include "base/Event.h"
#include "base/Handle.h"
#include "base/Log.h"

using testing::MatchesRegex;

namespace base {
namespace {

struct Thing : Referable {
  void hit(int strength) { total += strength; }
  void fail(int) { throw std::runtime_error("broken method"); }
  void end() { endReferences(); }
  int total = 0;
};

TEST(HandleTest, AReferenceEndsWithItsTargetWhateverTakesItsPlace) {
  EXPECT_FALSE(Handle().alive());
  auto thing = std::make_unique<Thing>();
  const Ref<Thing> ref(thing.get());
  EXPECT_EQ(ref.get(), thing.get());
  thing.reset();
  std::vector<std::unique_ptr<Thing>> others;
  // Creating many objects makes it likely that the freed place is used again. The old reference
  // must stay empty even then.
  for (int i = 0; i < 100; ++i) others.push_back(std::make_unique<Thing>());
  EXPECT_EQ(ref.get(), nullptr);

  const Ref<Thing> early(others[0].get());
  // References can end before the object does; others[0] itself still exists here.
  others[0]->end();
  EXPECT_FALSE(early);
  const Thing next;
  others[0].reset();  // must not end whoever got its slot meanwhile
  EXPECT_TRUE(next.handle().alive());
}

TEST(EventTest, ListenersMayChangeTheListWhileTheyAreCalled) {
  Event<int> event;
  std::vector<std::string> calls;
  Thing thing;
  auto doomed = std::make_unique<Thing>();
  Event<int>::Listener last = [&](int) { calls.push_back("last"); };
  event.add([&](int) {
    calls.push_back("first");
    // Changes during a raise: the removed listener is no longer called, the added one has to wait
    // for the next raise, and the method of the destroyed object is passed over.
    event.remove(last);
    event.add([&](int) { calls.push_back("new"); });
    doomed.reset();
  });
  event.add(method<&Thing::hit>(&thing));
  event.add([](int) { throw std::runtime_error("broken listener"); });
  event.add(method<&Thing::hit>(doomed.get()));
  event.add(method<&Thing::fail>(&thing));
  event.add(last);

  std::vector<std::string> log;
  Log::mute(true);
  Log::listen([&](Log::Level, const std::string& line) { log.push_back(line); });
  // The two throwing listeners are logged and the rest still run, so the total becomes 3.
  event.raise(3);
  Log::listen(nullptr);
  Log::mute(false);
  EXPECT_EQ(calls, std::vector<std::string>{"first"});
  ASSERT_EQ(log.size(), 2u);  // each names the code that failed
  EXPECT_THAT(log[0], MatchesRegex("event listener .*ListenersMayChangeTheList.*: broken listener"));
  EXPECT_THAT(log[1], MatchesRegex("event listener .*Thing::fail.*: broken method"));
  EXPECT_EQ(thing.total, 3);

  // A newly made delegate for the same object and method equals the stored one, which is how it
  // can be removed without being kept.
  event.remove(method<&Thing::hit>(&thing));
  event.raise(3);
  EXPECT_EQ(thing.total, 3);
}

}  // namespace
}  // namespace base
